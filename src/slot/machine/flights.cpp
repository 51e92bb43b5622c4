#include "slot/machine/flights.h"

#include "framework/ui_kit.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/board/object_pool.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/machine_view.h"
#include "ui/delay_manager.h"
#include "ui/widgets/anim_api.h"

Task<> Fly(std::vector<Vec3> from, Flight flight) {
  if (from.empty() || !flight.layer || !flight.to) co_return;
  const auto landed = std::make_shared<Promised<bool>>(*flight.layer);
  const auto left = std::make_shared<std::size_t>(from.size());
  const Vec3 end = flight.to->Position();
  const float last = flight.apart * float(from.size() - 1);
  // This wait does nothing, but tells MachineWatchdog that the machine isn't stuck.
  DelayManager::WaitTime(last + flight.rest + flight.flightTime, {});
  for (std::size_t i = 0; i < from.size(); ++i) {
    Node* const flying = BEObjectPool::Spawn(flight.what, flight.layer.Get());
    if (!flying) co_return;
    flying->scale = {1, 1, 1};
    flying->SetPosition(from[i]);
    Sequence(*flying)
        ->SetOwner(*flight.layer)
        ->AppendInterval(flight.apart * float(i))
        ->Append(ScaleTo(*flying, 1.15F, flight.rest / 2))
        ->Append(ScaleTo(*flying, 1, flight.rest / 2))
        ->Append(PathTo(*flying, {end}, flight.flightTime)->SetEase(Ease::InQuad))
        ->Join(ScaleTo(*flying, flight.small, flight.flightTime))
        ->AppendCallback([flying, i, left, landed, arrived = flight.arrived] {
          BEObjectPool::Unspawn(flying);
          if (arrived) arrived(i);
          if (--*left == 0) landed->Set(true);
        });
  }
  co_await *landed;
}

std::int64_t Prize::Worth() const { return jackpot ? *jackpot->jpWin : coins; }

WonJackpot JackpotWins::Next(int jackpot) {
  const auto next = std::ranges::find_if(left_, [&](const auto& win) { return win->jpId == jackpot; });
  if (next == left_.end()) return {};
  const WonJackpot won{*next, told_.Next(jackpot)};
  left_.erase(next);
  return won;
}
WonJackpot JackpotWins::NextOrReset(int jackpot, std::int64_t bet) {
  const WonJackpot won = Next(jackpot);
  return won ? won : WonJackpot{JackpotResetValue(jackpot, bet), told_.Next(jackpot)};
}

msg::Sub<Slot2::TJpWin> JackpotResetValue(int jackpot, std::int64_t bet) {
  const int multiple = GameApp::Interface().GetModel<ISlotGameModel>()->ServeIdToJpMul(jackpot);
  return Slot2::TJpWin{.jpId = jackpot, .jpWin = bet * std::max(multiple, 0), .jpMulti = 1};
}

void FlyCopy(const Node& what, Vec3 from, const Node& to, std::function<void()> arrived, float seconds) {
  constexpr float kEndScale = 0.6F;
  const UIRoot& root = UIKit::Root();
  // A table-wide game covers the layer PopUI, so copies from such a game need a layer in front.
  const bool isTables = what.IsBelow(root.GetTransform(UILevel::SocialUI));
  Node* const flying = what.Copy(root.GetTransform(isTables ? UILevel::SocialEffectUI : UILevel::PopUI));
  flying->SetActive(true);
  flying->anchorMin = flying->anchorMax = {0.5F, 0.5F};  // the original may be stretched to its parent
  flying->SetSize(what.Size());
  flying->SetPosition(from);
  const float size = what.WorldScale().x / flying->Parent()->WorldScale().x;
  AnimAPI::FlyAnimStraight(*flying, {.start = from, .end = to.Position(), .time = seconds},
                           {.start = {size, size, 1},
                            .mid = {size, size, 1},
                            .end = {size * kEndScale, size * kEndScale, 1},
                            .time = seconds},
                           [flying = Ref(flying), end = Ref(const_cast<Node*>(&to)), arrived = std::move(arrived)] {
                             if (!flying) return;
                             flying->DestroyLater();
                             if (!end) return;  // the player has left the machine
                             if (end.Get() == TotalOfBar()) LightUp(*end);
                             if (arrived) arrived();
                           });
}

Task<> PayPrizes(std::vector<Prize> prizes, SavedProgress<>& paid, PrizeSequence walk) {
  MachineState::ResetSkip();
  const int before = paid.Get();
  for (int i = 0; i < int(prizes.size()); ++i) {
    const Prize& prize = prizes[std::size_t(i)];
    // After re-entry, an interrupted prize is shown again, but not a jackpot that was already collected.
    const bool isNew = i >= before && !prize.jackpot.isTold;
    if (isNew)
      co_await walk.show(prize);
    else if (walk.passed)
      walk.passed(prize);
    if (i >= before) paid.Set(i + 1);
    walk.pay(prize.Worth());
    if (isNew && walk.pauseTime > 0) co_await MachineState::SkippableWait(walk.pauseTime);
  }
}
