#include "api/goods.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "engine/ui/markup.h"
#include "features/stamps/stamp_panels.h"
#include "features/stamps/stamp_system.h"
#include "protocol/PlatData/stamps.msg.h"
#include "rules/stamps.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/panels/system_view.h"
#include "ui/words.h"

// Shiny stamps bring free spins on the album's small slot machine. This page shows the player's progress, or new spins.
class UIStampChallenge : public SystemView {
  const QueuedPopUp mine_{PopUpPriority::Stamps, *this};
  static constexpr int kGoals = 5;
  Element<Button> CloseBtn{*this, "CloseBtn"}, KeepBtn{*this, "KeepBtn"};
  Element<Text> Tips{*this, "Tips"}, ProgressTxt{*this, "ProgressTxt"}, Won{*this, "Won"};
  Element<Node> WonBadge{*this, "WonBadge"};
  Element<Image> FillValue{*this, "FillValue"};
  Elements<Node> goals_{*this, "Goal{}", kGoals};
  msg::Sub<PlatEvent::StampSeasonCfg> cfg_;

 public:
  UIStampChallenge() { BNeedShowSound = true; }

 private:
  void OnInit() override {
    const int season = Data<UIStampChallengeData>()->season, added = Data<UIStampChallengeData>()->addNum;
    cfg_ = StampSystem::Instance().GetStampSeasonCfg(StampModel::Instance().UserStampInfo().section, season);
    if (!cfg_ || cfg_->shinyCollect.empty()) return After(0, [this] { CloseSelf(); }), void();
    const int owned = GetModel<IGoodsModel>()->GetUserShinyStampCount(season);
    Tips->SetText(
        Tagged(FormatText("COLLECT <color=#03FBF3>{0}</color> DREAM STAMPS OF ALL\nSETS FOR THE FINAL PRIZES!",
                          cfg_->shinyCollect.back())));
    WonBadge->SetActive(added > 0);
    Won->SetText("+" + Words::Count(added, "SPIN"));
    ShowCount(added > 0 ? std::max(0, owned - 1) : owned);
    if (added > 0) StartRoutine(Grow(owned));
  }
  Task<> Grow(int owned) {
    constexpr float kPause = 1, kGrowTime = 1;
    co_await Seconds(kPause);
    co_await FillTo(*FillValue, StampRules::PartOf(owned, cfg_->shinyCollect), kGrowTime)->Finished();
    ShowCount(owned);
  }
  void ShowCount(int count) {
    FillValue->SetFill(StampRules::PartOf(count, cfg_->shinyCollect));
    ProgressTxt->SetText(FormatText("{0}/{1}", count, cfg_->shinyCollect.back()));
    for (int i = 0; i < goals_.Count(); ++i) {
      const auto at = std::size_t(i);
      const bool isThere = at < cfg_->shinyCollect.size() && at < cfg_->shinyColectTimes.size();
      goals_[i]->SetActive(isThere);
      if (!isThere) continue;
      goals_[i]->Find("CfgTxt")->Get<Text>()->SetText(std::to_string(cfg_->shinyCollect[at]));
      goals_[i]->Find("TimesTxt")->Get<Text>()->SetText("x" + std::to_string(cfg_->shinyColectTimes[at]));
      goals_[i]->Find("Finished")->SetActive(count >= cfg_->shinyCollect[at]);
    }
  }
  void OnListenButton() override {
    CloseBtn->Click([this] { CloseSelf(); });
    KeepBtn->Click([this] { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIStampChallenge>();
