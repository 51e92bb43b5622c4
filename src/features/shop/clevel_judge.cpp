// When the timed activities show by themselves.

#include "api/constants.h"
#include "api/panel_ids.h"
#include "api/scene.h"
#include "api/sdk_system.h"
#include "api/signed.h"
#include "api/storage.h"
#include "api/theme_features.h"
#include "features/shop/clevel_system.h"
#include "protocol/PlatData.msg.h"
#include "ui/panels/layer_manager.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;
using namespace Define::S_UIThemeUser;

namespace {

constexpr std::string_view kBindUI[] = {"UIStarJounery", "UIInfiShop",  "UIClevel_wheel",  "UILottyCollect", "UILotty",
                                        "UIStarStamp",   "UIThreeSell", "UIRepeatWinRule", "UIRepeatWin"};

}  // namespace

std::span<const std::string_view> CLevelSystem::BindUI() const { return kBindUI; }

void CLevelSystem::RegisterToPopScene() {
  for (int scene = 1; scene < int(PopScene::Max); ++scene)
    PopSceneManager::Instance().RegisterPopJudge(PopScene(scene), *this);
}

bool CLevelSystem::PopSceneCondition(PopScene popScene, std::string_view panel, int) {
  const bool isLogin = popScene == PopScene::Login;
  if (panel == "UIStarJounery") return isLogin && JudgeStars(CLevel::Star_Jounery, LayerID::UIStarJounery, true);
  if (panel == "UIStarStamp") {
    const bool isBack = popScene == PopScene::BackToLobby ||
                        (popScene == PopScene::InLobbyBack && !GetSystem<ISceneSystem>()->IsInGame());
    return (isLogin || isBack) && JudgeStars(CLevel::Star_Stamp, LayerID::UIStarStamp, isLogin);
  }
  if (panel == "UIClevel_wheel") return (isLogin || popScene == PopScene::ShopPayBack) && JudgeWheel();
  if (panel == "UILotty")
    return (popScene == PopScene::BackToLobby || popScene == PopScene::ShopPayBack) && JudgeLottery();
  if (panel == "UILottyCollect") {
    constexpr int kDrawn = 2;
    const auto info = CLevelInfo<UserLLotteryData>(CLevel::Lottery);
    return isLogin && IsActiveOpen(CLevel::Lottery) && info->progress == kDrawn &&
           GetSystem<ISignedSystem>()->IsFirstLoginToday(true) && LayerManager::OpenPanel(LayerID::UILottyCollect);
  }
  if (panel == "UIThreeSell")
    return isLogin && IsActiveOpen(CLevel::ThreeSell) && LayerManager::OpenPanel(LayerID::UIThreeSell);
  if (panel == "UIRepeatWinRule") return isLogin && JudgeRepeatWinRule();
  if (panel == "UIRepeatWin") return popScene == PopScene::SpinFinish && JudgeRepeatWin();
  return false;
}

// Once a day also when there is nothing to collect.
bool CLevelSystem::JudgeStars(CLevel kind, int panel, bool alsoDaily) {
  if (!IsActiveOpen(kind)) return false;
  const auto his = CLevelInfo<UserActiveData>(kind);
  const bool waits = !IsCLevelStarCollect(kind) && (alsoDaily || his->lv >= 1);
  if (!waits && !(alsoDaily && GetSystem<ISignedSystem>()->IsFirstLoginToday(true))) return false;
  // A reward that doesn't come must not bring the panel back each time he closes it.
  if (!alsoDaily && std::exchange(starsShown_, *his->exp) == his->exp) return false;
  return bool(LayerManager::OpenPanel(panel));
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
    GetModel<ICLevelModel>()->RepeatWinDelayShow() = true;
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
  const std::int64_t now = GetSystem<ISDKSystem>()->GetServerTime();
  const auto dayOf = ISignedSystem::GetUnixDateTimeSeconds10;
  const auto last = storage->GetDataByIdOr<std::int64_t>(RepeatWinPopTimes);
  const bool isToday = ISignedSystem::DiffDays(dayOf(last), dayOf(now)) < 1;
  const int shown = isToday ? storage->GetDataByIdOr<std::int32_t>(RepeatWinPopCounts) : 0;
  if (shown >= kMostADay) return false;
  storage->SetDataById(RepeatWinPopCounts, std::int32_t(shown + 1));
  storage->SetDataById(RepeatWinPopTimes, now);
  return true;
}
