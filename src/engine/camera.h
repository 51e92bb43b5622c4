#pragma once
// Cameras, which only determine the drawing order here. Base cameras are drawn by depth, the lowest first. Each is
// followed by its overlay cameras.

#include <compare>
#include <limits>
#include <vector>

#include "engine/node.h"

class Camera : public Component {
 public:
  enum class Role { Base, Overlay };
  enum class Clear { Sky, Color, Depth, Nothing };

  Role role = Role::Base;
  Clear clear = Clear::Sky;
  Color background{0.19f, 0.3f, 0.47f, 1};
  float depth = 0;
  std::uint32_t layers = ~0u;      // if bit n is set, nodes of layer n are drawn
  std::vector<Ref<Camera>> stack;  // for a base camera: the overlay cameras that are drawn after it

  static Camera* Main();  // the first running camera whose node has the tag "MainCamera"

  // A camera's place in the drawing order; the lowest is drawn first.
  struct Turn {
    float depth = std::numeric_limits<float>::lowest();
    int base = 0, place = 0;  // among cameras of the same depth, `base` decides first, then `place`
    friend auto operator<=>(const Turn&, const Turn&) = default;
  };
  Turn DrawnAt() const;

  void CopyFrom(const Component& other) override;
  void OnEnable() override;
  void OnDisable() override;
};

// The picture that materials reflect. It is only stored, since nothing here is drawn with reflections.
struct ReflectionSource {
  enum class Mode { Sky, Custom };
  Mode mode = Mode::Sky;
  std::string texture;  // name of the texture that Mode::Custom uses
};
ReflectionSource& Reflections();
