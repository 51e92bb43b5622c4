#include "slot/views/win_sizes.h"

#include "engine/draw/ahead.h"
#include "engine/draw/art.h"
#include "engine/effects.h"
#include "engine/frame.h"
#include "engine/tween.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "ui/panels/panel_transitions.h"

namespace {

struct Size {
  int bets;  // smallest win of this size, as a multiple of the bet
  const char *name, *sign, *rays, *raysBehind;
  int coins;  // number of coins that fall each second, in addition to those of the smaller sizes
};
constexpr Size kSizes[] = {{2, "NICE WIN", "👍", nullptr, nullptr, 0},
                           {5, "BIG WIN", "💰", "rays_gold", nullptr, 14},
                           {10, "SUPER WIN", "🌟", "rays_pink", "rays_gold", 14},
                           {30, "MEGA WIN", "💎", "rays_blue", "rays_pink", 18},
                           {50, "UNLIMITED WIN", "👑", "rays_red", "rays_gold", 24}};

constexpr float kGrowTime = 0.1F, kShrinkTime = 0.2F;  // seconds in which a counted sum swells and shrinks
constexpr float kFallTime = 2.4F;                      // seconds in which a coin falls across the screen

void Rain(Node& over, const char* name, int perSecond) {
  Node* const place = Node::Create(name, &over);
  place->Fill();
  auto* const coins = place->Add<ParticleSystem>();
  coins->rains = true;
  coins->sprite = StandInSprite("coin");
  coins->color = {};
  coins->perSecond = perSecond, coins->size = 76, coins->lifetime = kFallTime;
}

void ShowSprite(Node* node, const char* sprite) {
  if (!node) return;
  node->SetActive(sprite != nullptr);
  if (sprite) node->Get<Image>()->SetSprite(StandInSprite(sprite));
}

void ShowRays(Node* rays, const char* sprite) {
  const bool isNew = rays && sprite && !rays->ActiveSelf();
  ShowSprite(rays, sprite);
  if (isNew) FadeIn(*rays);
}

void OrderSprite(Node* node, const char* sprite) {
  if (node && sprite) DrawAhead(*node->Get<Image>(), StandInSprite(sprite));
}

const Size& SizeOf(UIBigWinType type) {
  return kSizes[std::clamp(int(type) - int(UIBigWinType::NICE), 0, int(std::size(kSizes)) - 1)];
}

void Flash(Node& screen, float light, float seconds) {
  Node* const flash = screen.FindDeep("Flash");
  if (!flash) return;
  flash->SetActive(true);
  auto* const image = flash->Get<Image>();
  image->rayTarget = false;
  Tweens::Kill(image);  // an earlier flash would darken this one
  image->SetAlpha(light);
  FadeTo(*image, 0, seconds);
}

void JumpIn(Node& node) {
  node.scale = {0.3F, 0.3F, 1};
  ScaleTo(node, 1, 0.5F)->SetEase(Ease::OutBack, 2.5F);
}

}  // namespace

int FewestBets(UIBigWinType type) { return SizeOf(type).bets; }
const char* NameOf(UIBigWinType type) { return SizeOf(type).name; }

void DrawWinSizeAhead(Node& screen, UIBigWinType type) {
  const Size& size = SizeOf(type);
  OrderSprite(screen.FindDeep("Sign"), size.sign);
  OrderSprite(screen.FindDeep("Rays"), size.rays);
  OrderSprite(screen.FindDeep("RaysBehind"), size.raysBehind);
}

void ShowWinSize(Node& screen, UIBigWinType type) {
  const Size& size = SizeOf(type);
  if (Node* const title = screen.FindDeep("Title")) {
    title->Get<Text>()->SetText(size.name);
    JumpIn(*title);
  }
  if (Node* const sign = screen.FindDeep("Sign")) {
    ShowSprite(sign, size.sign);
    JumpIn(*sign);
  }
  ShowRays(screen.FindDeep("Rays"), size.rays);
  ShowRays(screen.FindDeep("RaysBehind"), size.raysBehind);
  if (Node* const rain = screen.FindDeep("Rain"); rain && size.coins > 0)
    for (const Size* each = kSizes; each <= &size; ++each)
      if (each->coins > 0 && !rain->Find(each->name)) Rain(*rain, each->name, each->coins);
  if (size.rays) Flash(screen, 0.5F, 0.5F);
}

void ShowJackpotSize(Node& screen, double bets) {
  // Coins that fall each second. Each doubling of the win adds kCoins, up to kMaxCoins.
  constexpr double kCoins = 8, kMaxCoins = 80;
  Flash(screen, 0.6F, 0.6F);
  if (Node* const rain = screen.FindDeep("Rain"))
    Rain(*rain, "Jackpot", int(std::clamp(kCoins * std::log2(std::max(bets, 1.0)), kCoins, kMaxCoins)));
}

void Swell(Node& sum) {
  constexpr float kSwellScale = 1.08F;  // with a larger scale, long sums wouldn't fit
  Sequence(sum)
      ->Append(ScaleTo(sum, kSwellScale, kGrowTime))
      ->Append(ScaleTo(sum, 1, kShrinkTime)->SetEase(Ease::InOutQuad));
}

void MarkSum(Node& screen) {
  const Node* const rays = screen.FindDeep("Rays");
  if (rays && rays->ActiveSelf()) Flash(screen, 0.35F, kGrowTime + kShrinkTime);
  for (const char* const part : {"Meter", "TextTotalWin", "TextTotalWin2", "TextTotalWin3", "Reward"})
    if (Node* const sum = screen.FindDeep(part)) Swell(*sum);
}

void FadeWinSize(Node& screen) {
  constexpr float kFadeTime = 0.25F;
  for (const char* const part : {"Shade", "Rays", "RaysBehind"})
    if (Node* const fades = screen.FindDeep(part)) FadeTo(*fades, 0, kFadeTime);
  Node* const rain = screen.FindDeep("Rain");
  if (!rain || rain->ChildCount() == 0) return;
  rain->SetParent(UIKit::Root().PopUI.Get());  // behind all that opens from now on
  for (auto* const coins : rain->GetAllBelow<ParticleSystem>()) coins->Stop(Below::Leave);
  // Not a tween: the end of a machine would drop it, and the coins would stay on the screen.
  After(*rain, kFallTime, [rain] { rain->DestroyLater(); });
}
