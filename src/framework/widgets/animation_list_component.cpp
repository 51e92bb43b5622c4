#include "framework/widgets/animation_list_component.h"

#include "engine/log.h"
#include "engine/resources.h"

namespace {

// Folder of the effects, which isn't shipped with the game.
constexpr const char* kArtFolder = "Art/Effects/";

struct Effect {
  std::string label, path;
};
std::vector<Effect> AllEffects() {
  std::vector<Effect> all;
  for (const char* const what :
       {"Win",     "BigWin",  "MegaWin", "SuperWin", "EpicWin", "FreeGame", "BonusGame", "Jackpot",  "Wheel",  "Claim",
        "Collect", "Discard", "Button",  "Touch",    "Coin",    "Gem",      "Star",      "Card",     "Gift",   "Chest",
        "Key",     "LevelUp", "Vip",     "Club",     "Snow",    "Leaf",     "Petal",     "Firework", "Lantern"})
    for (const char* const when : {"Start", "Loop", "End", "Burst", "Trail"})
      all.push_back({std::string(what) + when, std::string(what) + "/" + what + when});
  return all;
}

std::vector<AssetRef<Template>> LoadLocalAssetsAction(const std::vector<std::string>& paths,
                                                      const std::string& extension) {
  std::vector<AssetRef<Template>> found;
  for (const std::string& path : paths)
    if (Resources::Has(path, AssetKind::Template))
      found.push_back(Resources::Load<Template>(path));
    else
      LogWarning(" cs LoadLocalAssetsAction err:2222" + path + extension + "GameObject");
  return found;
}

}  // namespace

void AnimationListComponent::OnWake() {
  Item->SetActive(false);
  for (const Effect& effect : AllEffects()) {
    Node* const made = Item->Copy(scrollView->content.Get());
    made->SetActive(true);
    made->Child(0)->Get<Text>()->SetText(effect.label);
    made->GetOrAdd<Button>()->Click(*this, [this, path = kArtFolder + effect.path] { Show(path); });
  }
}

void AnimationListComponent::Show(const std::string& path) {
  const auto found = LoadLocalAssetsAction({path}, ".prefab");
  if (!found.empty()) found.front()->Instantiate(animBox.Get());
  LogWarning(" cs LoadLocalAssetsAction err:2223333332" + std::string("GameObject[]"));
}
