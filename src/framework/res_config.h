#pragma once
// The configuration of bundles: which bundle contains an asset, and which other bundles a bundle needs.

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "base/reflection/members.h"
#include "engine/resources.h"

// Search keys for a resource. Upper and lower case are treated the same.
struct ResSearchKeys {
  ResSearchKeys(std::string_view assetName, std::string_view ownerBundle = {}, std::optional<AssetKind> assetType = {});

  std::string AssetName, OwnerBundle;  // in lower case; an empty OwnerBundle stands for any bundle
  std::optional<AssetKind> AssetType;
  std::string OriginalAssetName;
  std::string ToString() const;
};

enum class ResLoadType : std::int16_t { AssetBundle, ABAsset, ABScene, Internal, NetImageRes, LocalImageRes };

enum class ObjectAssetTypeCode : std::int16_t {
  None,
  Template,
  AudioClip,
  Sprite,
  Scene,
  SpriteAtlas,
  Mesh,
  Texture,
  TextAsset,
  Bundle,
  Animator
};
ObjectAssetTypeCode CodeOf(AssetKind kind);
std::optional<AssetKind> KindOf(ObjectAssetTypeCode code);

struct ABUnit {
  std::string abName;
  std::vector<std::string> abDepends;
  template <class T>
  using Members = MemberTable<&T::abName, &T::abDepends>;
};

struct AssetData {
  std::string mAssetName, mOwnerBundleName;
  std::int32_t mAbIndex = 0;  // index of the asset's bundle in AssetDataGroup::mAbUnitArray
  ResLoadType mAssetType = ResLoadType::AssetBundle;
  ObjectAssetTypeCode mAssetObjectTypeCode = ObjectAssetTypeCode::None;
  template <class T>
  using Members =
      MemberTable<&T::mAssetName, &T::mOwnerBundleName, &T::mAbIndex, &T::mAssetType, &T::mAssetObjectTypeCode>;
};

// A group of bundles and their assets. mAssetDataArray has an entry for each asset, and also one for each bundle
// itself.
struct AssetDataGroup {
  std::string mKey;
  std::vector<ABUnit> mAbUnitArray;
  std::vector<AssetData> mAssetDataArray;
  template <class T>
  using Members = MemberTable<&T::mKey, &T::mAbUnitArray, &T::mAssetDataArray>;

  // Adds a bundle, and returns its index in mAbUnitArray.
  int AddAssetBundleName(std::string abName, std::vector<std::string> depends);
  void AddAsset(std::string assetName, int abIndex, AssetKind kind);
};

class ResDatas {
 public:
  static constexpr std::string_view kFileName = "asset_bundle_config.bin";
  virtual ~ResDatas() = default;

  void Reset();
  // Adds the groups in a configuration file; a damaged file adds nothing and is logged.
  void LoadFromFile(const std::string& path);
  void Add(AssetDataGroup group);
  std::string ToText() const;  // the content for a configuration file

  virtual const AssetData* GetAssetData(const ResSearchKeys& keys);
  virtual std::vector<std::string> GetAllDependenciesByUrl(std::string_view url) const;

 private:
  std::vector<AssetDataGroup> mAllAssetDataGroup;
  // All assets by name; filled at the first search.
  std::unordered_map<std::string, std::vector<const AssetData*>> mAssetDataTable;
};
