#include "app/broadcast/broad_cast_system.h"

#include "api/account.h"
#include "api/level.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/machine.h"
#include "api/plat_net.h"
#include "api/plat_system.h"
#include "api/scene.h"
#include "api/server_clock.h"
#include "api/slot_kinds.h"
#include "api/table.h"
#include "engine/ui/canvas.h"
#include "framework/ui_kit.h"
#include "protocol/PlatData/hunts.msg.h"
#include "protocol/PlatData/notices.msg.h"
#include "ui/release_manager.h"

using namespace PlatEvent;

namespace {

constexpr int kWorldHunt = 1, kExtraBet = 2;  // features whose wins the banner announces
constexpr double kCheckInterval = 2, kShowTime = 5, kPause = 1, kBusyPause = 2;
// The server sets a time for each message. The player's own wins may be shown this many milliseconds earlier or later.
constexpr std::int64_t kMaxEarly = 20'000, kMaxLate = 30'000;
constexpr std::int64_t kOthersInterval = 20'000;

}  // namespace

void BroadCastSystem::OnInit() {
  Listen<RankGetBroadcastListEvent>([this](const RankGetBroadcastListEvent& event) { Receive(*event.msg); });
}

void BroadCastSystem::ReqGetBroadcastList() {
  const auto hunt = GetSystem<IPlatSystem>()->GetCollectSys(kWorldHunt);
  if (hunt && hunt->onSt) GetNet<IPlatNet>()->ReqGetBroadcastList({kWorldHunt}, 1);
}

void BroadCastSystem::Receive(const Rsp_GetBroadcastList& list) {
  for (const auto& info : list.broadInfos) {
    if (info->type != kWorldHunt) continue;
    const auto broad = msg::Parse<WinBroad>(*info->broad);
    if (!broad) continue;
    listMsg = broad->msg;
    CheckBroadWorldHunt();
  }
}

bool BroadCastSystem::Qualifies(const WinBroadMsgInfo& message, bool last, std::int64_t now) {
  if (message.show <= _lastTimeStamp) return false;
  const bool own = message.baseHead && message.baseHead->userID == GetModel<IAccountModel>()->UserID();
  if (own) return now >= message.show - kMaxEarly && now <= message.show + kMaxLate;
  return last && now >= _lastLocalShowTime + kOthersInterval;
}

void BroadCastSystem::CheckBroadWorldHunt() {
  Cancel(nextCheck_);  // this check replaces the scheduled one
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime() * 1000;
  if (_lastTimeStamp == 0) _lastTimeStamp = now;
  for (const Message& message : listMsg)
    if (Qualifies(*message, message.get() == listMsg.back().get(), now)) {
      if (!showing_) ShowBroadWorldHunt(message).Detach();
      return;
    }
  nextCheck_ = After(*this, kCheckInterval, [this] { CheckBroadWorldHunt(); });
}

Node* BroadCastSystem::FindParent() {
  const Ref<UIPanel> panel = UIKit::GetPanel(GetSystem<ISceneSystem>()->IsInGame() ? "UITop_Normal" : "UILobby");
  if (!panel) return nullptr;
  Node* const ownPlace = panel->node->Find("nBroadcast");
  return ownPlace ? ownPlace : panel->node;
}

bool BroadCastSystem::MachineIsBusy() {
  if (!GetSystem<ISceneSystem>()->IsInGame()) return false;
  const int theme = GetModel<ITableModel>()->GetCurThemeId();
  return GetSystem<IMachineSystem>()->LocalCurStatus() > E_FEATURE_GAME::FeatureFreeGame ||
         std::ranges::count(Define::C_UILobby::LocalIgnoreCollectTip, theme);
}

bool BroadCastSystem::MayShow(int winType) {
  using Define::C_UILobby::LobbyBtnIDEnum;
  if (winType != kWorldHunt && winType != kExtraBet) return false;
  const auto button = winType == kWorldHunt ? LobbyBtnIDEnum::WorldHunt : LobbyBtnIDEnum::ThreeDExtraBet;
  const Ref<ILobbySystem> lobby = GetSystem<ILobbySystem>();
  return !lobby->GetIsCloseEntry(button) && !lobby->GetIsLock(button);
}

Task<> BroadCastSystem::ShowBroadWorldHunt(Message message) {
  showing_ = true;
  _lastTimeStamp = message->show;  // marks the message as done, even if it can't be shown now
  if (MachineIsBusy()) {
    co_await RealSeconds(kBusyPause);
  } else {
    if (Node* parent = FindParent(); parent && MayShow(message->winType)) {
      if (!_pbUIBroadWorldHunt) {
        const auto banner = ReleaseManager::Instance().LoadSync<Template>("UIBroadWorldHunt");
        if (banner) _pbUIBroadWorldHunt = banner->Instantiate(parent);
      }
      if (_pbUIBroadWorldHunt) {
        if (_pbUIBroadWorldHunt->Parent() != parent) _pbUIBroadWorldHunt->SetParent(parent, Keep::Local);
        _pbUIBroadWorldHunt->SetActive(true);
        _pbUIBroadWorldHunt->scale = {1, 1, 1};
        if (auto* view = _pbUIBroadWorldHunt->Get<IBroadWorldHunt>()) view->UpdateUI(*message);
        // Hides the boosts, because the banner covers them.
        const Ref<Node> boosts = parent->Find("nDouble");
        if (boosts) boosts->GetOrAdd<CanvasGroup>()->Set(false);
        co_await RealSeconds(kShowTime);
        if (_pbUIBroadWorldHunt) _pbUIBroadWorldHunt->SetActive(false);
        if (boosts) boosts->GetOrAdd<CanvasGroup>()->Set(true);
      }
    }
    co_await RealSeconds(kPause);
  }
  _lastLocalShowTime = GetSystem<IServerClock>()->GetServerTime() * 1000;
  showing_ = false;
  CheckBroadWorldHunt();
}
