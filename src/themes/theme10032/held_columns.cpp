#include "themes/theme10032/held_columns.h"

#include "engine/resources.h"
#include "engine/tween.h"
#include "slot/machine/machine_view.h"
#include "slot/sound/slot_sound.h"

using namespace LockLink;

void HeldColumns::Init(SlotGame& board, Color bed) {
  board_ = &board;
  bed_ = bed;
  windows_.emplace(board);
  for (int reel = 0; reel < kColumns; ++reel) windows_->Open(reel, kHeights[std::size_t(reel)]);
  held_.emplace(board, UILineAnimType::SymbolAfter2);
  layer_ = Node::Create("Frames", board.node);
  beds_ = Node::Create("Beds", board.LineAnim()->node);
  beds_->SetSiblingIndex(board.LineAnim()->Layer(UILineAnimType::SymbolAfter2).parent->SiblingIndex());
}

// ---- Coins ----

void HeldColumns::Show(const Grid& board) {
  std::map<Cell, int> all;
  coins_.assign(kColumns, std::vector<int>(kRows));
  for (int x = 0; x < kColumns && x < int(board.size()); ++x)
    for (int y = kRows - kHeights[std::size_t(x)]; y < kRows && y < int(board[std::size_t(x)].size()); ++y)
      if (const int symbol = board[std::size_t(x)][std::size_t(y)]; Stays(symbol))
        all[{x, y}] = coins_[std::size_t(x)][std::size_t(y)] = symbol;
  held_->Set(all);
  hasNew_ = false;
  retired_.clear();
  Erase(frames_), Erase(paid_);
  frames_ = DrawFrames(false);
}

int HeldColumns::Land(int reel) {
  int landed = 0;
  for (int y = kRows - kHeights[std::size_t(reel)]; y < kRows; ++y) {
    const int symbol = board_->gameResult.GetSymbolValue(reel, y);
    int& coin = coins_[std::size_t(reel)][std::size_t(y)];
    if (!Stays(symbol) || coin != 0) continue;
    coin = symbol;
    ++landed;
    if (Node* const held = held_->Put({reel, y}, symbol)) PunchScale(*held, {0.2F, 0.2F, 0}, 0.4F, 1);
  }
  hasNew_ = hasNew_ || landed > 0;
  return landed;
}

void HeldColumns::Raise(Cell at, int symbol) {
  constexpr float kRaisedScale = 1.1F, kGrowTime = 0.4F;
  coins_[std::size_t(at.x)][std::size_t(at.y)] = symbol;
  if (Node* const held = held_->Put(at, symbol))
    ScaleTo(*held, held->scale.x * kRaisedScale, kGrowTime)->SetEase(Ease::OutBack);
}

void HeldColumns::Clear(int column) {
  for (int y = 0; y < kRows; ++y) {
    held_->Take({column, y});
    coins_[std::size_t(column)][std::size_t(y)] = 0;
  }
  Erase(frames_, column), Erase(paid_, column);
}

void HeldColumns::Retire(int column) {
  std::ranges::fill(coins_[std::size_t(column)], 0);
  retired_.insert(column);
  // Removes the frames, but not the beds, which hide the reel between the coins.
  std::erase_if(frames_, [&](const Mark& frame) {
    if (frame.at.x != column || !frame.node || frame.node->Parent() != layer_.Get()) return false;
    frame.node->DestroyLater();
    return true;
  });
}
void HeldColumns::ClearRetired() {
  for (const int column : std::exchange(retired_, {})) Clear(column);
}

void HeldColumns::MarkPaid(int column) {
  for (int y = kRows - kHeights[std::size_t(column)]; y < kRows; ++y)
    if (Stays(board_->gameResult.GetSymbolValue(column, y))) MarkPaid(Cell{column, y});
}
void HeldColumns::MarkPaid(Cell at) {
  constexpr float kMargin = 6;
  if (std::ranges::count(paid_, at, &Mark::at) != 0) return;
  Image* const shade = AddImage(layer_.Get(), "Paid", Vec2{1, 1} * (CellSize() - 2 * kMargin));
  shade->node->SetPosition(PlaceOf(at));
  shade->color = {0, 0, 0, 0.5F};
  shade->rayTarget = false;
  paid_.push_back({at, shade->node});
}

void HeldColumns::Dim(bool isDim) {
  constexpr float kDimAlpha = 0.4F, kFadeTime = 0.2F;
  for (Node* const part : {board_->LineAnim()->Layer(UILineAnimType::SymbolAfter2).parent.Get(), layer_.Get()})
    FadeTo(*part->GetOrAdd<CanvasGroup>(), isDim ? kDimAlpha : 1, kFadeTime);
}

// ---- Frames ----

void HeldColumns::Erase(std::vector<Mark>& marks, int column) {
  std::erase_if(marks, [column](const Mark& mark) {
    if (column >= 0 && mark.at.x != column) return false;
    if (mark.node) mark.node->DestroyLater();
    return true;
  });
}

std::vector<HeldColumns::Mark> HeldColumns::DrawFrames(bool comeUp) {
  constexpr const char* kSprites[] = {"link_frame", "link_frame_short", "link_frame_full"};
  std::vector<Mark> frames;
  const float cell = CellSize();
  for (const Frame& frame : FramesOf(coins_)) {
    Node* const made = Node::Create("Frame", layer_.Get());
    made->SetSize({cell, cell * float(frame.rows)});
    made->SetPosition((PlaceOf(frame.top) + PlaceOf({frame.top.x, frame.top.y + frame.rows - 1})) * 0.5F);
    auto* const picture = made->Add<Image>();
    picture->sprite = Resources::Load<Sprite>(kSprites[frame.kind]);
    picture->rayTarget = false;
    // Hides the turning reel between the coins.
    Image* const bed = AddImage(beds_.Get(), "Bed", made->Size() - Vec2{4, 4});
    bed->node->SetPosition(made->Position());
    bed->color = bed_;
    bed->rayTarget = false;
    for (Image* const part : {picture, bed}) {
      if (comeUp) part->color.a = 0, FadeTo(*part, 1, 0.3F);
      frames.push_back({frame.top, part->node});
    }
  }
  return frames;
}

// Draws frames around the new coins. The old frames stay until the new ones have appeared.
Task<> HeldColumns::FrameNewCoins(bool isHurried) {
  constexpr float kLandTime = 0.6F, kShowTime = 1.2F;
  if (!std::exchange(hasNew_, false)) co_return;
  if (!isHurried) co_await MachineState::SkippableWait(kLandTime);
  std::vector<Mark> old = std::exchange(frames_, DrawFrames(true));
  if (!isHurried) {
    if (onEnclosed) onEnclosed();
    co_await MachineState::SkippableWait(kShowTime);
  }
  Erase(old);
}

// ---- Hearts ----

// Shows this number of hearts above the column. Without hearts, the column loses its coins.
void Hearts::Draw(int column, int count) {
  constexpr float kFadeTime = 0.2F, kShowTime = 0.8F;
  const auto hearts = columns[column]->Children();
  for (int i = 0; i < int(hearts.size()); ++i) {
    Node& heart = *hearts[std::size_t(i)];
    if (auto* const picture = heart.Get<Image>()) FadeTo(*picture, i < count ? 1 : 0.15F, kFadeTime);
    if (i < count && i >= shown_[std::size_t(column)]) PunchScale(heart, {0.6F, 0.6F, 0}, kShowTime, 1);
  }
  shown_[std::size_t(column)] = count;
}

void Hearts::Show(const std::vector<int>& hearts) {
  for (int i = 0; i < kColumns; ++i) {
    const int left = std::size_t(i) < hearts.size() ? hearts[std::size_t(i)] : 0;
    // Prevents `Draw` from animating the restored hearts as new ones.
    shown_[std::size_t(i)] = left;
    Show(i, left);
  }
}

void Hearts::Show(int column, int hearts) {
  columns[column]->SetActive(hearts > 0);
  Draw(column, std::clamp(hearts, 0, kHearts));
}

void Hearts::LoseOneEach() {
  for (int i = 0; i < kColumns; ++i)
    if (shown_[std::size_t(i)] > 0) Draw(i, shown_[std::size_t(i)] - 1);
}
