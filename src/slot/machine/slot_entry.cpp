#include "slot/machine/slot_entry.h"

#include "api/connection.h"
#include "api/guide.h"
#include "api/login.h"
#include "api/machine_events.h"
#include "api/mission.h"
#include "api/net_cut.h"
#include "api/panels/game.h"
#include "api/slot.h"
#include "api/slot_kinds.h"
#include "api/social.h"
#include "api/table.h"
#include "engine/log.h"
#include "player/net/enter_table_command.h"
#include "sdk/modules/table_info.h"
#include "sdk/net/net_work.h"
#include "slot/events/board.h"
#include "slot/events/turn.h"
#include "slot/machine/machine_watchdog.h"
#include "slot/net/slot_game_net.h"
#include "slot/sound/slot_sound.h"
#include "startup/sdk/game_sdk.h"
#include "ui/delay_manager.h"
#include "ui/panels/layer_manager.h"

namespace {

constexpr std::int64_t kReconnectTimeout = 30;  // seconds for which the game tries to reconnect
constexpr std::int64_t kSeatTimeout = 1199;     // seconds of absence until the player loses the seat

Ref<UIPanel> OpenNetTip() { return LayerManager::OpenPanel(Define::C_Layer::LayerID::UINetTip); }

}  // namespace

void AbstractSlotEntry::OnListenEvent() {
  node->GetOrAdd<MachineWatchdog>();
  ReconnectSeries::Watch(*this, [this] { DoReconnect(); }, [this] { OnReconnectFail(); });
  Listen<LoginResultEvent>(
      [this](const LoginResultEvent& event) { event.ret ? OnReconnectSuc(event.isGaming) : OnReconnectFail(); });
  Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) {
    if (!reconnect_.Running()) return;
    reconnect_.platSuccess = true;
    ReEnter();
  });
  Listen<SpinTimeOutEvent>([this](const SpinTimeOutEvent&) {
    LogError("SpinTimeOutEvent 网络异常，请返回大厅再重试");
    if (!LayerManager::FindPanel("UINetTip")) lossTip_ = OpenNetTip();
  });
  Listen<NotifyThemeErrorEvent>([this](const NotifyThemeErrorEvent& event) {
    if (event.errCode == int(E_ERROR_CODE::ReEnter) && !reconnect_.Running()) SitDownAgain();
  });
  // The table's messages were held back until the machine had loaded.
  Listen<TableAssetLoadingEndEvent>([this](const TableAssetLoadingEndEvent&) {
    DelayManager::WaitNextFrame([] {
      if (SlotGameNet::Instance) SlotGameNet::Instance->Register();
    });
    StartRoutine(MakeSureOfTable());
  });
  Listen<HideLoadingTableEvent>([this](const HideLoadingTableEvent&) {
    GetSystem<INewSlotsPassSystem>()->EnterSlotsReq();
    const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
    // The next spin of the base game needs the music's name, even if a feature with other music is open now.
    SlotSound::Instance().curMainBgm = BaseBgmName();
    if (slot->HasFreeGame || slot->HasBonusGame || slot->HasPickGame || GetSystem<ISocialSystem>()->HasSocialPlaying())
      return;
    SlotSound::Instance().DealMusic_PlayBaseGameLoopMusic(BaseBgmName());
    SlotSound::Instance().DealMusic_StopNormalLoopMusic();
  });
}

std::string AbstractSlotEntry::BaseBgmName() const {
  const auto table = GetModel<ITableModel>()->GetTableInfo();
  return "th" + std::to_string((table ? table->senceID % 100 : 0) + 10000) + "_basegame";
}

// --- Reconnecting ---

void AbstractSlotEntry::DoReconnect() {
  if (SlotGameNet::Instance) SlotGameNet::Instance->ConnectionLost();
  reconnect_.Attempt(*this, [this] { OnReconnectFail(); });
}

void AbstractSlotEntry::OnReconnectSuc(bool isGaming) {
  isGaming_ = isGaming;
  reconnect_.loginSuccess = true;
  ReEnter();
}

void AbstractSlotEntry::ReEnter() {
  if (!reconnect_.IsBack()) return;
  const std::int64_t away = reconnect_.End();
  if (const Ref<UIPanel> tip = std::exchange(lossTip_, nullptr)) tip->CloseSelf();
  if (isGaming_) {
    if (SlotGameNet::Instance) SlotGameNet::Instance->ReqUnSendMsg();
  } else if (away > kSeatTimeout) {
    LogInfo("不在桌子中");
    OpenNetTip();
  } else {
    LogInfo("不在桌子中，重新进桌");
    SitDownAgain();
  }
}

void AbstractSlotEntry::SitDownAgain() {
  const auto table = GetModel<ITableModel>()->GetTableInfo();
  if (!table) return;
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  SendCommand<EnterTableCommand>(
      EnterTable{.playID = table->senceID, .loadScene = false, .area = slot->ThemeArea, .lounge = slot->Lounge});
}

// If the connection breaks while the machine is loading, the machine's data are missing. Then enters the table again.
Task<> AbstractSlotEntry::MakeSureOfTable() {
  constexpr int kTries = 3;
  constexpr float kPatience = 3;  // seconds before each new try
  for (int i = 0; i < kTries; ++i) {
    co_await RealSeconds(kPatience);
    if (!GetModel<ISlotGameModel>()->BetList().empty() || reconnect_.Running()) co_return;
    if (GameSDK::Net().IsClosed()) co_return DoReconnect();
    SitDownAgain();
  }
  LogWarning("进桌失败");
  OpenNetTip();
}

void AbstractSlotEntry::OnReconnectFail() {
  if (!reconnect_.GivesUpAfter(kReconnectTimeout)) return DoReconnect();
  LogError("网络重连失败,正在重连...");
  GetSystem<IGuideSystem>()->Reset();
  OpenNetTip();
}
