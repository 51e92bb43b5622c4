// Table-wide games, which all players at a machine play together, such as the fishing contest.

#include "api/account.h"
#include "api/bets.h"
#include "api/constants.h"
#include "api/machine.h"
#include "api/panels/game.h"
#include "api/slot.h"
#include "api/slot_kinds.h"
#include "api/social.h"
#include "engine/ui.h"
#include "machine_fixture.h"
#include "protocol/SocialCommon.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "sdk/net/sockets.h"
#include "slot/board/slot_game.h"
#include "ui/panels/layer_manager.h"

struct TableGameSpins_10007 : MachineFixture {
  TableGameSpins_10007() : MachineFixture("1007") {}
  void Happens(const std::string& event) {
    constexpr double kSoundTime = 3;
    TriggerEvents(event + "\n");
    game.Wait(kSoundTime);
  }
  void SpinFor(const std::string& result) {
    Wish(result);
    game.Tap("ButtonSpin");
  }
  std::int64_t Won() const { return *Model<ISlotGameModel>()->CBGameResult->cbResult->users.front()->win; }
  void Collect(const std::string& dialog) {
    game.Until(dialog, 300);
    game.Wait(2);
    game.Tap(dialog + "/ButtonCollect");
  }
  void ExpectPaid(std::int64_t before) { ExpectPaid(before, Won()); }
  void ExpectPaid(std::int64_t before, std::int64_t won) {
    AdvanceUntil([&] { return !Model<ISlotGameModel>()->WaitingSocial && IsIdle(); });
    game.Wait(1);
    EXPECT_EQ(ServerValue(), before + won);
    game.Expect("GoldValue", CoinsOnScreen(ServerValue()));
    game.Expect("Meter/TableOwn", "0");  // the player's own part of the meter starts again
  }
};

TEST_F(TableGameSpins_10007, AFullMeterStartsTheGameWhichPaysWhatItShows) {
  Happens("table game");
  SpinFor("credits 2");
  game.Until("UISocial_10007", 60);
  const std::int64_t before = ServerValue();
  game.Until("ButtonOk", 400);
  game.Wait(1);
  game.Tap("ButtonOk");
  Collect("theme10007_collect");
  ExpectPaid(before);
  SpinFor("nothing");
  FinishTurn(false);
}

// Whether a win is celebrated depends on the player's credit in this game, not on the bet.
TEST_F(TableGameSpins_10007, AWinOfFewBetsIsCelebrated) {
  // A player's credit grows with what the player has added to the meter before the game. This player has added nothing.
  Happens("table game other");
  game.Until("ButtonOk", 400);
  game.Wait(1);
  game.Tap("ButtonOk");
  ASSERT_LT(Won(), 5 * System<IBetSystem>()->GetCurBet());
  Collect("theme10007_collect");
  game.Until("UIBigWin");
  game.Until([] { return !Model<ISlotGameModel>()->WaitingSocial; }, 60);
}

TEST_F(TableGameSpins_10007, AFaceIsShownAtItsPlayersHead) {
  Happens("table game other");
  game.Until("You0", 60);
  game.Tap("Faces/Face0");
  game.Until("Faces/pbBubble");
  EXPECT_NEAR(game.Find("Faces/pbBubble").Position().x, game.Find("You0").Position().x, 1);
  game.Gone("Faces/pbBubble");
  game.Until("Faces/pbBubble", 10);  // the bubble of another player, who answers
  EXPECT_GT(std::abs(game.Find("Faces/pbBubble").Position().x - game.Find("You0").Position().x), 50);
}

TEST_F(TableGameSpins_10007, ReentryPaysAGameThatWasLeft) {
  Happens("table game other");
  game.Until("UISocial_10007", 60);
  const std::int64_t before = ServerValue(), won = Won();
  game.Wait(20);
  Leave();
  GoIn();
  Collect("theme10007_collect");
  ExpectPaid(before, won);
}

TEST_F(TableGameSpins_10007, ALostConnectionLosesNothing) {
  Happens("table game other");
  game.Until("UISocial_10007", 60);
  const std::int64_t before = ServerValue();
  link->Close();
  game.Until("ButtonOk", 400);
  game.Wait(1);
  game.Tap("ButtonOk");
  game.Until("theme10007_collect");
  game.Wait(2);
  link->Close();
  game.Tap("theme10007_collect/ButtonCollect");
  ExpectPaid(before);
}

// The purse beside the reels can be collected once, at any time between turns.
TEST_F(TableGameSpins_10007, ThePurseBesideTheReelsIsPaidOnce) {
  const std::int64_t before = ServerValue();
  game.Tap("Purse");
  Collect("theme10007_fgDialog");
  game.Wait(2);
  EXPECT_EQ(ServerValue(), before + 150'000);
  SpinFor("nothing");
  FinishTurn(false);
  game.Expect("GoldValue", CoinsOnScreen(ServerValue()));
  Leave();
  GoIn();
  game.Wait(2);
  EXPECT_FALSE(game.Sees("Purse"));
}

TEST_F(TableGameSpins_10007, ALargeWinGrowsFromSizeToSize) {
  constexpr double kFirstSize = 3.7;
  SpinFor("win 12");
  game.Until("theme10007_bigwin/TextTotalWin", 60);
  game.Wait(kFirstSize);
  const auto shown = [&] {
    std::string digits = game.Find("theme10007_bigwin/TextTotalWin").Get<Text>()->GetText();
    std::erase(digits, ',');
    return std::stod(digits);
  };
  // the screen shows 1000 coins for each coin of the server
  const double bet = double(System<IBetSystem>()->GetCurBet()) * 1000;
  EXPECT_NEAR(shown() / bet, 9, 0.3);
  game.Wait(3.1);
  EXPECT_GE(shown() / bet, 12);
}

// In machine 1024, each cell is a reel of its own. Tickets on the reels must move to a layer in front of all reels.
struct SalonSpins_10024 : MachineFixture {
  SalonSpins_10024() : MachineFixture("1024") {}
  static std::size_t BroughtForward() {
    UILineAnim& moving = *SlotGame::instance->LineAnim();
    return moving.Layer(UILineAnimType::SymbolAfter1).allSymbol.size() +
           moving.Layer(UILineAnimType::SymbolAfter2).allSymbol.size();
  }
};

TEST_F(SalonSpins_10024, TicketsThatTookASeatLeaveWithTheNextSpin) {
  PlayTurn("tickets 3\nnothing\n");
  EXPECT_EQ(BroughtForward(), 3U);
  game.Tap("ButtonSpin");
  FinishTurn(false);
  EXPECT_EQ(BroughtForward(), 0U);
}

struct SeatBoardSpins_10019 : MachineFixture {
  SeatBoardSpins_10019() : MachineFixture("1019") {}
};

TEST_F(SeatBoardSpins_10019, ANeighboursGameWaitsForTheEndOfTheTurn) {
  Wish("tickets 3");  // three tickets on the reels take a seat in the table-wide game for the player
  game.Tap("ButtonSpin");
  FinishTurn(false);
  Wish("free game");
  game.Tap("ButtonSpin");
  game.Wait(1);
  TriggerEvents("table game other\n");
  AdvanceUntil([] {
    EXPECT_FALSE(Define::C_Common::IsEnterSocial && Model<ISlotGameModel>()->SpinResult);
    return Define::C_Common::IsEnterSocial;
  });
}

// The player leaves before the first free game, and misses the table's game. On return, the free games begin behind the
// dialog that shows its win.
TEST_F(SeatBoardSpins_10019, FreeGamesGoOnAfterTheWinOfAMissedGame) {
  constexpr double kGameTime = 700;
  PlayTurn("tickets 3");
  Wish("free game 2");
  game.Tap("ButtonSpin");
  game.Wait(1);
  TriggerEvents("table game other\n");
  AdvanceUntil([] { return System<IMachineSystem>()->LocalCurStatus() == E_FEATURE_GAME::FeatureFreeGame; });
  LogOut();
  game.Wait(kGameTime);
  game.Tap("BtnLater");
  game.Until("GameEntry_1019");
  game.Wait(5);
  GoIn();
  game.Tap("UISocialReplay_10019/ButtonCollect");
  FinishTurn();
}

TEST_F(SeatBoardSpins_10019, AGameOfOtherPlayersLeavesTheSeatsOpen) {
  TriggerEvents("table game other\n");
  game.Wait(3);
  PlayTurn("tickets 3");
  const auto isPlayer = [](const auto& user) { return user->userID == Model<IAccountModel>()->UserID(); };
  EXPECT_TRUE(std::ranges::any_of(Model<ISocialModel>()->SocialGameType1->socialUsers, isPlayer));
}

struct PartySpins_10017 : MachineFixture {
  PartySpins_10017() : MachineFixture("1017") {}
};

// This table-wide game covers the screen. A panel may open behind the game's page, and the reels must still turn.
TEST_F(PartySpins_10017, ItsReelsTurnEvenIfAPanelOpensBelowThem) {
  Wish("table game");
  game.Tap("ButtonSpin");
  game.Until("UISocialWheel_10017/PartyReels", 100);
  ASSERT_TRUE(LayerManager::OpenPanel(Define::C_Layer::LayerID::UISet));
  game.Until("UISocial_FinalRank_10017", 600);
}
