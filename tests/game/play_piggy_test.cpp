// The piggy machine's features, one after the other, as a player sees them. ALL=1 plays on each of its boards.

#include <filesystem>

#include "protocol/ThemeCommon.msg.h"
#include "spins_fixture.h"
#include "troubled_link.h"

struct Piggy : Spins {
  struct Turn {
    const char* wishes;
    int rows = 0;  // of its free games' board
  };
  const bool isTalkative = Wanted("TALK", 0) != 0;
  std::int64_t seenAt = 0;                   // the last answer
  std::map<std::string, std::string> shown;  // the last totals of the dialogs

  Piggy() : Spins("1001") {}

  static std::vector<Turn> Turns() {
    std::vector<Turn> turns = {{"coins 3"},      {"wheel 1"},      {"jackpot 0"}, {"free game\nfree game", 3},
                               {"stage 7 4", 4}, {"stage 18 6", 6}};
    if (Wanted("ALL", 0) != 0)
      turns.insert(turns.end(), {{"wheel 8"},
                                 {"jackpot 1"},
                                 {"jackpot 2"},
                                 {"jackpot 3"},
                                 {"free game\njackpot 0", 3},
                                 {"stage 3", 3},
                                 {"stage 7 3", 4},
                                 {"stage 12 3", 6},
                                 {"stage 12 4", 6},
                                 {"stage 12 5", 6},
                                 {"stage 12 6", 6},
                                 {"map"}});
    return turns;
  }

  void Watch() override {
    for (const char* const dialog : {"UIFreeDialog_10001", "UISuperFreeDialog_10001", "UIJPDialog_10001"})
      if (const std::string total = std::string(dialog) + "/TextTotalWin"; game.Sees(total))
        shown[dialog] = game.Text(total);
    const auto slot = Model<ISlotGameModel>();
    const auto& spin = slot->SpinResult;
    if (!spin || std::exchange(seenAt, *spin->curMill) == *spin->curMill || spin->curFeature != 2) return;
    std::int64_t won = slot->FreeGame->baseWin;
    for (const auto& jackpot : slot->FreeGame->jpWin) won += jackpot->jpWin;
    EXPECT_EQ(slot->GetTotalWin(), slot->MainGame->ngWin + slot->FreeGame->fgWin - won) << "before a free spin";
  }

  // Whoever comes back to a finished turn sees no win any more.
  void ExpectTotals(bool mayBeForgotten = false) {
    const auto slot = Model<ISlotGameModel>();
    const std::int64_t total = slot->MainGame->ngWin + slot->FreeGame->fgWin + slot->BonusGame->bonusWin;
    EXPECT_EQ(Model<IUserModel>()->Gold(), AtGateway());
    game.Expect("GoldValue", Written(AtGateway()));
    if (mayBeForgotten && slot->GetTotalWin() == 0) return;
    EXPECT_EQ(slot->GetTotalWin(), total);
    if (total > 0) game.Expect("TextTotalWin", Written(total));
  }

  void Play(const Turn& turn, bool isRestless) {
    SCOPED_TRACE(turn.wishes);
    Wish(std::string(turn.wishes) + "\n");
    const double began = Time::Now();
    shown.clear();
    game.Tap("ButtonSpin");
    ASSERT_NO_FATAL_FAILURE(FinishTurn(isRestless));
    ExpectTotals();
    if (isTalkative) std::fprintf(stderr, "%5.1f s: %s\n", Time::Now() - began, turn.wishes);
    if (isRestless) return;  // he may have begun another one
    const auto slot = Model<ISlotGameModel>();
    const std::int64_t free = slot->MainGame->ngWin + slot->FreeGame->fgWin;
    for (const auto& [dialog, total] : shown)
      if (dialog != "UIJPDialog_10001") EXPECT_EQ(total, Written(free)) << dialog;
    if (turn.rows > 0) EXPECT_EQ(int(slot->FreeGame->wheel->reels[0]->symbols.size()), turn.rows);
  }
};

TEST_F(Piggy, EachFeaturePaysWhatItShows) {
  for (const Turn& turn : Turns()) ASSERT_NO_FATAL_FAILURE(Play(turn, false));
  EXPECT_EQ(failures, std::vector<std::string>{});
}

struct PiggyAtPace : Piggy, testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(, PiggyAtPace, testing::Values(30, 144));

TEST_P(PiggyAtPace, ARestlessPlayerGetsTheSame) {
  game.pace = GetParam();
  for (const Turn& turn : Turns()) ASSERT_NO_FATAL_FAILURE(Play(turn, true));
  EXPECT_EQ(failures, std::vector<std::string>{});
}

// Each visit lasts a little longer.
TEST_F(Piggy, WhatIsLeftGoesOnWhereItWas) {
  for (const Turn& turn : Turns()) {
    SCOPED_TRACE(turn.wishes);
    Wish(std::string(turn.wishes) + "\n");
    game.Tap("ButtonSpin");
    int visits = 0;
    for (double stays = 1; stays < 60; stays += 1.5, ++visits) {
      const double end = Time::Now() + stays;
      game.Until([&] { return PressOn(), Time::Now() >= end || IsIdle(); }, 100);
      if (IsIdle()) break;
      Leave();
      GoIn();
    }
    ASSERT_NO_FATAL_FAILURE(FinishTurn(false));
    ExpectTotals(true);
    if (isTalkative) std::fprintf(stderr, "%d visits: %s\n", visits, turn.wishes);
  }
  EXPECT_EQ(failures, std::vector<std::string>{});
}

// It ends at any moment, and with any word of the gateway.
TEST_F(Piggy, ALostConnectionLosesNothing) {
  TroubleTheLink();
  for (const Turn& turn : Turns()) {
    SCOPED_TRACE(turn.wishes);
    Wish(std::string(turn.wishes) + "\n");
    int cuts = 0;
    while (std::filesystem::exists(folder + "/next_spins.txt")) {  // the gateway has not heard him
      game.Tap("ButtonSpin");
      for (double next = Time::Now(); !IsIdle(); PressOn(), game.Wait(0.1)) {
        if (Time::Now() < next && (!plan || plan->heard < plan->frame)) continue;
        ASSERT_LT(++cuts, 200) << game.Tree("PopUI");
        if (Time::Now() >= next) link->Close();
        next = Time::Now() + 3 + Any(200) / 10.0;
        plan = Plan{Trouble::Cut, 1 + Any(30)};
      }
      plan.reset();
      game.Wait(5);
      ASSERT_NO_FATAL_FAILURE(FinishTurn(false));
    }
    ExpectTotals(true);
    if (isTalkative) std::fprintf(stderr, "%d cuts: %s\n", cuts, turn.wishes);
  }
}
