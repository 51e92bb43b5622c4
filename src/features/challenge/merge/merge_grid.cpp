#include "features/challenge/merge/merge_grid.h"

#include "api/sound.h"
#include "engine/frame.h"
#include "engine/time.h"
#include "features/challenge/blevel_model.h"
#include "features/challenge/challenge_data.h"
#include "protocol/PlatData/challenge.msg.h"
#include "ui/widgets/anim_api.h"

using Define::Challenge::MergeSearchState;

static BLevelModel& Data() { return BLevelModel::Instance(); }

// --- Cells ---

Vec2 MergeGrid::PlaceOf(int cell) const {
  constexpr Vec2 kFirstCell{68, -66.5F}, kStep{111.5F, -112.5F};
  const Vec2 corner{-Items->Size().x / 2, Items->Size().y / 2};
  return corner + kFirstCell + kStep * Vec2{float(cell % MergeBoard::kColumns), float(cell / MergeBoard::kColumns)};
}
int MergeGrid::CellAt(Vec2 position) const {
  int nearest = 0;
  for (int cell = 1; cell < MergeBoard::kCells; ++cell)
    if ((PlaceOf(cell) - position).Length() < (PlaceOf(nearest) - position).Length()) nearest = cell;
  return nearest;
}

void MergeGrid::Build() {
  items_.resize(MergeBoard::kCells);
  pbItem.Original()->SetActive(false);
  for (int cell = 0; cell < MergeBoard::kCells; ++cell) {
    Node* const made = pbCell.Make(Grid.Get());
    made->SetLocalPosition(PlaceOf(cell));
    made->GetOrAdd<PointerArea>()->onClick.Add(*this, [this](const PointerEvent&) {
      if (onTap) onTap(nullptr);
    });
    covers_.push_back(made->Find("cover"));
  }
  for (int area = 0; area < MergeBoard::kLevels; ++area) {
    const std::vector<int> cells = MergeBoard::CellsOf(area);
    Node* const lock = pbLock.Make(LockArea.Get());
    lock->SetLocalPosition((PlaceOf(cells.front()) + PlaceOf(cells.back())) / 2);
    lock->Find("lv")->Get<Text>()->SetText("LEVEL " + std::to_string(area + 1));
    locks_.push_back(lock);
  }
}

// --- Items ---

MergeItem* MergeGrid::At(int cell) const {
  return cell >= 0 && std::size_t(cell) < items_.size() ? items_[std::size_t(cell)].Get() : nullptr;
}

MergeItem& MergeGrid::Make(int cell) {
  auto* const item = pbItem.Make(Items.Get())->GetOrAdd<MergeItem>();
  item->cell = cell;
  item->node->name = "Item" + std::to_string(cell);
  item->node->SetLocalPosition(PlaceOf(cell));
  item->pressed = [this] {
    if (onTouch) onTouch();
  };
  item->dragged = [this, item] { Drag(*item); };
  item->dropped = [this, item] { Drop(*item); };
  item->SetBack([this, item] {
    if (onTap) onTap(item);
  });
  return *item;
}

MergeItem::State MergeGrid::StateOf(int cell) const {
  const auto& wheel = *Data().WheelData();
  if (std::ranges::count(wheel.lockPos, cell) > 0) return MergeSearchState::Forbidden;
  const auto isHere = [cell](const auto& bubble) { return bubble->pos == cell; };
  return std::ranges::any_of(wheel.allBubble, isHere) ? MergeSearchState::Freeze : MergeSearchState::Normal;
}

void MergeGrid::Refresh(int level, const std::set<int>& wanted) {
  level_ = level;
  const auto wheel = Data().WheelData();
  for (int cell = 0; cell < MergeBoard::kCells; ++cell) {
    const auto place = std::size_t(cell);
    const int id = wheel && place < wheel->pos.size() ? wheel->pos[place] : 0;
    if (id == 0 && items_[place]) items_[place]->node->Destroy();
    if (id != 0) {
      if (!items_[place]) items_[place] = &Make(cell);
      items_[place]->Show(id, StateOf(cell), wanted.contains(id));
    }
    covers_[place]->SetActive(!MergeBoard::IsOpen(cell, level));
  }
  for (int area = 0; area < MergeBoard::kLevels; ++area) locks_[std::size_t(area)]->SetActive(area >= level);
}

Task<> MergeGrid::Open(int area) {
  constexpr float kFadeTime = 1, kExitTime = 0.4F;
  constexpr double kOpenTime = 1.2;
  if (area < 0 || area >= MergeBoard::kLevels) co_return;  // the server sends the level
  const Ref<Node> lock = locks_[std::size_t(area)];
  ScaleTo(*lock, 1.5F, kExitTime);
  FadeTo(*lock, 0, kExitTime);
  for (const int cell : MergeBoard::CellsOf(area)) FadeTo(*covers_[std::size_t(cell)], 0, kFadeTime);
  co_await Seconds(kOpenTime);
}

void MergeGrid::FlyIn(int cell, Vec3 from) {
  const Ref<MergeItem> item = At(cell);
  if (!item) return;
  const Vec3 home = item->node->Position();
  item->node->SetPosition(from);
  item->node->SetAsLastSibling();
  AnimAPI::FlyAnimStraight(*item->node, {.start = from, .end = home, .time = kFlightTime},
                           {.start = {0, 0, 1}, .mid = {1.2F, 1.2F, 1}, .end = {1, 1, 1}, .time = kFlightTime},
                           [item, place = PlaceOf(cell)] {
                             if (!item) return;
                             item->node->SetLocalPosition(place);
                             item->ShowLanded();
                             GameApp::Interface().GetSystem<ISoundSystem>()->PlaySound("food_freeze");
                           });
}

void MergeGrid::Select(int cell) {
  for (const Ref<MergeItem>& item : items_)
    if (item) item->Select(item->cell == cell);
}

Ref<MergeItem> MergeGrid::RemoveItem(int cell) {
  return At(cell) ? std::exchange(items_[std::size_t(cell)], nullptr) : nullptr;
}

// --- The player's moves ---

bool MergeGrid::CanMerge(const MergeItem& moved, int onto) const {
  const MergeItem* const other = At(onto);
  return other && other != &moved && other->state != MergeSearchState::Freeze &&
         Data().Items().CanMerge(moved.id, other->id);
}

void MergeGrid::Drag(const MergeItem& item) {
  const int cell = CellAt(item.node->LocalPosition());
  item.node->SetAsLastSibling();
  PulseHint(false);
  const Ref<MergeItem> below = CanMerge(item, cell) ? At(cell) : nullptr;
  if (glowing_ == below) return;
  if (glowing_) glowing_->Glow(false);
  if (below) below->Glow(true);
  glowing_ = below;
}

void MergeGrid::Drop(MergeItem& item) {
  if (glowing_) glowing_->Glow(false);
  glowing_ = nullptr;
  PulseHint(true);
  const int from = item.cell, to = CellAt(item.node->LocalPosition());
  auto& wheel = *Data().WheelData();
  const bool isMerge = CanMerge(item, to);
  // The item flies back if it can't stay where it was dropped. It also flies back if the board changed during the drag.
  if (At(from) != &item || Data().PlayAnim() || (!isMerge && (At(to) || !MergeBoard::IsOpen(to, level_))))
    return item.OriPos(PlaceOf(from));
  if (isMerge) {
    GetSystem<ISoundSystem>()->PlaySound("challenge_merge");
    wheel.pos[std::size_t(to)] = Data().Items().Merged(item.id, At(to)->id);
    std::erase(wheel.lockPos, to);
    At(to)->node->Destroy();
    EndHint();
    DelayHint();
    item.ShowMerged();
  } else {
    wheel.pos[std::size_t(to)] = item.id;
  }
  wheel.pos[std::size_t(from)] = 0;
  items_[std::size_t(from)] = nullptr;
  items_[std::size_t(to)] = &item;
  item.cell = to;
  item.node->name = "Item" + std::to_string(to);
  item.OriPos(PlaceOf(to));
  RequestHint();
  if (onMove) onMove();
}

// --- Hints ---

void MergeGrid::OnFrame() {
  constexpr float limitSearchTime = 2;
  if (std::ranges::any_of(hint_, [](const Ref<MergeItem>& item) { return !item; })) EndHint();
  if (!needSearch) return;
  searchTime += Time::Delta();
  if (searchTime < limitSearchTime || Data().PlayAnim()) return;
  needSearch = false;
  EndHint();
  hint_ = Pair();
  PulseHint(true);
}
void MergeGrid::PulseHint(bool pulses) {
  for (const Ref<MergeItem>& item : hint_)
    if (item) item->Pulse(pulses);
}
void MergeGrid::EndHint() {
  PulseHint(false);
  hint_.clear();
}
// Returns the first pair in the order of the cells. A joker only counts as the item that is moved.
std::vector<Ref<MergeItem>> MergeGrid::Pair() const {
  const auto isLocked = [](const MergeItem& item) { return item.state == MergeSearchState::Forbidden; };
  const auto isWild = [](const MergeItem& item) {
    const MergeBoard::Item* const known = Data().Items().Find(item.id);
    return known && known->isWild;
  };
  for (const Ref<MergeItem>& one : items_) {
    if (!one || one->state == MergeSearchState::Freeze) continue;
    for (const Ref<MergeItem>& other : items_)
      if (other && CanMerge(*one, other->cell) && !isWild(*other) && !(isLocked(*one) && isLocked(*other)))
        return {one, other};
  }
  return {};
}
