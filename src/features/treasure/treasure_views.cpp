#include "features/treasure/treasure_views.h"

#include "api/plat_system.h"
#include "features/treasure/treasure_system.h"
#include "player/config/sprite_atlas_manager.h"
#include "ui/widgets/time_left_update.h"

using namespace TreasureKeys;

static AssetRef<Sprite> Picture(const std::string& name) {
  return SpriteAtlasManager::Instance().GetSprite("UITreasure", name);
}
AssetRef<Sprite> TreasureViews::Key(int kind) { return Picture("key_" + std::to_string(kind)); }
AssetRef<Sprite> TreasureViews::Chest(int kind) { return Picture("chest_" + std::to_string(kind)); }
AssetRef<Sprite> TreasureViews::OpenChest(int kind) { return Picture("open_" + std::to_string(kind)); }

void TreasureViews::ShowKey(const Node& slot, int kind, int status, int day) {
  constexpr float kFutureAlpha = 0.3F, kPastAlpha = 0.55F;
  const auto part = [&slot](const char* name) { return slot.Find(name); };
  const int today = Treasures().Today();
  const bool isMissed = status == kRightLost || (status == kNone && (day < today || Treasures().IsOver()));
  const bool isDue = status == kNone && !isMissed && day == today && Treasures().ChestStatus(kind) == kClosed;
  const bool isTried = status == kWrong || status == kSold;
  part("spKey")->Get<Image>()->SetSprite(Key(kind));
  part("spKey")->GetOrAdd<CanvasGroup>()->alpha = isMissed || isTried ? kPastAlpha : status == kNone ? kFutureAlpha : 1;
  part("spGuang")->SetActive(isDue || status == kUntried);
  part("spWrong")->SetActive(status == kWrong);
  part("spSold")->SetActive(status == kSold);
  part("spRight")->SetActive(status == kRight || status == kRightLost);
  Node* const name = part("lName");
  name->SetActive(isMissed || isDue);
  auto* const clock = name->GetOrAdd<TimeLeftUpdate>();
  clock->Cancel();
  Text& text = *name->Get<Text>();
  text.SetText("MISSED");
  if (isDue)
    clock->InitData(
        GameApp::Interface().GetSystem<IPlatSystem>()->GetTomorrowTime(),
        [&text](const std::string& left, std::chrono::seconds) { text.SetText(left); },
        [&text] { text.SetText("MISSED"); });
}

void TreasureViews::ShowChest(const Node& chest, int kind) {
  constexpr float kFailedAlpha = 0.4F;
  const int status = Treasures().ChestStatus(kind);
  chest.Find("spTip")->Get<Text>()->SetText(kKinds[kind]);
  chest.Find("spIcon")->Get<Image>()->SetSprite(status == kOpened ? OpenChest(kind) : Chest(kind));
  chest.Find("spIcon")->GetOrAdd<CanvasGroup>()->alpha = status == kFailed ? kFailedAlpha : 1;
  chest.Find("spMask")->SetActive(false);
  chest.Find("spState")->SetActive(status == kOpened);
}
