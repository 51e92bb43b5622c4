#include "engine/ui/rule_layout.h"

#include "engine/draw/art.h"
#include "engine/ui/dress.h"
#include "engine/ui/house.h"
#include "engine/ui/loose_layout.h"
#include "engine/ui/names.h"
#include "engine/ui/rule_items.h"

namespace {

using Role = RuleItem::Role;

constexpr float kPanelWidth = 672, kMargin = 28, kHeader = 96, kPartWidth = 320, kPadding = 14;

// The more there is to be shown, the smaller it becomes: from level to level.
struct Density {
  float gap, label, button, picture, field, list, area;
  int labelColumns, buttonColumns, blockColumns;
};
constexpr Density kDensities[] = {
    {18, 56, 88, 150, 76, 460, 110, 1, 1, 1}, {16, 52, 84, 132, 72, 380, 96, 2, 2, 1},
    {14, 46, 76, 112, 66, 300, 84, 2, 2, 2},  {12, 42, 68, 96, 60, 240, 70, 2, 3, 2},
    {10, 38, 58, 80, 52, 190, 56, 3, 3, 3},   {8, 32, 48, 64, 44, 150, 46, 3, 4, 3},
    {6, 26, 40, 50, 36, 120, 36, 4, 5, 4},
};

struct Cells {
  float width, height;
  int columns;
};

void Place(Node& node, float x, float y, float width, float height) {
  node.anchorMin = node.anchorMax = {0, 1};
  node.pivot = {0.5f, 0.5f};
  node.sizeDelta = {width, height};
  node.anchoredPosition = {x + width / 2, -y - height / 2};
}

class Flow {
 public:
  Flow(int level, bool place) : d_(kDensities[level]), level_(level), place_(place) {}

  // From the frame's upper left corner on. Answers how far down it comes.
  float Run(std::vector<RuleItem>& items, float left, float top, float width) {
    float y = top;
    constexpr Role kOrder[] = {Role::Title, Role::Picture, Role::Label, Role::Field,  Role::Slider, Role::Toggle,
                               Role::Block, Role::Area,    Role::List,  Role::Button, Role::Corner};
    for (Role role : kOrder) {
      std::vector<RuleItem*> same;
      for (RuleItem& item : items)
        if (GroupOf(item) == role && !item.prototype) same.push_back(&item);
      if (same.empty()) continue;
      if (y > top) y += d_.gap;
      y = role == Role::Block ? Blocks(same, left, y, width) : Grid(role, same, left, y, width);
    }
    return y;
  }

  static bool HasInner(const RuleItem& item) { return !item.items.empty() && !IsCaption(item); }

 private:
  static Role GroupOf(const RuleItem& item) {
    if (item.role == Role::Behind || item.role == Role::Silent) return Role::Silent;
    return HasInner(item) ? Role::Block : item.role;
  }
  // A button with nothing but a text on it.
  static bool IsCaption(const RuleItem& item) {
    return item.items.size() == 1 && item.role == Role::Button && item.items.front().role == Role::Label;
  }

  Cells CellsFor(Role role, int count, float width) const {
    const auto across = [&](int columns) {
      columns = std::clamp(columns, 1, std::max(1, count));
      return std::pair{(width - d_.gap * float(columns - 1)) / float(columns), columns};
    };
    const auto cells = [&](int columns, float height) {
      const auto [each, used] = across(columns);
      return Cells{each, height, used};
    };
    const bool narrow = width < 400;
    switch (role) {
      case Role::Title:
        return cells(1, d_.label * 1.2f);
      case Role::Picture:
      case Role::Corner: {
        const float side = std::min({role == Role::Corner ? d_.button : d_.picture, width, narrow ? 90.f : 1e3f});
        const int columns = std::max(1, int((width + d_.gap) / (side + d_.gap)));
        return {side, side, std::min(columns, count)};
      }
      case Role::Label:
        return cells(narrow ? std::max(1, d_.labelColumns / 2) : d_.labelColumns, d_.label);
      case Role::Field:
        return cells(1, d_.field);
      case Role::Slider:
        return cells(level_ > 3 ? 2 : 1, d_.field * 0.75f);
      case Role::Toggle:
        return cells(narrow ? 1 : std::max(2, d_.labelColumns), d_.field * 0.85f);
      case Role::Area:
        return cells(narrow ? 2 : 3, d_.area);
      case Role::List:
        return cells(1, d_.list / float(std::max(1, count)) + (count > 1 ? d_.list / 4 : 0));
      default: {
        Cells buttons = cells(narrow ? 1 : std::min(d_.buttonColumns, count == 4 ? 2 : 9), d_.button);
        buttons.width = std::min(buttons.width, 340.f);
        return buttons;
      }
    }
  }

  float Grid(Role role, std::vector<RuleItem*>& items, float left, float y, float width) {
    const int count = int(items.size());
    const Cells cells = CellsFor(role, count, width);
    for (int first = 0; first < count; first += cells.columns) {
      const int here = std::min(cells.columns, count - first);
      const float taken = float(here) * (cells.width + d_.gap) - d_.gap;
      float x = left + (width - taken) / 2;
      for (int i = first; place_ && i < first + here; ++i, x += cells.width + d_.gap)
        Place(*items[std::size_t(i)]->node, x, y, cells.width, cells.height);
      y += cells.height + (first + here < count ? d_.gap : 0);
    }
    return y;
  }

  // Parts with elements of their own, beside each other where there are several.
  float Blocks(std::vector<RuleItem*>& items, float left, float y, float width) {
    const int count = int(items.size());
    const int columns = std::min(count, width < 400  ? 1
                                        : count == 1 ? 1
                                                     : std::max(d_.blockColumns, count > 2 ? 2 : 1));
    const float each = (width - d_.gap * float(columns - 1)) / float(columns);
    for (int first = 0; first < count; first += columns) {
      const int here = std::min(columns, count - first);
      float height = 0;
      for (int i = first; i < first + here; ++i)
        height = std::max(height, Flow(level_, false).Run(items[std::size_t(i)]->items, 0, 0, each - 2 * kPadding));
      height += 2 * kPadding;
      for (int i = first; place_ && i < first + here; ++i) {
        RuleItem& item = *items[std::size_t(i)];
        Place(*item.node, left + float(i - first) * (each + d_.gap), y, each, height);
        Flow(level_, true).Run(item.items, kPadding, kPadding, each - 2 * kPadding);
      }
      y += height + (first + here < count ? d_.gap : 0);
    }
    return y;
  }

  const Density& d_;
  const int level_;
  const bool place_;
};

// --- What they look like, once their sizes are known ---

void Dress(RuleItem& item);

void DressAll(std::vector<RuleItem>& items) {
  for (RuleItem& item : items) Dress(item);
}

void Dress(RuleItem& item) {
  Node& node = *item.node;
  const Vec2 size = node.Size();
  const std::string caption = CaptionOf(node.name);
  const int letters = std::clamp(int(size.y * 0.5f), 14, 30);
  switch (item.role) {
    case Role::Title: {
      Text* text = DressText(node, caption, std::clamp(int(size.y * 0.66f), 16, 44));
      text->color = palette::kTitle;
      text->style.bold = true;
      text->outline = palette::kInk.WithAlpha(0.7f);
      break;
    }
    case Role::Label:
      DressText(node, caption, letters)->color = palette::kText;
      break;
    case Role::Picture:
      if (Flow::HasInner(item)) {
        DressImage(node, house::Plate());
      } else if (auto* image = node.Get<Image>()) {
        image->sprite = StandInSprite(node.name);
        image->keepAspect = true;
      }
      break;
    case Role::Button:
    case Role::Corner:
      if (Flow::HasInner(item)) {
        DressImage(node, house::Button(house::ToneFor(node.name)));
        node.GetOrAdd<Button>();
      } else {
        DressButton(node, {});
      }
      break;
    case Role::Slider:
      DressSlider(node);
      break;
    case Role::Toggle:
      DressToggle(node, {});
      break;
    case Role::Field:
      DressInputField(node, {});
      break;
    case Role::List: {
      ScrollView* view = DressScrollView(node);
      view->content->Add<LooseLayout>();
      break;
    }
    case Role::Area:
    case Role::Block:
      if (!item.items.empty())
        DressImage(node, house::Plate())->rayTarget = false;
      else if (!node.Get<LayoutGroup>())
        node.Add<LooseLayout>();
      break;
    case Role::Behind:
      node.Fill();
      node.SetAsFirstSibling();
      if (auto* image = node.GetOrAdd<Image>(); node.Get<Button>() || WordsOf(node.name).back() == "mask")
        image->color = {0, 0, 0, 0};
      else
        image->sprite = house::Panel();
      break;
    case Role::Silent:
      break;
  }
  DressAll(item.items);
}

// --- The whole ---

bool Shows(const std::vector<RuleItem>& items) {
  return std::ranges::any_of(items, [](const RuleItem& item) {
    return !item.prototype && item.role != Role::Silent && item.role != Role::Behind &&
           (item.role != Role::Area || !item.items.empty());
  });
}

bool IsScreen(const Node& node) {
  const Vec2 size = node.Size();
  return size.x >= 500 && size.y >= 700;
}

struct Sheet {
  int level;
  float height, scale;
};
Sheet Fit(std::vector<RuleItem>& items, float width, float most) {
  Sheet sheet{0, 0, 1};
  for (int level = 0; level < int(std::size(kDensities)); ++level) {
    sheet = {level, Flow(level, false).Run(items, 0, 0, width), 1};
    if (sheet.height <= most) return sheet;
  }
  sheet.scale = most / sheet.height;
  return sheet;
}

// Copies are made of it, so it lies apart and has a size of its own.
void ArrangePrototype(RuleItem& item, float width) {
  float height = 120;
  if (item.items.empty()) {
    width = std::min(width, item.role == Role::Label || item.role == Role::Button ? 280.f : height);
    height = item.role == Role::Label ? 56 : item.role == Role::Button ? 84 : height;
  } else {
    const int level = item.items.size() > 6 ? 3 : 2;
    height = Flow(level, true).Run(item.items, kPadding, kPadding, width - 2 * kPadding) + kPadding;
  }
  Place(*item.node, 0, 0, width, height);
  item.node->SetActive(false);
}

void ArrangePrototypes(std::vector<RuleItem>& items, float width) {
  for (RuleItem& item : items) {
    if (item.prototype) ArrangePrototype(item, width);
    ArrangePrototypes(item.items, item.prototype ? width - 2 * kPadding : width);
  }
}

RuleItem* FindRole(std::vector<RuleItem>& items, Role role) {
  for (RuleItem& item : items)
    if (item.role == role && !item.prototype) return &item;
  return nullptr;
}

void ArrangeScreen(Node& view, Node& panel, std::vector<RuleItem>& items) {
  const Vec2 room = view.Size();
  const float width = std::min(kPanelWidth, room.x - 24), inner = width - 2 * kMargin;
  const float most = std::min(room.y - 120, 1440.f) - kHeader - kMargin;
  RuleItem* title = FindRole(items, Role::Title);
  RuleItem* close = FindRole(items, Role::Corner);
  for (RuleItem* apart : {title, close})
    if (apart) apart->prototype = true;  // they have places of their own
  const Sheet sheet = Fit(items, inner, most);
  const float height = std::max(sheet.height * sheet.scale, 60.f) + kHeader + kMargin;
  panel.sizeDelta = {width, height};
  if (sheet.scale < 1) {
    Node* small = Node::Create("Content", &panel);
    small->scale = {sheet.scale, sheet.scale, 1};
    Place(*small, kMargin, kHeader, inner, sheet.height);
    small->pivot = {0.5f, 1}, small->anchoredPosition = {width / 2, -kHeader};
    for (RuleItem& item : items)
      if (&item != title && &item != close && item.role != Role::Behind) item.node->SetParent(small, Keep::Local);
    Flow(sheet.level, true).Run(items, 0, 0, inner);
  } else {
    Flow(sheet.level, true).Run(items, kMargin, kHeader, inner);
  }
  for (RuleItem* apart : {title, close})
    if (apart) apart->prototype = false;
  Node* heading = title ? title->node : Node::Create("Title", &panel);
  Place(*heading, 96, 18, width - 192, 60);
  if (!title) {
    RuleItem own{heading, Role::Title, false, {}};
    Dress(own);
    heading->Get<Text>()->SetText(CaptionOf(view.name));
  }
  if (close) Place(*close->node, width - 84, 12, 72, 72);
}

}  // namespace

void LayOutByRule(Component& view) {
  Node& node = *view.node;
  const bool fresh = node.ChildCount() == 0;
  if (fresh && node.Size() == Vec2{} && node.Parent()) {
    if (IsScreen(*node.Parent())) node.Fill();
  }
  const bool screen = IsScreen(node);
  // Nothing in it wakes before all of it stands.
  Node* panel = Node::Create(fresh && screen ? "Panel" : "Elements", &node);
  panel->SetActive(false);
  std::vector<RuleItem> items = MakeRuleItems(view, *panel);
  const bool shows = Shows(items);
  const float width = screen ? kPanelWidth - 2 * kMargin : node.Size().x > 0 ? node.Size().x : kPartWidth;
  if (fresh && screen && shows) {
    ArrangeScreen(node, *panel, items);
    panel->Add<Image>()->sprite = house::Panel();
    Node* shade = Node::Create("Shade", &node);
    shade->Fill();
    shade->Add<Image>()->color = {0.04f, 0.01f, 0.1f, 0.62f};
    shade->SetAsFirstSibling();
  } else {
    const float most = node.Size().y > 0 && !screen ? node.Size().y : 1400;
    const Sheet sheet = Fit(items, width, most);
    Flow(sheet.level, true).Run(items, 0, 0, width);
    panel->sizeDelta = {width, sheet.height};
    panel->scale = {sheet.scale, sheet.scale, 1};
    if (node.Size() == Vec2{}) node.sizeDelta = panel->sizeDelta;
    if (!fresh && screen) {  // beside what the screen already has
      panel->anchorMin = panel->anchorMax = panel->pivot = {0.5f, 0};
      panel->anchoredPosition = {0, 12};
    }
  }
  ArrangePrototypes(items, width);
  DressAll(items);
  panel->SetActive(true);
}
