// Pop-ups of the timed activities.

#include "api/gems.h"
#include "api/panels/sales.h"
#include "api/pop_scene.h"
#include "api/scene.h"
#include "api/server_clock.h"
#include "api/sign_in.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "features/promotions/clevel_model.h"
#include "features/promotions/clevel_system.h"
#include "protocol/PlatData/promotions.msg.h"
#include "ui/panels/layer_manager.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;
using namespace Define::S_UIThemeUser;

bool CLevelSystem::ShowStarJourney(PopScene at) {
  return at == PopScene::Login && JudgeStars(CLevel::Star_Jounery, LayerID::UIStarJounery, true);
}
bool CLevelSystem::ShowStarStamps(PopScene at) {
  const bool isLogin = at == PopScene::Login;
  const bool isBack =
      at == PopScene::BackToLobby || (at == PopScene::InLobbyBack && !GetSystem<ISceneSystem>()->IsInGame());
  if (!isLogin && !isBack) return false;
  // Opens only once for the same number of stars. Otherwise a reward that isn't paid would open the panel again and
  // again.
  const auto userData = CLevelInfo<UserActiveData>(CLevel::Star_Stamp);
  const int stars = userData ? *userData->exp : 0;
  if (at == PopScene::InLobbyBack && starsShown_ == stars) return false;
  if (!JudgeStars(CLevel::Star_Stamp, LayerID::UIStarStamp, isLogin)) return false;
  starsShown_ = stars;
  return true;
}
bool CLevelSystem::ShowWheel(PopScene at) {
  return (at == PopScene::Login || at == PopScene::ShopPayBack) && JudgeWheel();
}
bool CLevelSystem::ShowLottery(PopScene at) {
  return (at == PopScene::ShopPayBack || at == PopScene::BackToLobby) && JudgeLottery();
}
bool CLevelSystem::ShowDraw(PopScene at) {
  constexpr int kDrawn = 2;
  const auto info = CLevelInfo<UserLLotteryData>(CLevel::Lottery);
  return at == PopScene::Login && IsActiveOpen(CLevel::Lottery) && info->progress == kDrawn &&
         GetSystem<ISignedSystem>()->IsFirstLoginToday(true) && LayerManager::OpenPanel(LayerID::UILottyCollect);
}
bool CLevelSystem::ShowThreeSales(PopScene at) {
  return at == PopScene::Login && IsActiveOpen(CLevel::ThreeSell) && LayerManager::OpenPanel(LayerID::UIThreeSell);
}

// Opens the panel if the player has an unclaimed reward. With `alsoAgain`, also opens the panel at the day's first
// login.
bool CLevelSystem::JudgeStars(CLevel kind, int panel, bool alsoAgain) {
  const bool isFirst = alsoAgain && GetSystem<ISignedSystem>()->IsFirstLoginToday(true);
  return IsActiveOpen(kind) && (!IsCLevelStarCollect(kind) || isFirst) && LayerManager::OpenPanel(panel);
}

bool CLevelSystem::JudgeWheel() {
  const auto info = CLevelInfo<UserDwData>(CLevel::Clevel_wheel);
  return info && info->wheelFreq >= 1 && LayerManager::OpenPanel(LayerID::UIClevelWheel);
}

bool CLevelSystem::JudgeLottery() {
  const auto info = CLevelInfo<UserLLotteryData>(CLevel::Lottery);
  return IsActiveOpen(CLevel::Lottery) && info->ticketNum >= 1 && LayerManager::OpenPanel(LayerID::UILotty);
}

// --- The repeated win ---

bool CLevelSystem::JudgeRepeatWin() {
  const auto info = CLevelInfo<UserDJData>(CLevel::RepeatWin);
  if (!info || info->stashCoin < 1) return false;
  if (std::exchange(GetModel<IWishGemModel>()->ShowGuide, false)) {
    CLevelModel::Instance().RepeatWinDelayShow = true;
    return false;
  }
  return bool(LayerManager::OpenPanel(LayerID::UIRepeatWin));
}

bool CLevelSystem::JudgeRepeatWinRule() {
  const auto info = CLevelInfo<UserDJData>(CLevel::RepeatWin);
  if (!info || !MayShowRepeatWinRule()) return false;
  return bool(LayerManager::OpenPanel(info->todayPay > 0 ? LayerID::UIRepeatWinBought : LayerID::UIRepeatWinRule));
}

bool CLevelSystem::MayShowRepeatWinRule() {
  constexpr int kMostADay = 3;
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  const auto dayOf = ISignedSystem::GetUnixDateTimeSeconds10;
  const auto last = storage->GetDataByIdOr<std::int64_t>(RepeatWinPopTimes);
  const bool isToday = ISignedSystem::DiffDays(dayOf(last), dayOf(now)) < 1;
  const int shown = isToday ? storage->GetDataByIdOr<std::int32_t>(RepeatWinPopCounts) : 0;
  if (shown >= kMostADay) return false;
  storage->SetDataById(RepeatWinPopCounts, std::int32_t(shown + 1));
  storage->SetDataById(RepeatWinPopTimes, now);
  return true;
}
