#include "engine/element.h"

#include <cxxabi.h>

#include "engine/templates.h"

namespace {

std::unordered_map<const Component*, std::vector<const ElementBase*>>& Declared() {
  static auto& all = *new std::unordered_map<const Component*, std::vector<const ElementBase*>>;
  return all;
}

}  // namespace

Node* FindElement(const Node& below, std::string_view path) {
  if (const auto cut = path.find('/'); cut != path.npos) {
    Node* first = FindElement(below, path.substr(0, cut));
    return first ? FindElement(*first, path.substr(cut + 1)) : nullptr;
  }
  std::vector<Node*> level(below.Children().begin(), below.Children().end()), next;
  while (!level.empty()) {
    next.clear();
    for (Node* node : level) {
      if (node->name == path) return node;
      next.insert(next.end(), node->Children().begin(), node->Children().end());
    }
    std::swap(level, next);
  }
  return nullptr;
}

ElementBase::ElementBase(Component& owner, std::string_view path, const ElementKind& kind, bool prototype)
    : owner_(owner), path_(path), kind_(kind), prototype_(prototype) {
  Declared()[&owner].push_back(this);
  Templates::Watch(owner);
}

ElementBase::~ElementBase() {
  auto at = Declared().find(&owner_);
  std::erase(at->second, this);
  if (at->second.empty()) {
    Declared().erase(at);
    Templates::Unwatch(owner_);
  }
}

std::vector<const ElementBase*> ElementBase::Of(const Component& owner) {
  const auto at = Declared().find(&owner);
  return at == Declared().end() ? std::vector<const ElementBase*>() : at->second;
}

Node* ElementBase::Present() const {
  if (!owner_.node) return nullptr;
  Node* node = path_.empty() ? owner_.node : FindElement(*owner_.node, path_);
  return node && kind_.on(*node) ? node : nullptr;
}

Node* ElementBase::FindNode() const {
  if (Node* node = Present()) return node;
  if (!owner_.node || owner_.Destroyed()) return nullptr;
  Templates::Complete(owner_);
  return Present();
}

void ElementBase::Missing() const {
  const std::string name = path_.empty() ? std::string(kind_.name) : path_;
  if (!owner_.node) throw MissingElement(name + " was used before its component was added to a node");
  throw MissingElement(owner_.node->name + " has no element " + name + " (" + std::string(kind_.name) + ")");
}

std::string_view NameOfType(const std::type_info& type) {
  static auto& names = *new std::unordered_map<std::type_index, std::string>;
  std::string& name = names[type];
  if (name.empty()) {
    int status = 0;
    char* plain = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    name = plain ? plain : type.name();
    std::free(plain);
    if (const auto scope = name.rfind("::"); scope != name.npos && name.find('<') == name.npos)
      name.erase(0, scope + 2);
  }
  return name;
}
