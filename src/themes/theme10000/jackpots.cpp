#include "themes/theme10000/jackpots.h"

#include "engine/animator.h"
#include "engine/log.h"
#include "framework/ui_kit.h"
#include "protocol/ThemeCommon.msg.h"
#include "slot/bars/button_auto_click.h"
#include "slot/commands.h"
#include "slot/sound/slot_sound.h"
#include "slot/views/slot_collect_score.h"

namespace Theme10000 {

namespace {

constexpr int kWhole = 12;        // digits that are written out
constexpr float kMotion = 0.75F;  // seconds of the dialog's opening, and of its closing

}  // namespace

void UIJPProgress_10000::OnInit() {
  const auto& rows = GetModel<IThemeModel>()->LocalThemeCfg->JpMultipleConfig();
  isLocked_.assign(JP_NUM, true);
  for (int i = 0; i < JP_NUM; ++i) {
    auto* const score = textJp[i]->node->GetOrAdd<SlotJPScoreChange>();
    const auto row = std::ranges::find(rows, i, &BaseJpMultipleConfig::type);
    if (row != rows.end()) score->JPType = row->type;
    jpList_.push_back(score);
  }
  AbstractMonoController::OnInit();
}

void UIJPProgress_10000::OnListenEvent() {
  Listen<BetChangeEvent>([this](const BetChangeEvent& event) { DealBetChange(event.CurBet, event.MaxBet); });
  Listen<BetListChangeEvent>([this](const BetListChangeEvent&) {
    const Ref<ISlotGameSystem> slot = GetSystem<ISlotGameSystem>();
    indentLevel_ = slot->GetIndent(slot->GetNumberOfDigits(GetSystem<IBetSystem>()->GetMaxBet()) + 4, 15);
  });
}

void UIJPProgress_10000::DealBetChange(std::int64_t bet, std::int64_t maxBet) {
  const auto& unlockedFrom = GetModel<ISlotGameModel>()->UnLockJPList;
  if (maxBet < bet || unlockedFrom.empty()) return;
  for (int i = 0; i < JP_NUM; ++i) {
    const bool isLocked = std::size_t(i) < unlockedFrom.size() && bet < unlockedFrom[std::size_t(i)];
    isLocked_[std::size_t(i)] = isLocked;
    buttonUnLock[i]->node->GetOrAdd<Button>()->SetInteractable(isLocked);
    jpLockMask[i]->SetActive(isLocked);
  }
  StartScoreAnimation();
}

void UIJPProgress_10000::StartScoreAnimation() {
  GetSystem<IJackPotSystem>()->StartScoreAnimation(GetSystem<IBetSystem>()->GetCurBet(), jpList_, isLocked_);
  if (!GetModel<ISlotGameModel>()->HasBonusGame) return;
  for (const Ref<SlotJPScoreChange>& score : jpList_) score->SetStartAni(false, false);
}

void UIJPProgress_10000::PlayControlJpAnim(bool play) {
  StartScoreAnimation();
  for (int i = 0; i < JP_NUM; ++i) jpList_[std::size_t(i)]->SetStartAni(play && !isLocked_[std::size_t(i)], false);
  if (play) return;
  LogInfo("jp+" + std::to_string(isLocked_.size()));
  const Ref<ISlotGameSystem> slot = GetSystem<ISlotGameSystem>();
  const auto bonus = GetModel<ISlotGameModel>()->BonusGame;
  const auto& rows = GetModel<IThemeModel>()->LocalThemeCfg->JpMultipleConfig();
  for (int i = 0; i < JP_NUM; ++i) {
    const auto row = std::ranges::find(rows, i, &BaseJpMultipleConfig::serveId);
    std::int64_t shown =
        row == rows.end() ? 0 : slot->FeatureSlotBetCfg(E_FEATURE_GAME::FeatureBonusGame).bet * row->multiple;
    if (!isLocked_[std::size_t(i)] && bonus && std::size_t(i) < bonus->jpShow.size())
      shown = bonus->jpShow[std::size_t(i)]->jpWin;
    textJp[i]->SetText(slot->GetNumberIndent(shown, indentLevel_, kWhole, EGoldShowType::Default));
  }
}

// --- A jackpot was won ---

class UIJpDialog_10000 : public AbstractView {
  Element<Animator> root{*this, "root"};
  Element<Text> text{*this, "text"};
  Element<Button> buttonCollect{*this, "buttonCollect"};
  Ref<SlotCollectScore> score_;

  void OnInit() override {
    buttonCollect->node->GetOrAdd<ButtonAutoClick>()->needMask = false;
    After(kMotion, [this] { buttonCollect->Click([this] { ClickCloseButton(); }); });
  }
  void OnOpen() override {
    SlotSound::Instance().DealMusic_MuteLoopMusic();
    score_ = node->GetOrAdd<SlotCollectScore>();
    score_->ShowCoinCollect({.parent = node, .textTotalWin = text, .totalWin = Data<UIJpDialog_10000Data>()->win});
  }
  void CloseButton() override {
    score_->QuickStop([this] { Leave(); });
  }
  void Leave() {
    const auto data = Data<UIJpDialog_10000Data>();
    SendCommand<ReSetJpCommand>(data->jpId);
    root->SetInteger("IntState", 1);
    if (const auto call = std::exchange(data->closeBack, nullptr)) call();
    After(kMotion, [this] {
      SlotSound::Instance().DealMusic_OutMuteLoopMusic();
      CloseSelf();
    });
  }
};

void OpenJpDialog(UIJpDialog_10000Data data) {
  UIKit::OpenPanel<UIJpDialog_10000>(UILevel::PopUI, std::move(data), {}, "UIJPDialog_10000");
}

}  // namespace Theme10000
