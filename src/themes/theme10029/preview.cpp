#include "themes/theme10029/preview.h"

#include "engine/resources.h"
#include "engine/time.h"
#include "engine/tween.h"
#include "rules/falling.h"
#include "themes/theme10029/ui_theme.h"
#include "ui/delay_manager.h"
#include "ui/widgets/free_fall.h"

using DelayManager::WaitTimeAsync;

namespace Theme10029 {

const std::vector<PreviewStep>& PreviewOf(int kind) {
  static const std::vector<PreviewStep> ways = {
      {{{2, 2, 4, 4}, {2, 1, 3, 4}, {1, 1, 3, 4}, {5, 3, 5, 5}, {5, 3, 5, 5}},
       {{{{0, 2}, {0, 3}, {1, 3}, {2, 3}}, {{3, 2}, {3, 3}, {4, 2}, {4, 3}}}, {4, 5}}},
      {{{4, 2, 2, 2}, {4, 2, 1, 3}, {4, 1, 1, 3}, {5, 1, 5, 3}, {5, 1, 5, 3}},
       {{{{0, 1}, {0, 2}, {0, 3}, {1, 1}}, {{1, 2}, {2, 1}, {2, 2}, {3, 1}, {4, 1}}, {{1, 3}, {2, 3}, {3, 3}, {4, 3}}},
        {2, 1, 3}}}};
  static const std::vector<PreviewStep> gems = {
      {{{17, 18, 16, 16, 16, 16, 18, 19},
        {17, 16, 16, 19, 19, 16, 18, 19},
        {17, 16, 16, 19, 19, 16, 18, 18},
        {18, 16, 16, 19, 19, 17, 18, 18},
        {18, 18, 16, 18, 18, 17, 17, 17}},
       {{{{0, 2}, {0, 3}, {0, 4}, {0, 5}, {1, 1}, {1, 2}, {1, 5}, {2, 1}, {2, 2}, {2, 5}, {3, 1}, {3, 2}, {4, 2}},
         {{1, 3}, {1, 4}, {2, 3}, {2, 4}, {3, 3}, {3, 4}},
         {{0, 6}, {1, 6}, {2, 6}, {2, 7}, {3, 6}, {3, 7}}},
        {16, 19, 18}}},
      {{{16, 16, 16, 19, 16, 17, 18, 19},
        {18, 16, 16, 19, 19, 17, 17, 19},
        {18, 16, 18, 19, 19, 18, 17, 17},
        {18, 16, 18, 19, 19, 19, 18, 17},
        {17, 18, 18, 18, 18, 17, 17, 17}},
       {{{{0, 0}, {0, 1}, {0, 2}, {1, 1}, {1, 2}, {2, 1}, {3, 1}},
         {{0, 3}, {1, 3}, {1, 4}, {2, 3}, {2, 4}, {3, 3}, {3, 4}, {3, 5}},
         {{2, 2}, {3, 2}, {4, 1}, {4, 2}, {4, 3}, {4, 4}},
         {{0, 5}, {1, 5}, {1, 6}, {2, 6}, {2, 7}, {3, 7}, {4, 5}, {4, 6}, {4, 7}}},
        {16, 19, 18, 17}}}};
  return kind == GemsGame ? gems : ways;
}

float Preview::Side() const { return node->Size().x / float(PreviewOf(kind_).front().board.size()); }

void Preview::Draw(Image& cell, int symbol) {
  cell.sprite = Resources::Load<Sprite>("theme10029/symbol_" + std::to_string(symbol));
}

void Preview::Begin(int kind, Node& added) {
  constexpr float kSymbolScale = 0.86F;  // share of the cell that a symbol fills
  kind_ = kind;
  added_ = &added;
  const Grid& first = PreviewOf(kind).front().board;
  const Cell size{int(first.size()), int(first.front().size())};
  node->GetOrAdd<RectMask>();
  Node* const symbols = Node::Create("Symbols", node);
  show_.emplace(*Node::Create("Marks", node), size, Side());
  added.SetAsLastSibling();
  cells_.resize(first.size());
  for (int x = 0; x < size.x; ++x)
    for (int y = 0; y < size.y; ++y) {
      Image* const cell = AddImage(symbols, "Symbol", {Side() * kSymbolScale, Side() * kSymbolScale});
      cell->rayTarget = false;
      cell->node->anchoredPosition = show_->PlaceOf({x, y});
      Draw(*cell, first[std::size_t(x)][std::size_t(y)]);
      cells_[std::size_t(x)].push_back(cell);
    }
}

Task<> Preview::Loop() {
  constexpr float kStepTime = 6.1F;
  const std::vector<PreviewStep>& steps = PreviewOf(kind_);
  for (std::size_t i = 0; !isOver_; i = (i + 1) % steps.size()) {
    const double began = Time::Now();
    co_await Show(steps[i], steps[(i + 1) % steps.size()].board);
    co_await WaitTimeAsync(kStepTime - float(Time::Now() - began));
  }
}

Task<> Preview::Show(const PreviewStep& step, const Grid& next) {
  constexpr float kOutlineTime = 0.2F, kFallTime = 1.5F, kAddedShowTime = 1.4F;
  const bool isGems = kind_ == GemsGame, isLast = &next == &PreviewOf(kind_).front().board;
  if (!isGems) {
    show_->Outline(step.removal);
    show_->Dim(step.removal);
    co_await WaitTimeAsync(kOutlineTime);
  }
  show_->Light(step.removal);
  co_await WaitTimeAsync(isGems ? 1.4F : 0.8F);
  for (std::size_t group = 0; group < step.removal.groups.size(); ++group) {
    show_->Burst(step.removal, group);
    for (const Cell at : step.removal.groups[group])
      cells_[std::size_t(at.x)][std::size_t(at.y)]->node->SetActive(false);
    co_await WaitTimeAsync(isGems ? 0.8F : 1.2F);
  }
  show_->Clear();
  if (isLast) {
    added_->SetActive(true);
    PunchScale(*added_, {0.3F, 0.3F, 0}, 0.5F, 2);
    After(*this, kAddedShowTime, [this] { added_->SetActive(false); });
  }
  Fall(step.removal, next);
  co_await WaitTimeAsync(kFallTime);
}

void Preview::Fall(const Removal& removal, const Grid& next) {
  constexpr float kGravity = 9000, kBounce = 72000, kReel = 0.15F, kCell = 0.04F;
  for (int x = 0; x < int(next.size()); ++x) {
    const std::vector<int>& column = next[std::size_t(x)];
    float waits = kReel * float(x);
    for (const ::Fall fall : FallsOf(x, int(column.size()), removal.All())) {
      Image& cell = *cells_[std::size_t(x)][std::size_t(fall.to)];
      cell.node->SetActive(true);
      Draw(cell, column[std::size_t(fall.to)]);
      const float home = show_->PlaceOf({x, fall.to}).y;
      cell.node->GetOrAdd<FreeFall>()->StartSpin(home + Side() * float(fall.to - fall.from), home, kGravity, kBounce,
                                                 waits);
      waits += kCell;
    }
  }
}

}  // namespace Theme10029
