#pragma once
// Cameras. All of the game lies in one plane, so that a camera only says what is drawn when: each base camera, the
// lowest depth first, and after it the overlay cameras of its stack, in their order.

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
  std::uint32_t layers = ~0u;      // bit n: it draws nodes of layer n
  std::vector<Ref<Camera>> stack;  // of a base camera

  static Camera* Main();  // the first running one whose node is tagged "MainCamera"

  // What it draws lies over what is drawn at a lesser turn. An overlay camera outside all stacks comes last.
  struct Turn {
    float depth = std::numeric_limits<float>::lowest();
    int base = 0, place = 0;  // among those of this depth; in the stack
    friend auto operator<=>(const Turn&, const Turn&) = default;
  };
  Turn DrawnAt() const;

  void CopyFrom(const Component& other) override;
  void OnEnable() override;
  void OnDisable() override;
};

// Where reflections come from. Kept for whoever asks; nothing reflects.
struct ReflectionSource {
  enum class Mode { Sky, Custom };
  Mode mode = Mode::Sky;
  std::string texture;  // name of the custom one
};
ReflectionSource& Reflections();
