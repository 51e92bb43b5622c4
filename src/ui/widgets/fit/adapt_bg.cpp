#include "ui/widgets/fit/adapt_bg.h"

#include "engine/device.h"
#include "engine/twin.h"
#include "ui/widgets/fit/mgr_adapt.h"

namespace {

// Makes a background so large that it covers `area`. The background's scale is taken into account.
void Cover(Node& bg, Vec2 area) {
  const auto side = [](float length, float scale) { return scale > 0 && length > 0 ? length / scale : 0; };
  const Vec2 size{side(area.x, bg.scale.x), side(area.y, bg.scale.y)}, now = bg.Size();
  bg.SetSize({size.x > 0 ? size.x : now.x, size.y > 0 ? size.y : now.y});
}

Vec2 Larger(Vec2 a, Vec2 b) { return {std::max(a.x, b.x), std::max(a.y, b.y)}; }

}  // namespace

void AdaptFitter::OnWake() {
  if (!bg) bg = node;
  _startSize = bg->Size(), _startScale = bg->scale;
  InitAdapt();
}

void AdaptFitter::CopyFrom(const Component& other) {
  const auto& from = static_cast<const AdaptFitter&>(other);
  bg = TwinOf(from.bg, from, *this);
}

void AdaptBgComp::InitAdapt() {
  if (!bg) return;
  const float side = float(IsLandScape ? DesignResolution::height : DesignResolution::width);
  Cover(*bg, Larger({MgrAdapt().Screen().aspect * side, side}, _startSize * Vec2(bg->scale)));
}

void AdaptBgCompH::InitAdapt() {
  if (bg) Cover(*bg, Larger(MgrAdaptH().Screen().Covered(MgrAdaptH().Design()), _startSize * Vec2(bg->scale)));
}

void AdaptBgCompHNewNew::InitAdapt() {
  if (!bg) return;
  const Vec2 visible = MgrAdaptH().Screen().visible, size = bg->sizeDelta;
  float by = 1;
  if (changeX && size.x > 0) by = std::max(by, visible.x / size.x);
  if (changeY && size.y > 0) by = std::max(by, visible.y / size.y);
  bg->scale = {by, by, bg->scale.z};
}

void AdaptBoneComp::InitAdapt() {
  if (!bg) return;
  const Vec2 design{DesignResolution::width, DesignResolution::height};
  const Vec2 area = MgrAdapt().Screen().Covered(IsLandScape ? design : Vec2{design.y, design.x});
  const auto stretch = [](float& scale, float start, float size, float wanted) {
    if (size > 0 && size * scale < wanted) scale = std::max(wanted / size, start);
  };
  stretch(bg->scale.x, _startScale.x, _startSize.x, area.x);
  stretch(bg->scale.y, _startScale.y, _startSize.y, area.y);
}

void AdaptBoneCompH::InitAdapt() {
  if (!bg) return;
  const Vec2 design = MgrAdaptH().Design(), area = MgrAdaptH().Screen().Covered(design);
  bg->scale = {_startScale.x * area.x / design.x, _startScale.y * area.y / design.y, 1};
}

void AdaptSizeScaleCompH::OnStart() {
  const float device = float(Device().screenHeight) / float(Device().screenWidth);
  const float by = std::min(device / (normalSizeScale.y / normalSizeScale.x), 1.f);
  node->scale = {by, by, 0};
}

void AdaptBgComp::CopyFrom(const Component& other) {
  AdaptFitter::CopyFrom(other);
  IsLandScape = static_cast<const AdaptBgComp&>(other).IsLandScape;
}
void AdaptBgCompHNewNew::CopyFrom(const Component& other) {
  AdaptFitter::CopyFrom(other);
  const auto& from = static_cast<const AdaptBgCompHNewNew&>(other);
  changeX = from.changeX, changeY = from.changeY;
}
void AdaptBoneComp::CopyFrom(const Component& other) {
  AdaptFitter::CopyFrom(other);
  IsLandScape = static_cast<const AdaptBoneComp&>(other).IsLandScape;
}
void AdaptSizeScaleCompH::CopyFrom(const Component& other) {
  normalSizeScale = static_cast<const AdaptSizeScaleCompH&>(other).normalSizeScale;
}
