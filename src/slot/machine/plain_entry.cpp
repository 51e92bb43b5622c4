#include "slot/machine/plain_entry.h"

#include "api/machines.h"
#include "engine/log.h"
#include "engine/templates.h"
#include "slot/bars/bars.h"
#include "slot/board/slot_game.h"
#include "slot/events.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"

namespace {

struct IPlainNet {
 protected:
  ~IPlainNet() = default;
};

// Tells the slot core what the machine's configuration says of jackpots and pays.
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
    for (const std::string& name : data->preload) mResLoader->Add2Load(name);
    mResLoader->Add2Load<Template>(data->screen, [this, open = data->open](bool loaded, Res*) {
      if (loaded) StartRoutine(PutScreen(open));
    });
    mResLoader->LoadAsync();
    OpenBottomBar({});
    OpenTopBar();
  }
  Task<> PutScreen(std::function<void()> open) {
    co_await NextFrame();
    open();
    SendCommand<TableAssetLoadingEndCommand>();
  }
};

}  // namespace

float PlainCfg::GetShowLineTime(const SlotGame& slot) const { return slot.GetWinLineCount() > 0 ? 3.2F : 0.5F; }

std::string PlainCfg::GetLocalThemeLine() const {
  constexpr int kBaseGame = 1001;
  const std::size_t lines = GetLineWinConfig(kBaseGame).size();
  return lines == 0 ? "WAYS" : std::to_string(lines) + " LINES";
}

void PlainEntryBase::Begin() {
  AbstractSlotEntry::OnInit();
  RegisterNet<IPlainNet, PlainNet>();
  SlotSound::Instance().ThemeAudioList = {{"rollup01", Sound("win")},
                                          {"rollup01_end", Sound("win_end")},
                                          {"rollup02", Sound("nice_win")},
                                          {"rollup02_end", Sound("nice_win_end")}};
}

void PlainEntryBase::NumberWins() {
  SlotSound::Instance().ThemeAudioList = {{"rollup01", Sound("win1")},
                                          {"rollup01_end", Sound("win1end")},
                                          {"rollup02", Sound("win2")},
                                          {"rollup02_end", Sound("win2end")}};
}

void PlainEntryBase::OnStart() {
  std::vector<std::string> preload = Preload();
  for (const auto& [name, sound] : SlotSound::Instance().ThemeAudioList) preload.push_back(sound);
  preload.push_back("reel_stop");
  MachineContentData data;
  data.screen = "UITheme_" + number;
  data.preload = std::move(preload);
  data.open = [this] { OpenView(); };
  UIKit::OpenPanel<MachineContent>(UILevel::Common, std::move(data), {}, "UIContent_" + number);
}

void PlainEntryBase::OnListenButton() {
  Listen<BonusLevelListChangeEvent>([this](const BonusLevelListChangeEvent&) {
    const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
    SetUnlockBets(*slot, slot->BonusLevel());
  });
}

void PlainEntryBase::SetUnlockBets(ISlotGameModel& slot, const std::vector<std::int64_t>& levels) {
  slot.UnLockJPList = levels;
  slot.UnLockJPList.resize(slot.JpMultiple.size() + 1);
  std::ranges::sort(slot.UnLockJPList);
  slot.UnLockBgCoin = 0;
}

void PlainEntryBase::UnlockWithMeter(ISlotGameModel& slot, std::vector<std::int64_t> levels, std::size_t jackpots) {
  constexpr std::size_t kMeter = 2;
  if (levels.size() <= jackpots) return;
  slot.UnLockBgCoin = levels[kMeter];
  levels.erase(levels.begin() + kMeter);
  levels.resize(jackpots);
  slot.UnLockJPList = std::move(levels);
}

void PlainEntryBase::UnlockInOrder(ISlotGameModel& slot, std::vector<std::int64_t> levels, std::size_t jackpots) {
  levels.resize(jackpots);
  slot.UnLockJPList = std::move(levels);
  slot.UnLockBgCoin = 0;
}

void PlainEntryBase::UnlockOnlyMeter(ISlotGameModel& slot, std::int64_t meter, std::size_t jackpots) {
  slot.UnLockJPList.assign(jackpots, 0);
  slot.UnLockBgCoin = meter;
}

void PlainEntryBase::OnDestroy() {
  DelayManager::CancelWaitAsync();
  if (SlotGameNet::Instance) SlotGameNet::Instance->UnRegister();
  GetArchitecture().UnRegisterNet<IPlainNet>();
}
