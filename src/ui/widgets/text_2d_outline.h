#pragma once

#include "engine/ui/graphic.h"
#include "ui/widgets/color_gradient.h"

// Draws an outline around each letter of the text on its node, and optionally a shadow and gradients:
//
//   coins->node->GetOrAdd<Text2DOutline>()->OutlineColor = brown;
class Text2DOutline : public Component, public MeshEffect {
 public:
  template <class T>
  class Setting {
   public:
    explicit Setting(Text2DOutline& owner, T value = {}) : owner_(owner), value_(std::move(value)) {}
    Setting(const Setting&) = delete;
    Setting& operator=(const Setting& other) { return *this = other.value_; }
    Setting& operator=(T value) {
      value_ = std::move(value);
      owner_._Refresh();
      return *this;
    }
    operator const T&() const { return value_; }
    const T& operator*() const { return value_; }

   private:
    Text2DOutline& owner_;
    T value_;
  };

  Setting<Color> OutlineColor{*this};
  Setting<float> OutlineWidth{*this};  // in units of the text's node
  Setting<bool> BUseTextGradient{*this};
  Setting<ColorGradient> TextGradient{*this};
  Setting<bool> BUseShadow{*this};
  Setting<bool> BShadowAlphaStand{*this};        // true: the shadow stays visible when the text gets transparent
  Setting<ColorGradient> ShadowGradient{*this};  // the gradient's first colour is the colour of the shadow
  // If true, the shadow has all colours of ShadowGradient, not only the first one.
  Setting<bool> BUseShadowGradient{*this};
  Setting<Color> ShadowOutlineColor{*this};
  Setting<Vec2> ShadowOutlineOffset{*this};
  Setting<float> ShadowOutlineWidth{*this};

  void _Refresh();

  void OnWake() override;
  void OnEnable() override { _Refresh(); }
  void OnDisable() override;
  void OnDestroy() override;
  void CopyFrom(const Component& other) override;
  void ModifyMesh(std::vector<MeshPoint>& triangles) override;

 private:
  Ref<Graphic> graphic_;
  MaterialRef material_;
};
