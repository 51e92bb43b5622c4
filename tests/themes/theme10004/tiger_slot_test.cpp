// The bonus games of the tiger machine: a small slot machine, and a wheel.

#include "api/bets.h"
#include "api/slot.h"
#include "engine/input.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "machine_fixture.h"
#include "protocol/Theme1004.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "shown.h"
#include "slot/board/slot_game.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

struct TigerSlot_10004 : MachineFixture {
  std::vector<std::string> marked;  // highlighted prizes of the pay table

  TigerSlot_10004() : MachineFixture("1004") {}
  void Watch() override {
    constexpr float kTolerance = 0.01F;
    if (!game.Sees("UITigerTheme_10004/nWinLine") || !game.Sees("UITigerTheme_10004/winRow")) return;
    const Node& page = game.Find("UITigerTheme_10004");
    marked.clear();
    for (int i = 0; const Node* const row = page.FindDeep("row" + std::to_string(i)); ++i)
      if (std::abs(row->Position().y - page.FindDeep("nWinLine")->Position().y) < kTolerance)
        marked.push_back(page.FindDeep("prize" + std::to_string(i))->Get<Text>()->GetText());
  }
};

TEST_F(TigerSlot_10004, PaysTheRowThatIsMarked) {
  for (const char* const wish : {"slot 22", "slot 24", "slot 26"}) {
    SCOPED_TRACE(wish);
    marked.clear();
    PlayTurn(wish);
    game.Wait(3);
    EXPECT_EQ(marked, std::vector{Coins::TransGoldValue(Model<ISlotGameModel>()->BonusGame->bonusWin, 3)});
  }
}

struct TiaraWheel_10004 : MachineFixture {
  std::string stops;  // the sector on which the wheel has stopped
  std::string worth;  // the amount on the sector, if the sector is a jackpot
  TextSteps follows;  // the dialogs that open after the wheel, one after the other

  TiaraWheel_10004() : MachineFixture("1004") {}
  void Watch() override {
    if (const char* const spin = "UIWheel_10004/ButtonSpin"; game.frames % 40 == 0 && game.Sees(spin))
      game.TapAt(Input::WorldToScreen(game.Find(spin).WorldRect().Center()));
    EXPECT_FALSE(game.Sees("UIBagDialog_10004/ButtonCollect")) << "it goes by itself";
    for (const char* const title :
         {"UIJPDialog_10004/Title", "UIBagDialog_10004/CollectTitle", "UIFreeDialog_10004/FreeGames"})
      if (game.Sees(title)) Add(follows, std::string(title).substr(0, 8) + " " + game.Text(title));
    if (!game.Sees("UIWheel_10004/nodeAward")) return;
    const Node& page = game.Find("UIWheel_10004");
    float nearest = 1e9F;
    for (const Node* const field : page.FindDeep("strip")->Children())
      if (const float way = std::abs(field->Position().y - page.FindDeep("nodeAward")->Position().y);
          field->Active() && way < nearest)
        nearest = way, stops = Shown::Words(*field, "Word"), worth = Shown::Words(*field, "worth0");
  }
  static int Lamps() {
    int lit = 0;
    for (const char* const lamp : {"Lamp0", "Lamp1", "Lamp2", "Lamp3"})
      lit += Shown::Is(*UIKit::Root().node->FindDeep("Purse"), lamp);
    return lit;
  }
};

TEST_F(TiaraWheel_10004, BringsWhatItStopsAt) {
  const struct {
    const char *wish, *stops, *first;
  } kCases[] = {{"wheel 0", "MINOR", "UIJPDial MINOR JACKPOT"},
                {"wheel 3", "PURSE", "UIBagDia YOUR PURSE BURSTS!"},
                {"wheel 4\nnothing", "PRINCESS\nGAMES", "UIFreeDi PRINCESS GAMES"},
                {"wheel 5\nnothing", "FREE\nGAMES", "UIFreeDi FREE GAMES"}};
  for (const auto& c : kCases) {
    SCOPED_TRACE(c.wish);
    stops.clear(), follows.clear();
    PlayTurn(c.wish);
    EXPECT_EQ(stops, c.stops);
    if (const auto& won = Model<ISlotGameModel>()->BonusGame->jpWin; !won.empty())
      EXPECT_EQ(worth, Coins::TransSymbolValue(won.front()->jpWin, 3));
    ASSERT_FALSE(follows.empty());
    EXPECT_TRUE(follows.front().starts_with(c.first)) << follows.front();
  }
}

// Four lamps show how many coins the player has collected at this bet. All are lit from six coins on.
TEST_F(TiaraWheel_10004, ThePurseShowsItsCoinsAtThisBet) {
  constexpr int kLit[] = {0, 1, 2, 2, 3, 3, 4, 4};
  const auto expectLamps = [&] {
    const auto told = OwnMessage<Slot2::TRirezidoThemeInfo>(Model<ISlotGameModel>()->MainGame)->purseStatus;
    const auto purse = std::ranges::find(told, System<IBetSystem>()->GetCurBet(),
                                         [](const auto& row) { return std::int64_t(row->bet); });
    ASSERT_NE(purse, told.end());
    EXPECT_EQ(Lamps(), kLit[*(*purse)->purseStatus]) << *(*purse)->purseStatus;
  };
  for (const char* const wish : {"nothing", "purse", "win 3"}) {
    SCOPED_TRACE(wish);
    PlayTurn(wish);
    game.Wait(3);
    expectLamps();
  }
  for (const char* const button : {"ButtonAddBet", "ButtonAddBet", "ButtonReduceBet"}) {
    game.Tap(button);
    game.Wait(1);
    expectLamps();
  }
}

// In these free games, the symbols are dark while wilds fly to the boards. Between two spins, they must be bright.
struct TigerCastles_10004 : MachineFixture {
  // How bright the darkest symbol became between two spins. The key is the number of spins left.
  std::map<int, float> brightest;

  TigerCastles_10004() : MachineFixture("1004") {}
  void Watch() override {
    const auto slot = Model<ISlotGameModel>();
    if (!game.Sees("Board3") || !slot->HasFreeGame || SlotGame::instance->InSpin) return;
    float darkest = 1;
    for (const char* const board : {"Board3", "Board4", "Board5"})
      for (const Ref<UISGReel>& reel : game.Find(board).GetBelow<SlotGame>()->Reels)
        for (const Image* const symbol : reel->node->GetAllBelow<Image>()) darkest = std::min(darkest, symbol->color.r);
    float& now = brightest[*slot->FreeGame->freeSpins];
    now = std::max(now, darkest);
  }
};

TEST_F(TigerCastles_10004, AreBrightOnceTheReelsStand) {
  for (const char* const wish : {"stage 3", "stage 7"}) {
    SCOPED_TRACE(wish);
    brightest.clear();
    PlayTurn(wish);
    EXPECT_GT(brightest.size(), 3U);
    for (const auto& [left, light] : brightest) EXPECT_GT(light, 0.9F) << left;
  }
}
