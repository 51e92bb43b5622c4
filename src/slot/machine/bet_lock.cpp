#include "slot/machine/bet_lock.h"

#include "api/bets.h"
#include "api/game_app.h"
#include "api/guide.h"
#include "api/sdk_system.h"
#include "slot/events/board.h"
#include "slot/events/turn.h"
#include "slot/events/wins.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "ui/coins/coins.h"

void LockSounds::Play(const std::string& name) const {
  if (!name.empty()) SlotSound::Instance().PlaySound(machine + name);
}

void BetLock::Init(Parts parts, std::function<std::int64_t()> opensFrom, std::function<void(bool)> changed) {
  parts_ = std::move(parts);
  opensFrom_ = std::move(opensFrom);
  changed_ = std::move(changed);
  parts_.button->Click(*this, [this] { Press(); });
  Listen<BetChangeEvent>([this](const BetChangeEvent& event) { Follow(event.CurBet, event.IsInit); });
  Listen<SpinStartEvent>([this](const SpinStartEvent&) {
    if (!parts_.holds || parts_.endsWithSpin) HideTip(parts_.endsWithSpin);
  });
  Follow(GetSystem<IBetSystem>()->GetCurBet(), true);
}

void BetLock::Follow(std::int64_t bet, bool isEntering) {
  const bool isLocked = bet < opensFrom_();
  const bool isFirst = !isEntering && !std::exchange(hasNewBet_, true);
  if (isLocked_ == isLocked) return;
  isLocked_ = isLocked;
  parts_.lock->SetActive(isLocked);
  HideTip();
  changed_(isLocked);
  if (isEntering) return;
  if (!isFirst || !parts_.startsSilent) parts_.sounds.Play(isLocked ? parts_.sounds.closes : parts_.sounds.opens);
  const bool isTold = parts_.comes == (isLocked ? AsItCloses : AsItOpens);
  if (isTold && !GetSystem<IGuideSystem>()->IsNeedGuide()) ShowTip(isLocked ? 0 : 0.3F);
}

void BetLock::Press() {
  if (!GetSystem<ISlotGameSystem>()->CheckCanUnLock()) return;
  if (IsLocked()) {
    RaiseBetTo(opensFrom_());
    if (parts_.tellsRaised && !IsLocked()) ShowTip(0);
  } else if (!parts_.tip || !parts_.tip->ActiveSelf()) {
    ShowTip(0);
  } else if (!parts_.holds) {
    HideTip();
  }
}

void BetLock::ShowTip(float delay) {
  if (!parts_.tip) return;
  if (moving_) moving_->Kill();
  hasTip_ = true;
  Node& tip = *parts_.tip;
  moving_ = Sequence(*this)->AppendInterval(delay)->AppendCallback([this, &tip] {
    const float small = parts_.swings ? 1 : 0;
    tip.scale = {small, small, 1};
    tip.SetActive(true);
    parts_.sounds.Play(parts_.sounds.tipComes);
  });
  if (parts_.swings) moving_->Append(ScaleTo(tip, {1, 1.3F, 1}, 0.2F));
  moving_->Append(ScaleTo(tip, 1, parts_.swings ? 0.1F : 0.2F))
      ->AppendInterval(parts_.displayTime)
      ->AppendCallback([this] { HideTip(); });
}

void BetLock::HideTip(bool isSilent) {
  if (!std::exchange(hasTip_, false)) return;
  if (moving_) moving_->Kill();
  Node& tip = *parts_.tip;
  if (!tip.ActiveSelf()) return;
  if (!isSilent) parts_.sounds.Play(parts_.sounds.tipGoes);
  moving_ = Sequence(*this);
  if (parts_.swings) moving_->Append(ScaleTo(tip, {1, 1.2F, 1}, 0.2F));
  moving_->Append(ScaleTo(tip, {1, 0.001F, 1}, 0.2F))->AppendCallback([&tip] { tip.SetActive(false); });
}

void RaiseBetTo(std::int64_t wanted) {
  constexpr std::int64_t kNever = std::numeric_limits<std::int64_t>::max();
  IArchitecture& game = GameApp::Interface();
  const Ref<IBetSystem> bets = game.GetSystem<IBetSystem>();
  if (wanted < 1 || bets->GetCurBet() >= wanted || wanted == kNever) return;
  if (wanted <= bets->GetMaxBet()) return bets->SetCurBet(wanted, false);
  game.GetSystem<ISDKSystem>()->ShowToast("It unlocks at a bet of " + Coins::TransGoldValue(wanted, 9) +
                                          ". Reach higher levels to bet that much.");
}

void FollowBetChanges(AbstractMonoController& on, std::function<void(std::int64_t, bool)> show) {
  const auto follow = [show, last = std::make_shared<std::int64_t>(-1)](std::int64_t bet, bool isNew) {
    if (std::exchange(*last, bet) != bet) show(bet, isNew);
  };
  IArchitecture& game = on.GetArchitecture();
  game.RegisterEvent<BetChangeEvent>(on, [follow](const BetChangeEvent& event) { follow(event.CurBet, event.IsInit); });
  game.RegisterEvent<RspNotifyEnterGameEvent>(
      on, [show, &game](const RspNotifyEnterGameEvent&) { show(game.GetSystem<IBetSystem>()->GetCurBet(), true); });
  follow(game.GetSystem<IBetSystem>()->GetCurBet(), true);
}
