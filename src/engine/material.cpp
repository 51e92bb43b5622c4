#include "engine/material.h"

namespace {

template <class T, class Map>
T Read(const Map& values, std::string_view property, T otherwise) {
  auto found = values.find(property);
  const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
  return value ? *value : otherwise;
}

}  // namespace

Material::Material(std::string shader) : shader(std::move(shader)) { name = this->shader; }

MaterialRef Material::Copy() const {
  auto copy = std::make_shared<Material>(*this);
  copy->name += " (Instance)";
  return copy;
}

void Material::Set(std::string_view property, Value value) {
  values_.insert_or_assign(std::string(property), std::move(value));
}

int Material::Int(std::string_view property) const { return Read(values_, property, 0); }
float Material::Float(std::string_view property) const { return Read(values_, property, 0.0f); }
Color Material::GetColor(std::string_view property) const { return Read(values_, property, Color{}); }
Material::Vector Material::GetVector(std::string_view property) const { return Read(values_, property, Vector{}); }
AssetRef<Texture> Material::GetTexture(std::string_view property) const {
  return Read(values_, property, AssetRef<Texture>());
}

Vec2 Material::Offset(std::string_view texture) const {
  auto found = offsets_.find(texture);
  return found == offsets_.end() ? Vec2{} : found->second;
}

void Renderer::CopyFrom(const Component& other) {
  const auto& from = static_cast<const Renderer&>(other);
  material = from.material;
  trailMaterial = from.trailMaterial;
  sortingLayer = from.sortingLayer;
  sortingOrder = from.sortingOrder;
}
