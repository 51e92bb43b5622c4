#include "engine/resources.h"
#include "engine/templates.h"
#include "slot/board/object_pool.h"
#include "slot/machine/flights.h"
#include "themes/theme10043/ui_theme.h"
#include "ui/delay_manager.h"

namespace Theme10043 {

void Cart::OnInit() {
  constexpr float kSize = 110;
  constexpr int kPoolSize = 8;
  AbstractMonoController::OnInit();
  carrot_ = MakeTemplate("Carrot_10043", [](Node& root) {
    root.SetSize({kSize, kSize});
    root.Add<Image>()->sprite = Resources::Load<Sprite>("theme10043/flies");
  });
  BEObjectPool::CreatePool(carrot_, kPoolSize);
}

void Cart::Show(int level) {
  for (int i = 0; i < loads.Count(); ++i) loads[i]->SetActive(i < level);
  glow->SetActive(level >= kFullCart);
}

void Cart::Shake(float seconds) {
  constexpr int kShakesPerSecond = 12;
  glow->SetActive(true);
  ShakePosition(*cart, seconds, {12, 7, 0}, int(seconds * kShakesPerSecond));
}

std::vector<Vec3> Cart::CarrotsOn(SlotGame& board) {
  std::vector<Vec3> carrots;
  board.IterResultSymbol([&](const ResultSymbol& at, bool) {
    const Node* const cell = at.SymbolId == kWild ? board.GetCell(at.x, at.y) : nullptr;
    if (cell) carrots.push_back(cell->Position());
  });
  return carrots;
}

Task<> Cart::Collect(std::vector<Vec3> carrots, int level) {
  constexpr float kFlightTime = 0.4F, kLandTime = 0.133F, kShakeTime = 0.5F;
  Play("coin_fly");
  co_await Fly(std::move(carrots),
               {.what = carrot_, .layer = flights.Get(), .to = cart.Get(), .rest = 0, .flightTime = kFlightTime});
  co_await DelayManager::WaitTimeAsync(kLandTime);
  Play("coin_collection");
  PunchScale(*cart, {0.25F, 0.25F, 0}, kShakeTime, 2);
  Show(level);
}

}  // namespace Theme10043
