#pragma once
// Effects that change the whole picture, such as waves. They are added to the interface's camera.
//
//   ShowWaterWave(0, 200);  // starts 200 pixels above the screen's centre

#include "engine/material.h"
#include "engine/node.h"

class Image;
class Magnifier;

class PostEffectBase : public Component {
 public:
  const MaterialRef& _Material() const { return _material; }
  static MaterialRef GenerateMaterial(const AssetRef<Shader>& shader);  // null if the shader is missing

  void OnWake() override;
  void OnLateFrame() override;

 protected:
  virtual const char* ShaderName() const = 0;
  // passes the parameters to the shader; called in each frame, once the effect was started
  virtual void Write(Material& material) = 0;
  static Material::Vector Flat(Vec2 value) { return {value.x, value.y, 0, 0}; }

  bool needExtraRender = false;  // true once the effect was started: from then on, `Write` is called in each frame

 private:
  AssetRef<Shader> shader;
  MaterialRef _material;
};

// Rings that spread over the picture, like waves in water.
class WaterWaveEffect : public PostEffectBase {
 public:
  float distanceFactor = 60, timeFactor = -30, totalFactor = 1, waveWidth = 0.3f, waveSpeed = 0.3f, decayLength = 1;

  void SetParams(float distance, float time, float total, float width, float speed);
  // Starts a ring. `pivotX`, `pivotY`: a point of the screen, from 0 to 1. `x`, `y`: offset from this point, in pixels.
  void SetStartPos(float x, float y, float pivotX, float pivotY);

  void OnDestroy() override;

 protected:
  const char* ShaderName() const override { return "WaterWave"; }
  void Write(Material& material) override;

 private:
  float Spread() const;  // how far the ring has spread
  void DrawRing();
  Vec2 startPos{0.5f, 0.5f};
  double waveStartTime = 0;
  Ref<Image> ring_;  // the image of the ring, drawn over pop-ups, but under system panels and toasts
};

// Starts a ring on the interface's camera. `x`, `y`: offset from the screen's centre, in pixels.
void ShowWaterWave(float x, float y, float speed = 0.3f);

enum class ZoomEffectType { Circle, Rect };

// A magnifying glass, round or rectangular.
class ZoomEffect : public PostEffectBase {
 public:
  // `centerX`, `centerY`: position in the world.
  void SetZoomCircle(float centerX, float centerY, float zoom, float edge, float radius);
  void SetZoomRect(float centerX, float centerY, float zoom, float edge, float width, float height);
  void ReSetZoom() { size = 0, rectSize = {}; }
  static Vec2 SetStartPos(float x, float y);  // converts a position in the world into one on the screen, from 0 to 1

 protected:
  const char* ShaderName() const override { return "Zoom"; }
  void Write(Material& material) override;

 private:
  float zoomFactor = 0, size = 0, edgeFactor = 0.0001f;
  Vec2 rectSize, pos;
  ZoomEffectType type = ZoomEffectType::Circle;
};

// Shows an enlarged copy of a part of the picture.
class ZoomRegionEffect : public PostEffectBase {
 public:
  void SetZoomRect(float centerX, float centerY, float magnifyWidth, float magnifyHeight, float newWidth,
                   float newHeight, float magnifyFactor);
  void ReSetZoom();
  static Vec2 SetStartPos(float x, float y) { return ZoomEffect::SetStartPos(x, y); }

  void OnDisable() override;
  void OnDestroy() override;

 protected:
  const char* ShaderName() const override { return "ZoomRegion"; }
  void Write(Material& material) override;

 private:
  void PutGlass();
  float _MagnifyFactor = 0;
  Vec2 _MagnifySize, _NewMagnifySize, _Center;
  Ref<Magnifier> glass_;  // the enlarged copy, drawn over pop-ups, but under system panels and toasts
  Ref<Image> rim_;
};
