#include "framework/stand_in_bundles.h"

#include "engine/scenes.h"
#include "framework/res_kit.h"

namespace {

class WithStandIns final : public ResDatas {
  const AssetData* GetAssetData(const ResSearchKeys& keys) override {
    if (const AssetData* known = ResDatas::GetAssetData(keys)) return known;
    if (keys.AssetName == "uiroot" || keys.AssetName == "uiroottop") return nullptr;  // the kit makes them itself
    const bool scene = Scenes::Known(keys.OriginalAssetName);
    const AssetKind kind = scene ? AssetKind::Scene : keys.AssetType.value_or(AssetKind::Template);
    AssetData& made = made_[keys.AssetName + "/" + std::string(NameOf(kind))];
    made = {.mAssetName = keys.OriginalAssetName,
            .mOwnerBundleName = keys.OwnerBundle.empty() ? "stand_in" : keys.OwnerBundle,
            .mAssetType = scene ? ResLoadType::ABScene : ResLoadType::ABAsset,
            .mAssetObjectTypeCode = CodeOf(kind)};
    return &made;
  }
  std::map<std::string, AssetData> made_;
};

}  // namespace

void UseStandInBundles() {
  SetStandInRule(AssetKind::Bundle, [](const AssetWanted& wanted) { return Bundle::StandIn(wanted.name); });
  AssetBundleSettings::AssetBundleConfigFactory = [] { return std::make_unique<WithStandIns>(); };
}
