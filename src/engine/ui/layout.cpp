#include "engine/ui/layout.h"

#include "engine/draw/cache.h"
#include "engine/draw/scan.h"
#include "engine/frame.h"

// --- Running the layouts ---

struct Arrangement {
  std::uint64_t engine = 0;
  std::vector<Ref<Arranging>> all;

  static Arrangement& Now() {
    static Arrangement now;
    Engine& engine = Engine::Current();
    if (now.engine != engine.Number()) {
      now = {engine.Number(), {}};
      engine.At(FrameStep::Layout, [] { now.Run(); });
      engine.At(FrameStep::Quit, [] { now = {}; });
    }
    return now;
  }

  static int DepthOf(const Node* node) {
    int depth = 0;
    while ((node = node->Parent())) ++depth;
    return depth;
  }

  // Inserts a layout, sorted by its depth in the tree. The innermost layouts come first, because outer ones depend on
  // their size.
  void Add(Arranging& one) {
    one.seen_ = 0;
    const auto depth = [](const Ref<Arranging>& other) { return other ? DepthOf(other->node) : 0; };
    all.insert(std::ranges::upper_bound(all, DepthOf(one.node), std::ranges::greater(), depth), &one);
  }

  // Runs all layouts up to four times, because the size of inner layouts can also depend on outer ones.
  void Run() {
    for (int round = 0; round < 4; ++round)
      if (!RunOnce(nullptr)) break;
  }

  void Rebuild(Node& node) {
    for (Arranging* one : node.GetAllBelow<Arranging>()) one->seen_ = 0;
    for (int round = 0; round < 4; ++round)
      if (!RunOnce(&node)) break;
  }

  bool RunOnce(const Node* within) {
    bool changed = false;
    for (std::size_t i = 0; i < all.size(); ++i) {
      Arranging* one = all[i].Get();
      if (!one || !one->Running() || (within && one->node != within && !one->node->IsBelow(within))) continue;
      if (one->Signature() == one->seen_) continue;
      Guarded("layout", [&] { one->Arrange(); });
      one->seen_ = one->Signature();
      changed = true;
    }
    return changed;
  }
};

void Arranging::OnEnable() { Arrangement::Now().Add(*this); }
void Arranging::OnDisable() { std::erase(Arrangement::Now().all, Ref<Arranging>(this)); }

void RebuildLayout(Node& node) { Arrangement::Now().Rebuild(node); }

namespace {

Vec2 PlaceOf(TextAnchor anchor) { return {float(int(anchor) % 3) / 2, float(int(anchor) / 3) / 2}; }

// Places a child. `corner`: its upper left corner, relative to that of its parent.
void Put(Node& child, Vec2 corner, Vec2 size) {
  child.anchorMin = child.anchorMax = {0, 1};
  child.sizeDelta = size;
  child.anchoredPosition = {corner.x + size.x * child.pivot.x, -corner.y - size.y * (1 - child.pivot.y)};
}

}  // namespace

// --- Sizes ---

Vec2 PreferredSize(const Node& node) {
  const auto* element = FindPart<LayoutElement>(node, Part::LayoutElement);
  Vec2 size = node.Size();
  if (const auto* group = FindPart<LayoutGroup>(node, Part::LayoutGroup); group && group->Enabled()) {
    size = group->Preferred();
  } else if (const auto* text = FindPart<Text>(node, Part::Text)) {
    size = text->PreferredSize();
  } else if (const auto* image = FindPart<Image>(node, Part::Image); image && image->sprite) {
    size = image->sprite->size;
  }
  if (element && element->preferred.x >= 0) size.x = element->preferred.x;
  if (element && element->preferred.y >= 0) size.y = element->preferred.y;
  return size;
}

void LayoutElement::CopyFrom(const Component& other) {
  const auto& from = static_cast<const LayoutElement&>(other);
  ignored = from.ignored, preferred = from.preferred;
}

void ContentFitter::Arrange() {
  const Vec2 wanted = PreferredSize(*node);
  if (width) node->SetWidth(wanted.x);
  if (height) node->SetHeight(PreferredSize(*node).y);
}
std::uint64_t ContentFitter::Signature() const {
  return Hash() << width << height << PreferredSize(*node) << node->Size();
}
void ContentFitter::CopyFrom(const Component& other) {
  const auto& from = static_cast<const ContentFitter&>(other);
  width = from.width, height = from.height;
}

// --- Groups ---

void LayoutGroup::CopyFrom(const Component& other) {
  const auto& from = static_cast<const LayoutGroup&>(other);
  margins = from.margins, anchor = from.anchor;
}

namespace {

bool Counts(const Node* child) {
  if (!child->ActiveSelf()) return false;
  const auto* element = FindPart<LayoutElement>(*child, Part::LayoutElement);
  return !element || !element->ignored;
}

}  // namespace

std::vector<Node*> LayoutGroup::Arranged() const {
  std::vector<Node*> children(node->Children().begin(), node->Children().end());
  std::erase_if(children, [](const Node* child) { return !Counts(child); });
  return children;
}

std::uint64_t LayoutGroup::Signature() const {
  Hash mix;
  mix << node->Size() << margins.left << margins.right << margins.top << margins.bottom << std::uint64_t(anchor);
  for (const Node* child : node->Children())
    if (Counts(child)) mix << std::uint64_t(reinterpret_cast<std::uintptr_t>(child)) << child->Size();
  return mix;
}

std::uint64_t LinearLayout::Signature() const {
  Hash mix;
  mix << LayoutGroup::Signature() << spacing << fitWidth << fitHeight << stretchWidth << stretchHeight << reversed;
  if (fitWidth || fitHeight)
    for (const Node* child : node->Children())
      if (Counts(child)) mix << PreferredSize(*child);
  return mix;
}

Vec2 LinearLayout::SizeOf(const Node& child) const {
  Vec2 size = child.Size();
  if (!fitWidth && !fitHeight) return size;
  const Vec2 wanted = PreferredSize(child);
  if (fitWidth) size.x = wanted.x;
  if (fitHeight) size.y = wanted.y;
  return size;
}

Vec2 LinearLayout::Preferred() const {
  float along = 0, across = 0;
  int count = 0;
  for (const Node* child : node->Children()) {
    if (!Counts(child)) continue;
    ++count;
    const Vec2 size = SizeOf(*child);
    along += vertical_ ? size.y : size.x;
    across = std::max(across, vertical_ ? size.x : size.y);
  }
  along += spacing * float(std::max(0, count - 1));
  const Vec2 size = vertical_ ? Vec2{across, along} : Vec2{along, across};
  return size + Vec2{margins.left + margins.right, margins.top + margins.bottom};
}

void LinearLayout::Arrange() {
  std::vector<Node*> children = Arranged();
  if (reversed) std::ranges::reverse(children);
  const Vec2 room = node->Size() - Vec2{margins.left + margins.right, margins.top + margins.bottom};
  const Vec2 left = node->Size() - Preferred(), place = PlaceOf(anchor);
  const bool stretches = vertical_ ? stretchHeight : stretchWidth;
  const float share = std::max(0.f, vertical_ ? left.y : left.x) / float(std::max<std::size_t>(1, children.size()));
  float at =
      vertical_ ? margins.top + (stretches ? 0 : left.y * place.y) : margins.left + (stretches ? 0 : left.x * place.x);
  for (Node* child : children) {
    Vec2 size = SizeOf(*child);
    if (stretches) (vertical_ ? size.y : size.x) += share;
    if (vertical_ ? stretchWidth : stretchHeight) (vertical_ ? size.x : size.y) = vertical_ ? room.x : room.y;
    if (vertical_)
      Put(*child, {margins.left + (room.x - size.x) * place.x, at}, size);
    else
      Put(*child, {at, margins.top + (room.y - size.y) * place.y}, size);
    at += (vertical_ ? size.y : size.x) + spacing;
  }
}

void LinearLayout::CopyFrom(const Component& other) {
  LayoutGroup::CopyFrom(other);
  const auto& from = static_cast<const LinearLayout&>(other);
  spacing = from.spacing, fitWidth = from.fitWidth, fitHeight = from.fitHeight;
  stretchWidth = from.stretchWidth, stretchHeight = from.stretchHeight, reversed = from.reversed;
}

std::uint64_t GridLayout::Signature() const {
  return Hash() << LayoutGroup::Signature() << cell << spacing << std::uint64_t(fixed) << std::uint64_t(count)
                << columnFirst;
}

int GridLayout::Columns(int children) const {
  if (fixed == Count::Columns) return std::max(1, count);
  if (fixed == Count::Rows) return std::max(1, (children + std::max(1, count) - 1) / std::max(1, count));
  const float room = node->Size().x - margins.left - margins.right;
  return std::max(1, int((room + spacing.x + 0.001f) / std::max(1.f, cell.x + spacing.x)));
}

Vec2 GridLayout::Preferred() const {
  const int children = int(std::ranges::count_if(node->Children(), Counts)),
            columns = std::min(Columns(children), std::max(1, children));
  const int rows = (children + columns - 1) / columns;
  return {margins.left + margins.right + float(columns) * (cell.x + spacing.x) - spacing.x,
          margins.top + margins.bottom + float(rows) * (cell.y + spacing.y) - (rows ? spacing.y : 0)};
}

void GridLayout::Arrange() {
  const auto children = Arranged();
  const int columns = Columns(int(children.size()));
  const int rows = std::max(1, (int(children.size()) + columns - 1) / columns);
  const Vec2 first = (node->Size() - Preferred()) * PlaceOf(anchor) + Vec2{margins.left, margins.top};
  for (int i = 0; i < int(children.size()); ++i) {
    const int column = columnFirst ? i / rows : i % columns, row = columnFirst ? i % rows : i / columns;
    Put(*children[i], first + (cell + spacing) * Vec2{float(column), float(row)}, cell);
  }
}

void GridLayout::CopyFrom(const Component& other) {
  LayoutGroup::CopyFrom(other);
  const auto& from = static_cast<const GridLayout&>(other);
  cell = from.cell, spacing = from.spacing, fixed = from.fixed, count = from.count, columnFirst = from.columnFirst;
}
