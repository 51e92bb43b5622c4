#include "features/hunts/hunt_offers.h"

#include "api/bets.h"
#include "api/client_state.h"
#include "api/free_games.h"
#include "api/lobby_modules.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_system.h"
#include "api/pop_scene.h"
#include "api/remote_config.h"
#include "api/server_clock.h"
#include "api/sign_in.h"
#include "api/slot.h"
#include "api/storage.h"
#include "api/table.h"
#include "api/user.h"
#include "features/hunts/hunt_events.h"
#include "features/hunts/messages.h"
#include "features/hunts/panel_ids.h"
#include "protocol/PlatData/hunts.msg.h"
#include "rules/extra_stake.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"

namespace LayerID = Define::C_Layer::LayerID;
using HuntOffers::Hunt;

namespace {

IArchitecture& Game() { return GameApp::Interface(); }

}  // namespace

msg::Sub<PlatEvent::TreasureHuntCfg> HuntOffers::WorldCfg() {
  const auto huntCfg = Game().GetModel<IPlatConfig>()->Section<PlatEvent::HuntCfg>();
  return huntCfg ? huntCfg->treaCfg : nullptr;
}
msg::Sub<PlatEvent::RisingFortuneCfg> HuntOffers::ExtraBetCfg() {
  const auto huntCfg = Game().GetModel<IPlatConfig>()->Section<PlatEvent::HuntCfg>();
  return huntCfg ? huntCfg->risiCfg : nullptr;
}
bool HuntOffers::IsDue(Hunt hunt, PopScene at) {
  if (at != PopScene::SpinFinish) return at == PopScene::EnterTheme;
  return Game().GetModel<IClientState>()->TakeNewHuntRun(int(hunt));
}
int HuntOffers::Percent(Hunt hunt) {
  if (hunt == Hunt::WorldHunt) return WorldCfg() ? *WorldCfg()->betIncr : 0;
  return ExtraBetCfg() ? *ExtraBetCfg()->betIncr : 0;
}

bool HuntOffers::Show(Hunt hunt) {
  const int theme = Game().GetModel<ITableModel>()->GetCurThemeId();
  const Ref<IPlatSystem> plat = Game().GetSystem<IPlatSystem>();
  const auto run = plat->GetCollectSys(int(hunt));
  if (std::ranges::count(Define::C_UILobby::LocalIgnoreCollectTip, theme) > 0 || plat->GetCollectSysIsLock(int(hunt)) ||
      run->onSt != 1 || run->open != 0)
    return false;
  if (!LayerManager::OpenPanel(hunt == Hunt::WorldHunt ? LayerID::UIWorldHuntThemeTip
                                                       : LayerID::UIThreeDExtraBetThemeTip))
    return false;
  Game().GetModel<IClientState>()->TakeNewHuntRun(int(hunt));  // so that no spin offers this season again
  return true;
}

// --- The offer, with the price of a spin ---

template <Hunt hunt>
class HuntOffer : public PopBackView {
  static constexpr bool kIsWorld = hunt == Hunt::WorldHunt;
  static constexpr Hunt kOtherHunt = kIsWorld ? Hunt::ThreeDExtraBet : Hunt::WorldHunt;
  Element<Text> lPercent{*this, "lPercent"}, lBase{*this, "lBase"}, lExtra{*this, "lExtra"}, lTotal{*this, "lTotal"},
      lOtherHunt{*this, "lOtherHunt"}, lOther{*this, "lOther"};
  Element<Node> Other{*this, "Other"};
  Element<Button> BtnCancel{*this, "BtnCancel"}, BtnOk{*this, "BtnOk"};

 public:
  HuntOffer() { BNeedShowSound = true; }

 private:
  void OnInit() override {
    lPercent->SetText(std::to_string(HuntOffers::Percent(hunt)) + "%");
    lOtherHunt->SetText(kIsWorld ? "GOLDEN SLOT" : "WORLD HUNT");
    ShowSums();
  }
  void ShowSums() {
    constexpr int kMaxCharacters = 9;
    const Ref<IBetSystem> bets = GetSystem<IBetSystem>();
    const std::int64_t bet = bets->GetCurBet(), extra = ExtraStake(bet, HuntOffers::Percent(hunt)),
                       other = bets->GetExtraBet(kOtherHunt, false);
    Other->SetActive(other > 0);
    const auto written = [indent = Coins::GetIndent(bet, kMaxCharacters)](std::int64_t coins) {
      return kIsWorld ? Coins::TransGoldValue(coins, kMaxCharacters) : Coins::GetNumberIndent(coins, indent);
    };
    lBase->SetText(written(bet));
    lOther->SetText("+" + written(other));
    lExtra->SetText("+" + written(extra));
    lTotal->SetText(written(bet + other + extra));
  }
  // Updates the sums when the player joins or leaves a hunt, since each hunt has an extra stake.
  void OnListenEvent() override {
    Listen<RspChangeHuntSwitchEvent>([this](const RspChangeHuntSwitchEvent&) { ShowSums(); });
  }
  void OnListenButton() override {
    const auto choose = [this](int select) {
      return [this, select] {
        ReqChangeHuntSwitch(select, int(hunt));
        CloseSelf();
      };
    };
    BtnOk->Click(choose(1));
    BtnCancel->Click(choose(0));
  }
};
class UIWorldHuntThemeTip : public HuntOffer<Hunt::WorldHunt> {};
class UIThreeDExtraBetThemeTip : public HuntOffer<Hunt::ThreeDExtraBet> {};
template const PanelClass& PanelOf<UIWorldHuntThemeTip>();
template const PanelClass& PanelOf<UIThreeDExtraBetThemeTip>();
