// A map with pies, which contain coins or skills, and houses, which have free games. Skills improve the free games.

#include "rules/theme10002/redcap.h"
#include "api/slot.h"
#include "engine/audio.h"
#include "engine/input.h"
#include "engine/ui.h"
#include "framework/audio_kit.h"
#include "framework/ui_kit.h"
#include "machine_fixture.h"
#include "protocol/Theme1002.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "shown.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

struct Woods_10002 : MachineFixture {
  // `taken`: text on the pie that the player has picked. `paid`: text of the dialog that follows.
  std::string taken, paid;
  std::set<std::string> pies;     // texts on all five pies
  TextSteps respins;              // successive texts such as "RESPIN 2 / 5"
  std::string strip, stripWorth;  // the jackpot at which a turning strip stops, and its amount
  std::string jackpot;
  std::set<std::string> helps;    // prizes on the map that improve later free games
  std::set<std::string> inHouse;  // the same prizes, as the dialog before the free games lists them
  TextSteps ribbons;              // successive texts such as "+2 FREE GAMES"

  Woods_10002() : MachineFixture("1002") {}
  void Spin(const std::string& wish) {
    taken.clear(), paid.clear(), pies.clear(), respins.clear(), strip.clear(), jackpot.clear(), ribbons.clear();
    PlayTurn(wish);
    game.Wait(3);
  }

 private:
  void Watch() override {
    if (game.Sees("UIBonusPick_10002")) ReadPies(game.Find("UIBonusPick_10002"));
    for (const char* const dialog : {"UIFreeDialog_10002/TextTotalWin", "UISuperFreeDialog_10002/TextTotalWin"})
      if (game.Sees(dialog)) paid = game.Text(dialog);
    if (game.Sees("UIWheel_10002/wheel_node")) ReadStrip(game.Find("UIWheel_10002"));
    if (game.Sees("UIJPDialog_10002/Title")) jackpot = game.Text("UIJPDialog_10002/Title");
    if (game.Sees("UISuperFreeDialog_10002/Awarded")) {
      inHouse.clear();
      for (const Node* const right : Named(game.Find("UISuperFreeDialog_10002"), "Right"))
        inHouse.insert(Shown::Words(*right->Parent(), "Name"));
    }
    const Node& screen = *UIKit::Root().node->FindDeep("UITheme_10002");
    Add(ribbons, Shown::Words(screen, "TextFreeMore"));
    if (const std::string now = Shown::Words(screen, "Respin"); !now.empty())
      Add(respins, now + (Shown::Is(screen, "FirstReelRests") ? ", rests" : ""));
    if (!game.Sees("UIMap_10002")) return;
    helps.clear();
    for (const Node* const right : Named(game.Find("UIMap_10002"), "Right"))
      helps.insert(Shown::Words(*right->Parent(), "Name"));
  }
  static std::vector<const Node*> Named(const Node& below, const std::string& name) {
    std::vector<const Node*> all;
    for (const Image* const image : below.GetAllBelow<Image>())
      if (image->node->name == name) all.push_back(image->node);
    return all;
  }
  void ReadPies(const Node& page) {
    for (int i = 0; i < Redcap::kPies; ++i) {
      const Node& tile = *page.FindDeep("Tile" + std::to_string(i));
      const std::string now = Shown::Words(tile, "Amount") + Shown::Words(tile, "SkillName");
      if (now.empty()) continue;
      pies.insert(now);
      if (Shown::Is(tile, "Glow")) taken = now;
    }
    if (pies.empty() && Any(20) == 0) game.TapAt(Input::WorldToScreen(page.FindDeep("Tile3")->WorldRect().Center()));
  }
  void ReadStrip(const Node& page) {
    const float middle = page.FindDeep("wheel_node")->Position().y;
    float nearest = 1e9F;
    for (const Node* const field : page.FindDeep("strip")->Children())
      if (const float way = std::abs(field->Position().y - middle); field->Active() && way < nearest)
        nearest = way, strip = Shown::Picture(*field, "Picture"), stripWorth = Shown::Words(*field, "Worth");
  }
};

TEST_F(Woods_10002, APieShowsItsPaymentOrHelpForTheNextHouse) {
  for (const int bets : {4, 8}) {
    Spin("pick " + std::to_string(bets));
    const std::int64_t bet = Model<ISlotGameModel>()->BonusGame->bet;
    EXPECT_EQ(taken, Coins::TransGoldValue(bet * bets, 3));
    EXPECT_EQ(paid, CoinsOnScreen(bet * bets));
    EXPECT_EQ(pies.size(), std::size_t(Redcap::kPies));
    for (const int other : Redcap::kBets) EXPECT_TRUE(pies.contains(Coins::TransGoldValue(bet * other, 3))) << other;
  }
  Spin("pick 1");
  EXPECT_NE(taken, "");
  EXPECT_EQ(paid, taken);
  EXPECT_TRUE(helps.contains(taken)) << testing::PrintToString(helps);
}

TEST_F(Woods_10002, RespinsAreCountedAndTheFirstReelRestsDuringThem) {
  Spin("respin 5 1");
  const auto bonus = Model<ISlotGameModel>()->BonusGame;
  EXPECT_EQ(respins, (TextSteps{"RESPIN 1 / 5", "RESPIN 2 / 5, rests", "RESPIN 3 / 5, rests", "RESPIN 4 / 5, rests",
                                "RESPIN 5 / 5"}));
  EXPECT_EQ(strip, "coin_MINOR");
  EXPECT_EQ(jackpot, "MINOR JACKPOT");
  EXPECT_EQ(*bonus->jpWin.front()->jpId, 1);
  EXPECT_EQ(stripWorth, Coins::TransSymbolValue(bonus->jpWin.front()->jpWin, 3));
}

TEST_F(Woods_10002, TheSpinAfterRespinsHasMusicAgain) {
  Spin("nothing");
  const float usual = AudioKit::MusicPlayer()->volume;
  Spin("respin 9");
  Spin("nothing");
  EXPECT_NE(AudioKit::MusicName(), "");
  EXPECT_FLOAT_EQ(AudioKit::MusicPlayer()->volume, usual);
}

// Skills won at the first two steps of the map must improve the free games at the third.
TEST_F(Woods_10002, HelpThatWasWonOnTheWayCountsInTheHouse) {
  std::set<std::string> won;
  for (int step = 0; step < 2; ++step) {
    Spin("pick 1");
    won.insert(taken);
  }
  EXPECT_EQ(helps, won);
  Spin("stage 3\nnothing");
  EXPECT_EQ(inHouse, won);
  std::vector<std::string> more;
  for (const std::string& help : won)
    if (const auto games = help.find(" MORE GAME"); games != help.npos)
      more.push_back("+" + help.substr(0, games) + " FREE GAME" + (help.ends_with('S') ? "S" : ""));
  // `ribbons` may also have other texts, because scatters add free games, too.
  EXPECT_THAT(ribbons, testing::IsSupersetOf(more));
}
