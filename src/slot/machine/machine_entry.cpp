#include "slot/machine/machine_entry.h"

#include <filesystem>

#include "api/slot.h"
#include "engine/folders.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/templates.h"
#include "slot/bars/bars.h"
#include "slot/board/slot_game.h"
#include "slot/config/big_win_style.h"
#include "slot/events/table.h"
#include "slot/events/wins.h"
#include "slot/machine/first_game_config.h"
#include "slot/net/slot_game_net.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"

namespace {

struct IPlainNet {
 protected:
  ~IPlainNet() = default;
};

// Copies the jackpots and the pay table from the machine's configuration into the model.
class PlainNet : public SlotGameNet, public IPlainNet {
  void HandleMachineInfoMsg(const Slot2::Rsp_NotifyEnterTheme& notice) override {
    const AbstractSlotLocalCfg& cfg = *AbstractSlotLocalCfg::instance;
    const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
    slot->JpMultiple = cfg.JpMultipleConfig();
    slot->PayTableMultiple = cfg.PayTableMultiple();
    SlotGameNet::HandleMachineInfoMsg(notice);
  }
};

struct MachineContentData : UIPanelData {
  std::string screen;
  std::vector<std::string> preload;
  std::function<void()> open;
};

// Loads the machine's screen, and opens the bars around it.
class MachineContent : public AbstractView {
  void OnOpen() override {
    const auto data = Data<MachineContentData>();
    mResLoader->Add2Load<Template>(data->screen, [this, open = data->open](bool loaded, Res*) {
      if (loaded) StartRoutine(PutScreen(open));
    });
    for (const std::string& name : data->preload) mResLoader->Add2Load(name);
    mResLoader->LoadAsync();
    OpenBottomBar();
    OpenTopBar();
  }
  Task<> PutScreen(std::function<void()> open) {
    co_await NextFrame();
    open();
    SendCommand<TableAssetLoadingEndCommand>();
  }
};

// Returns the names of the machine's screens, which are loaded in advance.
std::set<std::string> ScreensOf(const std::string& number) {
  std::set<std::string> names;
  std::error_code missing;
  for (const auto& file : std::filesystem::directory_iterator(Folders::Resources() + "/themes/theme" + number, missing))
    if (KindOfFile(file.path().native()) == AssetKind::Template) names.insert(file.path().stem());
  return names;
}

}  // namespace

std::string MachineCfg::GetLocalThemeLine() const {
  constexpr int kBaseGame = 1001;
  const std::size_t lines = GetLineWinConfig(kBaseGame).size();
  return lines == 0 ? "WAYS" : std::to_string(lines) + " LINES";
}

void MachineEntryBase::TakePlainGame(MachineCfg& cfg) const {
  if (const auto game = GetUtility<IJson>()->Decode<FirstGameConfig>(proCfg)) cfg.Take(*game);
}

void MachineEntryBase::Begin() {
  AbstractSlotEntry::OnInit();
  auto* const net = new PlainNet;
  GetArchitecture().RegisterNet<IPlainNet>(net);
  SlotGameNet::Instance = net;
  ISlotGameNet::instance = Ref<ISlotGameNet>(net, *net);
  AbstractSlotLocalCfg::instance->jackpotDialogs = setup.jackpotDialogs;
  AbstractSlotLocalCfg::instance->dialogTimes = setup.dialogTimes;
  AbstractSlotLocalCfg::instance->autoPause = setup.autoPause;
  constexpr const char* kWins[] = {"rollup01", "rollup01_end", "rollup02", "rollup02_end"};
  auto& sounds = SlotSound::Instance().ThemeAudioList;
  sounds.clear();
  if (setup.hasLockSounds) sounds["jp_lock"] = Sound("jp_lock"), sounds["jp_unlock"] = Sound("jp_unlock");
  if (!setup.jackpot.empty()) sounds["jackpot"] = Sound(setup.jackpot);
  if (!setup.bell.empty()) sounds["bell"] = Sound(setup.bell);
  if (!setup.click.empty()) sounds["click"] = Sound(setup.click);
  for (std::size_t i = 0; i < std::size(kWins); ++i)
    sounds[kWins[i]] = setup.wins[i].empty() ? "" : Sound(setup.wins[i]);
  for (std::size_t i = 0; i < setup.jackpots.size(); ++i)
    sounds["jackpot" + std::to_string(i)] = Sound(setup.jackpots[i]);
}

void MachineEntryBase::OnStart() {
  const std::set<std::string> screens = ScreensOf(number);
  std::vector<std::string> preload(screens.begin(), screens.end());
  const std::optional<BigWinStyle> bigWins = AbstractSlotLocalCfg::instance->BigWins();
  preload.push_back(bigWins && !bigWins->panel.empty() ? bigWins->panel : "UIBigWin");
  for (const auto& [name, sound] : SlotSound::Instance().ThemeAudioList)
    if (!sound.empty()) preload.push_back(sound);
  preload.push_back("reel_stop");
  MachineContentData data;
  data.screen = "UITheme_" + number;
  data.preload = std::move(preload);
  data.open = [this] { OpenView(); };
  UIKit::OpenPanel<MachineContent>(UILevel::Common, std::move(data), {}, "UIContent_" + number);
}

void MachineEntryBase::OnListenButton() {
  Listen<BonusLevelListChangeEvent>([this](const BonusLevelListChangeEvent&) {
    const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
    SetUnlockBets(*slot, slot->BonusLevel());
  });
}

void MachineEntryBase::SetUnlockBets(ISlotGameModel& slot, std::vector<std::int64_t> levels) {
  using enum MachineSetup::JackpotUnlocks;
  slot.UnLockBgCoin = 0;
  if (setup.meter >= 0 && std::size_t(setup.meter) < levels.size()) {
    slot.UnLockBgCoin = levels[std::size_t(setup.meter)];
    levels.erase(levels.begin() + setup.meter);
  }
  if (setup.jackpotUnlocks == Always) levels.clear();
  levels.resize(slot.JpMultiple.size() + (setup.jackpotUnlocks == OneMore));
  if (setup.jackpotUnlocks != InOrder) std::ranges::sort(levels);
  slot.UnLockJPList = std::move(levels);
}

void MachineEntryBase::OnDestroy() {
  // If the player leaves during a turn, nothing of this turn is shown later.
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  slot->SpinResult.clear();
  slot->ReqSpining = false;
  DelayManager::CancelWaitAsync();
  if (SlotGameNet::Instance) SlotGameNet::Instance->UnRegister();
  GetArchitecture().UnRegisterNet<IPlainNet>();
}
