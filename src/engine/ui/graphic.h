#pragma once
// Visible elements: images and texts.

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets.h"
#include "engine/material.h"
#include "engine/node.h"
#include "engine/resources.h"

// One corner of a triangle, in the element's own coordinates.
struct MeshPoint {
  Vec3 position;
  Color color;
  Vec2 uv;             // position in the sprite; for texts, in a picture that contains all letters
  Vec2 uv1, uv2, uv3;  // further values, which materials can use as they like
};

// A component that changes the mesh of the graphic on the same node, each time the mesh is made.
struct MeshEffect {
  virtual void ModifyMesh(std::vector<MeshPoint>& triangles) = 0;
};

class Graphic : public Component {
 public:
  Color color{1, 1, 1, 1};
  MaterialRef material;
  bool rayTarget = true;  // true: the element takes presses

  void SetColor(Color value) { color = value; }
  void SetAlpha(float alpha) { color.a = alpha; }
  float Alpha() const { return color.a; }

  // Returns the corners of the element's triangles, three for each. All mesh effects on the node are applied.
  std::vector<MeshPoint> Mesh();
  void MarkChanged() { ++version_; }  // call it after a change of effects or material, so that the mesh is made again
  unsigned Version() const { return version_; }

  virtual void SetNativeSize() {}
  void CopyFrom(const Component& other) override;

 protected:
  virtual void MakeMesh(std::vector<MeshPoint>& triangles) = 0;
  unsigned version_ = 0;
};

class Image : public Graphic {
 public:
  enum class Type { Simple, Sliced, Tiled, Filled };
  enum class FillMethod { Horizontal, Vertical, Radial90, Radial180, Radial360 };

  AssetRef<Sprite> sprite;  // null: a plain rectangle
  Type type = Type::Simple;
  FillMethod fillMethod = FillMethod::Horizontal;
  // where the filling starts. 0: left or bottom, 1: right or top; for Radial, 0 to 3: bottom, right, top, left
  int fillOrigin = 0;
  bool clockwise = true;
  float fillAmount = 1;
  bool keepAspect = false;

  void SetSprite(AssetRef<Sprite> value) { sprite = std::move(value); }
  void SetFill(float amount);  // also sets Type::Filled
  void SetNativeSize() override;
  void CopyFrom(const Component& other) override;

 protected:
  void MakeMesh(std::vector<MeshPoint>& triangles) override;
};

// Shows a texture, or a part of it, without a sprite.
class RawImage : public Graphic {
 public:
  AssetRef<Texture> texture;
  Rect part{0, 0, 1, 1};
  void SetTexture(AssetRef<Texture> value) { texture = std::move(value); }
  void SetNativeSize() override;
  void CopyFrom(const Component& other) override;

 protected:
  void MakeMesh(std::vector<MeshPoint>& triangles) override;
};

enum class TextAnchor {
  UpperLeft,
  UpperCenter,
  UpperRight,
  MiddleLeft,
  MiddleCenter,
  MiddleRight,
  LowerLeft,
  LowerCenter,
  LowerRight
};

// A text's style. Sizes are in units of the interface.
struct TextStyle {
  int size = 28;
  bool bold = false, italic = false;
  bool markup = true;  // true: tags in the text are applied, such as <color=#ff0000>..</color>, <size=..>, <b>, <i>
  float lineSpacing = 1;
  TextAnchor anchor = TextAnchor::MiddleCenter;
  bool wrap = true;       // true: long lines are broken; false: they continue beyond the rectangle
  bool overflow = false;  // true: also shows lines that don't fit
  friend bool operator==(const TextStyle&, const TextStyle&) = default;
};
struct Typeset {  // the position of each letter
  struct Glyph {
    char32_t character;
    Rect place;  // the letter's rectangle; 0,0 is the lower left corner of the text's rectangle
    Color color;
    int size;
    int line;
  };
  std::vector<Glyph> glyphs;
  int lines = 0;
  int visible = 0;  // number of shown characters, in UTF-16 units; tags aren't counted
  Vec2 size;        // width and height of all lines together
};
Typeset SetInto(Vec2 room, std::string_view text, const TextStyle& style);

class Text : public Graphic {
 public:
  TextStyle style;
  bool bestFit = false;  // true: uses the largest font size from `maxSize` down to `minSize` at which the text fits
  int minSize = 10, maxSize = 40;
  Color outline{0, 0, 0, 0}, shadow{0, 0, 0, 0};  // transparent colours: no outline, no shadow
  float outlineWidth = 2;
  Vec2 shadowOffset{0, -2};

  Text* SetText(std::string_view text);
  const std::string& GetText() const { return text_; }
  void SetSize(int size) { style.size = size; }
  void SetAnchor(TextAnchor anchor) { style.anchor = anchor; }

  // The width that the text needs in one line, and its height. The height of wrapped text is that at the element's
  // current width.
  Vec2 PreferredSize() const;
  float PreferredWidth() const;
  float PreferredHeight() const { return PreferredSize().y; }
  int LineCount() const;
  int VisibleCharacters() const;
  int ShownSize() const;  // the font size that is used now, also if `bestFit` has chosen it

  void CopyFrom(const Component& other) override;

 protected:
  virtual int FittingSize(Vec2 room) const;  // finds the font size for `bestFit`
  void MakeMesh(std::vector<MeshPoint>& triangles) override;

 private:
  std::string text_;
  mutable std::uint64_t fittedFor_ = 0;
  mutable int fitted_ = 0;
};
