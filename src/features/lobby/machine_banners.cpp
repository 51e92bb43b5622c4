// Banners about machines: the newest machine, the passes for new machines, the next machine to come, and the extra bet.

#include "api/base_classes.h"
#include "api/downloads.h"
#include "api/game_config.h"
#include "api/lobby.h"
#include "api/lobby_areas.h"
#include "api/lobby_model.h"
#include "api/lobby_modules.h"
#include "api/machine_events.h"
#include "api/mission.h"
#include "api/panels/features.h"
#include "api/panels/sales.h"
#include "api/report.h"
#include "api/util.h"
#include "base/texts.h"
#include "engine/element.h"
#include "engine/frame.h"
#include "features/lobby/banners.h"
#include "features/lobby/lobby_events.h"
#include "ui/panels/layer_manager.h"

using namespace Define::C_UILobby;
using PassData = UINewSlotsPassBuyData;
namespace LayerID = Define::C_Layer::LayerID;
namespace Click = Define::C_Report::ClickAction;

namespace {

class MachineBanner : public AbstractMonoController {
 protected:
  Element<Image> spIcon{*this, "spIcon"};

  void ShowSign(int playID) {
    GetSystem<IUtilSystem>()->ShowThemeIcon(playID, true, [image = Ref(spIcon.Get())](const AssetRef<Sprite>& sign) {
      if (image && sign) image->SetSprite(sign);
    });
  }
  void OpenPass(int playID, PassData::OpenSource source) {
    GetSystem<IReportSystem>()->ReportClickAction(Click::ClickNewSlotsPassBuyOpenBanner);
    LayerManager::OpenPanel(LayerID::UINewSlotsPassBuy, PassData{.openSource = source, .themeID = playID});
  }
  // Downloads the pass's module, without which the pass can't be opened.
  void FetchPass() {
    constexpr int kOverBanner = 3;
    static constexpr double kPause = 10;
    const Ref<ILobbySystem> lobby = GetSystem<ILobbySystem>();
    if (!lobby->IsNeedXZModule(LobbyBtnIDEnum::NewSlots, true)) return;
    lobby->StartXZModule(LobbyBtnIDEnum::NewSlots,
                         {.sprite = spIcon->sprite, .holeType = kOverBanner, .parent = spIcon->node},
                         [self = Ref(this)](bool success, bool) {
                           if (self && !success) ::After(*self, kPause, [self] { self->FetchPass(); });
                         });
  }
};

class NewestMachine : public MachineBanner {
  Element<Button> btn{*this, "btn"};

  void OnInit() override {
    const int machine = GetSystem<INewSlotsPassSystem>()->GetNewSlotsThemeID();
    ShowSign(machine);
    if (IsLocked(machine)) FetchPass();
    btn->Click([this, machine] {
      if (IsLocked(machine)) return OpenPass(machine, PassData::OpenSource::Entry);
      GetSystem<IReportSystem>()->ReportClickAction(Click::ClickNewSlotsBannerEnter);
      GetArchitecture().SendEvent(GameEntryNotifyEvent{.playID = machine});
    });
  }
  bool IsLocked(int machine) {
    const Ref<INewSlotsPassSystem> passes = GetSystem<INewSlotsPassSystem>();
    return passes->IsNewSlotsTheme(machine) && !passes->IsNewSlotsUnLock(machine);
  }
};

// Offers the pass of a new machine. If there are several new machines, each banner offers the pass of another machine.
class MachinePass : public MachineBanner {
  Element<Button> BtnEntry{*this, "BtnEntry"};
  inline static std::size_t next_ = 0;

  void OnInit() override {
    const Ref<INewSlotsPassSystem> passes = GetSystem<INewSlotsPassSystem>();
    const std::vector<int> machines = passes->GetNewSlotsList();
    if (machines.empty()) return;
    const int machine = machines[next_++ % machines.size()];
    const std::string look = "theme" + std::to_string(IGameModel::TransLocalThemeId(machine)) + "/host";
    if (const auto host = ResLoader::Allocate(*this)->LoadSync<Sprite>(look)) spIcon->SetSprite(host);
    if (auto* const price = BtnEntry->node->GetBelow<Text>())
      price->SetText("$" + TextOf(passes->GetNewSlotsPassPrice(machine)));
    FetchPass();
    BtnEntry->Click([this, machine] { OpenPass(machine, PassData::OpenSource::Banner); });
  }
};

class ComingMachine : public MachineBanner {
  Element<Node> lNext{*this, "lNext"};  // shown if the next machine is still unknown

  void OnInit() override {
    int machine = -1;
    for (const auto& area : GetSystem<ILobbySystem>()->GetHallThemeEntryCfg())
      for (const auto* const row : {&area.mainLst, &area.secLst})
        for (const auto& each : *row)
          if (machine < 0 && each.state == int(LobbyEntryLabelEnum1::Coming)) machine = each.playID;
    lNext->SetActive(machine < 0);
    ShowSign(machine);
  }
};

// Banner of the extra bet, a small slot. Players pay for its spins with points that they win in machines.
class ExtraBetBanner : public AbstractMonoController {
  Element<Button> btn_pop{*this, "btn_pop"}, btn_spin{*this, "btn_spin"};

  void OnInit() override {
    btn_pop->Click([] { LayerManager::OpenPanel(LayerID::UIThreeDExtraBetPop); });
    btn_spin->Click([this] {
      if (const int machine = HotMachine()) GetArchitecture().SendEvent(EnterThreeDSpinEvent{.playID = machine});
    });
  }
};

}  // namespace

// The first machine of the "hot" area, or else the lobby's first machine.
int HotMachine() {
  constexpr int kFirstMachine = 1000;
  const IArchitecture& game = GameApp::Interface();
  for (const auto& area : game.GetSystem<ILobbySystem>()->GetHallThemeEntryCfg())
    if (area.area == int(LobbyEntryAreaEnum::High_Hot))
      for (const auto& machine : area.mainLst)
        if (machine.playID > kFirstMachine && machine.state == 0) return machine.playID;
  const auto& all = game.GetModel<ILobbyModel>()->HallPlayList;
  return all.empty() ? 0 : all.front();
}

bool BindMachineBanner(Node& banner, int id) {
  switch (id) {
    case 5005:
      return banner.GetOrAdd<NewestMachine>();
    case 5006:
      return banner.GetOrAdd<MachinePass>();
    case 5007:
      return banner.GetOrAdd<ComingMachine>();
    case 5008:
      return banner.GetOrAdd<ExtraBetBanner>();
    default:
      return false;
  }
}
