#pragma once

#include "slot/tools/theme_tool_item.h"

// A tip beside the button, which shows that a spin has won a box.
class BuildDreamTips : public ThemeToolTips {
 public:
  void Fill(int box);

 private:
  Element<Image> type_{*this, "type"};
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};

class ToolBuildDream : public ThemeToolItem {
  void InitUI() override;
  void OnListenEvent() override;
  void PlayFlyAnim(std::function<void()> callback, float delayTime) override;
  void ShowLock();
  void InitSeanCheck();

  Element<Node> timeLabel{*this, "timeLabel"};
};
