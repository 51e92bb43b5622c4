#pragma once
// Tips that show a download's progress on the button or tile that has started the download.

#include "engine/element.h"
#include "engine/frame.h"
#include "engine/node.h"
#include "resources/asset_manager.h"

class XZTip : public Component {
 public:
  // Shows the download's progress. After the download, the tip closes by itself, and then calls `calback`.
  virtual void OnCallbackXz(xzStaue type, const std::string& curSize, const std::string& allSize,
                            const std::string& processSize) = 0;
  std::function<void(bool success)> calback;

 protected:
  // Returns the progress, at most 0.99. The tip shows 1 only when the download has ended.
  static float PartOf(const std::string& processSize);
  void Close(bool success);

 private:
  virtual void AnimateExit(std::function<void()> left) = 0;
  bool _isXZ = true;  // true until Close is called
};

struct UILobbyXZTipData {
  AssetRef<Sprite> sprite;  // picture of the tile or button that the tip covers
  int holeType = 0;  // what the tip covers; 0: a machine, 1: a machine on the quest's map, 2: a button, 3: a notice
  bool isBigUI = false;
};

// Makes a tile dark. The dark part becomes smaller as the download progresses.
class UILobbyXZTip : public XZTip {
  Element<Image> BtnMask{*this, "BtnMask"}, BtnMask2{*this, "BtnMask2"};
  Element<Node> nHot{*this, "nHot"};
  Element<Image> spDi{*this, "spDi"}, spHot{*this, "spHot"};
  Element<Text> lProgress{*this, "lProgress"};

 public:
  void InitData(const UILobbyXZTipData& data);
  void OnCallbackXz(xzStaue type, const std::string& curSize, const std::string& allSize,
                    const std::string& processSize) override;

 private:
  void ShowPicture(std::string_view name);
  void ShowProgress(float part);
  void AnimateExit(std::function<void()> left) override;

  bool isNarrow_ = false;  // true: the numbers need two lines
};

// A progress bar on a machine's loading screen. Reports a failure after 10 seconds without progress.
class UILobbyFeatureThemeXZTip : public XZTip {
  Element<Text> Text_{*this, "Text"};
  Element<Image> Fill{*this, "Fill"};

 public:
  void OnCallbackXz(xzStaue type, const std::string& curSize, const std::string& allSize,
                    const std::string& processSize) override;
  void OnStart() override;
  void OnFrame() override;

 private:
  void ShowProgress(float part);
  void AnimateExit(std::function<void()> left) override;
  void WaitForMore();
  float _curProgress = 0;  // the downloaded part, from 0 to 1; the bar follows it slowly
  std::string receivedSize_;
  TimerId timeOut_;
  bool success_ = false;
};
