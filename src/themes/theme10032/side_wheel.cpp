#include "themes/theme10032/side_wheel.h"

#include "engine/tween.h"
#include "rules/lock_link.h"
#include "slot/board/object_pool.h"
#include "slot/board/slot_game.h"

namespace {

constexpr float kIdleSpeed = 220;  // the wheel's speed while it isn't in use, in units per second
constexpr const char* kResult = "result";

}  // namespace

void SideWheel::Init(SlotGame& symbols, std::vector<int> results) {
  symbols_ = &symbols;
  results_ = std::move(results);
  reel_ = node->Add<BaseReel>();
  const Vec2 cell = window->Size();
  std::vector<BaseReel::ReelIconCfg> icons;
  for (std::size_t i = 0; i < results_.size(); ++i) {
    Node* const icon = Node::Create("Icon", strip.Get());
    icon->SetSize(cell);
    icons_.push_back(icon);
    Put(i, results_[i]);
    icons.push_back({.key = i == 0 ? kResult : std::to_string(i), .node = icon});
  }
  reel_->Init(
      std::move(icons),
      {.itemCount = 1, .key = kResult, .cellSize = cell, .rotateTime = 0.8F, .maxSpeed = 900, .speedDownTime = 1}, {});
  Roll();
}

// Called when the free games' board appears. Draws the coins again, as their amounts depend on the bet.
void SideWheel::OnEnable() {
  for (std::size_t i = 0; i < icons_.size(); ++i) Put(i, results_[i]);
  if (!icons_.empty() && light->ActiveSelf()) Put(0, stopped_, true);
}

void SideWheel::Put(std::size_t icon, int result, bool isTold) {
  Node& place = *icons_[icon];
  const int symbol = LockLink::kFire + LockLink::RaiseOf(result);
  for (Node* const old : place.Children()) BEObjectPool::Unspawn(old);
  Symbol* const look = symbols_->GetSymbol(symbol);
  Node* const made = look ? BEObjectPool::Spawn(look->prfab(), &place) : nullptr;
  if (!made) return;
  made->scale = Vec3{1, 1, 1} * (place.Size().x / std::max(made->Size().x, 1.0F));
  made->SetLocalPosition({});
  if (auto* const standing = made->Get<AbstractSlotSymbol>()) standing->OnShow(symbol, look->type);
  if (Node* const amount = made->FindDeep("Amount"); amount && result >= LockLink::kWithJackpot && !isTold)
    amount->Get<Text>()->SetText("???");
}

void SideWheel::Roll() {
  light->SetActive(false);
  reel_->PlayIdleAnim(kIdleSpeed);
}

Task<> SideWheel::Stop(int result) {
  constexpr float kShowTime = 0.5F;
  reel_->StopIdleAnim();
  Put(0, stopped_ = result);
  const auto stopped = std::make_shared<Promised<bool>>(*this);
  reel_->ResetCurData(nullptr, [stopped] { stopped->Set(true); });
  reel_->StartSpin();
  co_await *stopped;
  light->SetActive(true);
  if (result >= LockLink::kWithJackpot) {
    Put(0, result, true);
    PunchScale(*icons_[0], {0.3F, 0.3F, 0}, kShowTime, 1);
  } else if (result == LockLink::kFire) {
    PunchScale(*icons_[0], {0.2F, 0.2F, 0}, 4 * kShowTime, 4);
  }
}
