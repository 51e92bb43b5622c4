#include "framework/managers/game_object_manager.h"

#include "engine/scenes.h"

std::vector<Node*> GameObjectManager::Roots() {
  std::vector<Node*> roots = NontDestroyGameObject::GetDontDestroyOnLoadGameObjects();
  for (Scene* const scene : Scene::All()) roots.insert(roots.end(), scene->Roots().begin(), scene->Roots().end());
  return roots;
}

static void Collect(Node& node, bool onlyActive, std::vector<Node*>& into) {
  if (onlyActive && !node.Active()) return;
  into.push_back(&node);
  for (Node* const child : node.Children()) Collect(*child, onlyActive, into);
}

std::vector<Node*> GameObjectManager::GetChildsGameObject(Node& node) const {
  std::vector<Node*> found;
  Collect(node, true, found);
  return found;
}
std::vector<Node*> GameObjectManager::GetAllGameObjects() const {
  std::vector<Node*> found;
  for (Node* const root : Roots()) Collect(*root, false, found);
  return found;
}
std::vector<Node*> GameObjectManager::GetRootGameObjects() const {
  const Scene* const scene = Scene::Active();
  return scene ? std::vector<Node*>(scene->Roots().begin(), scene->Roots().end()) : std::vector<Node*>();
}

Node* GameObjectManager::GetChildObject(const Node* node, std::string_view name) {
  if (!node) return nullptr;
  const auto found = std::ranges::find(node->Children(), name, &Node::name);
  return found == node->Children().end() ? nullptr : *found;
}

static Node& InTheMiddle(Node& node, Node* parent) {
  if (parent) node.SetParent(parent);
  node.SetLocalPosition({});
  node.rotation = {};
  node.scale = {1, 1, 1};
  return node;
}

Node& GameObjectManager::CreateGameObject(const std::string& name, const Components& components, Node* parent) {
  Node* const made = Node::Create(name);
  for (const auto& add : components) add(*made);
  return InTheMiddle(*made, parent);
}
Node& GameObjectManager::CreateGameObject(const Node& prefab, Node* parent) {
  Node* const made = prefab.Copy();
  made->name = prefab.name;
  return InTheMiddle(*made, parent);
}
