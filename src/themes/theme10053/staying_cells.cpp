#include "themes/theme10053/staying_cells.h"

#include "engine/frame.h"
#include "engine/resources.h"
#include "slot/machine/boards.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10053/ui_theme.h"

namespace Theme10053 {

static constexpr int kReels = 5, kRows = 3;

void StayingCells::Lay(SlotGame& below, SlotGame& above) {
  constexpr float kPlateSize = 138, kFrameSize = 146;
  below_ = &below, above_ = &above;
  cells_ = above.node->Add<CellBoard>();
  cells_->Lay(above, kReels, kRows, {float(above.SymbolSize), float(above.SymbolSize)});
  LoadReels(above, 1031, 1031);
  cells_->mayLand = [this] { return mayLand_; };
  cells_->onLanded = [this](Cell at, int symbol, Node&) {
    if (mayLand_) ShowOnReels(at, symbol);  // not if the server has refused the spin
  };
  for (int x = 0; x < kReels; ++x)
    for (int y = 0; y < kRows; ++y) {
      const Vec3 place = cells_->PlaceOf({x, y});
      Image* const plate =
          AddImage(above.node, "Plate", {kPlateSize, kPlateSize}, Resources::Load<Sprite>("meter_blue"));
      Image* const frame =
          AddImage(frames.Get(), "Frame", {kFrameSize, kFrameSize}, Resources::Load<Sprite>("winframe"));
      plate->keepAspect = plate->rayTarget = frame->rayTarget = false;
      frame->color = {1, 0.45F, 0.8F, 1};
      plate->node->SetAsFirstSibling();
      plate->node->SetPosition(place);
      frame->node->SetPosition(place);
      plates_[{x, y}] = plate->node;
      frames_[{x, y}] = frame->node;
      Frame({x, y}, false);
    }
  above.node->SetActive(false);
}

void StayingCells::Frame(Cell at, bool isSeen) {
  frames_.at(at)->SetActive(isSeen);
  plates_.at(at)->SetActive(isSeen);
  above_->node->Get<SlotSort>()->reelsParents.at(std::size_t(at.x * kRows + at.y))->scale =
      isSeen ? Vec3(1, 1, 1) : Vec3(0, 0, 1);
}

void StayingCells::Add(Cell at) {
  if (!all_.insert(at).second) return;
  Frame(at, true);
  PunchScale(*frames_.at(at), {0.3F, 0.3F, 0}, 0.4F, 1);
}

void StayingCells::Set(const Grid& stays) {
  all_.clear();
  for (int x = 0; x < kReels; ++x)
    for (int y = 0; y < kRows; ++y) {
      const bool does =
          x < int(stays.size()) && y < int(stays[std::size_t(x)].size()) && stays[std::size_t(x)][std::size_t(y)] == 1;
      if (does) all_.insert({x, y});
      Frame({x, y}, does);
    }
}

void StayingCells::Turn() {
  if (!isTurning_) StartRoutine(Spin());
}

Task<> StayingCells::Spin() {
  isTurning_ = true;
  mayLand_ = false;
  above_->node->SetActive(true);
  cells_->Release();
  co_await cells_->SpinTo([this] { return symbols_; }, {.first = 0, .column = 0});
  above_->node->SetActive(false);
  isTurning_ = false;
}

Task<> StayingCells::Land(Grid symbols) {
  // In seconds. The reels play the same sound, which should be heard only once.
  constexpr float kSoundInterval = 1;
  symbols_ = std::move(symbols);
  mayLand_ = true;
  while (isTurning_) co_await NextFrame();
  if (!all_.empty()) SlotSound::Instance().PlaySoundWithInterval(kReelSound, kSoundInterval);
  for (const Cell at : all_)
    if (const int symbol = symbols_.at(std::size_t(at.x)).at(std::size_t(at.y)); symbol != 0) ShowOnReels(at, symbol);
}

void StayingCells::ShowOnReels(Cell at, int symbol) {
  if (below_->gameResult.GetSymbolValue(at.x, at.y) != symbol) below_->ReplaceSymbol(at.x, at.y, symbol);
}

}  // namespace Theme10053
