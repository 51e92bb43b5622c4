#pragma once
// The scene tree. It owns its nodes and their components; other code refers to them by Ref<Node> or Ref<SomeComponent>.

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/math.h"
#include "engine/object.h"
#include "engine/task.h"

class Component;
class Node;
class Scene;

// Identifies a routine: a task that belongs to a component, and ends when the component is disabled or destroyed.
struct RoutineId {
  std::uint64_t number = 0;
  explicit operator bool() const { return number != 0; }
};

enum class Inactive { Skip, Include };
enum class Keep { Local, World };

// A movement that is added to a node's position, scale and rotation, without changing these values.
struct Sway {
  Vec2 shift, stretch{1, 1};  // `shift`: distance; `stretch`: factors for width and height, around the pivot
  float turn = 0;             // rotation in degrees
};

class Node : public Object {
 public:
  // Without a parent the node becomes a root of the active scene.
  static Node* Create(std::string name, Node* parent = nullptr);

  // Copies the node with all nodes below it, into `parent` or beside the original. The copy's name ends in "(Clone)".
  Node* Copy(Node* parent = nullptr) const;

  std::string name;
  std::string tag;
  int layer = 0;

  // --- The tree ---
  Node* Parent() const { return parent_; }
  // a loop that adds or removes children must use a copy of this list
  std::span<Node* const> Children() const { return children_; }
  int ChildCount() const { return int(children_.size()); }
  Node* Child(int index) const;  // null if there is no such child
  void SetParent(Node* parent, Keep keep = Keep::World);
  // place among the parent's children, which is also the drawing order: the first child is drawn first
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void SetAsFirstSibling() { SetSiblingIndex(0); }
  void SetAsLastSibling() { SetSiblingIndex(1 << 30); }
  // true if `above` is the node's parent, or further up; false for the node itself
  bool IsBelow(const Node* above) const;
  Scene* InScene() const;

  Node* Find(std::string_view path) const;  // "a/b": the child "b" of the child "a"; includes inactive nodes
  // the first node of that name below this one, depth first; includes inactive nodes
  Node* FindDeep(std::string_view name) const;
  static Node* FindActive(std::string_view path);  // searches active nodes in all scenes

  // --- Life ---
  bool ActiveSelf() const { return activeSelf_; }
  bool Active() const { return active_; }  // true: the node and all nodes above it are active
  void SetActive(bool active);  // if called in OnEnable or OnDisable of this node, takes effect after that callback
  void Show(bool shown) { SetActive(shown); }
  void DestroyLater();      // destroys the node later in this frame, before drawing
  void KeepAcrossScenes();  // keeps the node, and the whole tree that it is in, when the scene changes

  // Lets tweens and animations on this node and below it follow real time. They continue while the game's time is
  // stopped.
  void SetRealTime(bool real = true);
  bool InRealTime() const;

  // --- Components ---
  template <class T, class... Args>
  T* Add(Args&&... args) {
    auto* added = new T(std::forward<Args>(args)...);
    Attach(added, &kKind<T>);
    return added;
  }
  template <class T>
  T* Get() const {
    for (Component* c : components_)
      if (auto* found = dynamic_cast<T*>(c)) return found;
    return nullptr;
  }
  template <class T>
  T* GetOrAdd() {
    if (T* found = Get<T>()) return found;
    return Add<T>();
  }
  template <class T>
  // searches the node itself, then all nodes below it, depth first
  T* GetBelow(Inactive inactive = Inactive::Skip) const {
    std::vector<T*> found;
    Collect<T>(found, inactive, true);
    return found.empty() ? nullptr : found.front();
  }
  template <class T>
  std::vector<T*> GetAllBelow(Inactive inactive = Inactive::Skip) const {
    std::vector<T*> found;
    Collect<T>(found, inactive, false);
    return found;
  }
  template <class T>
  T* GetAbove() const {  // searches the node itself, then its parent, grandparent and so on
    for (const Node* n = this; n; n = n->parent_)
      if (T* found = n->Get<T>()) return found;
    return nullptr;
  }
  std::span<Component* const> Components() const { return components_; }

  // --- Place ---
  // Where the node is. Points are fractions of a rectangle, from 0,0 (lower left) to 1,1 (upper right).
  // - anchors: two points of the parent, from which position and size are counted
  // - pivot: the point of this node that is put at the position
  Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
  Vec2 anchoredPosition;  // position of the pivot, relative to the anchors
  // the node's size, if both anchors are at one point; otherwise added to the distance between the anchors
  Vec2 sizeDelta{0, 0};
  float z = 0;
  Vec3 scale{1, 1, 1};  // relative to the parent
  Vec3 rotation;        // in degrees, relative to the parent; around x or y, the picture only gets lower or narrower
  Sway sway;            // movement that the engine makes up for animations without data (motion.h)

  void Place(Vec2 position, Vec2 size) { anchoredPosition = position, sizeDelta = size; }
  void Fill(float margin = 0);  // makes the node as large as its parent, less this margin on each side
  Vec2 Size() const;
  void SetSize(Vec2 size);  // sets the real size, whatever the anchors are
  void SetWidth(float width) { SetSize({width, Size().y}); }
  void SetHeight(float height) { SetSize({Size().x, height}); }
  Rect LocalRect() const;  // the node's rectangle, relative to its pivot

  Vec3 LocalPosition() const;  // position of the pivot, relative to the parent's pivot
  void SetLocalPosition(Vec3 position);
  Vec3 Position() const;  // position of the pivot in the world
  void SetPosition(Vec3 position);
  Vec2 WorldScale() const;
  Matrix ToParent() const;
  Matrix ToWorld() const;
  Vec2 ToWorld(Vec2 local) const { return ToWorld().Apply(local); }
  Vec2 FromWorld(Vec2 world) const { return ToWorld().Inverse().Apply(world); }
  Rect WorldRect() const;  // the smallest upright rectangle in the world that contains the node

 private:
  friend class Component;
  friend class Scene;
  friend class Engine;
  // Facts about a component's class: how to make a new one, and which per-frame callbacks it has.
  struct Kind {
    Component* (*make)();
    std::uint8_t hooks;
  };
  template <class T>
  static const Kind kKind;
  template <class T>
  static Component* Make() {
    if constexpr (std::is_default_constructible_v<T>)
      return new T();
    else
      return nullptr;
  }
  using Twins = std::vector<std::pair<Component*, const Component*>>;

  Node() = default;
  void BeforeDestroy() override;
  void Attach(Component* added, const Kind* kind);
  Node* Twin(Twins& made) const;
  void Join(Node* parent, Scene* scene);
  void Leave();
  std::vector<Node*>* Siblings() const;
  Node* Follow(std::string_view path, Inactive inactive) const;
  Node* FindActiveBelow(std::string_view path) const;
  Vec2 FromParent() const;  // the point from which anchoredPosition is counted; relative to the parent's pivot
  template <class T>
  void Collect(std::vector<T*>& found, Inactive inactive, bool first) const {
    if (inactive == Inactive::Skip && !active_) return;
    for (Component* c : components_)
      if (auto* fits = dynamic_cast<T*>(c)) {
        found.push_back(fits);
        if (first) return;
      }
    for (Node* child : children_) {
      child->Collect<T>(found, inactive, first);
      if (first && !found.empty()) return;
    }
  }
  void UpdateActive();
  bool ShouldBeActive() const;
  void SpreadActive(bool active);
  // Callbacks may switch a node on and off without end. After this number of changes, the node stays as it is.
  static constexpr int kMostChanges = 100;

  Node* parent_ = nullptr;
  Scene* scene_ = nullptr;  // set only for a root node
  std::vector<Node*> children_;
  std::vector<Component*> components_;
  bool activeSelf_ = true, active_ = false, doomed_ = false, realTime_ = false, changing_ = false;
};

// Base class for everything that a node does. The order of the callbacks is in frame.h.
class Component : public Object {
 public:
  Node* node = nullptr;  // set before OnWake

  bool Enabled() const { return enabled_; }  // the component's own flag, even if its node is inactive
  bool Running() const { return running_; }  // true: the component is enabled, and its node is active
  void SetEnabled(bool enabled);
  void Show(bool shown) { node->SetActive(shown); }

  // Lets a task run until this component is disabled or destroyed, as in StartRoutine(Blink(3)).
  RoutineId StartRoutine(Task<> task);
  void StopRoutine(RoutineId id);
  void StopAllRoutines();

  // Copies the component's settings when its node is copied. Called on the copy, before its OnWake.
  virtual void CopyFrom(const Component&) {}

  // called once: when the component is added to an active node, or when its node first becomes active
  virtual void OnWake() {}
  virtual void OnEnable() {}
  virtual void OnStart() {}       // called once, before the component's first frame
  virtual void OnFixedFrame() {}  // called for each 0.02 s of game time
  virtual void OnFrame() {}
  virtual void OnAnimate() {}    // called after the tweens, for components that play animations
  virtual void OnLateFrame() {}  // called after OnFrame, routines, tweens and animations of all components
  virtual void OnBeforeDraw() {}
  virtual void OnDisable() {}
  // OnDestroy (see Object) is called once, even if the component's node was never active.

 protected:
  Component() = default;
  ~Component() override;

 private:
  friend class Node;
  friend class Engine;
  enum Hook { kStart, kFixedFrame, kFrame, kAnimate, kLateFrame, kBeforeDraw, kHooks };
  template <class T>
  static constexpr std::uint8_t HooksOf();
  struct Routine;
  static Task<> Run(Component& self, Task<> task, RoutineId id);
  void BeforeDestroy() override;
  void Wake();
  bool ShouldRun() const;
  void UpdateRunning();
  void JoinFrames();
  void LeaveFrames();

  Routine* routines_ = nullptr;
  const Node::Kind* kind_ = nullptr;
  // for each per-frame callback: the component's position in the list of calls, from 1; 0: not in the list
  std::uint32_t places_[kHooks] = {};
  bool enabled_ = true, running_ = false, woken_ = false, started_ = false, changing_ = false;
};

// Finds the callbacks that a class overrides, so that only these are called. A private callback counts as an override.
template <class T>
constexpr std::uint8_t Component::HooksOf() {
  constexpr auto inherited = []<class Callback>(Callback) { return std::is_same_v<Callback, void (Component::*)()>; };
  std::uint8_t hooks = 0xff;
  if constexpr (requires { &T::OnFixedFrame; }) hooks &= ~(inherited(&T::OnFixedFrame) << kFixedFrame);
  if constexpr (requires { &T::OnFrame; }) hooks &= ~(inherited(&T::OnFrame) << kFrame);
  if constexpr (requires { &T::OnAnimate; }) hooks &= ~(inherited(&T::OnAnimate) << kAnimate);
  if constexpr (requires { &T::OnLateFrame; }) hooks &= ~(inherited(&T::OnLateFrame) << kLateFrame);
  if constexpr (requires { &T::OnBeforeDraw; }) hooks &= ~(inherited(&T::OnBeforeDraw) << kBeforeDraw);
  return hooks;
}
template <class T>
const Node::Kind Node::kKind = {&Node::Make<T>, Component::HooksOf<T>()};

// A set of root nodes that is loaded and unloaded together.
class Scene : public Object {
 public:
  std::string name;
  std::span<Node* const> Roots() const { return roots_; }

  static Scene* Active();
  static void SetActive(Scene* scene);
  static Scene* Find(std::string_view name);
  static Scene* Create(std::string name);
  static std::span<Scene* const> All();  // the first one has the nodes that survive scene changes

 private:
  friend class Node;
  friend class Engine;
  void BeforeDestroy() override;
  std::vector<Node*> roots_;
};
