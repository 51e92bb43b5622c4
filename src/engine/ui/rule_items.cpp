#include "engine/ui/rule_items.h"

#include "engine/templates.h"
#include "engine/ui/dress.h"
#include "engine/ui/house.h"
#include "engine/ui/names.h"

namespace {

using Role = RuleItem::Role;

bool Says(const Node& node, std::initializer_list<std::string_view> words) {
  return std::ranges::any_of(WordsOf(node.name), [&](const std::string& word) {
    return std::ranges::find(words, std::string_view(word)) != words.end();
  });
}

bool IsAbstract(const ElementKind& kind) { return kind.name == "Graphic" || kind.name == "Control"; }

Role RoleOf(const Node& node) {
  if (node.Get<InputField>()) return Role::Field;
  if (node.Get<Toggle>()) return Role::Toggle;
  if (node.Get<Slider>()) return Role::Slider;
  if (node.Get<ScrollView>()) return Role::List;
  if (node.Get<Button>()) {
    if (Says(node, {"mask", "bg", "full"})) return Role::Behind;
    return Says(node, {"close", "exit"}) && house::IconButton(node.name) ? Role::Corner : Role::Button;
  }
  if (node.Get<Text>()) return Says(node, {"title"}) ? Role::Title : Role::Label;
  if (node.Get<Graphic>()) return Says(node, {"bg", "background", "mask", "backdrop"}) ? Role::Behind : Role::Picture;
  if (node.Get<CanvasGroup>()) return Role::Above;  // a group without elements, which will contain effects
  for (const Component* component : node.Components())
    if (!dynamic_cast<const LayoutGroup*>(component)) return Role::Silent;
  const bool forEffects = Says(node, {"effect", "eff", "fx", "ani", "anim", "animation", "root", "pos", "point",
                                      "light", "particle", "parent", "mask", "fly"});
  return forEffects ? Role::Above : Role::Area;
}

class Maker {
 public:
  Maker(Component& view, Node& into) : view_(view), into_(into) {}

  std::vector<RuleItem> Run() {
    // Makes the parts of lists last, since the lists must exist before.
    const auto elements = ElementBase::Of(view_);
    for (bool listParts : {false, true})
      for (const ElementBase* element : elements)
        if (IsListPart(element->Path()) == listParts && !element->Present()) Make(*element);
    return std::move(items_);
  }

 private:
  static bool IsListPart(std::string_view path) { return path.ends_with("Content") || path.ends_with("Viewport"); }

  void Make(const ElementBase& element) {
    const std::string_view path = element.Path();
    Node* node = path.empty() ? view_.node : FindElement(*view_.node, path);
    RuleItem* item = node ? ItemOf(items_, node) : nullptr;
    if (!node) {
      item = NewItem(path);
      node = item ? item->node : NewPart(path);
    }
    if (IsAbstract(element.Kind()))
      node->GetOrAdd<Image>();
    else
      element.Kind().add(*node);
    if (auto* view = node->Get<ScrollView>()) AddScrollParts(*view);
    if (!item) {
      // A list's inner parts are transparent, so that the background behind the list stays visible.
      if (auto* image = node->Get<Image>(); image && IsListPart(path)) image->SetAlpha(0);
      return;
    }
    item->prototype |= element.IsPrototype();
    item->role = RoleOf(*node);
    AddInner(*item);
  }

  static RuleItem* ItemOf(std::vector<RuleItem>& items, const Node* node) {
    for (RuleItem& item : items) {
      if (item.node == node) return &item;
      if (RuleItem* below = ItemOf(item.items, node)) return below;
    }
    return nullptr;
  }

  // Makes items for the element and for those above it in `path`. Returns null if the screen's layout file already
  // places the element.
  RuleItem* NewItem(std::string_view path) {
    const auto cut = path.rfind('/');
    std::vector<RuleItem>* among = &items_;
    Node* below = &into_;
    if (cut != path.npos) {
      below = FindElement(*view_.node, path.substr(0, cut));
      RuleItem* above = below ? ItemOf(items_, below) : NewItem(path.substr(0, cut));
      if (!above) return nullptr;
      if (above->role == Role::Silent || above->role == Role::Above) above->role = Role::Area;
      below = above->node, among = &above->items;
    }
    return &among->emplace_back(
        RuleItem{Node::Create(std::string(path.substr(cut + 1)), below), Role::Area, false, {}});
  }

  // Makes the node at this path, and its missing parents. Each new node fills its parent.
  Node* NewPart(std::string_view path) {
    const auto cut = path.rfind('/');
    Node* above = cut == path.npos ? view_.node : FindElement(*view_.node, path.substr(0, cut));
    if (!above) above = NewPart(path.substr(0, cut));
    Node* part = Node::Create(std::string(path.substr(cut + 1)), above);
    part->Fill();
    return part;
  }

  // Adds the elements that other components on the item's node declare.
  static void AddInner(RuleItem& item) {
    const std::vector<Component*> components(item.node->Components().begin(), item.node->Components().end());
    for (Component* component : components) {
      if (ElementBase::Of(*component).empty()) continue;
      Templates::Unwatch(*component);
      std::vector<RuleItem> inner = MakeRuleItems(*component, *item.node);
      std::ranges::move(inner, std::back_inserter(item.items));
      if (item.role == Role::Silent || item.role == Role::Above)
        item.role = item.node->Get<ScrollView>() ? Role::List : Role::Area;
    }
  }

  Component& view_;
  Node& into_;
  std::vector<RuleItem> items_;
};

}  // namespace

std::vector<RuleItem> MakeRuleItems(Component& view, Node& into) { return Maker(view, into).Run(); }
