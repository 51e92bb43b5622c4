#pragma once
// The start of a machine that reads its messages where it uses them. It needs no model, system or net of its own:
//
//   void Add() {                                                  // ui_entry.cpp
//     AddSymbols("10058", {{1}, {2}, {31, "", "WILD"}});
//     AddPlainMachine<PlainEntry<UITheme_10058>>("10058", {.jackpot = "jackpot_open"});
//   }
//
// Rows of configuration that only it has: a struct that inherits PlainGame (plain_game.h), and a class that inherits
// PlainCfg and Takes it. A machine that reaches its jackpots otherwise, or has music by another name, derives from
// PlainEntry.

#include <span>

#include "api/json.h"
#include "engine/resources.h"
#include "engine/scenes.h"
#include "protocol/message.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/slot_entry.h"
#include "ui/panels/abstract_view.h"

struct ISlotGameModel;
struct PlainGame;

class PlainCfg : public AbstractSlotLocalCfg {
 public:
  std::string GetLocalThemeLine() const override;  // "30 LINES"; a machine without lines has ways
};

// What the bars and the jackpots need to know of a machine. Its sounds are named after it: "win" is "th10058_win".
struct PlainSetup {
  std::string music = "basegame";
  // The server names the lowest bets that reach the jackpots. Those that it doesn't name are always reached.
  enum class Opens {
    InOrder,  // of the jackpots
    Sorted,
    OneMore,  // sorted, with a level more than there are jackpots: where it names fewer, the lowest is always open
    Always
  } opens = Opens::InOrder;
  int meter = -1;  // the place among them of one that opens something else; -1: none does
  // While a small and a nice win are counted, and when they are; one may have no sound.
  std::array<std::string, 4> wins = {"win", "win_end", "nice_win", "nice_win_end"};
  bool locks = false;  // "jp_lock" and "jp_unlock" are heard when another bet closes and opens a jackpot
  std::string jackpot = "jackpot_win";           // with each jackpot's dialog
  std::vector<std::string> jackpots = {};        // and a voice that calls it, by the server's numbers
  std::vector<std::string> jackpotDialogs = {};  // by these, or one for all; none: "UIJPDialog_10058"
  DialogTimes dialogTimes = {};                  // of these and all others
  std::string bell, click;                       // with a feature, and of its dialogs' buttons; none: the house's
  AutoPause autoPause = {};
};

// What does not depend on the machine's types.
class PlainEntryBase : public AbstractSlotEntry {
 public:
  std::string number;  // "10058"
  PlainSetup setup;

 protected:
  // Its sounds are named after it. These serve the bars.
  std::string Sound(const std::string& name) const { return "th" + number + "_" + name; }
  std::string BaseBgmName() const override { return Sound(setup.music); }
  virtual void SetUnlockBets(ISlotGameModel& slot, std::vector<std::int64_t> levels);
  virtual void OpenView() = 0;

  void TakePlainGame(PlainCfg& cfg) const;
  void Begin();
  void OnStart() override;
  void OnListenButton() override;
  void OnDestroy() override;
};

template <class View, class Cfg = PlainCfg, class Game = PlainGame>
class PlainEntry : public PlainEntryBase {
 protected:
  void OnInit() override {
    const std::shared_ptr<Cfg> cfg = AbstractSlotLocalCfg::Make<Cfg>();
    if constexpr (std::same_as<Game, PlainGame>)
      TakePlainGame(*cfg);
    else if (const auto game = GetUtility<IJson>()->template Decode<Game>(proCfg))
      cfg->Take(*game);
    Begin();
  }
  void OpenView() override { UIKit::OpenPanel<View>(UILevel::Common, {}, {}, "UITheme_" + number); }
};

// The first machines have sounds of other names, and a meter amid four jackpots.
template <class View, class Cfg = PlainCfg, class Game = PlainGame>
class EarlyEntry : public PlainEntry<View, Cfg, Game> {
 protected:
  void OnInit() override {
    this->setup.meter = 2;
    this->setup.music = "base_bgm";
    this->setup.wins = {"win1", "win1end", "win2", "win2end"};
    PlainEntry<View, Cfg, Game>::OnInit();
  }
};

template <class Entry>
void AddPlainMachine(const std::string& number, PlainSetup setup = {}) {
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
