#pragma once
// Materials: named values for a shader. All values are stored, but only a few of them change the picture.

#include <map>
#include <memory>
#include <set>
#include <string>
#include <variant>

#include "engine/node.h"
#include "engine/resources.h"

class Material;
using MaterialRef = std::shared_ptr<Material>;

class Material : public Asset {
 public:
  struct Vector {
    float x = 0, y = 0, z = 0, w = 0;
    friend bool operator==(const Vector&, const Vector&) = default;
  };
  using Value = std::variant<std::monostate, int, float, Color, Vector, AssetRef<Texture>>;

  explicit Material(std::string shader = "Default");
  MaterialRef Copy() const;  // returns a copy, whose name ends in " (Instance)"

  std::string shader;
  int queue = 3000;  // drawing order; materials with a lower number are drawn first
  std::set<std::string, std::less<>> keywords;

  bool Has(std::string_view property) const { return values_.contains(property); }
  void Set(std::string_view property, Value value);
  // If a value was never set, or has another type, these functions return 0, white or null.
  int Int(std::string_view property) const;
  float Float(std::string_view property) const;
  Color GetColor(std::string_view property) const;
  Vector GetVector(std::string_view property) const;
  AssetRef<Texture> GetTexture(std::string_view property) const;
  void SetOffset(std::string_view texture, Vec2 offset) { offsets_[std::string(texture)] = offset; }
  Vec2 Offset(std::string_view texture) const;
  const std::map<std::string, Value, std::less<>>& Values() const { return values_; }

 private:
  std::map<std::string, Value, std::less<>> values_;
  std::map<std::string, Vec2, std::less<>> offsets_;
};

// Holds the material of a mesh, of particles or of a trail. Interface elements have their own `material` instead.
class Renderer : public Component {
 public:
  MaterialRef material, trailMaterial;
  std::string sortingLayer;
  int sortingOrder = 0;
  void CopyFrom(const Component& other) override;
};

class TrailRenderer : public Renderer {
 public:
  float widthMultiplier = 1;
};
