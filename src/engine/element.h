#pragma once
// The named elements of a screen. The component that uses them declares them:
//
//   class UILobbyBonus : public Component {
//     Element<Button> btn_close{*this, "btn_close"};
//     Element<Text> title{*this, "top/title"};        // "a/b": a path; a single name is found at any depth
//     Elements<Image> stars{*this, "star{}", 5, 1};   // star1 to star5
//     Prototype<RankRow> pbRow{*this, "pbRow"};       // stays hidden; pbRow.Make(list) makes copies
//     Element<CanvasGroup> group{*this};              // on the component's own node
//
// The layout is searched for an element at its first use. Elements that the layout lacks are added automatically, see
// templates.h.

#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "engine/node.h"
#include "engine/ui.h"

struct MissingElement : EmptyRef {
  using EmptyRef::EmptyRef;
};

// The type of an element at run time: its name, and functions that find and add such a component.
struct ElementKind {
  std::string_view name;  // name of the type, such as "Button"
  bool (*on)(const Node& node);
  void (*add)(Node& node);
};
template <class T>
const ElementKind& KindOf();

// Finds the element with this path below a node. If there are several, returns the one closest to the node.
Node* FindElement(const Node& below, std::string_view path);

class ElementBase {
 public:
  ElementBase(const ElementBase&) = delete;
  ElementBase& operator=(const ElementBase&) = delete;
  const std::string& Path() const { return path_; }
  const ElementKind& Kind() const { return kind_; }
  bool IsPrototype() const { return prototype_; }
  Component& Owner() const { return owner_; }

  // All elements that a component declares, in the order of their declarations.
  static std::vector<const ElementBase*> Of(const Component& owner);
  Node* Present() const;  // the element's node; null if the screen has none

 protected:
  ElementBase(Component& owner, std::string_view path, const ElementKind& kind, bool prototype = false);
  ~ElementBase();
  Node* FindNode() const;             // null if the screen has no such node, and none can be added
  [[noreturn]] void Missing() const;  // throws, and names the screen and the element

 private:
  Component& owner_;
  std::string path_;
  const ElementKind& kind_;
  bool prototype_;
};

template <class T>
class Element : public ElementBase {
 public:
  explicit Element(Component& owner, std::string_view path = {}) : ElementBase(owner, path, KindOf<T>()) {}

  T* Get() const {  // null if the screen has no such element
    if (T* known = found_.Get()) return known;
    Node* node = FindNode();
    if constexpr (std::is_same_v<T, Node>)
      found_ = node;
    else
      found_ = node ? node->Get<T>() : nullptr;
    return found_.Get();
  }
  T* operator->() const {
    if (T* element = Get()) return element;
    Missing();
  }
  T& operator*() const { return *operator->(); }
  explicit operator bool() const { return Get() != nullptr; }
  operator Ref<T>() const { return Get(); }
  void Set(T* other) { found_ = other; }  // uses `other` instead of the screen's element

 private:
  mutable Ref<T> found_;
};

// Numbered elements: "{}" in the name stands for the number.
template <class T>
class Elements {
 public:
  Elements(Component& owner, std::string_view pattern, int count, int first = 0) {
    for (int i = 0; i < count; ++i) {
      std::string name(pattern);
      if (auto at = name.find("{}"); at != name.npos) name.replace(at, 2, std::to_string(first + i));
      all_.emplace_back(owner, name);
    }
  }
  int Count() const { return int(all_.size()); }
  Element<T>& operator[](int index) { return all_.at(index); }
  auto begin() { return all_.begin(); }
  auto end() { return all_.end(); }

 private:
  std::deque<Element<T>> all_;
};

// A hidden element that is only there to be copied, such as the row of a list.
template <class T>
class Prototype : public ElementBase {
 public:
  Prototype(Component& owner, std::string_view path) : ElementBase(owner, path, KindOf<T>(), true) {}
  // Makes a visible copy with the same name, as a child of `parent`. If `parent` is null, the copy is beside the
  // prototype.
  T* Make(Node* parent = nullptr) const {
    Node* node = FindNode();
    if (!node) Missing();
    node->SetActive(false);
    Node* copy = node->Copy(parent ? parent : node->Parent());
    copy->name = node->name;
    copy->SetActive(true);
    if constexpr (std::is_same_v<T, Node>)
      return copy;
    else
      return copy->Get<T>();
  }
  Node* Original() const { return FindNode(); }
};

std::string_view NameOfType(const std::type_info& type);

template <class T>
const ElementKind& KindOf() {
  static const ElementKind kind = {NameOfType(typeid(T)),
                                   [](const Node& node) {
                                     if constexpr (std::is_same_v<T, Node>)
                                       return true;
                                     else
                                       return node.Get<T>() != nullptr;
                                   },
                                   [](Node& node) {
                                     if constexpr (!std::is_same_v<T, Node> && std::is_default_constructible_v<T>)
                                       node.GetOrAdd<T>();
                                   }};
  return kind;
}
