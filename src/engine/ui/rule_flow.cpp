#include "engine/ui/rule_flow.h"

#include "engine/ui/house.h"
#include "engine/ui/names.h"

using Role = RuleItem::Role;

struct RuleFlow::Density {
  float gap, label, button, picture, field, list, area;
  int labelColumns, buttonColumns, blockColumns;
};

namespace {

constexpr float kNarrow = 400;

bool Says(const RuleItem& item, std::initializer_list<std::string_view> words) {
  return std::ranges::any_of(WordsOf(item.node->name), [&](const std::string& word) {
    return std::ranges::find(words, std::string_view(word)) != words.end();
  });
}

// The sections of a screen, from top to bottom. Elements in the section None aren't arranged.
enum class Section {
  Title,
  Top,
  Pictures,
  Labels,
  Fields,
  Sliders,
  Toggles,
  Blocks,
  Areas,
  Lists,
  Buttons,
  Bottom,
  None
};

Section SectionOf(const RuleItem& item) {
  if (item.prototype || item.role == Role::Behind || item.role == Role::Above || item.role == Role::Silent)
    return Section::None;
  const bool buttons =
      std::ranges::all_of(item.items, [](const RuleItem& inner) { return inner.role == Role::Button; });
  if (HasInner(item))
    return buttons || Says(item, {"top", "tab", "tabs", "head"}) ? Section::Top
           : Says(item, {"bottom", "foot"})                      ? Section::Bottom
                                                                 : Section::Blocks;
  switch (item.role) {
    case Role::Title:
      return Section::Title;
    case Role::Picture:
      return Section::Pictures;
    case Role::Label:
      return Section::Labels;
    case Role::Field:
      return Section::Fields;
    case Role::Slider:
      return Section::Sliders;
    case Role::Toggle:
      return Section::Toggles;
    case Role::List:
      return Section::Lists;
    case Role::Button:
    case Role::Corner:
      return Section::Buttons;
    default:
      return Section::Areas;
  }
}

bool IsSign(const RuleItem& item) {
  return (item.role == Role::Button || item.role == Role::Corner) && house::IconButton(item.node->name);
}

}  // namespace

void PutAt(Node& node, float x, float y, float width, float height) {
  node.anchorMin = node.anchorMax = {0, 1};
  node.pivot = {0.5f, 0.5f};
  node.sizeDelta = {width, height};
  node.anchoredPosition = {x + width / 2, -y - height / 2};
}

bool HasInner(const RuleItem& item) {
  const bool caption = item.items.size() == 1 && item.role == Role::Button && item.items.front().role == Role::Label;
  return !item.items.empty() && !caption;
}

RuleFlow::RuleFlow(int level, float listMore)
    : d_([level]() -> const Density& {
        static constexpr Density kDensities[kLevels] = {
            {18, 74, 88, 150, 76, 460, 64, 1, 2, 1}, {16, 64, 84, 132, 72, 380, 56, 2, 2, 1},
            {14, 56, 76, 112, 66, 300, 50, 2, 2, 2}, {12, 50, 68, 96, 60, 240, 44, 2, 3, 2},
            {10, 44, 58, 80, 52, 190, 38, 3, 3, 3},  {8, 36, 48, 64, 44, 150, 32, 3, 4, 3},
            {6, 26, 40, 50, 36, 120, 26, 4, 5, 4},
        };
        return kDensities[std::clamp(level, 0, kLevels - 1)];
      }()),
      listMore_(listMore) {}

float RuleFlow::Height(const std::vector<RuleItem>& items, float width, Frame frame) const {
  return Run(items, 0, 0, width, frame, false);
}

void RuleFlow::Place(std::vector<RuleItem>& items, float left, float top, float width, Frame frame) const {
  Run(items, left, top, width, frame, true);
}

float RuleFlow::Run(const std::vector<RuleItem>& items, float left, float top, float width, Frame frame,
                    bool place) const {
  float y = top;
  if (frame == Frame::Part && Strip(items, left, top, width, y, place)) return y;
  for (int section = 0; section < int(Section::None); ++section) {
    Items same;
    for (const RuleItem& item : items)
      if (SectionOf(item) == Section(section)) same.push_back(&item);
    if (same.empty()) continue;
    if (y > top) y += d_.gap;
    const bool blocks =
        section == int(Section::Top) || section == int(Section::Blocks) || section == int(Section::Bottom);
    // Places buttons with only a symbol apart from buttons with a text, since they don't look good side by side.
    Items signs;
    for (const RuleItem* item : same)
      if (IsSign(*item)) signs.push_back(item);
    if (blocks) {
      const bool bars = section != int(Section::Blocks) || width < kNarrow || same.size() == 1;
      const int columns = bars ? 1 : std::max(d_.blockColumns, same.size() == 3 ? 3 : same.size() > 2 ? 2 : 1);
      y = Blocks(same, std::min(columns, int(same.size())), left, y, width, place);
    } else if (!signs.empty()) {
      y = Grid(Role::Corner, signs, left, y, width, place);
      std::erase_if(same, [](const RuleItem* item) { return IsSign(*item); });
      if (!same.empty()) y = Grid(same.front()->role, same, left, y + d_.gap, width, place);
    } else {
      y = Grid(same.front()->role, same, left, y, width, place);
    }
  }
  return y;
}

RuleFlow::Cells RuleFlow::CellsFor(Role role, int count, float width) const {
  const bool narrow = width < kNarrow;
  const auto cells = [&](int columns, float height) {
    columns = std::clamp(columns, 1, count);
    return Cells{(width - d_.gap * float(columns - 1)) / float(columns), height, columns};
  };
  switch (role) {
    case Role::Title:
      return cells(1, d_.label * 1.2f);
    case Role::Picture:
    case Role::Corner: {
      const float side = std::min({role == Role::Corner ? d_.button : d_.picture, width, narrow ? 100.f : 1e3f});
      return {side, side, std::clamp(int((width + d_.gap) / (side + d_.gap)), 1, count)};
    }
    case Role::Label:
      return cells(narrow ? std::max(1, d_.labelColumns / 2) : d_.labelColumns, d_.label);
    case Role::Field:
      return cells(1, d_.field);
    case Role::Slider:
      return cells(1, d_.field * 0.8f);
    case Role::Toggle:
      return cells(narrow ? 1 : std::max(2, d_.labelColumns), d_.field * 0.85f);
    case Role::List:
      return cells(1, std::max(d_.list / float(count), d_.list / 3) + listMore_ / float(count));
    case Role::Button: {
      Cells buttons = cells(narrow ? 1 : count == 4 ? 2 : d_.buttonColumns, d_.button);
      buttons.width = std::min(buttons.width, 340.f);
      return buttons;
    }
    default:
      return cells(narrow ? 2 : 3, d_.area);
  }
}

float RuleFlow::Grid(Role role, const Items& items, float left, float y, float width, bool place) const {
  const int count = int(items.size());
  const Cells cells = CellsFor(role, count, width);
  for (int first = 0; first < count; first += cells.columns) {
    const int here = std::min(cells.columns, count - first);
    float x = left + (width - float(here) * (cells.width + d_.gap) + d_.gap) / 2;
    for (int i = first; place && i < first + here; ++i, x += cells.width + d_.gap)
      PutAt(*items[std::size_t(i)]->node, x, y, cells.width, cells.height);
    y += cells.height + (first + here < count ? d_.gap : 0);
  }
  return y;
}

// Places elements that contain other elements, side by side in columns.
float RuleFlow::Blocks(const Items& items, int columns, float left, float y, float width, bool place) const {
  const int count = int(items.size());
  const float each = (width - d_.gap * float(columns - 1)) / float(columns), inner = each - 2 * kPadding;
  for (int first = 0; first < count; first += columns) {
    const int here = std::min(columns, count - first);
    float height = 0;
    for (int i = first; i < first + here; ++i)
      height = std::max(height, Height(items[std::size_t(i)]->items, inner, Frame::Part));
    height += 2 * kPadding;
    const float start = left + float(columns - here) * (each + d_.gap) / 2;
    for (int i = first; place && i < first + here; ++i) {
      const RuleItem& item = *items[std::size_t(i)];
      PutAt(*item.node, start + float(i - first) * (each + d_.gap), y, each, height);
      Run(item.items, kPadding, kPadding, inner, Frame::Part, true);
    }
    y += height + (first + here < count ? d_.gap : 0);
  }
  return y;
}

// Places a few elements side by side, as in the row of a list. False if the elements don't fit into a row.
bool RuleFlow::Strip(const std::vector<RuleItem>& items, float left, float top, float width, float& bottom,
                     bool place) const {
  constexpr std::size_t kMaxItems = 6;
  constexpr float kMinTextWidth = 110;
  const float height = std::clamp(d_.label * 1.5f, 44.f, 84.f);
  Items inOrder;
  float fixed = 0;
  int texts = 0;
  for (Section section : {Section::Pictures, Section::Labels, Section::Buttons})
    for (const RuleItem& item : items) {
      if (SectionOf(item) != section) continue;
      inOrder.push_back(&item);
      if (item.role == Role::Picture || IsSign(item))
        fixed += height;
      else
        ++texts;
    }
  const auto standing =
      std::ranges::count_if(items, [](const RuleItem& item) { return SectionOf(item) != Section::None; });
  if (width < kNarrow || inOrder.size() < 2 || inOrder.size() > kMaxItems || std::ptrdiff_t(inOrder.size()) != standing)
    return false;
  const float rest = width - fixed - d_.gap * float(inOrder.size() - 1), each = rest / float(std::max(1, texts));
  if (texts > 0 && each < kMinTextWidth) return false;
  bottom = top + height;
  float x = texts ? left : left + rest / 2;
  for (const RuleItem* item : inOrder) {
    const float taken = item->role == Role::Picture || IsSign(*item) ? height : each;
    if (place) PutAt(*item->node, x, top, taken, height);
    x += taken + d_.gap;
  }
  return true;
}

// --- Grouping by name ---

namespace {

// Elements whose names differ in one word are a family. lPrice1 and lPrice2 are the words "1" and "2" in the family
// "price *".
struct Membership {
  std::string family, word;
};
std::vector<Membership> MembershipsOf(const RuleItem& item) {
  std::vector<Membership> all;
  if (SectionOf(item) == Section::None) return all;
  const auto words = WordsOf(item.node->name);
  for (std::size_t own = words.size(); own-- > 0;) {
    std::string family = std::to_string(int(item.role));
    for (std::size_t i = 0; i < words.size(); ++i) family += i == own ? " *" : " " + words[i];
    all.push_back({family, words[own]});
  }
  return all;
}

}  // namespace

void GroupFamilies(std::vector<RuleItem>& items, Node& frame) {
  // for each family: the words in which its members differ, such as "1" and "2" for lPrice1 and lPrice2
  std::map<std::string, std::vector<std::string>> families;
  for (const RuleItem& item : items)
    for (const auto& [family, word] : MembershipsOf(item)) families[family].push_back(word);
  // Makes cards of elements that belong together by name: lPrice1 with btnBuy1, lPrice2 with btnBuy2.
  std::map<std::vector<std::string>, std::set<std::string>> alike;
  for (auto& [family, words] : families)
    if (words.size() > 1) alike[words].insert(family);
  std::vector<std::pair<std::vector<std::string>, std::set<std::string>>> groups(alike.begin(), alike.end());
  std::erase_if(groups, [](const auto& group) { return group.second.size() < 2; });
  std::ranges::sort(groups, std::ranges::greater(), [](const auto& group) { return group.second.size(); });
  for (const auto& [words, members] : groups)
    for (const std::string& word : words) {
      RuleItem card{nullptr, Role::Area, false, {}};
      for (auto item = items.begin(); item != items.end();) {
        const bool fits = std::ranges::any_of(
            MembershipsOf(*item), [&](const Membership& of) { return of.word == word && members.contains(of.family); });
        if (!fits) {
          ++item;
          continue;
        }
        if (!card.node) card.node = Node::Create("Group " + word, &frame);
        item->node->SetParent(card.node, Keep::Local);
        card.items.push_back(std::move(*item));
        item = items.erase(item);
      }
      if (card.node) items.push_back(std::move(card));
    }
}
