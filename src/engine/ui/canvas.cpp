#include "engine/ui/canvas.h"

#include "engine/device.h"
#include "engine/draw/scan.h"
#include "engine/ui/screen.h"

Vec2 ScreenSize() { return {float(std::max(1, Device().screenWidth)), float(std::max(1, Device().screenHeight))}; }

float PixelsPerUnit() {
  const Vec2 screen = ScreenSize();
  return std::min(screen.x / kDesign.x, screen.y / kDesign.y);
}

void Canvas::CopyFrom(const Component& other) {
  const auto& from = static_cast<const Canvas&>(other);
  mode = from.mode, camera = from.camera, sortingOrder = from.sortingOrder, ownSorting = from.ownSorting;
}

bool Canvas::IsRoot() const { return !node->Parent() || !node->Parent()->GetAbove<Canvas>(); }

Canvas* Canvas::Root() {
  Canvas* root = this;
  while (Node* above = root->node->Parent()) {
    Canvas* next = above->GetAbove<Canvas>();
    if (!next) break;
    root = next;
  }
  return root;
}

float Canvas::ScaleFactor() const {
  const auto* scaler = const_cast<Canvas*>(this)->Root()->node->Get<CanvasScaler>();
  if (!scaler) return PixelsPerUnit();
  const Vec2 screen = ScreenSize(), reference = scaler->Reference();
  return std::pow(screen.x / reference.x, 1 - scaler->Match()) * std::pow(screen.y / reference.y, scaler->Match());
}

void Canvas::Fit() {
  if (mode == Mode::World || !IsRoot()) return;
  const float factor = ScaleFactor(), scale = factor / PixelsPerUnit();
  node->anchorMin = node->anchorMax = node->pivot = {0.5f, 0.5f};
  node->anchoredPosition = {};
  node->sizeDelta = ScreenSize() / factor;
  node->scale = {scale, scale, 1};
}

void CanvasScaler::SetReference(Vec2 size, float match) {
  if (!(size.x > 0) || !(size.y > 0)) throw std::invalid_argument("a canvas needs a reference size above 0");
  reference_ = size, match_ = std::clamp(match, 0.f, 1.f);
  if (!node) return;
  if (auto* canvas = node->Get<Canvas>()) canvas->Fit();
}

void CanvasScaler::CopyFrom(const Component& other) {
  const auto& from = static_cast<const CanvasScaler&>(other);
  reference_ = from.reference_, match_ = from.match_;
}

void CanvasScaler::OnEnable() { SetReference(reference_, match_); }

void CanvasGroup::CopyFrom(const Component& other) {
  const auto& from = static_cast<const CanvasGroup&>(other);
  alpha = from.alpha, interactable = from.interactable, blocksRays = from.blocksRays;
  ignoreParents = from.ignoreParents, listens = from.listens;
}

GroupState GroupsOver(const Node& node) {
  GroupState state;
  for (const Node* above = &node; above; above = above->Parent()) {
    const auto* group = FindPart<CanvasGroup>(*above, Part::Group);
    if (!group || !group->Enabled()) continue;
    state.alpha *= std::clamp(group->alpha, 0.f, 1.f);
    state.interactable &= group->interactable;
    state.blocksRays &= group->blocksRays;
    state.listens &= group->listens;
    if (group->ignoreParents) break;
  }
  return state;
}
