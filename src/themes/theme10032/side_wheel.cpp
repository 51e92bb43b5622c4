#include "themes/theme10032/side_wheel.h"

#include "slot/board/object_pool.h"
#include "slot/board/slot_game.h"
#include "ui/delay_manager.h"

namespace {

constexpr float kIdle = 220;  // units a second
constexpr const char* kResult = "result";

}  // namespace

void SideWheel::Init(SlotGame& symbols, std::vector<int> coins) {
  symbols_ = &symbols;
  reel_ = node->Add<BaseReel>();
  const Vec2 cell = window->Size();
  std::vector<BaseReel::ReelIconCfg> icons;
  for (std::size_t i = 0; i < coins.size(); ++i) {
    Node* const icon = Node::Create("Icon", strip.Get());
    icon->SetSize(cell);
    icons_.push_back(icon);
    Put(i, coins[i]);
    icons.push_back({.key = i == 0 ? kResult : std::to_string(i), .node = icon});
  }
  reel_->Init(
      std::move(icons),
      {.itemCount = 1, .key = kResult, .cellSize = cell, .rotateTime = 0.8F, .maxSpeed = 900, .speedDownTime = 1}, {});
  Roll();
}

void SideWheel::Put(std::size_t icon, int symbol) {
  Node& place = *icons_[icon];
  for (Node* const old : place.Children()) BEObjectPool::Unspawn(old);
  Symbol* const look = symbols_->GetSymbol(symbol);
  Node* const made = look ? BEObjectPool::Spawn(look->prfab(), &place) : nullptr;
  if (!made) return;
  made->scale = Vec3{1, 1, 1} * (place.Size().x / std::max(made->Size().x, 1.0F));
  made->SetLocalPosition({});
  if (auto* const standing = made->Get<AbstractSlotSymbol>()) standing->OnShow(symbol, look->type);
}

void SideWheel::Roll() {
  light->SetActive(false);
  reel_->PlayIdleAnim(kIdle);
}

Task<> SideWheel::Stop(int symbol) {
  constexpr float kSeen = 1;
  reel_->StopIdleAnim();
  Put(0, symbol);
  const auto stopped = std::make_shared<Promised<bool>>(*this);
  reel_->ResetCurData(nullptr, [stopped] { stopped->Set(true); });
  reel_->StartSpin();
  co_await *stopped;
  light->SetActive(true);
  co_await DelayManager::WaitTimeAsync(kSeen);
}
