#include "features/lounge/lounge_system.h"

#include "api/account.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/lifecycle.h"
#include "api/lobby_changes.h"
#include "api/plat_net.h"
#include "api/player_flags.h"
#include "api/pop_scene.h"
#include "api/server_clock.h"
#include "features/lounge/messages.h"
#include "features/lounge/panel_ids.h"
#include "framework/ui_kit.h"
#include "protocol/PlatData/lounge.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/widgets/skin/auto_skin_change.h"

using namespace Define;
namespace LayerID = C_Layer::LayerID;

static constexpr int kPass = int(C_Common::PropId::LOUNGE_PASS), kKind = 0;

msg::Sub<PlatEvent::ExpireProp> LoungePass() {
  IArchitecture& game = GameApp::Interface();
  const auto pass = game.GetModel<IGoodsModel>()->GetExpireProp(kPass, kKind);
  return pass && game.GetSystem<IServerClock>()->GetServerTime() < pass->expireTime ? pass : nullptr;
}

LoungeModel& LoungeModel::Instance() {
  return dynamic_cast<LoungeModel&>(*GameApp::Interface().GetModel<ILoungeModel>());
}
void LoungeModel::IsShowLounge(bool show) {
  if (std::exchange(isShowLounge_, show) != show) SendEvent(ShowLoungeChangeEvent{});
}

void LoungeSystem::OnInit() {
  Listen<ShowLoungeChangeEvent>([](const ShowLoungeChangeEvent&) {
    for (AutoSkin* const part : UIKit::Root().node->GetAllBelow<AutoSkin>()) part->UpdateSkin();
  });
  // Forgets unread news about the lounge, which may be for the previous player.
  Lifecycle::At(LifecycleEvent::Login, *this, [this] {
    isNew_ = false;
    LoungeModel::Instance().NewLoungePassInfo = nullptr;
    InitLoungePass(true);
  });
  Lifecycle::At(LifecycleEvent::Lobby, LobbyOrder::ClientHall, *this, ReqCheckClientHall);
  Lifecycle::Every(1, SecondOrder::Lounge, *this, [this] { CheckReset(); });
}

// Opens the lounge at login. If the pass is new, the lounge opens after the welcome.
void LoungeSystem::InitLoungePass(bool init) {
  const Ref<ILoungeModel> model = GetModel<ILoungeModel>();
  const bool isToBeWelcomed = isNew_ && !model->IsShowLounge();
  if (init && !isToBeWelcomed)
    dynamic_cast<LoungeModel&>(*model).Begin(bool(LoungePass()));
  else if (!model->IsShowLounge())
    isNew_ |= bool(LoungePass());
}

void LoungeSystem::CheckReset() {
  if (!GetModel<ILoungeModel>()->IsShowLounge()) return;
  const auto pass = GetModel<IGoodsModel>()->GetExpireProp(kPass, kKind);
  if (!pass || pass->expireTime <= 0 || pass->expireTime >= GetSystem<IServerClock>()->GetServerTime()) return;
  GetModel<IGoodsModel>()->RemoveExpireProp(kPass, kKind);
  ShowExpiry().Detach();
}

// Shows that the pass has expired, again and again until the player presses the panel's button.
Task<> LoungeSystem::ShowExpiry() {
  const std::int64_t player = GetModel<IAccountModel>()->UserID();
  while (GetModel<ILoungeModel>()->IsShowLounge()) {
    const QueuedPopUp mine = co_await WaitInPopUpQueue(PopUpPriority::PopUps, *this);
    // Ends if the player has a new pass, or if another player has logged in.
    if (LoungePass() || GetModel<IAccountModel>()->UserID() != player) co_return;
    const Ref<UIPanel> news = LayerManager::OpenPanel(LayerID::UILoungeExpire);
    if (!news) GetModel<ILoungeModel>()->IsShowLounge(false);
    co_await Closed(news);
  }
}

// --- The welcome ---

bool LoungeSystem::ShowFull(PopScene popScene) {
  if (popScene == PopScene::InLobbyBack || popScene == PopScene::SpinFinish) {
    if (!isNew_) return false;
    isNew_ = false;
    return bool(LayerManager::OpenPanel(LayerID::UILoungeFull));
  }
  if (popScene != PopScene::Login && popScene != PopScene::BackToLobby) return false;
  const auto given = LoungeModel::Instance().NewLoungePassInfo;
  if (!given || given->sendFlag != 1) return false;
  given->sendFlag = 0;
  isNew_ = false;
  return bool(LayerManager::OpenPanel(LayerID::UILoungeFull));
}

void ConfirmWelcome() {
  GameApp::Interface().GetNet<IPlatNet>()->ReqOperClientStatus(C_Common::ClientStatusType::LOUNGE_PASS);
}
