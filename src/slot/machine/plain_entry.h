#pragma once
// The start of a machine that reads its messages where it uses them. It needs no model, system or net of its own:
//
//   void Add() {                                                  // ui_entry.cpp
//     AddSymbols("10058", {{1}, {2}, {31, "", "WILD"}});
//     AddPlainMachine<PlainEntry<UITheme_10058>>("10058");
//   }
//
// Rows of configuration that only it has: a struct that inherits PlainGame, and a class that inherits PlainCfg and
// Takes it. A machine that reaches its jackpots otherwise, or has music by another name, derives from PlainEntry.

#include <span>

#include "engine/resources.h"
#include "engine/scenes.h"
#include "protocol/message.h"
#include "slot/machine/slot_entry.h"
#include "slot/machine/symbol_looks.h"
#include "ui/panels/abstract_view.h"

// What stands in every machine's "FirstGame".
struct PlainGame : BaseThemeConfig {
  std::vector<BaseFixReel> FixReel;
  std::vector<BaseRandomReel> RandomReel;
  std::vector<BaseJpMultipleConfig> JpMultipleConfig;
  std::vector<BaseSymbolReplaceConfig> SymbolReplaceConfig;
  std::vector<BaseLineWinConfig> LineWinConfig;
  std::vector<BasePayTableMultiple> PayTableMultiple;
  std::vector<BaseUpDownConfig> UpDownConfig;
  template <class T>
  using Members = MemberTable<Inherits<BaseThemeConfig>, &T::FixReel, &T::RandomReel, &T::JpMultipleConfig,
                              &T::SymbolReplaceConfig, &T::LineWinConfig, &T::PayTableMultiple, &T::UpDownConfig>;
};

class PlainCfg : public AbstractSlotLocalCfg {
 public:
  float GetShowLineTime(const SlotGame& slot) const override;
  std::string GetLocalThemeLine() const override;  // "30 LINES"; a machine without lines has ways
};

// The machine's own message in one of the answer's parts. Without one, or with a damaged one, all in it is empty.
template <class T, class Part>
msg::Sub<T> Own(const msg::Sub<Part>& part) {
  msg::Sub<T> own;
  if (part) own = msg::Parse<T>(std::string_view(*part->msgBytes));
  own.ensure();
  return own;
}

// What does not depend on the machine's types.
class PlainEntryBase : public AbstractSlotEntry {
 public:
  std::string number;  // "10058"

 protected:
  // Its sounds are named after it. These serve the bars.
  std::string Sound(const std::string& name) const { return "th" + number + "_" + name; }
  std::string BaseBgmName() const override { return Sound("basegame"); }
  // What shall be there before the player meets it; the names of templates end with the machine's number.
  virtual std::vector<std::string> Preload() const { return {}; }
  // The server names the lowest bets that reach the machine's jackpots. Those that it doesn't name are always reached.
  virtual void SetUnlockBets(ISlotGameModel& slot, const std::vector<std::int64_t>& levels);
  // For machines whose third level opens a meter, and all others a jackpot each. A shorter list changes nothing.
  static void UnlockWithMeter(ISlotGameModel& slot, std::vector<std::int64_t> levels, std::size_t jackpots);
  // For machines whose jackpots each have a bet, in the server's order. Those that it doesn't name are open.
  static void UnlockInOrder(ISlotGameModel& slot, std::vector<std::int64_t> levels, std::size_t jackpots);
  // For machines whose jackpots are always open, and a meter or a feature from a bet on.
  static void UnlockOnlyMeter(ISlotGameModel& slot, std::int64_t meter, std::size_t jackpots);
  virtual void OpenView() = 0;

  void Begin();
  void NumberWins();  // they sound as "win1" and "win2"
  void OnStart() override;
  void OnListenButton() override;
  void OnDestroy() override;
};

template <class View, class Cfg = PlainCfg, class Game = PlainGame>
class PlainEntry : public PlainEntryBase {
 protected:
  void OnInit() override {
    const std::shared_ptr<Cfg> cfg = AbstractSlotLocalCfg::Make<Cfg>();
    if (const auto game = GetUtility<IJson>()->template Decode<Game>(proCfg)) cfg->Take(*game);
    Begin();
  }
  void OpenView() override { UIKit::OpenPanel<View>(UILevel::Common, {}, {}, "UITheme_" + number); }
};

// The first machines have sounds of other names, and a meter amid four jackpots.
template <class View, class Cfg = PlainCfg, class Game = PlainGame>
class EarlyEntry : public PlainEntry<View, Cfg, Game> {
 protected:
  std::string BaseBgmName() const override { return this->Sound("base_bgm"); }
  void OnInit() override {
    PlainEntry<View, Cfg, Game>::OnInit();
    this->NumberWins();
  }
  void SetUnlockBets(ISlotGameModel& slot, const std::vector<std::int64_t>& levels) override {
    this->UnlockWithMeter(slot, levels, 4);
  }
};

template <class Entry>
void AddPlainMachine(const std::string& number) {
  Scenes::Add("Theme" + number, [number] {
    Node* const root = Node::Create("UIEntry_" + number);
    root->SetActive(false);
    auto* const entry = root->Add<Entry>();
    entry->number = number;
    if (const auto text = Resources::Load<TextAsset>("themes/theme" + number + "/FirstGame"))
      entry->proCfg = text->text;
    root->SetActive(true);
  });
}
