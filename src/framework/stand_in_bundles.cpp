#include "framework/stand_in_bundles.h"

#include "engine/scenes.h"
#include "framework/res_kit.h"

namespace {

class WithStandIns final : public ResDatas {
  const AssetData* GetAssetData(const ResSearchKeys& keys) override {
    if (const AssetData* known = ResDatas::GetAssetData(keys)) return known;
    if (keys.AssetName == "uiroot" || keys.AssetName == "uiroottop") return nullptr;  // ui_root.cpp makes these two
    const bool scene = !keys.AssetType && Scenes::Known(keys.OriginalAssetName);
    const AssetKind kind = scene ? AssetKind::Scene : keys.AssetType.value_or(AssetKind::Template);
    const std::string inFolder = keys.OwnerBundle + "/" + keys.OriginalAssetName;
    AssetData& made = made_[inFolder + " " + std::string(NameOf(kind))];
    // If a picture is missing, it is drawn by its name, including the name of its folder.
    const bool drawn = kind == AssetKind::Sprite && !Resources::Has(keys.OriginalAssetName, kind);
    const bool byFolder = drawn || Resources::Has(inFolder, kind);
    made = {.mAssetName = byFolder ? inFolder : keys.OriginalAssetName,
            .mOwnerBundleName = "stand_in",
            .mAssetType = scene ? ResLoadType::ABScene : ResLoadType::Internal,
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
