#pragma once
// What every machine puts into the container, each under an interface of its own namespace: a model with its
// configuration, a system with its rules, a net that reads its part of the answers.
//
// A new machine, in the order in which it is made:
//  1. `tools/new_machine` begins its folders. `tools/machines/theme10000.cpp`: strips, lines, jackpots, times.
//  2. `define.h`: the rows that only it has, IThemeModel with its `LocalThemeCfg`, IThemeSystem, IThemeNet.
//  3. `theme_parts`: MachineModel, MachineNet and a system. Rules that know no screen are plain functions.
//  4. `ui_entry.cpp`: MachineEntry, the content panel that opens the view and the bars, the symbols' looks.
//  5. `ui_theme`: the view. Each step of a spin is a coroutine that reads as what the player sees. What such steps
//     share is in spin_steps.h.
//  6. Its dialogs are MachineDialogs, its jackpots a JackpotBar. The order of their steps is the machine's own.
//  7. Its screens lie in `content/resources/themes/theme10000/`.
//  8. `gateway/machines/theme10000/` has what only the gateway knows: data, and a class for features of its own.

#include "api/storage.h"
#include "engine/resources.h"
#include "engine/scenes.h"
#include "slot/events.h"
#include "slot/machine/slot_entry.h"
#include "ui/delay_manager.h"

// `Face` is the machine's IThemeModel, which holds its `LocalThemeCfg`.
template <class Face, class Cfg, class Json>
class MachineModel : public AbstractModel, public Face {
 public:
  void SetLocalThemeCfg(const std::string& json) override {
    if (const auto config = this->template GetUtility<IJson>()->template Decode<Json>(json))
      this->LocalThemeCfg->Take(*config);
  }

 protected:
  void OnInit() override { this->LocalThemeCfg = AbstractSlotLocalCfg::Make<Cfg>(); }
};

// Tells the slot core what the machine's configuration says of jackpots and pays.
template <class Face>
class MachineNet : public SlotGameNet, public Face {
 protected:
  void HandleMachineInfoMsg(const Slot2::Rsp_NotifyEnterTheme& notice) override {
    const AbstractSlotLocalCfg& cfg = *AbstractSlotLocalCfg::instance;
    const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
    slot->JpMultiple = cfg.JpMultipleConfig();
    slot->PayTableMultiple = cfg.PayTableMultiple();
    SlotGameNet::HandleMachineInfoMsg(notice);
  }
};

template <class IModelOf, class Model, class ISystemOf, class System, class INetOf, class Net>
class MachineEntry : public AbstractSlotEntry {
 protected:
  void OnInit() override {
    AbstractSlotEntry::OnInit();
    IArchitecture& game = GetArchitecture();
    game.RegisterModel<IModelOf>(new Model);
    game.RegisterSystem<ISystemOf>(new System);
    RegisterNet<INetOf, Net>();
    GetModel<IModelOf>()->SetLocalThemeCfg(proCfg);
  }
  void OnListenButton() override {
    Listen<BonusLevelListChangeEvent>([this](const BonusLevelListChangeEvent&) {
      const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
      SetUnlockBets(*slot, slot->BonusLevel());
    });
  }
  // The server names the lowest bets that reach the machine's jackpots and meters.
  virtual void SetUnlockBets(ISlotGameModel& slot, const std::vector<std::int64_t>& levels) = 0;

  void OnDestroy() override {
    DelayManager::CancelWaitAsync();
    if (SlotGameNet::Instance) SlotGameNet::Instance->UnRegister();
    IArchitecture& game = GetArchitecture();
    game.UnRegisterSystem<ISystemOf>();
    game.UnRegisterModel<IModelOf>();
    game.UnRegisterNet<INetOf>();
  }
};

// The machine's scene, "Theme10001", with its configuration "themes/theme10001/FirstGame".
template <class Entry>
void AddMachineScene(const std::string& number) {
  Scenes::Add("Theme" + number, [number] {
    Node* const root = Node::Create("UIEntry_" + number);
    root->SetActive(false);
    if (const auto text = Resources::Load<TextAsset>("themes/theme" + number + "/FirstGame"))
      root->Add<Entry>()->proCfg = text->text;
    root->SetActive(true);
  });
}
