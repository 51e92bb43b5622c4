#pragma once
// Lists the visible elements in their drawing order, for drawing them and for finding the element under a finger.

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
Part PartOf(const Component& component);  // what the component is; much faster than a dynamic_cast

// Returns the node's first component of the kind `part`, or null.
template <class T>
const T* FindPart(const Node& node, Part part) {
  for (const Component* const component : node.Components())
    if (PartOf(*component) == part) return static_cast<const T*>(component);
  return nullptr;
}

struct Sight {
  Component* what;  // the element: an image, a text, particles or a magnifier
  Part part;
  bool usable;  // true if all groups that contain the element are interactable
  bool blocksRays;
  float alpha;  // opacity of the groups that contain the element
  Color tint;   // tint of the control that the element belongs to
  Matrix toWorld;
  Rect clip;     // the visible area, in world coordinates
  float beyond;  // extra width on each side, if the element is extended on a wide screen (ui/column.h)
  Rect Place() const { return Beyond(what->node->LocalRect(), beyond); }
  static Rect Beyond(const Rect& place, float beyond) {
    return {place.x - beyond, place.y, place.width + 2 * beyond, place.height};
  }
};
// extra width on each side of an image that extends to the edges of a wide screen (ui/column.h)
float BeyondColumn(const Node& node);

Rect BoxAround(const Matrix& matrix, const Rect& rect);

enum class ScanFor { Picture, Presses };  // Presses also lists transparent elements, since they can be pressed
void Scan(std::vector<Sight>& out, ScanFor purpose);
