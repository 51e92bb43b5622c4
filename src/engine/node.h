#pragma once
// The scene tree. A Node has a place, a rectangle, children and components; what it does is written in components.
// The tree owns all of them: others hold a Ref<Node> or Ref<SomeComponent>.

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

// A routine is a task that a component runs and holds: it ends with the component, or when that is disabled.
struct RoutineId {
  std::uint64_t number = 0;
  explicit operator bool() const { return number != 0; }
};

enum class Inactive { Skip, Include };
enum class Keep { Local, World };

// What a motion adds to a node's place, without a trace in that.
struct Sway {
  Vec2 shift, stretch{1, 1};  // around the pivot
  float turn = 0;             // degrees
};

class Node : public Object {
 public:
  // Without a parent the node becomes a root of the active scene.
  static Node* Create(std::string name, Node* parent = nullptr);

  // A copy with all below it, under `parent` (or beside the original). Its name ends in "(Clone)".
  Node* Copy(Node* parent = nullptr) const;

  std::string name;
  std::string tag;
  int layer = 0;

  // --- The tree ---
  Node* Parent() const { return parent_; }
  std::span<Node* const> Children() const { return children_; }  // who changes them in a loop takes a copy first
  int ChildCount() const { return int(children_.size()); }
  Node* Child(int index) const;  // none when there is no such child
  void SetParent(Node* parent, Keep keep = Keep::World);
  int SiblingIndex() const;  // also the drawing order: the first child is drawn first
  void SetSiblingIndex(int index);
  void SetAsFirstSibling() { SetSiblingIndex(0); }
  void SetAsLastSibling() { SetSiblingIndex(1 << 30); }
  bool IsBelow(const Node* above) const;  // at any depth; not below itself
  Scene* InScene() const;

  Node* Find(std::string_view path) const;         // "a/b", from the children on; also inactive ones
  Node* FindDeep(std::string_view name) const;     // the first of that name below, depth first; also inactive ones
  static Node* FindActive(std::string_view path);  // in all scenes, active ones only

  // --- Life ---
  bool ActiveSelf() const { return activeSelf_; }
  bool Active() const { return active_; }  // with all above it
  void SetActive(bool active);             // within a callback of a change of this node: once that has returned
  void Show(bool shown) { SetActive(shown); }
  void DestroyLater();      // at the end of this frame, before it is drawn; until then it stays as it is
  void KeepAcrossScenes();  // moves the root above it out of its scene

  // From here down, tweens and animations go by real time: they run on while game time stands still.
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
  T* GetBelow(Inactive inactive = Inactive::Skip) const {  // itself first, then depth first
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
  T* GetAbove() const {  // itself first
    for (const Node* n = this; n; n = n->parent_)
      if (T* found = n->Get<T>()) return found;
    return nullptr;
  }
  std::span<Component* const> Components() const { return components_; }

  // --- Place ---
  // Every node is a rectangle. Its anchors hold it to its parent's rectangle (0,0 lower left, 1,1 upper right), its
  // pivot is the point that its position names. Under a parent without size, anchors have no effect.
  Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
  Vec2 anchoredPosition;  // of the pivot, seen from the anchors
  Vec2 sizeDelta{0, 0};   // the size, or with spread anchors what it has beyond them
  float z = 0;
  Vec3 scale{1, 1, 1};  // local
  Vec3 rotation;        // local, in degrees; x and y turn out of the plane: they narrow the picture
  Sway sway;            // of motions without a clip of their own

  void Place(Vec2 position, Vec2 size) { anchoredPosition = position, sizeDelta = size; }
  void Fill(float margin = 0);  // anchors to all of the parent
  Vec2 Size() const;
  void SetSize(Vec2 size);  // whatever the anchors are
  void SetWidth(float width) { SetSize({width, Size().y}); }
  void SetHeight(float height) { SetSize({Size().x, height}); }
  Rect LocalRect() const;  // around its own pivot

  Vec3 LocalPosition() const;  // of the pivot, seen from the parent's pivot
  void SetLocalPosition(Vec3 position);
  Vec3 Position() const;  // in the world
  void SetPosition(Vec3 position);
  Vec2 WorldScale() const;
  Matrix ToParent() const;
  Matrix ToWorld() const;
  Vec2 ToWorld(Vec2 local) const { return ToWorld().Apply(local); }
  Vec2 FromWorld(Vec2 world) const { return ToWorld().Inverse().Apply(world); }
  Rect WorldRect() const;  // the box around it

 private:
  friend class Component;
  friend class Scene;
  friend class Engine;
  // What is known of a component's class: how to make another one, and which per-frame callbacks it has.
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
  Vec2 FromParent() const;  // where the anchors are, seen from the parent's pivot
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
  static constexpr int kMostChanges = 100;  // of one node within one call

  Node* parent_ = nullptr;
  Scene* scene_ = nullptr;  // of a root
  std::vector<Node*> children_;
  std::vector<Component*> components_;
  bool activeSelf_ = true, active_ = false, doomed_ = false, realTime_ = false, changing_ = false;
};

// What a node does. The callbacks come in the order that frame.h writes down; each may be overridden, none need be
// called on the base. One that fails is logged, and the frame goes on.
class Component : public Object {
 public:
  Node* node = nullptr;  // set before OnWake

  bool Enabled() const { return enabled_; }  // its own flag
  bool Running() const { return running_; }  // enabled, and its node is active
  void SetEnabled(bool enabled);
  void Show(bool shown) { node->SetActive(shown); }

  // The task's first step has run when this is called: StartRoutine(Blink(3)).
  RoutineId StartRoutine(Task<> task);
  void StopRoutine(RoutineId id);
  void StopAllRoutines();

  // What a copy of the node takes over; called before OnWake of the copy.
  virtual void CopyFrom(const Component&) {}

  virtual void OnWake() {}  // once: when added to an active node, or when its node first becomes active
  virtual void OnEnable() {}
  virtual void OnStart() {}       // once: before its first frame
  virtual void OnFixedFrame() {}  // every 0.02 s of game time
  virtual void OnFrame() {}
  virtual void OnAnimate() {}    // after the tweens; for what plays animations
  virtual void OnLateFrame() {}  // after all OnFrame, routines, tweens and animations
  virtual void OnBeforeDraw() {}
  virtual void OnDisable() {}
  // void OnDestroy() override    // once, also for a component that never woke if it was added while inactive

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
  std::uint32_t places_[kHooks] = {};  // in the frame's lists, from 1 on
  bool enabled_ = true, running_ = false, woken_ = false, started_ = false, changing_ = false;
};

// A callback that a class doesn't override costs it nothing. One that is hidden from here is an override.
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

// A set of roots that comes and goes together.
class Scene : public Object {
 public:
  std::string name;
  std::span<Node* const> Roots() const { return roots_; }

  static Scene* Active();
  static void SetActive(Scene* scene);
  static Scene* Find(std::string_view name);
  static Scene* Create(std::string name);
  static std::span<Scene* const> All();  // the first holds what survives scene changes

 private:
  friend class Node;
  friend class Engine;
  void BeforeDestroy() override;
  std::vector<Node*> roots_;
};
