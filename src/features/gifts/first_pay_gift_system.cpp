#include "features/gifts/first_pay_gift_system.h"

#include "api/active.h"
#include "api/level.h"
#include "api/level_model.h"
#include "api/lifecycle.h"
#include "api/lobby.h"
#include "api/lobby_changes.h"
#include "api/lobby_modules.h"
#include "api/notify.h"
#include "api/panels/sales.h"
#include "api/payments.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/pop_scene.h"
#include "api/purchase_scenes.h"
#include "api/remote_config.h"
#include "api/report.h"
#include "api/server_clock.h"
#include "api/sign_in.h"
#include "features/gifts/device_notes.h"
#include "features/gifts/gift_data.h"
#include "features/gifts/gift_events.h"
#include "features/gifts/gift_products.h"
#include "features/gifts/gift_tool_events.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "ui/panels/layer_manager.h"

using namespace PlatEvent;
using namespace Define::C_Report;
using Define::C_UILobby::LobbyBtnIDEnum;

namespace {

enum State { kNoPacks = 3, kToCollect = 102, kNothingDue = 1002 };

// Returns the state of the player's three packs. Before the login, it is an empty message.
msg::Sub<UserFirstPayInfo> Packs() {
  const auto firstPayInfo = GameApp::Interface().GetModel<IPlatModel>()->Section<UserFirstPayInfo>();
  return firstPayInfo ? firstPayInfo : msg::Sub<UserFirstPayInfo>(UserFirstPayInfo());
}

// Returns which of the three packs a product is, counted from 0 in the store's order.
int GearOf(const ProductInfo& product) {
  const auto all = GiftProducts::Of(ItemSceneID::FirstPayGift);
  const auto found = std::ranges::find(all, *product.itemID, [](const auto& each) { return *each->itemID; });
  return int(found - all.begin());
}

struct Opened {
  const ReportData& report;
  int zfSceneID;
};
bool Open(PopScene popScene, const Opened& how) {
  GameApp::Interface().GetSystem<IReportSystem>()->ReportClickAction(how.report);
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIFirstPayGift,
                          UIFirstPayGiftData{.ZFSceneID = how.zfSceneID, .popScene = int(popScene)});
  return true;
}

}  // namespace

void FirstPayGiftSystem::OnInit() {
  Listen<::NotifyFirstPayInfo>([this](const ::NotifyFirstPayInfo& event) { TakePacks(event.msg->userFirstPayInfo); });
  Listen<NotiffyRefreshDayEvent>([this](const NotiffyRefreshDayEvent&) { GetFirstPayGiftState(); });
  Listen<NotiffyCollectFirstPay>([this](const NotiffyCollectFirstPay& event) {
    TakePacks(event.msg->userFirstPayInfo);
    // Shows the reward here and not in the pack's panel, which may be closed already.
    GetSystem<INotifySystem>()->GetAwardByReward(event.msg->reward, {}, true);
    if (GetFirstPayGiftShow(false)) return;
    GetSystem<IActiveSystem>()->RefreshActive();  // all rewards are collected, so this removes the pack's buttons
    SendEvent(NotiffyShowFirstPayGift{.show = false});
    SendEvent(NotiffyThemeGameToolChangeEvent{.show = false, .type = LobbyBtnIDEnum::FirstPayGift});
  });
  Lifecycle::At(LifecycleEvent::Login, LoginOrder::Platform, *this, [this] {
    GetSystem<IPayments>()->RegisterOneTimeProducts(ItemSceneID::FirstPayGift, [](const ProductInfo& product) {
      const auto packs = Packs();
      const auto place = std::size_t(GearOf(product));
      return IPayments::OneTimeProduct{.thing = int(place) + 1,
                                       .isHis = place < packs->awardSt.size() && packs->awardSt[place] > 0};
    });
  });
}

void FirstPayGiftSystem::TakePacks(const msg::Sub<UserFirstPayInfo>& packs) {
  const auto user = GetModel<IPlatModel>()->UserInfo();
  if (!user) return;  // before the login: the login data comes later, and includes the packs
  user->firstPayInfo = packs;
  GetFirstPayGiftState();
}

int FirstPayGiftSystem::DueDay(int gear) {
  const auto packs = Packs();
  const auto place = std::size_t(gear);
  if (place >= packs->awardSt.size() || place >= packs->canCollectTime.size()) return 0;
  const int day = packs->awardSt[place];
  const std::int64_t now = GameApp::Interface().GetSystem<IServerClock>()->GetServerTime() * 1000;
  return day >= 1 && day <= kDays && packs->canCollectTime[place] <= now ? day : 0;
}

int FirstPayGiftSystem::UnclaimedRewards() {
  constexpr int kPacks = 3;
  int waiting = 0;
  for (int gear = 0; gear < kPacks; ++gear) waiting += DueDay(gear) > 0;
  return waiting;
}

int FirstPayGiftSystem::GetFirstPayGiftState() {
  return Packs()->awardSt.empty() ? kNoPacks : UnclaimedRewards() > 0 ? kToCollect : kNothingDue;
}

bool FirstPayGiftSystem::GetFirstPayGiftShow(bool lobby) {
  const int state = GetFirstPayGiftState();
  const auto packs = Packs();
  const bool isOpen =
      packs->awardSt.empty() || std::ranges::any_of(packs->awardSt, [](int day) { return day <= kDays; });
  if (!lobby || state != kNoPacks) return isOpen;
  return isOpen && GetSystem<ISignedSystem>()->CreateDays() <= GetModel<IQHModel>()->GetFirstPayLvUpCfg().lockDay;
}

// --- Pop-ups ---

bool FirstPayGiftSystem::ShowOffer(PopScene popScene) {
  // Name of a saved number: how often the panel has opened by itself on the return to the lobby.
  constexpr auto kReturns = "UIFirstPayGiftLobbyPop";
  constexpr int kMostReturns = 2;
  if (!GetSystem<ILobbySystem>()->CheckBtnIDExist(LobbyBtnIDEnum::FirstPayGift)) return false;
  const Ref<ILevelModel> plat = GetModel<ILevelModel>();
  const auto packs = Packs();
  const auto cfg = GetModel<IPlatConfig>()->Section<FirstPayCfg>();
  const bool isNew = packs->awardSt.empty() || (cfg && plat->PerformLevel() >= cfg->lockLv && packs->awardSt[0] < 1);
  if (popScene == PopScene::Login) {
    const bool isWanted = isNew || GetFirstPayGiftState() == kToCollect;
    return isWanted && GetSystem<ISignedSystem>()->IsFirstLoginToday(false) &&
           Open(popScene, {ClickAction::LoginFirstPayOpen, ZFSceneID::LoginFirstPayGift});
  }
  if (!isNew) return false;
  if (popScene == PopScene::BackToLobby) {
    const int returns = DeviceNotes::Get(kReturns);
    if (returns >= kMostReturns) return false;
    DeviceNotes::Set(kReturns, returns + 1);
    return Open(popScene, {ClickAction::BackLobbyFirstPayOpen, ZFSceneID::BackLobbyFirstPayGift});
  }
  const auto levels = GetModel<IQHModel>()->GetFirstPayLvUpCfg().lvUpCfg;
  return popScene == PopScene::SpinFinish && std::ranges::count(levels, plat->PerformLevel()) > 0 &&
         Open(popScene, {ClickAction::LevelUpFirstPayOpen, ZFSceneID::LvUpFirstPayGift});
}
