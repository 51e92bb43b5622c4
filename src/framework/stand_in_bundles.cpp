#include "framework/stand_in_bundles.h"

#include "engine/scenes.h"
#include "framework/res_kit.h"

namespace {

class WithStandIns final : public ResDatas {
  const AssetData* GetAssetData(const ResSearchKeys& keys) override {
    if (const AssetData* known = ResDatas::GetAssetData(keys)) return known;
    // Returns null for these two, because ui_root.cpp makes them without a template.
    if (keys.AssetName == "uiroot" || keys.AssetName == "uiroottop") return nullptr;
    const bool scene = !keys.AssetType && Scenes::Known(keys.OriginalAssetName);
    const AssetKind kind = scene ? AssetKind::Scene : keys.AssetType.value_or(AssetKind::Template);
    const std::string inFolder = keys.OwnerBundle + "/" + keys.OriginalAssetName;
    AssetData& made = made_[inFolder + " " + std::string(NameOf(kind))];
    // A missing picture is drawn by code, which chooses the drawing by the picture's name and its folder's name.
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
