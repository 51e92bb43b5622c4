#include "engine/ui/rule_layout.h"

#include "engine/draw/art.h"
#include "engine/ui/captioned.h"
#include "engine/ui/dress.h"
#include "engine/ui/house.h"
#include "engine/ui/loose_layout.h"
#include "engine/ui/names.h"
#include "engine/ui/rule_flow.h"
#include "engine/ui/spoken.h"

namespace {

using Role = RuleItem::Role;
using Frame = RuleFlow::Frame;

constexpr float kPanelWidth = 672, kMargin = 28, kPartWidth = 320;
constexpr float kHeader = 76;

// --- Pictures and texts, after all sizes are known ---

// Returns the name that determines a node's picture. For a name like "icon", this is the name of a node above.
std::string ArtNameOf(const Node& node) {
  constexpr std::string_view kVague[] = {"icon", "item", "pic", "picture", "sprite", "spine", "card"};
  for (const Node* named = &node; named; named = named->Parent()) {
    const auto words = WordsOf(named->name);
    const bool vague = std::ranges::all_of(words, [&](const std::string& word) {
      return std::ranges::find(kVague, std::string_view(word)) != std::end(kVague);
    });
    if (!vague) return named->name;
  }
  return node.name;
}

std::string InCapitals(std::string text) {
  std::ranges::transform(text, text.begin(), [](unsigned char c) { return char(std::toupper(c)); });
  return text;
}

void DressTitle(Node& node, std::string_view name) {
  Text* text = DressText(node, InCapitals(SpokenOf(name)), std::clamp(int(node.Size().y * 0.7f), 16, 42));
  text->color = palette::kTitle;
  text->style.bold = true;
  text->outline = palette::kInk.WithAlpha(0.7f);
}

// Prepares a text that the game fills in later, with a caption that says what a number means.
void DressLabel(Node& node) {
  const int size = std::clamp(int(node.Size().y * 0.5f), 14, 30);
  DressText(node, "", size);
  std::string caption;
  for (const Node* named = &node; named && caption.empty(); named = named->Parent())
    caption = SpokenOf(named->name, Spoken::KnownWords);
  Captioned::AddTo(node, caption, size + 8);
}

// Prepares a button. `label`: the button's text, if the screen declares the text as an element of its own.
void DressPlainButton(Node& node, const RuleItem* label) {
  if (!label && house::IconButton(node.name)) return void(DressButton(node, {}));
  const std::string spoken = SpokenOf(node.name), caption = spoken.empty() ? "OK" : InCapitals(spoken);
  DressButton(node, label ? " " : caption);
  if (!label) return;
  label->node->Fill();
  label->node->sizeDelta = node.Size() * -0.2f;
  DressText(*label->node, caption, std::clamp(int(node.Size().y * 0.42f), 14, 40))->outline =
      palette::kInk.WithAlpha(0.55f);
}

// Prepares a slider, with its name at the left.
void DressSliderWithCaption(Node& node) {
  const Vec2 size = node.Size();
  if (size.x >= 280) {
    const Vec2 middle = node.anchoredPosition;
    const float caption = size.x * 0.34f;
    Node* beside = Node::Create("Caption", node.Parent());
    PutAt(*beside, middle.x - size.x / 2, -middle.y - size.y / 2, caption - 12, size.y);
    DressText(*beside, SpokenOf(node.name), std::clamp(int(size.y * 0.46f), 14, 28))->style.anchor =
        TextAnchor::MiddleLeft;
    PutAt(node, middle.x - size.x / 2 + caption, -middle.y - size.y / 2, size.x - caption, size.y);
  }
  DressSlider(node);
}

void Dress(RuleItem& item) {
  Node& node = *item.node;
  const bool inner = HasInner(item);
  switch (item.role) {
    case Role::Title:
      DressTitle(node, node.name);
      break;
    case Role::Label:
      DressLabel(node);
      break;
    case Role::Picture:
      if (inner) {
        DressImage(node, house::Plate());
      } else if (auto* image = node.Get<Image>()) {
        const std::string named = ArtNameOf(node);
        image->sprite = StandInSprite(TellsPicture(named) ? named : "star");
        image->keepAspect = true;
      }
      break;
    case Role::Button:
    case Role::Corner:
      if (!inner) return DressPlainButton(node, item.items.empty() ? nullptr : &item.items.front());
      DressImage(node, house::Button(house::ToneFor(node.name)));
      MakeButton(node);
      break;
    case Role::Slider:
      DressSliderWithCaption(node);
      break;
    case Role::Toggle:
      DressToggle(node, {});
      break;
    case Role::Field:
      DressInputField(node, SpokenOf(node.name) + " ");
      break;
    case Role::List:
      if (Node& content = *DressScrollView(node)->content; !content.Get<LayoutGroup>()) content.Add<LooseLayout>();
      break;
    case Role::Area:
    case Role::Block:
      if (inner)
        DressImage(node, house::Plate())->rayTarget = false;
      else if (!node.Get<LayoutGroup>())
        node.Add<LooseLayout>();
      break;
    case Role::Behind:
      node.Fill();
      node.SetAsFirstSibling();
      // The image is transparent, but takes presses, and the game may darken it.
      node.GetOrAdd<Image>()->color = {0, 0, 0, 0};
      break;
    case Role::Above:
      node.Fill();
      break;
    case Role::Silent:
      break;
  }
  for (RuleItem& below : item.items) Dress(below);
}

// --- The whole screen ---

bool Shows(const std::vector<RuleItem>& items) {
  return std::ranges::any_of(items, [](const RuleItem& item) {
    constexpr Role kUnseen[] = {Role::Silent, Role::Behind, Role::Above};
    if (item.prototype || std::ranges::find(kUnseen, item.role) != std::end(kUnseen)) return false;
    return item.role != Role::Area || !item.items.empty();
  });
}

bool IsScreen(const Node& node) {
  const Vec2 size = node.Size();
  return size.x >= 500 && size.y >= 700;
}

struct Sheet {
  int level;
  float height, scale;
  float listMore = 0;
};
Sheet Fit(const std::vector<RuleItem>& items, float width, float most, Frame frame) {
  Sheet sheet{0, 0, 1};
  for (int level = 0; level < RuleFlow::kLevels; ++level) {
    sheet = {level, RuleFlow(level).Height(items, width, frame), 1};
    if (sheet.height > most) continue;
    // Lists get the height that is left over.
    const float more = std::max(0.f, most * 0.85f - sheet.height);
    const float height = RuleFlow(level, more).Height(items, width, frame);
    return height <= most ? Sheet{level, height, 1, more} : sheet;
  }
  sheet.scale = most / sheet.height;
  return sheet;
}

// Hides prototypes (nodes that the game copies), and gives them a size, since they aren't placed with the other
// elements.
void ArrangePrototypes(std::vector<RuleItem>& items, float width) {
  constexpr float kPadding = RuleFlow::kPadding;
  for (RuleItem& item : items) {
    ArrangePrototypes(item.items, item.prototype ? width - 2 * kPadding : width);
    if (!item.prototype) continue;
    Vec2 size{std::min(width, 120.f), 120};
    if (item.role == Role::Label) size = {std::min(width, 280.f), 56};
    if (item.role == Role::Button) size = {std::min(width, 280.f), 84};
    if (HasInner(item)) {
      const RuleFlow flow(item.items.size() > 6 ? 3 : 2);
      size = {width, flow.Height(item.items, width - 2 * kPadding, Frame::Part) + 2 * kPadding};
      flow.Place(item.items, kPadding, kPadding, width - 2 * kPadding, Frame::Part);
    }
    PutAt(*item.node, 0, 0, size.x, size.y);
    item.node->SetActive(false);
  }
}

// Removes the item with this role from the list, and returns it.
std::optional<RuleItem> Take(std::vector<RuleItem>& items, Role role) {
  const auto found = std::ranges::find_if(
      items, [&](const RuleItem& item) { return item.role == role && !item.prototype && item.items.empty(); });
  if (found == items.end()) return {};
  RuleItem taken = std::move(*found);
  items.erase(found);
  return taken;
}

// Places all items into the panel. If they don't fit even at their smallest size, the whole content is scaled down.
void PlaceInto(Node& panel, std::vector<RuleItem>& items, const Sheet& sheet, float left, float top, float width,
               Frame frame) {
  if (sheet.scale == 1) return RuleFlow(sheet.level, sheet.listMore).Place(items, left, top, width, frame);
  Node* small = Node::Create("Content", &panel);
  PutAt(*small, left, top, width, sheet.height);
  small->pivot = {0.5f, 1};
  small->anchoredPosition = {left + width / 2, -top};
  small->scale = {sheet.scale, sheet.scale, 1};
  for (RuleItem& item : items)
    if (item.node->Parent() == &panel) item.node->SetParent(small, Keep::Local);
  RuleFlow(sheet.level, sheet.listMore).Place(items, 0, 0, width, frame);
}

// Places the title on a ribbon over the panel's upper edge, and the close button on its corner, as in
// parts/window.layout.
void ArrangeHead(const Node& view, Node& panel, Node* title, RuleItem* close) {
  constexpr Vec2 kRibbon{500, 96};
  constexpr float kAbove = 40, kClose = 80, kBeyond = 14;
  const float width = panel.sizeDelta.x, left = (width - kRibbon.x) / 2;
  if (title || !SpokenOf(view.name).empty()) {
    Node* const ribbon = Node::Create("Ribbon", &panel);
    PutAt(*ribbon, left, -kAbove, kRibbon.x, kRibbon.y);
    DressImage(*ribbon, house::Ribbon())->rayTarget = false;
    if (!title) title = Node::Create("Title", &panel);
    title->SetAsLastSibling();
    PutAt(*title, left + 30, 10 - kAbove, kRibbon.x - 60, kRibbon.y - 20);
    DressTitle(*title, view.name);
  }
  if (!close) return;
  PutAt(*close->node, width + kBeyond - kClose, -kBeyond, kClose, kClose);
  Dress(*close);
  close->node->SetAsLastSibling();
}

void ArrangeScreen(Node& view, Node& panel, std::vector<RuleItem>& items) {
  const Vec2 room = view.Size();
  const float width = std::min(kPanelWidth, room.x - 24), inner = width - 2 * kMargin;
  std::optional<RuleItem> title = Take(items, Role::Title), close = Take(items, Role::Corner);
  GroupFamilies(items, panel);
  const Sheet sheet = Fit(items, inner, std::min(room.y - 100, 1460.f) - kHeader - kMargin, Frame::Screen);
  panel.sizeDelta = {width, std::max(sheet.height * sheet.scale, 60.f) + kHeader + kMargin};
  PlaceInto(panel, items, sheet, kMargin, kHeader, inner, Frame::Screen);
  ArrangeHead(view, panel, title ? title->node : nullptr, close ? &*close : nullptr);
}

// Arranges elements in a small part of a screen. If `beside` is true, this part is at the bottom, below all other
// elements.
void ArrangePart(Node& view, Node& part, std::vector<RuleItem>& items, bool beside) {
  const Vec2 room = beside ? Vec2{} : view.Size();
  const float width = room.x > 0 ? room.x : beside ? kPanelWidth - 2 * kMargin : kPartWidth;
  const Sheet sheet = Fit(items, width, room.y > 0 ? room.y : 1400, Frame::Part);
  part.sizeDelta = {width, sheet.height * sheet.scale};
  PlaceInto(part, items, sheet, 0, 0, width, Frame::Part);
  if (view.Size() == Vec2{}) view.sizeDelta = part.sizeDelta;
  if (!beside) return;
  part.anchorMin = part.anchorMax = part.pivot = {0.5f, 0};
  part.anchoredPosition = {0, 12};
}

}  // namespace

void LayOutByRule(Component& view) {
  Node& node = *view.node;
  const bool fresh = node.ChildCount() == 0;
  if (fresh && node.Size() == Vec2{} && node.Parent() && IsScreen(*node.Parent())) node.Fill();
  const bool screen = IsScreen(node);
  Node* panel = Node::Create(fresh ? "Panel" : "Elements", &node);
  panel->SetActive(false);  // components wake only when all elements are in place
  std::vector<RuleItem> items = MakeRuleItems(view, *panel);
  if (fresh && screen && Shows(items)) {
    Node* shade = Node::Create("Shade", &node);
    shade->Fill();
    shade->SetAsFirstSibling();
    shade->Add<Image>()->color = {0.04f, 0.01f, 0.1f, 0.62f};
    panel->Add<Image>()->sprite = house::Panel();
    ArrangeScreen(node, *panel, items);
  } else {
    ArrangePart(node, *panel, items, screen);
  }
  ArrangePrototypes(items, std::min(panel->sizeDelta.x, kPanelWidth - 2 * kMargin));
  for (RuleItem& item : items) Dress(item);
  panel->SetActive(true);
}
