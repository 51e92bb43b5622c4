#include "themes/theme10032/cell_glass.h"

#include "api/machine_events.h"
#include "engine/camera.h"
#include "framework/ui_root.h"
#include "ui/widgets/post/post_effects.h"

namespace {

// Returns the size of the magnified area, in relation to the screen. `width`: the value for a phone.
Vec2 PartOfScreen(float width, float height) {
  constexpr float kUsualAspect = 0.4923077F;
  const Vec2 screen = UIRoot::Instance().GetVisibleSize().Size();
  return {width * kUsualAspect / (screen.x / screen.y), height};
}
Vec2 Small() { return PartOfScreen(0.16F, 0.06F); }
Vec2 Large() { return PartOfScreen(0.215F, 0.085F); }

}  // namespace

void CellGlass::OnInit() {
  AbstractMonoController::OnInit();
  effect_ = UIRoot::Instance().UICamera->node->GetOrAdd<ZoomRegionEffect>();
  Remove();
}
void CellGlass::OnListenEvent() {
  Listen<SlotPauseEvent>([this](const SlotPauseEvent& event) { effect_->SetEnabled(!event.needPause); });
}
void CellGlass::OnDestroy() {
  if (effect_) Remove();
  AbstractMonoController::OnDestroy();
}

void CellGlass::Show(Vec3 cell) {
  cell_ = cell;
  Grow(Small(), Large());
}
void CellGlass::Hide() {
  if (!effect_->Enabled()) return;
  Grow(Large(), Small());
  growing_->OnComplete([this] { Remove(); });
}
void CellGlass::Remove() {
  if (growing_) growing_->Kill();
  effect_->ReSetZoom();
  effect_->SetEnabled(false);
}

void CellGlass::Grow(Vec2 from, Vec2 to) {
  constexpr float kGrowTime = 0.3F;
  if (growing_) growing_->Kill();
  effect_->SetEnabled(true);
  const auto size = std::make_shared<Vec2>(from);
  const auto write = [this, size](Vec2 now) {
    constexpr float kDrawnHeight = 0.076F, kFactor = 0.74F;
    *size = now;
    effect_->SetZoomRect(cell_.x, cell_.y, now.x, now.y, Large().x, kDrawnHeight, kFactor);
  };
  write(from);
  growing_ = TweenTo([size] { return *size; }, write, to, kGrowTime)->SetTarget(*this)->SetEase(Ease::Linear);
}
