#include "features/hunts/extra_bet_system.h"

#include "api/connection.h"
#include "api/level.h"
#include "api/lifecycle.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/machine_events.h"
#include "api/panels/features.h"
#include "api/plat.h"
#include "api/plat_net.h"
#include "api/plat_system.h"
#include "api/pop_scene.h"
#include "api/server_clock.h"
#include "api/sign_in.h"
#include "api/storage.h"
#include "api/table.h"
#include "base/numbers.h"
#include "features/hunts/hunt_offers.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/hunts.msg.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/delay_manager.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_classes.h"
#include "ui/panels/pop_up_queue.h"

namespace LayerID = Define::C_Layer::LayerID;

static constexpr auto kInvited = "ThreeDExtraBetPopTime";

ThreeDExtraBetModel& ThreeDExtraBetModel::Instance() {
  return dynamic_cast<ThreeDExtraBetModel&>(*GameApp::Interface().GetModel<IThreeDExtraBetModel>());
}
void ThreeDExtraBetModel::TakePoints(std::int32_t points) {
  if (fortune_) fortune_->pt = points;
}

void ThreeDExtraBetSystem::OnInit() {
  Lifecycle::At(LifecycleEvent::Day, *this, [this] {
    if (!LayerManager::FindPanel("UIWorldHuntMain")) GetNet<IPlatNet>()->ReqGetUserHuntInfo();
  });
  Listen<RspRspExceptionEvent>([this](const RspRspExceptionEvent& event) {
    // If the server has refused to change the extra stake, requests the current state.
    if (event.Msg->cmd == PlatEvent::CHANGE_HUNT_SWITCH) GetNet<IPlatNet>()->ReqGetUserHuntInfo();
  });
  // The invitation leads to a machine, which then offers the extra bet.
  Lifecycle::At(LifecycleEvent::PlayerChanged, *this, [this] { invitedTo_ = 0; });
  Listen<EnterThreeDSpinEvent>([this](const EnterThreeDSpinEvent& event) { invitedTo_ = event.playID; });
  Listen<PopUIFinishEvent>([this](const PopUIFinishEvent& event) {
    if (event.popScene != PopScene::EnterTheme) return;
    const Ref<ITableModel> table = GetModel<ITableModel>();
    if (std::exchange(invitedTo_, 0) == table->GetCurThemeId() && table->IsInTable()) ShowEnterThemeTip();
  });
}

bool ThreeDExtraBetSystem::GetShow() const {
  const auto indepInfo = GetModel<IPlatModel>()->Section<PlatEvent::UserIndepInfo>();
  const auto hunt = GetModel<IThreeDExtraBetModel>()->RisingHuntInfo();
  return indepInfo && indepInfo->risingAb > 0 && hunt && hunt->onSt == 1 &&
         GetSystem<IServerClock>()->GetServerTime() * 1000 < hunt->endTime;
}

void ThreeDExtraBetSystem::AddHuntPoint(const msg::Sub<PlatEvent::Rsp_HuntPtAddNew>& msg) {
  ThreeDExtraBetModel::Instance().TakePoints(msg->totalPt);
}

Task<> ThreeDExtraBetSystem::CheckSpinFinish() {
  constexpr float kReelsShowTime = 2.5F;
  const auto fortune = GetModel<IThreeDExtraBetModel>()->TExtraBetRisingInfo();
  const bool hasSpin = fortune && fortune->spinCost > 0 && fortune->pt >= fortune->spinCost;
  const bool isDue = fortune && (fortune->result || hasSpin) && GetShow();
  if (!isDue || !FindPanelClass(LayerID::UIThreeDExtraBetSlot)) co_return;
  co_await DelayManager::WaitTimeAsync(kReelsShowTime);
  co_await Closed(LayerManager::OpenPanel(LayerID::UIThreeDExtraBetSlot));
}

bool ThreeDExtraBetSystem::ShowEnterThemeTip() {
  invitedTo_ = 0;
  return GetShow() && HuntOffers::Show(HuntOffers::Hunt::ThreeDExtraBet);
}

std::int64_t ThreeDExtraBetSystem::Season() const {
  return GetShow() ? *GetModel<IThreeDExtraBetModel>()->RisingHuntInfo()->endTime : 0;
}

// --- The invitation, once a day ---

bool ThreeDExtraBetSystem::IsInvitedToday() {
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime() * 1000;
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  const auto last = storage->GetDataByIdOr<std::int64_t>(kInvited);
  const auto dayOf = ISignedSystem::GetUnixDateTimeSeconds13;
  if (ISignedSystem::DiffDays(dayOf(last), dayOf(now)) == 0) return true;
  storage->SetDataById(kInvited, now);
  return false;
}

bool ThreeDExtraBetSystem::ShowInvitation(PopScene at) {
  using enum Define::C_UILobby::LobbyBtnIDEnum;
  return at == PopScene::Login && !IsInvitedToday() && GetShow() &&
         !GetSystem<ILobbySystem>()->GetIsLock(ThreeDExtraBet) && LayerManager::OpenPanel(LayerID::UIThreeDExtraBetPop);
}
