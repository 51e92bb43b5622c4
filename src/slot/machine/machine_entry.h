#pragma once
// Starts a machine. Each machine registers itself by its number:
//
//   void Add() {                                                  // ui_entry.cpp
//     AddSymbols("10058", {{1}, {2}, {31, "", "WILD"}});
//     AddMachine<MachineEntry<UITheme_10058>>("10058", {.jackpot = "jackpot_open"});
//   }
//
// A machine with its own configuration also needs classes that inherit FirstGameConfig and MachineCfg.

#include <span>

#include "api/json.h"
#include "engine/resources.h"
#include "engine/scenes.h"
#include "protocol/message.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/slot_entry.h"
#include "ui/panels/abstract_view.h"

struct ISlotGameModel;
struct FirstGameConfig;

class MachineCfg : public AbstractSlotLocalCfg {
 public:
  // returns a text such as "30 LINES", or "WAYS" if the machine has no paylines
  std::string GetLocalThemeLine() const override;
};

// Settings of a machine. Sounds are named without the machine's prefix: "win" stands for "th10058_win".
struct MachineSetup {
  std::string music = "basegame";
  // The server sends a list of bets. These values decide which bet opens which jackpot.
  enum class JackpotUnlocks {
    InOrder,  // the first bet opens the first jackpot, and so on
    Sorted,   // the lowest bet opens the first jackpot, and so on
    // Like Sorted, but the highest bet in the list opens no jackpot.
    OneMore,
    Always
  } jackpotUnlocks = JackpotUnlocks::InOrder;
  // Index of the lowest bet at which the meter collects symbols; -1: the machine has no such meter.
  int meter = -1;
  // Sounds while a small win is counted up, and after counting. Then the same two sounds for a nice win.
  std::array<std::string, 4> wins = {"win", "win_end", "nice_win", "nice_win_end"};
  bool hasLockSounds = false;           // plays "jp_lock" and "jp_unlock" when a new bet locks or opens a jackpot
  std::string jackpot = "jackpot_win";  // sound of every jackpot's dialog
  // voices that call the jackpots, in the server's order
  std::vector<std::string> jackpots = {};
  // Layouts of the jackpots' dialogs, in the server's order. A single layout is used for all jackpots. If the list is
  // empty, the layout is named after the machine: "UIJPDialog_10058".
  std::vector<std::string> jackpotDialogs = {};
  DialogTimes dialogTimes = {};
  std::string bell, click;  // sounds of a won feature, and of dialogs' buttons; empty: the common ones
  AutoPause autoPause = {};
};

// The part of MachineEntry that needs no template parameters.
class MachineEntryBase : public AbstractSlotEntry {
 public:
  std::string number;  // number of the machine, such as "10058"
  MachineSetup setup;

 protected:
  // Adds the machine's prefix to a sound's name.
  std::string Sound(const std::string& name) const { return "th" + number + "_" + name; }
  std::string BaseBgmName() const override { return Sound(setup.music); }
  virtual void SetUnlockBets(ISlotGameModel& slot, std::vector<std::int64_t> levels);
  virtual void OpenView() = 0;

  void TakePlainGame(MachineCfg& cfg) const;
  void Begin();
  void OnStart() override;
  void OnListenButton() override;
  void OnDestroy() override;
};

template <class View, class Cfg = MachineCfg, class Game = FirstGameConfig>
class MachineEntry : public MachineEntryBase {
 protected:
  void OnInit() override {
    const std::shared_ptr<Cfg> cfg = AbstractSlotLocalCfg::Make<Cfg>();
    if constexpr (std::same_as<Game, FirstGameConfig>)
      TakePlainGame(*cfg);
    else if (const auto game = GetUtility<IJson>()->template Decode<Game>(proCfg))
      cfg->Take(*game);
    Begin();
  }
  void OpenView() override { UIKit::OpenPanel<View>(UILevel::Common, {}, {}, "UITheme_" + number); }
};

// For the oldest machines. They have a meter, and their sounds have other names.
template <class View, class Cfg = MachineCfg, class Game = FirstGameConfig>
class LegacyEntry : public MachineEntry<View, Cfg, Game> {
 protected:
  void OnInit() override {
    this->setup.meter = 2;
    this->setup.music = "base_bgm";
    this->setup.wins = {"win1", "win1end", "win2", "win2end"};
    MachineEntry<View, Cfg, Game>::OnInit();
  }
};

template <class Entry>
void AddMachine(const std::string& number, MachineSetup setup = {}) {
  Scenes::Add("Theme" + number, [number, setup = std::move(setup)] {
    Node* const root = Node::Create("UIEntry_" + number);
    root->SetActive(false);
    auto* const entry = root->Add<Entry>();
    entry->number = number;
    entry->setup = setup;
    if (const auto text = Resources::Load<TextAsset>("themes/theme" + number + "/FirstGame"))
      entry->proCfg = text->text;
    root->SetActive(true);
  });
}
