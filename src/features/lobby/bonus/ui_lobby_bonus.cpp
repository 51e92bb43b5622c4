#include "api/active.h"
#include "api/connection.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/server_clock.h"
#include "base/texts.h"
#include "engine/log.h"
#include "engine/ui/markup.h"
#include "features/lobby/bonus/bonus.h"
#include "features/lobby/lobby_events.h"
#include "features/lobby/messages.h"
#include "features/lobby/panel_ids.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/lobby.msg.h"
#include "protocol/PlatData/lounge.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "slot/systems/jackpot_score.h"
#include "ui/coins/coins.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/time_left_update.h"
#include "ui/words.h"

namespace LayerID = Define::C_Layer::LayerID;

// The four timed bonuses: two eggs, which open after some time, and a mini slot and a wheel, which need opened eggs.
class UILobbyBonus : public SystemView {
  Element<Button> btn_close{*this, "btn_close"};
  Element<Button> btn_silver{*this, "btn_silver"}, btn_gold{*this, "btn_gold"}, btn_solt{*this, "btn_solt"},
      btn_wheel{*this, "btn_wheel"};
  Element<Text> countdownSilver{*this, "countdownSilver"}, countdownGlod{*this, "countdownGlod"};
  Element<Text> silverCoin{*this, "silverCoin"}, goldCoin{*this, "goldCoin"}, slotCoin{*this, "slotCoin"},
      jpText{*this, "jpText"};
  Element<Node> progress_slot{*this, "progress_slot"}, progress_wheel{*this, "progress_wheel"};
  Element<Node> nAdd{*this, "nAdd"};
  Element<Text> lAdd{*this, "lAdd"}, lLeftTime{*this, "lLeftTime"};

  ButtonRequest egg_{*this, PlatEvent::FIXED_TIME_AWARD, {&btn_silver, &btn_gold}};
  // When the silver and the golden egg can be opened, in seconds since 1970.
  std::int64_t _silverTimeStamp = 0, _goldTimeStamp = 0;

  enum class Check { No, Yes };
  static constexpr int kMiniSlotSteps = 4, kWheelSteps = 3;

  using Info = msg::Sub<PlatEvent::FixedTimeInfo>;
  static Info Progress() {
    const auto ftInfo = GameApp::Interface().GetModel<IPlatModel>()->Section<PlatEvent::FixedTimeInfo>();
    return ftInfo ? ftInfo : Info(PlatEvent::FixedTimeInfo());
  }

  void OnInit() override {
    OnInitUI(Check::Yes);
    Every(1, [this] { UpdateCountdowns(); });
  }
  void CloseButton() override { CloseSelf(); }

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_silver->Click([this] { RequestCoins(kSilverBonus); });
    btn_gold->Click([this] { RequestCoins(kGoldBonus); });
    btn_solt->Click([] {
      if (Progress()->progress3 >= kMiniSlotSteps) LayerManager::OpenPanel(LayerID::UILobby_LaoHuJi);
    });
    btn_wheel->Click([] {
      if (Progress()->progress4 >= kWheelSteps) LayerManager::OpenPanel(LayerID::UIBonusWheel);
    });
  }
  // Requests the coins of the silver or the golden egg. Until the reply, neither egg can be pressed.
  void RequestCoins(int type) {
    if (egg_.Begin()) ReqReceiveFixedTimeAward(type);
  }

  void OnListenEvent() override {
    Listen<RspReceiveFixedTimeAward>([this](const RspReceiveFixedTimeAward& event) {
      if (event.award->type != kSilverBonus && event.award->type != kGoldBonus) return;
      egg_.End();
      LayerManager::OpenPanel(LayerID::UILobbyBonusEgg, UILobbyBonusEggData{.Rsp = event.award});
    });
    Listen<FixedTimeAwardCollectEvent>([this](const FixedTimeAwardCollectEvent&) { OnInitUI(Check::No); });
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { OnInitUI(Check::No); });
    Listen<UpdateBonusCommandEvent>([](const UpdateBonusCommandEvent&) { CheckGameState(); });
  }

  void OnInitUI(Check check) {
    InitLoungeAdd();
    const Info info = Progress();
    LogInfo("fixedTimeGroupCfg ===== " + msg::ToText(*info));
    if (const auto cfg = GetModel<IPlatConfig>()->PlatCfg())
      for (const auto& group : cfg->ftGroupCfg) ShowPrize(*group, *info);
    _silverTimeStamp = *info->nextStartTime1 / 1000 + 1;
    _goldTimeStamp = *info->nextStartTime2 / 1000 + 1;
    UpdateCountdowns();
    if (check == Check::Yes) CheckGameState();
  }

  void ShowPrize(const PlatEvent::FixedTimeGroupCfg& group, const PlatEvent::FixedTimeInfo& info) {
    constexpr int kDigits = 12;
    const std::pair<int, Element<Text>&> amounts[] = {
        {kSilverBonus, silverCoin}, {kGoldBonus, goldCoin}, {kMiniSlotBonus, slotCoin}, {kWheelBonus, jpText}};
    for (const auto& [type, amount] : amounts)
      if (group.type == type && group.cfg && !group.cfg->coinList.empty())
        amount->SetText(Coins::TransGoldValue(group.cfg->coinList.back(), kDigits));
    if (group.type == kMiniSlotBonus) {
      SetBonusProgress(*progress_slot, *info.progress3);
      ShowJackpot(group);
    }
    if (group.type == kWheelBonus) SetBonusProgress(*progress_wheel, *info.progress4);
  }

  // Shows the mini slot's jackpot. The display counts up to the mini slot's highest prize.
  void ShowJackpot(const PlatEvent::FixedTimeGroupCfg& group) {
    constexpr int kStartPercent = 80;
    if (group.cfg && !group.cfg->coinList.empty())
      GetSystem<IJackPotSystem>()->StartSystemAnimation(JPSystemType::SlotCash,
                                                        *slotCoin->node->GetOrAdd<SlotJPScoreChange>(),
                                                        group.cfg->coinList.back(), kStartPercent);
  }

  static void SetBonusProgress(const Node& steps, int count) {
    if (count == 0)
      for (Node* const step : steps.Children()) step->Show(false);
    const int shown = std::min(count, int(steps.ChildCount()));
    for (int i = 0; i < shown; ++i)
      if (Node* const step = steps.Find("pro_" + std::to_string(i))) step->Show(true);
  }

  void UpdateCountdowns() {
    UpdateCountdown(*btn_silver, *countdownSilver, _silverTimeStamp);
    UpdateCountdown(*btn_gold, *countdownGlod, _goldTimeStamp);
  }
  void UpdateCountdown(Button& button, Text& countdown, std::int64_t timeStamp) {
    const std::int64_t left = timeStamp - GetSystem<IServerClock>()->GetServerTime();
    button.Show(left < 1);
    countdown.Show(left >= 1);
    if (left >= 1) countdown.SetText("Ready in: " + Words::RemainingTime(std::chrono::seconds(left)));
  }

  // Opens the mini slot or the wheel, if it can be played. If both can be played, the wheel opens after the mini slot.
  static void CheckGameState() {
    const Info info = Progress();
    if (info->progress3 >= kMiniSlotSteps)
      LayerManager::OpenPanel(LayerID::UILobby_LaoHuJi);
    else if (info->progress4 >= kWheelSteps)
      LayerManager::OpenPanel(LayerID::UIBonusWheel);
  }

  void InitLoungeAdd() {
    const auto card = GetModel<IGoodsModel>()->GetExpireProp(Define::C_Common::GoodsID::LoungeCard, 0);
    const bool isShown = GetModel<ILoungeModel>()->IsShowLounge() && card &&
                         GetSystem<IServerClock>()->GetServerTime() < card->expireTime;
    nAdd->Show(isShown);
    if (!isShown) return;
    const auto loungeCfg = GetModel<IPlatConfig>()->Section<PlatEvent::LoungeCfg>();
    lAdd->SetText(Tagged(
        FormatText("<color=#FFFBFF>{0} = </color><color=#FFEC00>{1}%</color><color=#FFFBFF> MORE COINS! </color>",
                   "LOUNGE SPECIAL", loungeCfg ? *loungeCfg->fixMore : 0)));
    lLeftTime->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        *card->expireTime,
        [this](const std::string& text, std::chrono::seconds left) {
          lLeftTime->SetText((left < std::chrono::days(1) ? "RESET IN " : "") + text);
        },
        [this] {
          lLeftTime->SetText("TIME'S UP!");
          nAdd->Show(false);
        },
        true);
  }
};
template const PanelClass& PanelOf<UILobbyBonus>();
