#include "ui/widgets/post/post_effects.h"

#include "engine/device.h"
#include "engine/draw/art.h"
#include "engine/draw/rows.h"
#include "engine/input.h"
#include "engine/resources.h"
#include "engine/time.h"
#include "engine/ui/magnifier.h"
#include "framework/ui_root.h"
#include "ui/release_manager.h"

namespace {

Vec2 ScreenPixels() { return {float(Device().screenWidth), float(Device().screenHeight)}; }

AssetRef<Sprite> Ring() {
  static const AssetRef<Sprite> ring =
      MakeSprite("ring", {400, 400}, ArtByRule([](Bitmap& into, float) {
                   const float radius = float(std::min(into.width, into.height)) / 2;
                   EachRow(0, into.height, into.width, [&](int y) {
                     for (int x = 0; x < into.width; ++x) {
                       const float away = std::hypot(float(x) + 0.5f - radius, float(y) + 0.5f - radius) / radius;
                       const float light = 1 - std::abs(away - 0.85f) / 0.15f;
                       if (light > 0) into.Row(y)[x] = PixelOf({0.8f, 0.93f, 1, light * 0.6f});
                     }
                   });
                 }));
  return ring;
}

}  // namespace

MaterialRef PostEffectBase::GenerateMaterial(const AssetRef<Shader>& shader) {
  if (shader) return std::make_shared<Material>(shader->name);
  LogError("shader是空的");
  return nullptr;
}

void PostEffectBase::OnWake() {
  ReleaseManager::Instance().LoadShader(ShaderName(), {}, [this](const AssetRef<Shader>& loaded) {
    shader = loaded;
    _material = GenerateMaterial(shader);
  });
}

void PostEffectBase::OnLateFrame() {
  if (needExtraRender && _material) Write(*_material);
}

// --- Rings ---

void WaterWaveEffect::SetParams(float distance, float time, float total, float width, float speed) {
  distanceFactor = distance, timeFactor = time, totalFactor = total, waveWidth = width, waveSpeed = speed;
}

void WaterWaveEffect::SetStartPos(float x, float y, float pivotX, float pivotY) {
  startPos = Vec2{pivotX + x / ScreenPixels().x, pivotY + y / ScreenPixels().y};
  waveStartTime = Time::Now();
  needExtraRender = true;
  if (ring_) ring_->node->SetAsLastSibling();
}

float WaterWaveEffect::Spread() const { return float(Time::Now() - waveStartTime) * waveSpeed; }

void WaterWaveEffect::Write(Material& material) {
  material.Set("_distanceFactor", distanceFactor);
  material.Set("_timeFactor", timeFactor);
  material.Set("_totalFactor", totalFactor);
  material.Set("_waveWidth", waveWidth);
  material.Set("_curWaveDis", Spread());
  material.Set("_decayLength", decayLength);
  material.Set("_startPos", Flat(startPos));
  DrawRing();
}

void WaterWaveEffect::DrawRing() {
  const UIRoot& root = UIRoot::Instance();
  if (!ring_) {
    ring_ = AddImage(root.GetTransform(UILevel::EffectUIUp), "WaterWave", {}, Ring());
    ring_->rayTarget = false;
  }
  const Vec2 screen = root.GetVisibleSize().Size();
  const float width = 2 * Spread() * screen.y;
  ring_->node->Place((startPos - Vec2{0.5f, 0.5f}) * screen, {width, width});
  ring_->SetAlpha(decayLength > 0 ? std::clamp(1 - Spread() / decayLength, 0.f, 1.f) : 0);
}

void WaterWaveEffect::OnDestroy() {
  if (ring_) ring_->node->Destroy();
}

void ShowWaterWave(float x, float y, float speed) {
  auto* const wave = UIRoot::Instance().UICamera->node->GetOrAdd<WaterWaveEffect>();
  wave->waveSpeed = speed;
  wave->SetStartPos(x, y, 0.5f, 0.5f);
}

// --- Magnifying glasses ---

Vec2 ZoomEffect::SetStartPos(float x, float y) {
  const Vec2 at = Input::WorldToScreen({x, y}), screen = ScreenPixels();
  return {at.x / screen.x, at.y / screen.y};
}

void ZoomEffect::SetZoomCircle(float centerX, float centerY, float zoom, float edge, float radius) {
  type = ZoomEffectType::Circle;
  pos = Input::WorldToScreen({centerX, centerY});  // the shader for circles needs the centre in pixels
  size = radius, edgeFactor = edge, zoomFactor = zoom;
  needExtraRender = true;
}

void ZoomEffect::SetZoomRect(float centerX, float centerY, float zoom, float edge, float width, float height) {
  type = ZoomEffectType::Rect;
  pos = SetStartPos(centerX, centerY);
  zoomFactor = zoom, edgeFactor = edge, rectSize = {width, height};
  needExtraRender = true;
}

void ZoomEffect::Write(Material& material) {
  constexpr const char* kRectangle = "UI_CLIP_RECT";
  if (type == ZoomEffectType::Rect) {
    material.keywords.insert(kRectangle);
    material.Set("_RectSize", Flat(rectSize));
  } else {
    material.keywords.erase(kRectangle);
  }
  material.Set("_centerPos", Flat(pos));
  material.Set("_ZoomFactor", zoomFactor);
  material.Set("_EdgeFactor", edgeFactor);
  material.Set("_Size", size);
}

void ZoomRegionEffect::SetZoomRect(float centerX, float centerY, float magnifyWidth, float magnifyHeight,
                                   float newWidth, float newHeight, float magnifyFactor) {
  _Center = SetStartPos(centerX, centerY);
  _MagnifySize = {magnifyWidth, magnifyHeight}, _NewMagnifySize = {newWidth, newHeight};
  _MagnifyFactor = magnifyFactor;
  needExtraRender = true;
}

void ZoomRegionEffect::ReSetZoom() {
  needExtraRender = true;
  _MagnifySize = _NewMagnifySize = {};
}

void ZoomRegionEffect::Write(Material& material) {
  material.Set("_Center", Flat(_Center));
  material.Set("_MagnifySize", Flat(_MagnifySize));
  material.Set("_NewMagnifySize", Flat(_NewMagnifySize));
  material.Set("_MagnifyFactor", _MagnifyFactor);
  PutGlass();
}

void ZoomRegionEffect::PutGlass() {
  const UIRoot& root = UIRoot::Instance();
  if (!glass_) {
    glass_ = Node::Create("ZoomRegion", root.GetTransform(UILevel::EffectUIUp))->Add<Magnifier>();
    rim_ = AddImage(glass_->node, "Rim", {}, Resources::Load<Sprite>("winframe"));
    rim_->rayTarget = false;
  }
  const Vec2 screen = root.GetVisibleSize().Size();
  glass_->times = _MagnifyFactor > 0 ? 1 / _MagnifyFactor : 1;
  glass_->node->SetActive(_MagnifySize.x > 0);
  glass_->node->Place((_Center - Vec2{0.5f, 0.5f}) * screen, _MagnifySize * screen);
  rim_->node->SetSize(_MagnifySize * screen + Vec2{8, 8});
}

void ZoomRegionEffect::OnDisable() {
  if (glass_) glass_->node->SetActive(false);
}
void ZoomRegionEffect::OnDestroy() {
  if (glass_) glass_->node->Destroy();
}
