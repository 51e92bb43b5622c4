#pragma once
// Shows the progress of a download at the place where the player has started it.

#include "engine/element.h"
#include "engine/frame.h"
#include "engine/node.h"
#include "resources/asset_manager.h"

class XZTip : public Component {
 public:
  // Shows a step of the download. After its end, the tip closes by itself, and then calls `calback`.
  virtual void OnCallbackXz(xzStaue type, const std::string& curSize, const std::string& allSize,
                            const std::string& processSize) = 0;
  std::function<void(bool success)> calback;

 protected:
  static float PartOf(const std::string& processSize);  // 0.99 at most, as the download reports its end separately
  void Close(bool success);

 private:
  virtual void AnimateExit(std::function<void()> left) = 0;
  bool _isXZ = true;  // false: closed
};

struct UILobbyXZTipData {
  AssetRef<Sprite> sprite;  // the picture of the tile or button below
  int holeType = 0;         // 0: a machine, 1: a machine on the quest's map, 2: a button, 3: a notice
  bool isBigUI = false;
};

// Darkens a tile. The dark part shrinks as the download progresses.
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
};

// A bar on the loading screen of a machine, which moves steadily. The player can't leave that screen: so if no data
// arrives for 10 s, the tip reports a failure, although the download continues.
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
  float _curProgress = 0;  // progress to which the bar is moving
  std::string receivedSize_;
  TimerId timeOut_;
  bool success_ = false;
};
