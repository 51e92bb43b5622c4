#include "themes/theme10080/cargo_board.h"

#include "engine/frame.h"
#include "engine/resources.h"
#include "engine/tween.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/boards.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10080/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

namespace Theme10080 {

static constexpr float kCellSize = 122;

void CargoBoard::AddLooks() {
  for (const Shape& shape : kShapes)
    if (shape.size != Cell{1, 1}) AddMergedLook(kMachine, kCar, shape.size, kCellSize);
}
void CargoBoard::AddBlocks(SlotGame& board) {
  for (const Shape& shape : kShapes) {
    const int merged = MergedSymbol(kCar, shape.size);
    if (shape.size != Cell{1, 1}) board.Merged.push_back(SymbolOf(kMachine, merged, SymbolType::Bonus, merged));
  }
}

void CargoBoard::Lay(SlotGame& on, Node& around, int columns) {
  board = &on;
  frame = &around;
  cells_ = on.node->Add<CellBoard>();
  cells_->Lay(on, columns, kRows, {kCellSize, kCellSize});
  cells_->Dim();
  LoadReels(on, columns > 5 ? 1023 : 1021, columns > 5 ? 1023 : 1021);
  cells_->rests = [this](Cell at) { return IsHeld(at); };
  cells_->onEmpty = [](Cell) { SlotSound::Instance().PlaySoundWithInterval("reel_stop", 0.1F); };
  cells_->onLanded = [this](Cell at, int, Node&) {
    SlotSound::Instance().PlaySoundWithInterval("th10080_land1", 0.1F);
    blocks_[at] = {1, 1};
  };
}

Grid CargoBoard::Separated(Grid board) {
  for (std::vector<int>& column : board)
    for (int& cell : column) cell = cell != 0 ? kCar : 0;
  return board;
}

void CargoBoard::Clear() {
  cells_->Release();
  blocks_.clear();
  for (const auto& [at, worth] : std::exchange(worths_, {}))
    if (worth) worth->node->DestroyLater();
}

void CargoBoard::Begin(const Grid& shown) {
  Clear();
  held_ = shown;
  cells_->Show(Separated(shown));
  for (const auto& [at, symbol] : cells_->Held().All()) blocks_[at] = {1, 1};
}

void CargoBoard::Show(const Grid& shown) {
  Begin(shown);
  for (const auto& [at, size] : std::map(blocks_)) cells_->Held().Take(at);
  blocks_.clear();
  for (const CarBlock& block : BlocksOf(shown)) {
    cells_->Held().Put(block.at, kCar, block.shape.size);
    blocks_[block.at] = block.shape.size;
  }
}

Task<> CargoBoard::Spin(Grid next) {
  const Grid alone = Separated(next);
  co_await cells_->Spin(alone, {.first = 0.8F});
  held_ = std::move(next);
}

// Joins adjacent train cars into blocks.
Task<> CargoBoard::JoinCars(const Grid& shown) {
  constexpr float kDrawTime = 0.333F, kEntryTime = 0.3F, kSmallScale = 0.8F, kApproach = 0.3F;
  std::map<Cell, Cell> next;
  for (const CarBlock& block : BlocksOf(shown)) next[block.at] = block.shape.size;
  std::vector<Cell> joining;
  for (const auto& [at, size] : blocks_) {
    if (const auto stays = next.find(at); stays != next.end() && stays->second == size) continue;
    joining.push_back(at);
    Node* const car = At(at);
    if (!car) continue;
    ScaleTo(*car, car->scale * kSmallScale, kDrawTime);
    for (const auto& [into, whole] : next)
      if (at.x >= into.x && at.x < into.x + whole.x && at.y >= into.y && at.y < into.y + whole.y)
        MoveTo(*car, Lerp(car->Position(), MiddleOf(into, whole), kApproach), kDrawTime);
  }
  if (joining.empty()) co_return;
  SlotSound::Instance().PlaySoundWithInterval("th10080_scatter_merga", 1);
  co_await DelayManager::WaitTimeAsync(kDrawTime);
  for (const Cell at : joining) {
    if (Node* const car = At(at)) {
      Tweens::Kill(car);
      FadeOver(*car);
    }
    cells_->Held().Take(at);
    blocks_.erase(at);
  }
  for (const auto& [at, size] : next) {
    if (!blocks_.try_emplace(at, size).second) continue;
    Node* const block = cells_->Held().Put(at, kCar, size);
    if (!block) continue;
    block->scale = {0.6F, 0.6F, 1};
    ScaleTo(*block, 1, kEntryTime)->SetEase(Ease::OutBack);
  }
}

Node* CargoBoard::At(Cell block) const { return cells_->Held().At(block); }
Vec3 CargoBoard::MiddleOf(Cell block, Cell size) const {
  return (cells_->PlaceOf(block) + cells_->PlaceOf({block.x + size.x - 1, block.y + size.y - 1})) * 0.5F;
}
void CargoBoard::Explode(Cell block) {
  if (blocks_.erase(block) != 0) cells_->Held().Take(block);
}

void CargoBoard::Burst(Cell block) {
  constexpr float kShakeTime = 1.9F, kFadeTime = 0.6F, kSize = 190, kLargeScale = 1.6F;
  if (Node* const shaking = At(block)) ShakePosition(*shaking, kShakeTime, {7, 7, 0});
  After(*this, kShakeTime, [this, block] {
    Node* const bursting = At(block);
    if (!bursting) return;
    Image* const rays = AddImage(board->node, "Burst", {kSize, kSize}, Resources::Load<Sprite>("rays_gold"));
    rays->rayTarget = false;
    rays->node->SetPosition(bursting->Position());
    ScaleTo(*rays->node, kLargeScale, kFadeTime);
    FadeTo(*rays, 0, kFadeTime)->OnComplete([rays = Ref(rays->node)] {
      if (rays) rays->DestroyLater();
    });
    Explode(block);
  });
}

void CargoBoard::ShowWorth(Cell block, Cell size, std::int64_t coins, int cars) {
  constexpr int kDigits = 3, kFont = 44;
  constexpr float kMargin = 18;
  if (!board || !board->node->Active()) return;  // the game may have ended meanwhile
  Ref<Text>& worth = worths_[block];
  if (!worth) {
    worth = AddSymbolText(*board->node, "Worth", 0, size.x > 1 ? kFont * 3 / 2 : kFont);
    worth->node->SetSize({kCellSize * float(size.x) - kMargin, kCellSize * (size.y > 1 ? 1.4F : 0.7F)});
    worth->bestFit = true, worth->minSize = kFont / 2, worth->maxSize = size.x > 1 ? kFont * 3 / 2 : kFont;
    worth->node->SetPosition(MiddleOf(block, size));
  }
  const std::string from = cars == 0 ? "" : "\n" + std::to_string(cars) + (cars == 1 ? " CAR" : " CARS");
  worth->SetText(Coins::TransSymbolValue(coins, kDigits) + from);
  PunchScale(*worth->node, {0.3F, 0.3F, 0}, 0.3F, 1);
}

}  // namespace Theme10080
