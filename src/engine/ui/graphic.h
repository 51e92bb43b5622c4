#pragma once
// What is to be seen: images and texts.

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

// A component that rewrites the mesh of the graphic beside it, whenever that is made anew.
struct MeshEffect {
  virtual void ModifyMesh(std::vector<MeshPoint>& triangles) = 0;
};

class Graphic : public Component {
 public:
  Color color{1, 1, 1, 1};
  MaterialRef material;
  bool rayTarget = true;  // a press can meet it

  void SetColor(Color value) { color = value; }
  void SetAlpha(float alpha) { color.a = alpha; }
  float Alpha() const { return color.a; }

  // Triangles, three points each, after all mesh effects on the node.
  std::vector<MeshPoint> Mesh();
  void MarkChanged() { ++version_; }  // effects or the material changed: the mesh is made anew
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

  AssetRef<Sprite> sprite;  // without one it is a plain rectangle
  Type type = Type::Simple;
  FillMethod fillMethod = FillMethod::Horizontal;
  int fillOrigin = 0;  // left or bottom; 1: right or top; of a circle: bottom, right, top, left
  bool clockwise = true;
  float fillAmount = 1;
  bool keepAspect = false;

  void SetSprite(AssetRef<Sprite> value) { sprite = std::move(value); }
  void SetFill(float amount);  // also makes it a filled image
  void SetNativeSize() override;
  void CopyFrom(const Component& other) override;

 protected:
  void MakeMesh(std::vector<MeshPoint>& triangles) override;
};

// A picture without a sprite around it: a loaded texture, a part of one.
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

// How a text is set. Sizes are units of the interface.
struct TextStyle {
  int size = 28;
  bool bold = false, italic = false;
  bool markup = true;  // <color=#ff0000>..</color>, <size=..>, <b>, <i>
  float lineSpacing = 1;
  TextAnchor anchor = TextAnchor::MiddleCenter;
  bool wrap = true;       // false: lines run on beyond the rectangle
  bool overflow = false;  // true: more lines than fit are shown all the same
  friend bool operator==(const TextStyle&, const TextStyle&) = default;
};
struct Typeset {  // a text as it is set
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
  Vec2 size;        // that the lines take
};
Typeset SetInto(Vec2 room, std::string_view text, const TextStyle& style);

class Text : public Graphic {
 public:
  TextStyle style;
  bool bestFit = false;  // the largest size from `maxSize` down to `minSize` at which all of it fits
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
  virtual int FittingSize(Vec2 room) const;  // with best fit
  void MakeMesh(std::vector<MeshPoint>& triangles) override;

 private:
  std::string text_;
  mutable std::uint64_t fittedFor_ = 0;
  mutable int fitted_ = 0;
};
