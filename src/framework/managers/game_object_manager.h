#pragma once
// Finds, lists and makes nodes.

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "base/engine_manager.h"

class GameObjectManager : public BaseEngineManager<GameObjectManager> {
 public:
  using Components = std::vector<std::function<void(Node&)>>;  // functions that each add a component to a new node

  Node* Find(std::string_view path) const { return Node::FindActive(path); }  // searches all active nodes
  template <class T>
  T* FindObjectOfType() const {
    const std::vector<T*> found = FindObjectsOfType<T>();
    return found.empty() ? nullptr : found.front();
  }
  template <class T>
  std::vector<T*> FindObjectsOfType() const {  // on active nodes of all scenes
    std::vector<T*> found;
    for (Node* const root : Roots())
      for (T* const one : root->GetAllBelow<T>()) found.push_back(one);
    return found;
  }
  template <class T>
  // The node's own components, then those of its active descendants.
  std::vector<T*> GetChildsT(const Node& node) const {
    return node.GetAllBelow<T>();
  }
  std::vector<Node*> GetChildsGameObject(Node& node) const;              // the node and its active descendants
  std::vector<Node*> GetAllGameObjects() const;                          // also inactive nodes
  std::vector<Node*> GetRootGameObjects() const;                         // root nodes of the active scene
  static Node* GetChildObject(const Node* node, std::string_view name);  // a direct child
  static Node* GetChildObjectQuick(const Node* node, std::string_view path) {
    return node ? node->Find(path) : nullptr;
  }

  // Make a node in the middle of its parent, without rotation, at scale 1.
  static Node& CreateGameObject(const std::string& name, const Components& components = {}, Node* parent = nullptr);
  static Node& CreateGameObject(const Node& prefab, Node* parent = nullptr);  // with the original's name

 private:
  friend TSingleton;
  GameObjectManager() = default;
  static std::vector<Node*> Roots();
};
