#include "features/gifts/speed_gift_system.h"

#include "api/connection.h"
#include "api/level_model.h"
#include "api/lifecycle.h"
#include "api/lobby.h"
#include "api/lobby_changes.h"
#include "api/lobby_modules.h"
#include "api/notify.h"
#include "api/payments.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/pop_scene.h"
#include "api/purchase_scenes.h"
#include "api/remote_config.h"
#include "api/report.h"
#include "engine/random.h"
#include "features/gifts/device_notes.h"
#include "features/gifts/gift_data.h"
#include "features/gifts/gift_events.h"
#include "features/gifts/gift_tool_events.h"
#include "features/gifts/panel_ids.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "rules/bits.h"
#include "ui/panels/layer_manager.h"

using namespace PlatEvent;
using namespace Define::C_Report;
using Define::C_UILobby::LobbyBtnIDEnum;

namespace {

msg::Sub<UserAccelInfo> Info() {
  const auto accelInfo = GameApp::Interface().GetModel<IPlatModel>()->Section<UserAccelInfo>();
  return accelInfo ? accelInfo : msg::Sub<UserAccelInfo>(UserAccelInfo());
}

// A moment at which the XP boost pack is offered, and how this offer is reported to the game's statistics.
struct Offer {
  PopScene popScene;
  const ReportData& report;
  int zfSceneID;
};
constexpr Offer kOffers[] = {
    {PopScene::CloseShop, ClickAction::BankruptcySpeedGiftOpen, ZFSceneID::CloseShopSpeedGift},
    {PopScene::Bankruptcy, ClickAction::CloseShopSpeedGiftOpen, ZFSceneID::BankruptcySpeedGift},
    {PopScene::SpinFinish, ClickAction::LevelUpSpeedGiftOpen, ZFSceneID::LevelUpSpeedGift}};

}  // namespace

void SpeedGiftSystem::OnInit() {
  Lifecycle::At(LifecycleEvent::Login, *this, [this] {
    GetSystem<IPayments>()->RegisterOneTimeProducts(ItemSceneID::SpeedGift, [](const ProductInfo&) {
      return IPayments::OneTimeProduct{.thing = 1, .isHis = IsBought()};
    });
  });
  Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { CheckSpeedGift(); });
  Listen<RspCollectAccelUpAwardEvent>([this](const RspCollectAccelUpAwardEvent& event) { Collected(*event.msg); });
}

// Shows the collected reward, even if the panel has been closed. After the last step, the pack and its buttons are
// removed.
void SpeedGiftSystem::Collected(const Rsp_CollectAccelUpAward& answer) {
  GetModel<IPlatModel>()->UserInfo()->accelInfo = answer.accelInfo;
  GetSystem<INotifySystem>()->GetAwardByReward(
      answer.reward,
      [this] {
        if (IsRunning()) return;
        GetNet<IPlatNet>()->ReqGetPlatInfo();
        SendEvent(NotiffyShowSpeedGift{.show = false});
      },
      true);
}

// --- The player's progress ---

bool SpeedGiftSystem::IsBought() { return Info()->actiTime > 0; }
bool SpeedGiftSystem::IsRunning() { return Info()->accelItemID != 0; }

msg::Sub<AccelItemCfg> SpeedGiftSystem::Pack(int ahead) {
  const auto accelCfg = GameApp::Interface().GetModel<IPlatConfig>()->Section<AccelCfg>();
  if (!accelCfg || accelCfg->itemCfg.empty()) return {};
  const auto info = Info();
  msg::Sub<AccelItemCfg> next = accelCfg->itemCfg.back();
  for (const auto& pack : accelCfg->itemCfg) {
    if (pack->itemID == info->accelItemID) return pack;
    if (pack->actiCount == info->actiTime + ahead) next = pack;
  }
  return next;
}

bool SpeedGiftSystem::IsCollected(int step) { return HasBit(Info()->status, step); }

bool SpeedGiftSystem::IsDue(int step) {
  const auto info = Info();
  const auto place = std::size_t(step);
  return IsRunning() && place < info->accelLvs.size() &&
         GameApp::Interface().GetModel<ILevelModel>()->PerformLevel() >= info->accelLvs[place] && !IsCollected(step);
}

int SpeedGiftSystem::UnclaimedRewards() {
  const auto pack = Pack();
  for (int step = 1; pack && step < int(pack->upCfg.size()); ++step)
    if (IsDue(step)) return 1;
  return 0;
}

void SpeedGiftSystem::CheckSpeedGift() {
  // The button's position beside the reels; lower numbers come first.
  constexpr int kToCollect = 100, kNothingDue = 1000;
  if (!IsRunning()) {
    // Without a pack, forgets that the player has seen how the steps unlock, so that the next pack shows this again.
    for (const std::string_view lock : {kSecondLock, kThirdLock})
      if (DeviceNotes::Get(lock) != 0) DeviceNotes::Set(lock, 0);
    return;
  }
  SendEvent(NotiffyThemeGameToolOrderChangeEvent{.type = LobbyBtnIDEnum::SpeedGift,
                                                 .newOrder = UnclaimedRewards() > 0 ? kToCollect : kNothingDue});
}

bool SpeedGiftSystem::CheckIsShowGift() {
  const auto cfg = GetModel<IPlatConfig>()->Section<AccelCfg>();
  if (!GetModel<IPlatModel>()->UserInfo() || !cfg) return false;
  const int level = GetModel<ILevelModel>()->PerformLevel();
  return IsRunning() || (!IsBought() && level >= cfg->lockLv && level <= cfg->maxLv);
}

// --- Pop-ups ---

bool SpeedGiftSystem::ShowOffer(PopScene popScene) {
  const auto* const offer = std::ranges::find(kOffers, popScene, &Offer::popScene);
  if (offer == std::end(kOffers) || !GetSystem<ILobbySystem>()->CheckBtnIDExist(LobbyBtnIDEnum::SpeedGift))
    return false;
  if (popScene == PopScene::CloseShop && Random::Int(0, 10) <= 5) return false;
  const bool isForSale = !IsRunning() && CheckIsShowGift();
  if (popScene == PopScene::SpinFinish) {  // after a spin, the pack is offered only at certain levels, once at each
    const int level = GetModel<ILevelModel>()->PerformLevel();
    const auto levels = GetModel<IQHModel>()->GetSpeedGiftLvUpCfg().lvUpCfg;
    const std::string key = "UISpeedGiftLvUp_" + std::to_string(level);
    if (std::ranges::count(levels, level) == 0 || DeviceNotes::Get(key) == 1) return false;
    DeviceNotes::Set(key, 1);
  }
  if (!isForSale) return false;
  GetSystem<IReportSystem>()->ReportClickAction(offer->report);
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UISpeedGift,
                          UISpeedGiftData{.ZFSceneID = offer->zfSceneID, .popScene = int(popScene)});
  return true;
}
