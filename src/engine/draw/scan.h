#pragma once
// What is to be seen, in the order in which it is drawn. The picture and the pointer both go by it.

#include "engine/node.h"
#include "engine/ui/graphic.h"

enum class Part : std::uint8_t {
  None,
  Image,
  RawImage,
  Text,
  OtherGraphic,
  Particles,
  MeshEffect,
  Canvas,
  Group,
  Mask,
  Control,
  Magnifier,
  LayoutElement,
  LayoutGroup,
  Column
};
Part PartOf(const Component& component);  // much cheaper than a cast

// The node's component of that part.
template <class T>
const T* FindPart(const Node& node, Part part) {
  for (const Component* const component : node.Components())
    if (PartOf(*component) == part) return static_cast<const T*>(component);
  return nullptr;
}

struct Sight {
  Component* what;  // an image, a text, particles, a magnifier
  Part part;
  bool usable;  // no group above it is switched off
  bool blocksRays;
  float alpha;  // of the groups above
  Color tint;   // of the control that it belongs to
  Matrix toWorld;
  Rect clip;     // in the world
  float beyond;  // so much further than its element it reaches on each side
  Rect Place() const { return Beyond(what->node->LocalRect(), beyond); }
  static Rect Beyond(const Rect& place, float beyond) {
    return {place.x - beyond, place.y, place.width + 2 * beyond, place.height};
  }
};
float BeyondColumn(const Node& node);  // that of an image there

Rect BoxAround(const Matrix& matrix, const Rect& rect);

enum class ScanFor { Picture, Presses };  // what is transparent isn't drawn, but can be pressed
void Scan(std::vector<Sight>& out, ScanFor purpose);
