#include "slot/machine/jackpot_bar.h"
#include "slot/sound/slot_sound.h"
#include "slot/widgets/jackpot_lock_tip.h"
#include "themes/theme10001/dialogs.h"
#include "ui/panels/abstract_view.h"

namespace Theme10001 {

namespace {

template <class T>
std::vector<Ref<T>> All(Elements<T>& elements) {
  return {elements.begin(), elements.end()};
}

// Lights up whenever it is shown, and is not seen any more.
void MakeFlash(Node& effect) {
  static const AssetRef<ClipSet> flash = [] {
    auto made = std::make_shared<ClipSet>();
    made->clips = {{.name = "flash",
                    .length = 0.7F,
                    .tracks = {{AnimationClip::What::Opacity, {{0, {}}, {0.15F, {1, 0, 0}}, {0.7F, {}}}, {}}}}};
    return made;
  }();
  auto* const player = effect.GetOrAdd<ClipPlayer>();
  if (player->clips) return;
  player->clips = flash;
  player->clip = "flash";
}

// Mini, Minor, Major, Grand.
class UIJPProgress_10001 : public AbstractView {
  Elements<Text> TextJP{*this, "TextJP{}", JP_NUM};
  Elements<Button> ButtonUnLock{*this, "ButtonUnLock{}", JP_NUM};
  Elements<Node> objectMask{*this, "objectMask{}", JP_NUM}, objectUnlock{*this, "objectUnlock{}", JP_NUM},
      objectLock{*this, "objectLock{}", JP_NUM}, unlockEffect{*this, "unlockEffect{}", JP_NUM},
      lockEffect{*this, "lockEffect{}", JP_NUM};
  Ref<JackpotBar> bar_;
  Ref<JackpotLockTip> tip_;
  bool hasTip_ = false;
  std::int64_t lastBet_ = -1;  // none yet

  void OnInit() override {
    bar_ = node->Add<JackpotBar>();
    std::vector<JackpotBar::Row> rows;
    for (int i = 0; i < JP_NUM; ++i) rows.push_back({.score = TextJP[i], .unlock = ButtonUnLock[i]});
    bar_->Fill(std::move(rows));
    bar_->onBet = [this](const BetChangeEvent& event, JackpotBar::Changes changes) { FollowBet(event, changes); };
    tip_ = node->Add<JackpotLockTip>();
    for (auto* const effects : {&unlockEffect, &lockEffect})
      for (const Element<Node>& effect : *effects) MakeFlash(*effect);
  }

  void FollowBet(const BetChangeEvent& event, JackpotBar::Changes changes) {
    const std::int64_t before = std::exchange(lastBet_, event.CurBet);
    if (!event.IsInit && before > 0) {
      if (event.CurBet < before && changes.locked) SlotSound::Instance().PlaySound("th10001_jp_lock");
      if (event.CurBet >= before && changes.unlocked) SlotSound::Instance().PlaySound("th10001_jp_unlock");
    }
    // Only now is the largest bet known, at which nothing is locked.
    if (!std::exchange(hasTip_, true))
      tip_->InitLockTip({.ObjectMask = All(objectMask),
                         .ObjectUnlock = All(objectUnlock),
                         .ObjectLock = All(objectLock),
                         .LastBet = event.MaxBet,
                         .UnlockEffect = All(unlockEffect),
                         .LockEffect = All(lockEffect),
                         .LockType = LockType::MASK});
    tip_->UpdateBet(event.CurBet, GetModel<ISlotGameModel>()->UnLockJPList);
    // A new level may move what the same bet opens.
    for (int i = 0; i < JP_NUM; ++i) tip_->SetBgLock(i, bar_->Locked()[std::size_t(i)]);
  }
};

}  // namespace

void OpenJackpotBar() { UIKit::OpenPanel<UIJPProgress_10001>(UILevel::Common); }

}  // namespace Theme10001
