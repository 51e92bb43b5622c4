#include "features/hunts/hunt_offers.h"

#include "api/bets.h"
#include "api/client_state.h"
#include "api/free_games.h"
#include "api/hunts.h"
#include "api/lobby_modules.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_system.h"
#include "api/pop_scene.h"
#include "api/server_clock.h"
#include "api/signed.h"
#include "api/slot.h"
#include "api/storage.h"
#include "api/switches.h"
#include "api/table.h"
#include "api/user.h"
#include "features/hunts/messages.h"
#include "features/hunts/panel_ids.h"
#include "protocol/PlatData/hunts.msg.h"
#include "rules/extra_stake.h"
#include "slot/tools/news_plate.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"

namespace LayerID = Define::C_Layer::LayerID;
using Define::C_UILobby::LobbyBtnIDEnum;
using HuntOffers::Hunt;

namespace {

// How often he was asked on the day of the last time.
struct ExtraBetLocalData {
  std::int64_t serverTime = 0;  // seconds
  int times = 0;
  template <class T>
  using Members = MemberTable<&T::serverTime, &T::times>;
};

IArchitecture& Game() { return GameApp::Interface(); }

bool WasAskedEnough(Hunt hunt) {
  const auto cfg = Game().GetModel<IQHModel>()->GetExtraBetTimesCfg();
  if (!cfg.bDKShow) return false;
  const bool isWorld = hunt == Hunt::WorldHunt;
  const char* const key = isWorld ? "ExtraBetTimes_WH" : "ExtraBetTimes_3D";
  const Ref<IStorageSystem> storage = Game().GetSystem<IStorageSystem>();
  const std::int64_t now = Game().GetSystem<IServerClock>()->GetServerTime();
  auto asked = storage->GetDataByIdOr<ExtraBetLocalData>(key, {.serverTime = now});
  const bool isNewDay = Game().GetSystem<IPlatSystem>()->CheckIsDiffDay(asked.serverTime, now, true);
  asked = {.serverTime = now, .times = isNewDay ? 1 : asked.times + 1};
  storage->SetDataById(key, asked);
  return asked.times > (isWorld ? cfg.nWHTimes : cfg.n3DTimes);
}

}  // namespace

msg::Sub<PlatEvent::TreasureHuntCfg> HuntOffers::WorldCfg() {
  const auto huntCfg = Game().GetModel<IPlatConfig>()->Section<PlatEvent::HuntCfg>();
  return huntCfg ? huntCfg->treaCfg : nullptr;
}
msg::Sub<PlatEvent::RisingFortuneCfg> HuntOffers::ExtraBetCfg() {
  const auto huntCfg = Game().GetModel<IPlatConfig>()->Section<PlatEvent::HuntCfg>();
  return huntCfg ? huntCfg->risiCfg : nullptr;
}
template <Hunt hunt>
std::int64_t HuntOffers::EndOf() {
  return *Game().GetModel<IPlatModel>()->GetCollectSys(int(hunt))->endTime;
}
template std::int64_t HuntOffers::EndOf<Hunt::WorldHunt>();
template std::int64_t HuntOffers::EndOf<Hunt::ThreeDExtraBet>();

bool HuntOffers::IsDue(Hunt hunt, PopScene at) {
  // At a machine's door, but for his first day: there is enough to learn then. Nor when a turn or free games wait
  // behind it, or his coins last for a few spins only.
  constexpr int kSpins = 10;
  if (at != PopScene::SpinFinish)
    return at == PopScene::EnterTheme && Game().GetSystem<ISignedSystem>()->CreateDays() > 1 &&
           !Game().GetModel<ISlotGameModel>()->IsInTurn() && !Game().GetSystem<IFreeGameSystem>()->InFreeSpin() &&
           Game().GetModel<IUserModel>()->Gold() / kSpins >= Game().GetSystem<IBetSystem>()->GetTotalBet(false);
  auto& runs = Game().GetModel<IClientState>()->LocalUserHuntInfos();
  const auto run = runs.find(int(hunt));
  const auto button = hunt == Hunt::WorldHunt ? LobbyBtnIDEnum::WorldHunt : LobbyBtnIDEnum::ThreeDExtraBet;
  return run != runs.end() && run->second.bNext && !WaitsForAutoPlay(button) && std::exchange(run->second.bNext, false);
}
int HuntOffers::Percent(Hunt hunt) {
  if (hunt == Hunt::WorldHunt) return WorldCfg() ? *WorldCfg()->betIncr : 0;
  return ExtraBetCfg() ? *ExtraBetCfg()->betIncr : 0;
}

bool HuntOffers::Show(Hunt hunt, bool comesForIt) {
  const int theme = Game().GetModel<ITableModel>()->GetCurThemeId();
  const Ref<IPlatSystem> plat = Game().GetSystem<IPlatSystem>();
  if (std::ranges::count(Define::C_UILobby::LocalIgnoreCollectTip, theme) > 0 || plat->GetCollectSysIsLock(int(hunt)) ||
      plat->GetCollectSys(int(hunt))->open != 0 || (!comesForIt && WasAskedEnough(hunt)))
    return false;
  const bool isWorld = hunt == Hunt::WorldHunt;
  if (!LayerManager::OpenPanel(isWorld ? LayerID::UIWorldHuntThemeTip : LayerID::UIThreeDExtraBetThemeTip))
    return false;
  Offers::Came(isWorld ? kWorldHunt : kGoldenSlot, PopScene::EnterTheme);
  return true;
}
void HuntOffers::ShowUnlessSeen(Hunt hunt) {
  if (!Offers::WasSeen(hunt == Hunt::WorldHunt ? kWorldHunt : kGoldenSlot)) Show(hunt);
}

// --- The question: what a spin costs with it ---

template <Hunt hunt>
class HuntOffer : public PopBackView {
  static constexpr bool kIsWorld = hunt == Hunt::WorldHunt;
  static constexpr Hunt kOther = kIsWorld ? Hunt::ThreeDExtraBet : Hunt::WorldHunt;
  Element<Text> lPercent{*this, "lPercent"}, lBase{*this, "lBase"}, lExtra{*this, "lExtra"}, lTotal{*this, "lTotal"},
      lOtherHunt{*this, "lOtherHunt"}, lOther{*this, "lOther"};
  Element<Node> Other{*this, "Other"};
  Element<Button> BtnCancel{*this, "BtnCancel"}, BtnOk{*this, "BtnOk"};

 public:
  HuntOffer() { BNeedShowSound = true; }

 private:
  void OnInit() override {
    lPercent->SetText("+" + std::to_string(HuntOffers::Percent(hunt)) + "%");
    lOtherHunt->SetText(kIsWorld ? "GOLDEN SLOT" : "WORLD HUNT");
    ShowSums();
  }
  void ShowSums() {
    constexpr int kDigits = 12;
    const Ref<IBetSystem> bets = GetSystem<IBetSystem>();
    const std::int64_t bet = bets->GetCurBet(), extra = ExtraStake(bet, HuntOffers::Percent(hunt)),
                       other = bets->GetExtraBet(kOther, false);
    Other->SetActive(other > 0);
    lBase->SetText(Coins::Written(bet, kDigits));
    lOther->SetText("+" + Coins::Written(other, kDigits));
    lExtra->SetText("+" + Coins::Written(extra, kDigits));
    lTotal->SetText(Coins::Written(bet + other + extra, kDigits));
  }
  // He may have said yes to the other hunt just before, and that answer is still on its way.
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
