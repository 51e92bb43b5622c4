#include "engine/camera.h"

namespace {

std::vector<Camera*> running;  // in the order in which they began to run

}  // namespace

Camera* Camera::Main() {
  for (Camera* camera : running)
    if (camera->node->tag == "MainCamera") return camera;
  return nullptr;
}

Camera::Turn Camera::DrawnAt() const {
  for (std::size_t i = 0; i < running.size(); ++i) {
    const Camera& base = *running[i];
    if (base.role != Role::Base) continue;
    if (&base == this) return {depth, int(i), 0};
    for (std::size_t place = 0; place < base.stack.size(); ++place)
      if (base.stack[place].Get() == this) return {base.depth, int(i), int(place) + 1};
  }
  return {std::numeric_limits<float>::max()};
}

void Camera::OnEnable() { running.push_back(this); }
void Camera::OnDisable() { std::erase(running, this); }

void Camera::CopyFrom(const Component& other) {
  const auto& from = static_cast<const Camera&>(other);
  role = from.role;
  clear = from.clear;
  background = from.background;
  depth = from.depth;
  layers = from.layers;
  stack = from.stack;
}

ReflectionSource& Reflections() {
  static ReflectionSource source;
  return source;
}
