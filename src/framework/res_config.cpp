#include "framework/res_config.h"

#include "base/files/file_io.h"
#include "base/json/json_text.h"
#include "base/reflection/type_info_rows.h"
#include "base/texts.h"
#include "engine/log.h"
#include "framework/res_kit.h"

namespace {

// Content of a configuration file.
struct StoredGroups {
  std::optional<std::vector<AssetDataGroup>> groups;
  template <class T>
  using Members = MemberTable<&T::groups>;
};

constexpr std::pair<AssetKind, ObjectAssetTypeCode> kCodes[] = {
    {AssetKind::Template, ObjectAssetTypeCode::Template}, {AssetKind::Audio, ObjectAssetTypeCode::AudioClip},
    {AssetKind::Sprite, ObjectAssetTypeCode::Sprite},     {AssetKind::Scene, ObjectAssetTypeCode::Scene},
    {AssetKind::Atlas, ObjectAssetTypeCode::SpriteAtlas}, {AssetKind::Mesh, ObjectAssetTypeCode::Mesh},
    {AssetKind::Texture, ObjectAssetTypeCode::Texture},   {AssetKind::Text, ObjectAssetTypeCode::TextAsset},
    {AssetKind::Bundle, ObjectAssetTypeCode::Bundle},     {AssetKind::Animator, ObjectAssetTypeCode::Animator}};

}  // namespace

ObjectAssetTypeCode CodeOf(AssetKind kind) {
  for (const auto& [known, code] : kCodes)
    if (known == kind) return code;
  return ObjectAssetTypeCode::None;
}

std::optional<AssetKind> KindOf(ObjectAssetTypeCode code) {
  for (const auto& [kind, known] : kCodes)
    if (known == code) return kind;
  return {};
}

ResSearchKeys::ResSearchKeys(std::string_view assetName, std::string_view ownerBundle,
                             std::optional<AssetKind> assetType)
    : AssetName(LowerText(assetName)),
      OwnerBundle(LowerText(ownerBundle)),
      AssetType(assetType),
      OriginalAssetName(assetName) {}

std::string ResSearchKeys::ToString() const {
  return FormatText("AssetName:{0} BundleName:{1} TypeName:{2}", AssetName, OwnerBundle,
                    AssetType ? NameOf(*AssetType) : std::string_view());
}

int AssetDataGroup::AddAssetBundleName(std::string abName, std::vector<std::string> depends) {
  const auto known = std::ranges::find(mAbUnitArray, abName, &ABUnit::abName);
  const int index = int(known - mAbUnitArray.begin());
  if (known != mAbUnitArray.end()) return index;
  AddAsset(abName, index, AssetKind::Bundle);
  mAssetDataArray.back().mOwnerBundleName = abName;
  mAbUnitArray.push_back({std::move(abName), std::move(depends)});
  return index;
}

void AssetDataGroup::AddAsset(std::string assetName, int abIndex, AssetKind kind) {
  AssetData asset{.mAssetName = std::move(assetName), .mAbIndex = abIndex, .mAssetObjectTypeCode = CodeOf(kind)};
  if (abIndex < int(mAbUnitArray.size())) asset.mOwnerBundleName = mAbUnitArray[abIndex].abName;
  asset.mAssetType = kind == AssetKind::Bundle  ? ResLoadType::AssetBundle
                     : kind == AssetKind::Scene ? ResLoadType::ABScene
                                                : ResLoadType::ABAsset;
  mAssetDataArray.push_back(std::move(asset));
}

void ResDatas::Reset() {
  mAllAssetDataGroup.clear();
  mAssetDataTable.clear();
}

void ResDatas::Add(AssetDataGroup group) {
  mAssetDataTable.clear();
  mAllAssetDataGroup.push_back(std::move(group));
}

void ResDatas::LoadFromFile(const std::string& path) {
  StoredGroups stored;
  LogInfo(path);
  try {
    FromJson(Files::Read(path), stored);
  } catch (const std::exception& error) {
    LogError("Failed Deserialize AssetDataTable:" + path + " (" + error.what() + ")");
    return;
  }
  if (!stored.groups) {
    LogError("Failed Load AssetDataTable:" + path);
    return;
  }
  for (AssetDataGroup& group : *stored.groups) Add(std::move(group));
}

std::string ResDatas::ToText() const { return ToJson(StoredGroups{mAllAssetDataGroup}); }

const AssetData* ResDatas::GetAssetData(const ResSearchKeys& keys) {
  if (mAssetDataTable.empty())
    for (const AssetDataGroup& group : mAllAssetDataGroup)
      for (const AssetData& asset : group.mAssetDataArray)
        mAssetDataTable[LowerText(asset.mAssetName)].push_back(&asset);
  const auto found = mAssetDataTable.find(keys.AssetName);
  if (found == mAssetDataTable.end()) return nullptr;
  const AssetData* first = nullptr;
  for (const AssetData* asset : found->second) {
    if (!keys.OwnerBundle.empty() && LowerText(asset->mOwnerBundleName) != keys.OwnerBundle) continue;
    if (!keys.AssetType || asset->mAssetObjectTypeCode == CodeOf(*keys.AssetType)) return asset;
    if (!first) first = asset;
  }
  return first;
}

std::vector<std::string> ResDatas::GetAllDependenciesByUrl(std::string_view url) const {
  const std::string name = AssetBundleSettings::AssetBundleUrl2Name(url);
  for (const AssetDataGroup& group : mAllAssetDataGroup)
    for (const ABUnit& unit : group.mAbUnitArray)
      if (LowerText(unit.abName) == name) return unit.abDepends;
  return {};
}
