#include "engine/camera.h"

namespace {

std::vector<Camera*> running;  // in the order in which they began to run

}  // namespace

Camera* Camera::Main() {
  for (Camera* camera : running)
    if (camera->node->tag == "MainCamera") return camera;
  return nullptr;
}

std::vector<Camera*> Camera::InDrawingOrder() {
  std::vector<Camera*> bases, order;
  for (Camera* camera : running)
    if (camera->role == Role::Base)
      bases.insert(std::ranges::upper_bound(bases, camera->depth, {}, &Camera::depth), camera);
  for (Camera* base : bases) {
    order.push_back(base);
    for (const Ref<Camera>& above : base->stack)
      if (above && above->Running() && above->role == Role::Overlay) order.push_back(above.Get());
  }
  return order;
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
