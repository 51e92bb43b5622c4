// A game that all players at the machine play together. They draw cards that improve a wheel, and all are paid what the
// wheel wins.

#include "api/account.h"
#include "api/game_app.h"
#include "engine/input.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "heard.h"
#include "machine_fixture.h"
#include "protocol/Theme1011.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "rules/theme10011/storm_wheel.h"
#include "shown.h"
#include "slot/events/table.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

using namespace StormWheel;

struct Storm_10011 : MachineFixture {
  using Lines = std::vector<std::string>;
  // A message on the wheel's page (`words`), and what else the page showed with it.
  struct Step {
    std::string words, wheel, times, win;
    int lit = 0;  // number of highlighted fields of the wheel
    bool operator==(const Step&) const = default;
    friend void PrintTo(const Step& step, std::ostream* out) {
      *out << step.words << ", " << step.wheel << ", " << step.times << ", " << step.win << ", " << step.lit << "\n";
    }
  };
  std::vector<Step> steps;
  Lines cards;        // each card, and whether a player has drawn it
  std::string again;  // the field on which the small reel stops if the player risks the win
  TextSteps asked;    // successive texts of the dialog that asks whether the player risks the win
  Lines wins;         // the player's own win, and those of all players
  msg::Sub<Slot2::TCbResult> told;
  ExpectSounds sounds;

  Storm_10011() : MachineFixture("1011") {
    GameApp::Interface().RegisterEvent<PlayerPickEvent>(*UIKit::Root().node, [this](const PlayerPickEvent& event) {
      if (event.pickResult && event.pickResult->cbResult) told = event.pickResult->cbResult;
    });
  }
  void Press(const std::string& button) {
    if (game.frames % 40 == 0 && game.Sees(button))
      game.TapAt(Input::WorldToScreen(game.Find(button).WorldRect().Center()));
  }
  static bool HasHead(const Node& card) {
    return Shown::Is(card, "Owner") && card.FindDeep("Owner")->GetBelow<Image>();
  }
  void ReadWheel(const Node& page) {
    const std::string words = Shown::Words(page, "Message");
    if (words.starts_with("DRAW A CARD")) Press("Card6");
    cards.clear();
    for (int i = 0; i < kCards; ++i) {
      const Node& card = *page.FindDeep("Card" + std::to_string(i));
      cards.push_back(Shown::Words(card, "Words") + (HasHead(card) ? " drawn" : ""));
      std::ranges::replace(cards.back(), '\n', ' ');
    }
    if (words.empty()) return;
    if (steps.empty() || steps.back().words != words) steps.push_back({.words = words});
    steps.back() = {.words = words,
                    .wheel = Shown::Picture(page, "Wheel"),
                    .times = Shown::Words(page, "Times"),
                    .win = Shown::Words(page, "SoFar"),
                    .lit = std::max(steps.back().lit, Shown::Is(page, "Lit0") + Shown::Is(page, "Lit1"))};
  }
  void Watch() override {
    for (const char* const button : {"btn_spin", "OkBtn", "UISocialCollect_10011/ButtonCollect"}) Press(button);
    if (game.Sees("UISocialWheel_10011")) ReadWheel(game.Find("UISocialWheel_10011"));
    if (!game.Sees("UISocialPick_10011")) return;
    const Node& page = game.Find("UISocialPick_10011");
    const std::string words = Shown::Words(page, "Message");
    if (words.find(':') == words.npos) Add(asked, words);
    if (words == "YOUR WIN") {
      wins = {Shown::Words(page, "win")};
      for (int i = 0; i < kPlayers; ++i) wins.push_back(Shown::Words(page, "PickWin" + std::to_string(i)));
    }
    if (!Shown::Is(page, "Pointers")) return;
    const float middle = page.FindDeep("Pointers")->Position().y;
    float nearest = 1e9F;
    for (const Text* const text : page.FindDeep("Strip")->GetAllBelow<Text>())
      if (const float way = std::abs(text->node->Position().y - middle); way < nearest)
        nearest = way, again = text->GetText();
  }
};

static std::string WordsOf(int card) {
  const Effect effect = EffectOf(card);
  return effect.kind == Effect::Adds         ? "+" + std::to_string(effect.by)
         : effect.kind == Effect::Multiplies ? "X" + std::to_string(effect.by)
         : effect.kind == Effect::SpinsMore  ? "+1 SPIN"
                                             : "PAYS TWO";
}
static std::string PictureOf(const Wheel& wheel) {
  std::string name = "storm";
  for (int i = 0; i < kFields; ++i)
    name += "_X" + std::to_string(wheel.times[std::size_t(i)]) + (wheel.spinsMore[std::size_t(i)] ? "+" : "");
  return name;
}

TEST_F(Storm_10011, CardsBoostTheWheelAndItsStopsAddUp) {
  Wish("coins 5 5 5");
  game.Tap("ButtonSpin");
  AdvanceUntil([this] { return Watch(), game.Sees("UISocial_FinalRank"); });
  const auto play = msg::Parse<Slot2::TZeusCbPlay>(std::string_view(*told->cbPlays));
  const auto own = std::size_t(
      std::ranges::find(told->users, Model<IAccountModel>()->UserID(), [](const auto& user) { return *user->userID; }) -
      told->users.begin());

  std::vector<Step> expected;
  Wheel wheel;
  std::vector<std::string> kinds(kCards);
  for (std::size_t i = 0; i < told->users.size(); ++i) {
    const int kind = play->userPickList[i];
    wheel.Boost(kind, play->boosterIndexList[i]->index);
    expected.push_back(
        {(i == own ? "YOU" : *told->users[i]->nickName) + ": " + WordsOf(kind), PictureOf(wheel), "X0", "0"});
    kinds[std::size_t(told->pickResult[i]->pick[i]->picks.front())] = WordsOf(kind) + " drawn";
  }
  auto other = play->otherBoosterList.begin();
  for (std::string& kind : kinds)
    if (kind.empty()) kind = WordsOf(*other++);
  EXPECT_EQ(cards, kinds);

  int times = 0, left = kSpins;
  const auto add = [&](const std::string& words, int lit) {
    expected.push_back({words, PictureOf(wheel), "X" + std::to_string(times),
                        times == 0 ? "0" : Coins::TransGoldValue(told->users[own]->credit * times, 11), lit});
  };
  for (const int stop : play->wheelResult) {
    add(left == 1 ? "LAST SPIN" : std::to_string(left) + " SPINS LEFT", 0);
    const int more = wheel.SpinsAt(stop);
    times += wheel.TimesAt(stop);
    left += more - 1;
    add("+" + std::to_string(wheel.TimesAt(stop)) + (more > 0 ? " AND ONE MORE SPIN" : ""), 1 + wheel.paysTwo);
  }
  for (std::size_t i = 0; i < told->users.size(); ++i)
    EXPECT_EQ(std::ranges::count(steps, *told->users[i]->nickName + " DRAWS: 8", &Step::words), i != own);
  std::erase_if(steps, [](const Step& step) { return step.words.find("DRAW") != step.words.npos; });
  EXPECT_EQ(steps, expected);

  const auto tenths = *play->finalWinMultiList[own]->pickID;
  EXPECT_EQ(again, Coins::TransGoldValue(told->users[own]->credit * times * tenths / 10, 3));
  std::vector<std::string> won{CoinsOnScreen(told->users[own]->win)};
  for (const auto& user : told->users) won.push_back(Coins::TransSymbolValue(user->win, 3));
  EXPECT_EQ(wins, won);
  EXPECT_EQ(asked, (TextSteps{"TRY AGAIN!", "YOUR WIN", "BONUS COMPLETED"}));
  sounds.Expect("th10011_",
                {"bonus_transition", "feature_bg",  "Welcomebonus",   "pickthecard",  "bonus_card", "bonus_click",
                 "card_turn",        "light_fly",   "card_hit",       "wheel_hit",    "runwheel",   "wheel_effect",
                 "wheel_run",        "wheel_stop",  "cannotrefus",    "wheel2_start", "NICECHOICE", "wheel2_out",
                 "wheel2_run",       "wheel2_stop", "BONUSCOMPLETED", "bonus_end",    "rank_out"});
  FinishTurn(false);
}
