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
  std::vector<T*> FindObjectsOfType() const {  // finds components on active nodes of all scenes
    std::vector<T*> found;
    for (Node* const root : Roots())
      for (T* const one : root->GetAllBelow<T>()) found.push_back(one);
    return found;
  }
  template <class T>
  // Returns the components T on the node itself, and then those on its descendants. Skips inactive descendants.
  std::vector<T*> GetChildsT(const Node& node) const {
    return node.GetAllBelow<T>();
  }
  std::vector<Node*> GetChildsGameObject(Node& node) const;  // returns the node itself and its active descendants
  std::vector<Node*> GetAllGameObjects() const;              // returns all nodes, even inactive ones
  std::vector<Node*> GetRootGameObjects() const;             // returns the nodes at the top of the active scene
  static Node* GetChildObject(const Node* node, std::string_view name);  // searches only direct children
  static Node* GetChildObjectQuick(const Node* node, std::string_view path) {
    return node ? node->Find(path) : nullptr;
  }

  // These functions make a node in the middle of its parent, without rotation, at scale 1.
  static Node& CreateGameObject(const std::string& name, const Components& components = {}, Node* parent = nullptr);
  static Node& CreateGameObject(const Node& prefab, Node* parent = nullptr);  // copies `prefab`, with its name

 private:
  friend TSingleton;
  GameObjectManager() = default;
  static std::vector<Node*> Roots();
};
