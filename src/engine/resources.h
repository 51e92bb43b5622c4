#pragma once
// Assets by name: the built-in resources, and the rules by which assets are read or replaced.
//
//   auto text = Resources::Load<TextAsset>("Config/VexoSDK");  // the path without extension; null if missing
//
// An asset's file is read by the reader of its kind. A missing asset is made by the stand-in rule of its kind, if there
// is one.

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets.h"

enum class AssetKind {
  Text,
  Template,
  Sprite,
  Texture,
  Atlas,
  Audio,
  Mixer,
  Video,
  Material,
  Shader,
  Mesh,
  Animator,
  Scene,
  Bundle
};
std::string_view NameOf(AssetKind kind);  // the kind's name in bundles: "text", "template" ...
std::optional<AssetKind> KindOfName(std::string_view name);
// the kind that the file's extension stands for; Text if the extension is unknown
AssetKind KindOfFile(std::string_view path);
// true if an asset stored as one kind can be loaded as the other: a picture can be a sprite or a texture
bool SameKind(AssetKind stored, AssetKind wanted);

class AudioMixer;
class Bundle;
class Material;

struct Texture : Asset {
  Vec2 size;
  std::shared_ptr<const SpriteArt> art;
};
struct VideoClip : Asset {
  float length = 0;  // seconds
  std::string file;
};
struct Shader : Asset {};

template <class T>
inline constexpr AssetKind kKindOf = AssetKind::Text;
template <>
inline constexpr AssetKind kKindOf<Template> = AssetKind::Template;
template <>
inline constexpr AssetKind kKindOf<Sprite> = AssetKind::Sprite;
template <>
inline constexpr AssetKind kKindOf<Texture> = AssetKind::Texture;
template <>
inline constexpr AssetKind kKindOf<SpriteAtlas> = AssetKind::Atlas;
template <>
inline constexpr AssetKind kKindOf<AudioClip> = AssetKind::Audio;
template <>
inline constexpr AssetKind kKindOf<AudioMixer> = AssetKind::Mixer;
template <>
inline constexpr AssetKind kKindOf<VideoClip> = AssetKind::Video;
template <>
inline constexpr AssetKind kKindOf<Material> = AssetKind::Material;
template <>
inline constexpr AssetKind kKindOf<Shader> = AssetKind::Shader;
template <>
inline constexpr AssetKind kKindOf<Bundle> = AssetKind::Bundle;

// --- Rules ---

struct AssetWanted {
  AssetKind kind;
  std::string name;    // the asset's name; for a built-in resource, its path
  std::string bundle;  // name of the bundle that contains the asset; empty for a built-in resource
};
// Functions that read an asset from bytes, and that make a stand-in for a missing one. Both may return null. The caller
// sets the asset's name.
using AssetReader = std::function<std::shared_ptr<Asset>(const AssetWanted& wanted, std::string bytes)>;
using AssetRule = std::function<std::shared_ptr<Asset>(const AssetWanted& wanted)>;
void SetAssetReader(AssetKind kind, AssetReader reader);
void SetStandInRule(AssetKind kind, AssetRule rule);

// reads an asset from its file's content, with the reader for its kind; also used for assets that were downloaded
AssetRef<Asset> ReadAsset(const AssetWanted& wanted, std::string bytes);
AssetRef<Asset> MakeStandIn(const AssetWanted& wanted);
template <class T>
AssetRef<T> ReadAsset(std::string name, std::string bytes) {
  return std::dynamic_pointer_cast<const T>(ReadAsset({kKindOf<T>, std::move(name), {}}, std::move(bytes)));
}

namespace Resources {

AssetRef<Asset> Load(std::string_view path, AssetKind kind);
template <class T>
AssetRef<T> Load(std::string_view path) {
  return std::dynamic_pointer_cast<const T>(Load(path, kKindOf<T>));
}

// True if there is a file for this resource. Without a file, Load may still return a replacement.
bool Has(std::string_view path, AssetKind kind);

// Frees cached assets that nobody uses. The next Load reads them again.
void UnloadUnused();

}  // namespace Resources

// Returns a new copy of a sprite in the atlas. A missing sprite is replaced by a simple drawing.
AssetRef<Sprite> TakeSprite(const SpriteAtlas& atlas, std::string_view name);
// Returns a sprite that shows the whole texture.
AssetRef<Sprite> SpriteOf(const Texture& texture);
