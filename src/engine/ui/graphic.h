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
  Vec2 uv;             // in the sprite or the glyph sheet
  Vec2 uv1, uv2, uv3;  // free for materials
};

// A component that changes the mesh of the graphic on the same node, each time the mesh is made.
struct MeshEffect {
  virtual void ModifyMesh(std::vector<MeshPoint>& triangles) = 0;
};

class Graphic : public Component {
 public:
  Color color{1, 1, 1, 1};
  MaterialRef material;
  bool rayTarget = true;  // takes presses

  void SetColor(Color value) { color = value; }
  void SetAlpha(float alpha) { color.a = alpha; }
  float Alpha() const { return color.a; }

  // Triangles, three points each, after all mesh effects on the node.
  std::vector<MeshPoint> Mesh();
  void MarkChanged() { ++version_; }  // makes the mesh again, after a change of effects or material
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
  int fillOrigin = 0;  // 0: left or bottom, 1: right or top; for Radial: bottom, right, top, left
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
  bool markup = true;  // <color=#ff0000>..</color>, <size=..>, <b>, <i>
  float lineSpacing = 1;
  TextAnchor anchor = TextAnchor::MiddleCenter;
  bool wrap = true;       // false: lines run on beyond the rectangle
  bool overflow = false;  // true: also shows lines that don't fit
  friend bool operator==(const TextStyle&, const TextStyle&) = default;
};
struct Typeset {  // the position of each letter
  struct Glyph {
    char32_t character;
    Rect place;  // from the rectangle's lower left corner
    Color color;
    int size;
    int line;
  };
  std::vector<Glyph> glyphs;
  int lines = 0;
  int visible = 0;  // characters that are shown, in UTF-16 units; markup is never shown
  Vec2 size;        // of all lines together
};
Typeset SetInto(Vec2 room, std::string_view text, const TextStyle& style);

class Text : public Graphic {
 public:
  TextStyle style;
  bool bestFit = false;  // uses the largest size from `maxSize` down to `minSize` at which the text fits
  int minSize = 10, maxSize = 40;
  Color outline{0, 0, 0, 0}, shadow{0, 0, 0, 0};  // not drawn when transparent
  float outlineWidth = 2;
  Vec2 shadowOffset{0, -2};

  Text* SetText(std::string_view text);
  const std::string& GetText() const { return text_; }
  void SetSize(int size) { style.size = size; }
  void SetAnchor(TextAnchor anchor) { style.anchor = anchor; }

  Vec2 PreferredSize() const;  // in one line, or wrapped at the element's width
  float PreferredWidth() const;
  float PreferredHeight() const { return PreferredSize().y; }
  int LineCount() const;
  int VisibleCharacters() const;
  int ShownSize() const;  // the font size in use, also with best fit

  void CopyFrom(const Component& other) override;

 protected:
  virtual int FittingSize(Vec2 room) const;  // font size with `bestFit`
  void MakeMesh(std::vector<MeshPoint>& triangles) override;

 private:
  std::string text_;
  mutable std::uint64_t fittedFor_ = 0;
  mutable int fitted_ = 0;
};
