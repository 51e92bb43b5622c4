#include "engine/engine_state.h"

namespace {

// Removes the first name from a path and returns it.
std::string_view TakeName(std::string_view& path) {
  std::string_view first = path.substr(0, path.find('/'));
  path.remove_prefix(std::min(path.size(), first.size() + 1));
  return first;
}

}  // namespace

Node* Node::Create(std::string name, Node* parent) {
  Engine::Current();
  Node* node = new Node();
  node->name = std::move(name);
  node->Join(parent, nullptr);
  return node;
}

void Node::Join(Node* parent, Scene* scene) {
  auto& state = Engine::Current().state();
  ++state.nodes;
  if (parent ? parent->Destroyed() : state.ending) {
    Destroy();
    constexpr const char* kMessage = "a node cannot be made below one that is destroyed";
    if (state.ending) throw TooLate(kMessage);
    throw std::logic_error(kMessage);
  }
  parent_ = parent;
  if (!parent) scene_ = scene ? scene : Scene::Active();
  Siblings()->push_back(this);
  UpdateActive();
}

// --- Copies ---

Node* Node::Copy(Node* parent) const {
  Twins made;
  Node* copy = Twin(made);
  copy->name += "(Clone)";
  for (auto [component, original] : made) {
    try {
      component->CopyFrom(*original);
    } catch (...) {
      Engine::State::ReportCallback(*component, "CopyFrom");
    }
  }
  copy->Join(parent ? parent : parent_, scene_);
  return copy;
}

Node* Node::Twin(Twins& made) const {
  Node* twin = new Node();
  twin->name = name, twin->tag = tag, twin->layer = layer;
  twin->anchorMin = anchorMin, twin->anchorMax = anchorMax, twin->pivot = pivot;
  twin->anchoredPosition = anchoredPosition, twin->sizeDelta = sizeDelta, twin->z = z;
  twin->scale = scale, twin->rotation = rotation;
  twin->activeSelf_ = activeSelf_;
  for (Component* original : components_) {
    Component* component = original->kind_->make();
    if (!component) {
      LogWarning("a component of " + name + " has no copy: it needs arguments to be made");
      continue;
    }
    component->enabled_ = original->enabled_;
    twin->Attach(component, original->kind_);
    made.emplace_back(component, original);
  }
  for (Node* child : children_) {
    Node* below = child->Twin(made);
    below->parent_ = twin;
    twin->children_.push_back(below);
    ++Engine::Current().state().nodes;
  }
  return twin;
}

// --- The tree ---

std::vector<Node*>* Node::Siblings() const {
  return parent_ ? &parent_->children_ : scene_ ? &scene_->roots_ : nullptr;
}

Node* Node::Child(int index) const { return index >= 0 && index < ChildCount() ? children_[index] : nullptr; }

bool Node::IsBelow(const Node* above) const {
  for (const Node* node = parent_; node; node = node->parent_)
    if (node == above) return true;
  return false;
}

Scene* Node::InScene() const {
  const Node* root = this;
  while (root->parent_) root = root->parent_;
  return root->scene_;
}

void Node::Leave() {
  if (auto* siblings = Siblings()) std::erase(*siblings, this);
  parent_ = nullptr;
  scene_ = nullptr;
}

void Node::SetParent(Node* parent, Keep keep) {
  if (parent == parent_ || Destroyed()) return;
  if (parent && (parent == this || parent->IsBelow(this) || parent->Destroyed()))
    throw std::logic_error(name + " cannot go below " + parent->name);
  const Vec3 position = Position();
  const Matrix before = parent_ ? parent_->ToWorld() : Matrix{};
  Scene* scene = parent ? nullptr : InScene();
  Leave();
  parent_ = parent;
  scene_ = scene;
  Siblings()->push_back(this);
  if (keep == Keep::World) {
    const Matrix change = (parent ? parent->ToWorld() : Matrix{}).Inverse() * before;
    const float turned = change.a * change.d < change.b * change.c ? -1.f : 1.f;
    scale.x *= std::hypot(change.a, change.b);
    scale.y *= std::hypot(change.c, change.d) * turned;
    if (change.b != 0) rotation.z += std::atan2(change.b, change.a) * 180 / std::numbers::pi_v<float>;
    SetPosition(position);
  }
  UpdateActive();
}

int Node::SiblingIndex() const {
  auto* siblings = Siblings();
  return siblings ? int(std::ranges::find(*siblings, this) - siblings->begin()) : 0;
}

void Node::SetSiblingIndex(int index) {
  auto* siblings = Siblings();
  if (!siblings) return;
  auto from = std::ranges::find(*siblings, this);
  auto to = siblings->begin() + std::clamp(index, 0, int(siblings->size()) - 1);
  if (from < to)
    std::rotate(from, from + 1, to + 1);
  else
    std::rotate(to, from, from + 1);
}

Node* Node::Follow(std::string_view path, Inactive inactive) const {
  const std::string_view first = TakeName(path);
  for (Node* child : children_)
    if (child->name == first && (child->active_ || inactive == Inactive::Include)) {
      if (path.empty()) return child;
      if (Node* found = child->Follow(path, inactive)) return found;
    }
  return nullptr;
}

Node* Node::Find(std::string_view path) const { return Follow(path, Inactive::Include); }

Node* Node::FindDeep(std::string_view name) const {
  for (Node* child : children_) {
    if (child->name == name) return child;
    if (Node* found = child->FindDeep(name)) return found;
  }
  return nullptr;
}

Node* Node::FindActiveBelow(std::string_view path) const {
  if (!active_) return nullptr;
  std::string_view rest = path;
  if (TakeName(rest) == name) {
    if (rest.empty()) return const_cast<Node*>(this);
    if (Node* found = Follow(rest, Inactive::Skip)) return found;
  }
  for (Node* child : children_)
    if (Node* found = child->FindActiveBelow(path)) return found;
  return nullptr;
}

Node* Node::FindActive(std::string_view path) {
  for (Scene* scene : Scene::All())
    for (Node* root : scene->roots_)
      if (Node* found = root->FindActiveBelow(path)) return found;
  return nullptr;
}

// --- Life ---

void Node::Attach(Component* added, const Kind* kind) {
  added->node = this;
  added->kind_ = kind;
  Pin();
  if (Destroyed()) {
    added->Destroy();
    throw std::logic_error("a component was added to " + name + ", which is destroyed");
  }
  components_.push_back(added);
  added->UpdateRunning();
}

void Node::SetActive(bool active) {
  if (Destroyed()) return;
  activeSelf_ = active;
  UpdateActive();
}

// Activates or deactivates the node and all nodes below it, if its state has changed. If a callback changes the state
// again, the change takes effect after the callback.
void Node::UpdateActive() {
  if (changing_ && !Destroyed()) return;
  const bool within = std::exchange(changing_, true);
  for (int changes = 0; ShouldBeActive() != active_; ++changes) {
    if (changes == kMostChanges) {
      LogError(name + " is switched on and off without end");
      break;
    }
    SpreadActive(!active_);
  }
  changing_ = within;
}

bool Node::ShouldBeActive() const { return activeSelf_ && (parent_ ? parent_->active_ : scene_ != nullptr); }

void Node::SpreadActive(bool active) {
  active_ = active;
  const auto changed = [&] { return active_ != active || ShouldBeActive() != active; };
  if (!components_.empty())
    for (Component* component : std::vector(components_)) {
      component->UpdateRunning();
      if (changed()) return;
    }
  if (!children_.empty())
    for (Node* child : std::vector(children_)) {
      if (child->parent_ == this) child->UpdateActive();
      if (changed()) return;
    }
}

bool Node::InRealTime() const {
  for (const Node* node = this; node; node = node->parent_)
    if (node->realTime_) return true;
  return false;
}

void Node::DestroyLater() {
  if (Destroyed() || doomed_) return;
  doomed_ = true;
  Engine::Current().state().doomed.push_back(this);
}

void Node::KeepAcrossScenes() {
  Node* root = this;
  while (root->parent_) root = root->parent_;
  Scene* kept = Scene::All().front();
  if (root->Destroyed() || root->scene_ == kept) return;
  root->Leave();
  root->scene_ = kept;
  kept->roots_.push_back(root);
}

// Disables everything below, then destroys the components, then the children.
void Node::BeforeDestroy() {
  activeSelf_ = false;
  UpdateActive();
  for (Component* component : std::vector(components_)) component->Destroy();
  for (Node* child : std::exchange(children_, {}))
    if (child->parent_ == this) child->Destroy();
  Leave();
  --Engine::Current().state().nodes;
}
