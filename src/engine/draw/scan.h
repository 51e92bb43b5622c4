#pragma once
// Lists the visible elements in drawing order, for the painter and for presses.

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
Part PartOf(const Component& component);  // much faster than dynamic_cast

// The node's component of that kind, or null.
template <class T>
const T* FindPart(const Node& node, Part part) {
  for (const Component* const component : node.Components())
    if (PartOf(*component) == part) return static_cast<const T*>(component);
  return nullptr;
}

struct Sight {
  Component* what;  // an image, a text, particles, a magnifier
  Part part;
  bool usable;  // true: all groups above the element are interactable
  bool blocksRays;
  float alpha;  // opacity of the groups above the element
  Color tint;   // tint of the control that the element belongs to
  Matrix toWorld;
  Rect clip;     // in the world
  float beyond;  // extra width on each side, see Column
  Rect Place() const { return Beyond(what->node->LocalRect(), beyond); }
  static Rect Beyond(const Rect& place, float beyond) {
    return {place.x - beyond, place.y, place.width + 2 * beyond, place.height};
  }
};
float BeyondColumn(const Node& node);  // `beyond` of an image on that node

Rect BoxAround(const Matrix& matrix, const Rect& rect);

enum class ScanFor { Picture, Presses };  // transparent elements aren't drawn, but take presses
void Scan(std::vector<Sight>& out, ScanFor purpose);
