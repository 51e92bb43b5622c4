#include "slot/views/win_sizes.h"

#include "engine/draw/ahead.h"
#include "engine/draw/art.h"
#include "engine/effects.h"
#include "engine/tween.h"
#include "engine/ui.h"

namespace {

struct Size {
  int bets;  // at least
  const char *name, *sign, *rays, *raysBehind;
  int coins;  // a second, added to those of the sizes before
};
constexpr Size kSizes[] = {{2, "NICE WIN", "👍", nullptr, nullptr, 0},
                           {5, "BIG WIN", "💰", "rays_gold", nullptr, 14},
                           {10, "SUPER WIN", "🌟", "rays_pink", "rays_gold", 14},
                           {30, "MEGA WIN", "💎", "rays_blue", "rays_pink", 18},
                           {50, "UNLIMITED WIN", "👑", "rays_red", "rays_gold", 24}};

void Rain(Node& over, const Size& size) {
  Node* const place = Node::Create(size.name, &over);
  place->Fill();
  auto* const coins = place->Add<ParticleSystem>();
  coins->rains = true;
  coins->sprite = StandInSprite("coin");
  coins->color = {};
  coins->perSecond = size.coins, coins->size = 76, coins->lifetime = 2.4F;
}

void ShowSprite(Node* node, const char* sprite) {
  if (!node) return;
  node->SetActive(sprite != nullptr);
  if (sprite) node->Get<Image>()->SetSprite(StandInSprite(sprite));
}

void OrderSprite(Node* node, const char* sprite) {
  if (node && sprite) DrawAhead(*node->Get<Image>(), StandInSprite(sprite));
}

const Size& SizeOf(UIBigWinType type) {
  return kSizes[std::clamp(int(type) - int(UIBigWinType::NICE), 0, int(std::size(kSizes)) - 1)];
}

void JumpIn(Node& node) {
  node.scale = {0.3F, 0.3F, 1};
  ScaleTo(node, 1, 0.5F)->SetEase(Ease::OutBack, 2.5F);
}

}  // namespace

int FewestBets(UIBigWinType type) { return SizeOf(type).bets; }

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
  ShowSprite(screen.FindDeep("Rays"), size.rays);
  ShowSprite(screen.FindDeep("RaysBehind"), size.raysBehind);
  if (Node* const rain = screen.FindDeep("Rain"); rain && size.coins > 0)
    for (const Size* each = kSizes; each <= &size; ++each)
      if (each->coins > 0 && !rain->Find(each->name)) Rain(*rain, *each);
  if (Node* const flash = screen.FindDeep("Flash"); flash && size.rays) {
    flash->SetActive(true);
    auto* const light = flash->Get<Image>();
    light->SetAlpha(0.5F);
    FadeTo(*light, 0, 0.5F);
  }
}
