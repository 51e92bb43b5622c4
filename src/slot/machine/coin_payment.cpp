#include "slot/machine/coin_payment.h"

#include "engine/draw/art.h"
#include "slot/bars/bottom_bar.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/machine_view.h"
#include "slot/sound/slot_sound.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/widgets/anim_api.h"

void PrizeFrame::Open() {
  paid_ = 0;
  reward->SetText("");
  frame->SetActive(true);
}

void PrizeFrame::Add(std::int64_t coins) {
  constexpr int kDigits = 12;
  const std::int64_t before = std::exchange(paid_, paid_ + coins);
  if (coins > 0) Coins::ShowCoinAnimation(*reward, before, paid_, {}, EGoldShowType::Default, kDigits, -1, countTime);
  if (coins > 0) PunchScale(*frame, {0.08F, 0.08F, 0}, 0.2F, 1);
}

Node* TotalOfBar() {
  const auto bar = UIKit::GetPanel<UIBottomNormalNode>();
  return bar ? bar->node->FindDeep("TextTotalWin") : nullptr;
}

void FadeCoin(Node* coin) {
  constexpr float kPaidAlpha = 0.4F, kFadeTime = 0.3F;
  if (coin) FadeTo(*coin, kPaidAlpha, kFadeTime);
}

void RingForJackpot() {
  SlotSound& sound = SlotSound::Instance();
  const std::string own = sound.Own("bell");
  sound.DealMusic_MuteLoopMusic();
  sound.PlaySound(own.empty() ? "common_bell" : own);
}

// Flashes a light behind the total. Coins that arrive together share one light.
void LightUp(const Node& total) {
  constexpr float kFadeTime = 0.4F;
  constexpr Vec2 kSize{280, 280};
  Node* const last = total.Parent()->Find("Arrived");
  Image* const light = last ? last->Get<Image>() : AddImage(total.Parent(), "Arrived", kSize, StandInSprite("glow"));
  if (!last) light->node->SetSiblingIndex(total.SiblingIndex());  // behind the amount
  light->rayTarget = false;
  light->node->SetPosition(total.Position());
  light->node->SetActive(true);
  Tweens::Kill(light);
  light->color.a = 1;
  FadeTo(*light, 0, kFadeTime)->SetEase(Ease::InQuad)->OnComplete([light] { light->node->SetActive(false); });
}

Task<> ShowPrize(CoinPayment payment, Prize prize) {
  const std::string sounds = "th" + payment.machine + "_";
  if (prize.jackpot) {
    if (payment.rings > 0) {
      RingForJackpot();
      co_await MachineState::SkippableWait(payment.rings);
    }
    co_await ShowJackpot(prize.jackpot);
  }
  Node* const coin = payment.coin(prize.at);
  if (coin && payment.to) {
    PunchScale(*coin, {0.3F, 0.3F, 0}, 0.3F, 1);
    Node* const flying = coin->Copy(UIKit::Root().GetTransform(UILevel::PopUI));
    flying->SetPosition(coin->Position());
    const float size = coin->WorldScale().x / flying->Parent()->WorldScale().x;
    SlotSound::Instance().PlaySound(sounds + payment.flightSound);
    AnimAPI::FlyAnimStraight(
        *flying, {.start = coin->Position(), .end = payment.to->Position(), .time = payment.flightTime},
        {.start = {size, size, 1}, .mid = {size, size, 1}, .end = {size, size, 1}, .time = payment.flightTime},
        [flying = Ref(flying), sound = *payment.arrivalSound ? sounds + payment.arrivalSound : "", to = payment.to] {
          if (!flying) return;
          if (!sound.empty()) SlotSound::Instance().PlaySound(sound);
          if (to && to.Get() == TotalOfBar()) LightUp(*to);
          flying->DestroyLater();
        });
  }
  if (payment.fadesWhenPaid) FadeCoin(coin);
  co_await MachineState::SkippableWait(payment.flyInterval);
}
