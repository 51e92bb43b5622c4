#include "themes/theme10029/santa.h"

#include "api/bets.h"
#include "engine/resources.h"
#include "engine/templates.h"
#include "engine/tween.h"
#include "protocol/Theme1029.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "slot/board/object_pool.h"
#include "slot/machine/bet_lock.h"
#include "slot/machine/flights.h"
#include "themes/theme10029/ui_theme.h"
#include "ui/delay_manager.h"

namespace Theme10029 {

void UICollect_10029::OnInit() {
  AbstractMonoController::OnInit();
  santa_.emplace(host);
  host->node->GetOrAdd<Button>()->Click([this] {
    if (node->GetAbove<MachineView>()->State() == E_FEATURE_GAME::FeatureNone && santa_->IsIdle()) Greet();
  });
  wild_ = MakeTemplate("Wild_10029", [](Node& root) {
    root.SetSize({110, 110});
    auto* const picture = root.Add<Image>();
    picture->sprite = Resources::Load<Sprite>("theme10029/flies");
    picture->rayTarget = false;
  });
  BEObjectPool::CreatePool(wild_, 10);
  FollowBetChanges(*this, [this](std::int64_t bet, bool) { Show(LevelAt(bet)); });
}

// Returns the number of stars at this bet. All three stars stay lit during the bonus game.
int UICollect_10029::LevelAt(std::int64_t bet) const {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  if (slot->HasBonusGame) return kLevels;
  const auto own = OwnMessage<Slot2::TChristmasThemeInfo>(slot->MainGame);
  int level = 0;
  for (const auto& row : own->wildLv)
    if (row->bet == bet) level = row->lv;
  return std::clamp(level, 0, kLevels);
}

void UICollect_10029::ShowLevel() { Show(LevelAt(GetSystem<IBetSystem>()->GetCurBet())); }
void UICollect_10029::Show(int level) {
  level_ = level;
  for (int i = 0; i < kLevels; ++i) stars[i]->SetActive(i < level);
}

float UICollect_10029::Collect(std::vector<Vec3> wilds) {
  constexpr float kCollectTime = 1, kWakeTime = 2.5F;
  const auto& spin = GetModel<ISlotGameModel>()->SpinResult;
  if (wilds.empty() || !spin) return 0;
  const int level = LevelAt(spin->betCoin);
  StartRoutine(Fly(std::move(wilds), level, spin->betCoin));
  return level == level_ ? kCollectTime : kWakeTime;
}

Task<> UICollect_10029::Fly(std::vector<Vec3> wilds, int level, std::int64_t bet) {
  constexpr float kPause = 0.167F, kTravelTime = 0.5F, kWakeTime = 0.5F;
  Play("wild_fly");
  co_await ::Fly(std::move(wilds),
                 {.what = wild_, .layer = flights.Get(), .to = host->node, .rest = kPause, .flightTime = kTravelTime});
  Play("wild_collection");
  PunchScale(*host->node, {0.12F, 0.12F, 0}, 0.4F, 2);
  co_await DelayManager::WaitTimeAsync(kWakeTime);
  // Each bet has its own stars: shows no new stars if the player has changed the bet.
  if (GetSystem<IBetSystem>()->GetCurBet() != bet) co_return;
  const int before = level_;
  Show(level);
  if (level <= before) co_return;
  santa_->Play("play2");
  PunchScale(*stars[level - 1], {1, 1, 0}, 0.8F, 3);
}

void UICollect_10029::Cheer() {
  Play("wild_full");
  santa_->Play("play2");
}

}  // namespace Theme10029
