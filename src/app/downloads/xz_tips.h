#pragma once
// How a download is shown where the player asked for it.

#include "engine/element.h"
#include "engine/frame.h"
#include "engine/node.h"
#include "resources/asset_manager.h"

class XZTip : public Component {
 public:
  // What the download tells. After its end the tip closes by itself, and then says how that was.
  virtual void OnCallbackXz(xzStaue type, const std::string& curSize, const std::string& allSize,
                            const std::string& processSize) = 0;
  std::function<void(bool success)> calback;

 protected:
  static float PartOf(const std::string& processSize);  // less than all of it, until the end is told
  void Close(bool success);

 private:
  virtual void Leave(std::function<void()> left) = 0;
  bool _isXZ = true;  // until it closes
};

struct UILobbyXZTipData {
  AssetRef<Sprite> sprite;  // of what it lies over
  int holeType = 0;         // 0 a machine, 1 one on the quest's map, 2 a button, 3 a notice
  bool isBigUI = false;
};

// Lies darkly over a tile; the dark recedes as the download goes on.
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
  void Leave(std::function<void()> left) override;
};

// A bar on the loading screen of a machine. It never stands still, and never jumps. Nobody can leave that screen: when
// nothing comes for some seconds, the download has failed for it, though it goes on.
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
  void Leave(std::function<void()> left) override;
  void WaitForMore();
  float _curProgress = 0;  // where the bar moves to
  std::string came_;
  TimerId patience_;
  bool success_ = false;
};
