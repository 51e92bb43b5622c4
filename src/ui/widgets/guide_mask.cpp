#include "ui/widgets/guide_mask.h"

#include "engine/log.h"
#include "engine/templates.h"
#include "engine/time.h"
#include "engine/ui.h"
#include "ui/panels/panel_transitions.h"

namespace {

MaterialRef DarkMaterial() {
  auto dark = std::make_shared<Material>();
  dark->keywords.insert("UI_MULTICOLOR");
  dark->Set("_AddColor", Color{0.04f, 0.01f, 0.1f, 0.78f});
  return dark;
}

// The rectangle of the control that the player should touch, in the coordinates of the dark layer.
struct Outline {
  Vec2 low, high;
  Vec2 Middle() const { return (low + high) / 2; }
  Vec2 Half() const { return (high - low) / 2; }
};
Outline OutlineOf(const Node& target, const Node& layer) {
  const Rect rect = target.LocalRect();
  return {layer.FromWorld(target.ToWorld({rect.x, rect.y})),
          layer.FromWorld(target.ToWorld({rect.x + rect.width, rect.y + rect.height}))};
}

}  // namespace

bool EventPenetrate::Takes(Vec2 screen) const {
  if (!target) return true;
  const Vec2 at = Input::ScreenToLocal(*target, screen);
  const Rect rect = target->LocalRect();
  return at.x < rect.x || at.y < rect.y || at.x > rect.x + rect.width || at.y > rect.y + rect.height;
}

// --- Holes ---

void GuideMask::CreateCircleMaskoffset(Node* target, float offset, Callback callback) {
  CreateCircleMaskPos(target, offset, 0, 0, std::move(callback));
}

void GuideMask::CreateCircleMaskPos(Node* target, float offset, float x, float y, Callback callback,
                                    bool BeTransparent) {
  if (!target || !MakeLayer(BeTransparent)) return;
  const Outline outline = OutlineOf(*target, *layer_->node);
  CreateCircleMask(outline.Middle() + Vec2{x, y}, outline.Half().Length() + offset, target, BeTransparent);
  callback_ = std::move(callback);
}

void GuideMask::CreateEllipseMaskoffset(Node* target, float offset, Callback callback) {
  if (!target || !MakeLayer(false)) return;
  const Outline outline = OutlineOf(*target, *layer_->node);
  const Vec2 half = outline.Half();
  CreateEllipseMask(outline.Middle(), half.x + offset, half.y + offset, target);
  callback_ = std::move(callback);
}

void GuideMask::CreateRectangleMask(Node* target, float offset, Callback callback) {
  if (!MakeLayer(false)) return;
  const Outline outline = target ? OutlineOf(*target, *layer_->node) : Outline{};
  CreateRectangleMaskRect(outline.low, outline.high, target, offset);
  callback_ = std::move(callback);
}

void GuideMask::CreateCircleMask(Vec2 center, float rad, Node* target, bool BeTransparent) {
  // - kStartMargin: how much larger the hole is at first, before it closes around the control
  // - kBlur: width of the hole's soft edge
  constexpr float kStartMargin = 1000, kBlur = 35;
  radius_ = rad;
  Cut(Shape::Circle, kBlur, {center.x, center.y, rad + kStartMargin, 20}, target, BeTransparent);
}

void GuideMask::CreateEllipseMask(Vec2 center, float rad, float rad2, Node* target, bool BeTransparent) {
  Cut(Shape::Ellipse, 1, {center.x, center.y, rad, rad2}, target, BeTransparent);
}

void GuideMask::CreateRectangleMaskRect(Vec2 pos1, Vec2 pos2, Node* target, float offset, bool BeTransparent) {
  constexpr float kBlur = 6;
  Cut(Shape::Rectangle, kBlur, {pos1.x - offset, pos1.y - offset, pos2.x + offset, pos2.y + offset}, target,
      BeTransparent);
}

void GuideMask::Cut(Shape shape, float blur, Material::Vector origin, Node* target, bool BeTransparent) {
  if (!MakeLayer(BeTransparent)) return;
  layer_->node->Get<EventPenetrate>()->SetTargetImage(target);
  layer_->material->Set("_MaskType", float(shape));
  layer_->material->Set("_Blur", blur);
  layer_->material->Set("_Origin", origin);
  isOpening_ = true;
  callback_ = nullptr;
}

void GuideMask::OnFrame() {
  constexpr float kSnapDistance = 25, kSpeed = 4;
  if (!isOpening_ || !layer_) return;
  Material& material = *layer_->material;
  auto origin = material.GetVector("_Origin");
  if (Shape(int(material.Float("_MaskType"))) == Shape::Circle && origin.z > radius_ + kSnapDistance) {
    origin.z += (radius_ - origin.z) * std::min(1.f, kSpeed * float(Time::Delta()));
    material.Set("_Origin", origin);
    return;
  }
  isOpening_ = false;
  if (const Callback call = std::exchange(callback_, nullptr)) call();
}

// --- The dark layer ---

void GuideMask::CreateMaskClick(Callback Clickcallback, Callback callback, bool black) {
  if (!MakeLayer(false)) return;
  layer_->color = black ? Color{0, 0, 0, 1} : Color{1, 1, 1, 0};
  auto* const button = layer_->node->Get<Button>();
  button->onClick.Clear();
  button->Click(std::move(Clickcallback));
  if (callback) callback();
}

void GuideMask::ShowGuideMask(Callback callback, bool BeTransparent) {
  if (MakeLayer(BeTransparent) && callback) callback();
}

bool GuideMask::MakeLayer(bool BeTransparent) {
  if (layer_) return true;
  const Ref<EventPenetrate> filter = loader_->Instantiate<EventPenetrate>("GuideSystem", node);
  layer_ = filter ? filter->node->Get<Graphic>() : nullptr;
  if (!layer_) {
    LogError("the dark layer of the guides is missing");
    return false;
  }
  Node& root = *filter->node;
  root.Fill();
  root.SetAsFirstSibling();  // drawn below the texts and arrows that explain the control
  root.GetOrAdd<Button>()->tints = false;
  layer_->material = layer_->material ? layer_->material->Copy() : DarkMaterial();
  layer_->color = {1, 1, 1, BeTransparent ? 0.f : 1.f};
  FadeIn(root);
  return true;
}

void GuideMask::SetTargetNil() {
  if (layer_) layer_->node->Get<EventPenetrate>()->SetTargetImage(nullptr);
}

void GuideMask::CloseGuideMask() {
  if (!layer_) return;
  layer_->node->DestroyLater();
  layer_ = nullptr;
  isOpening_ = false;
}

void GuideMask::PlaceBeside(Node& words, const Node& target) {
  constexpr float kDistance = 90;
  const Rect screen = words.Parent()->WorldRect(), own = words.WorldRect(), light = target.WorldRect();
  const float half = own.width / 2;
  const float x = std::clamp(light.x + light.width / 2, screen.x + half, screen.x + screen.width - half);
  const float above = light.y + light.height + kDistance + own.height / 2;
  const bool fits = above + own.height / 2 < screen.y + screen.height;
  words.SetPosition({x, fits ? above : light.y - kDistance - own.height / 2, 0});
}
