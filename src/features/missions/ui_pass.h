#pragma once
// The page of the pass: a row for each level, a chest after the last one, and a preview of larger gifts.

#include "features/missions/pass_row.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"

namespace PlatEvent {
struct PassInfo;
}
struct PassShowTipEvent;

class UIPass : public AbstractMonoController {
 private:
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void OnEnable() override;
  void OnDisable() override;

  msg::Sub<PlatEvent::PassInfo> Config();
  void ShowRows();
  void UpdateUI();
  void ShowBar();
  void ShowPassNumber(int level);
  void ShowStars(int has, int needed);
  Tween* CountStars(int from, int to, int needed);
  void UpdateButton(const PlatEvent::UserPassInfo& progress);
  void UpdateBoxState(const PlatEvent::UserPassInfo& progress);
  void ShowLevelUp();
  void ScrollToLevel();
  void ShowNextGreat();
  void ShowTime();
  void Collect();
  void OpenChest();
  void ShowHelp(bool show);
  void ShowTip(const PassShowTipEvent& tip);

  Element<Text> passNum{*this, "passNum"}, progressNum{*this, "progressNum"}, countdownText{*this, "countdownText"};
  Element<Image> progressMask{*this, "progressMask"};
  Element<Button> collectButton{*this, "collectButton"}, unlockButton{*this, "unlockButton"},
      buyLevelButton{*this, "buyLevelButton"}, buyLevelButtonFull{*this, "buyLevelButtonFull"}, golden{*this, "golden"},
      tipButton{*this, "tipButton"}, mask{*this, "mask"}, box_{*this, "passFullBox/box"},
      diamond{*this, "UIPassUnlockTip/diamond"};
  Element<Text> boxText_{*this, "passFullBox/Words"};
  Element<Node> list_{*this, "Rows"}, passFullBox{*this, "passFullBox"}, passBuff{*this, "passBuff"},
      PreBig{*this, "PreBig"}, tipDialog{*this, "tipDialog"}, tip_{*this, "UIPassTip"},
      unlockTip_{*this, "UIPassUnlockTip"};
  Prototype<Node> uiPassSingle{*this, "uiPassSingle"};

  std::vector<Ref<UIPassSingle>> rows_;
  int shownLevel_ = -1, shownStars_ = 0, previewed_ = -1;
  ButtonRequest chest_{*this, PlatEvent::OPEN_PASS_TREASURE_CHEST, {&box_}};
  // End of the last season after which this page requested new data. Prevents a second request.
  std::int64_t askedAtEnd_ = 0;
  Ref<Tween> help_, bubble_, bar_;
  Ref<Node> coinText_;  // the tip's text for coins that are written as their price
};
