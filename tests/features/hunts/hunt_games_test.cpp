// Free games of the world hunt, an event in which players collect cards. Unplayed free games begin after the next
// login.

#include "api/game_app.h"
#include "api/hunts.h"
#include "api/slot.h"
#include "engine/folders.h"
#include "engine/input.h"
#include "engine/random.h"
#include "engine/time.h"
#include "game/screen_checks.h"
#include "game/sum_checks.h"
#include "game_fixture.h"
#include "gateway/database.h"
#include "gateway/player.h"
#include "screen_log.h"
#include "sdk/net/link_host.h"
#include "sdk/net/sockets.h"
#include "slot/board/slot_game.h"

namespace {

// Presses at the button's position, because a disconnect may remove the button at any time.
void PressCollect(auto& game) {
  if (game.frames % 30 == 0 && game.Sees("ButtonCollect"))
    game.TapAt(Input::WorldToScreen(game.Find("ButtonCollect").WorldRect().Center()));
}

struct HuntGames : GameFixture, testing::WithParamInterface<int> {
  const std::string folder = Folders::Persistent();
  std::shared_ptr<BaseUDSocket> link;  // the connection to the gateway, which the test can cut
  std::int64_t shown = 0;              // the highest total win on screen

  HuntGames() {
    linkHost.makeSocket = [this, make = linkHost.makeSocket] { return link = make(); };
    Player::newcomer.level = 10;
    TriggerEvents("signed 2 1 0\nhunt games " + std::to_string(GetParam()) + " 5\n");
    ReplaceFile(folder + "/next_spins.txt",
                GetParam() == 0 ? "wilds 6\nwin 10\n" : "wilds 6\ncoins 2\nfree game\nwin 20\n");
    game.Until("BtnLogin");
    game.Tap("BtnLogin");
    game.Until("UIFreeStartPop_10070", 60);
  }
  // Plays until the game has returned to the lobby. Calls `each` in every frame.
  template <class Each>
  void PlayToTheEnd(Each each) {
    const std::int64_t before = ServerValue();
    game.Until(
        [&] {
          each();
          shown = std::max(shown, GameApp::Interface().GetModel<ISlotGameModel>()->GetTotalWin());
          PressCollect(game);
          return game.Sees("GameEntry_1000") && !game.Sees("UILoadingTable");
        },
        900);
    game.Wait(2);
    EXPECT_EQ(Coins(), ServerValue());
    EXPECT_EQ(ServerValue() - before, shown);
    EXPECT_GT(shown, 0);
    EXPECT_FALSE(GameApp::Interface().GetModel<IWorldHuntModel>()->HasAward());
  }
};
INSTANTIATE_TEST_SUITE_P(, HuntGames, testing::Range(0, 4));

TEST_P(HuntGames, PayWhatTheyShow) {
  SumChecks sums("_10070");
  ScreenChecks sight("_10070");
  float tallest = 0;  // greatest height of the figure in front of the reels
  PlayToTheEnd([&] {
    if (game.Sees("InfoTotalWin")) sums.Look(), sight.Look();
    if (game.Sees("UITheme_10070/Actor"))
      tallest = std::max(tallest, game.Find("UITheme_10070/Actor").WorldRect().height);
  });
  EXPECT_GT(tallest, 200);
  EXPECT_LT(tallest, 360);
}

// The free games have a row of figures, which help the player in turn. A figure leaves the row while it acts.
TEST_P(HuntGames, EachFigureActsInTurn) {
  const int book = GetParam();
  ReplaceFile(folder + "/next_spins.txt", "wilds 6\ncoins 2\nnothing\nnothing\nwin 10\n");
  game.Wait(1);
  const float middle = game.Find("UIFreeStartPop_10070").WorldRect().Center().x;
  // for each row of figures in the dialog, by its y position: the figures' x positions
  std::map<long, std::vector<float>> rows;
  for (int role = 0; role < 4; ++role) {
    const std::string name = "UIFreeStartPop_10070/Role" + std::to_string(role);
    EXPECT_EQ(game.Sees(name), role <= book) << role;
    if (role > book) continue;
    const Vec2 at = game.Find(name).WorldRect().Center();
    rows[std::lround(at.y)].push_back(at.x);
  }
  EXPECT_EQ(rows.size(), book < 2 ? 1U : 2U);
  for (const auto& [y, places] : rows) EXPECT_NEAR(places.front() + places.back(), 2 * middle, 1) << y;

  enum { Dragon, Camel, Bull, Jaguar };
  constexpr const char* kFigures[] = {"🐉", "🐪", "🐂", "🐆"};
  std::string told, lid = "-", cards = "-", marks = "-";
  int spin = 1;
  const auto tell = [&](int figure = -1) {
    std::string places(std::size_t(book + 1), 'x');
    if (figure >= 0) places[std::size_t(figure)] = '.';
    told += "SPIN " + std::to_string(spin) + " OF 5 | " + (figure < 0 ? "-" : kFigures[figure]) + " | " + places +
            " | " + lid + " | " + cards + " | " + marks + "\n";
  };
  if (book >= Bull) lid = "THE WALL", tell(Bull), lid = "-", tell(Bull);
  tell();
  if (book >= Jaguar) tell(Jaguar), cards = "symbol_7", tell(Jaguar), std::swap(cards, marks), tell();
  tell(Dragon), tell();
  ++spin, tell();
  if (book >= Camel) tell(Camel), tell();
  while (spin < 5) ++spin, tell();

  ScreenLog story{"TextSpin", "Actor", "Crew" + std::to_string(book) + "/Role{}", "Lid", "LowCards", "LowMarks"};
  story.ReadNew();
  std::string games;
  PlayToTheEnd([&] {
    if (game.Sees("UIFreeDialog_10070/Caption")) games = game.Text("UIFreeDialog_10070/Caption");
  });
  EXPECT_THAT(story.ReadNew(), testing::StartsWith(told));
  EXPECT_EQ(games, "WON IN 5 GAMES");
}

// The reels before the first spin must be mixed: at most two reels may have many copies of the same symbol.
TEST_P(HuntGames, BeginWithMixedReels) {
  constexpr int kJaguar = 3, kLowCard = 7, kMaxPerReel = 3;
  std::map<int, int> reels;  // for each symbol, the number of reels that have it more than `kMaxPerReel` times
  bool hasLowCard = false;
  const auto spins = [&] {
    PressCollect(game);
    if (!game.Sees("SpinCount")) return false;
    if (SlotGame::instance->InSpin) return true;
    reels.clear();
    hasLowCard = false;
    for (const Ref<UISGReel>& reel : SlotGame::instance->Reels) {
      std::map<int, int> cells;
      for (int cell = 0; cell < reel->CellCount(); ++cell) ++cells[reel->ValueAt(cell)];
      for (const auto& [symbol, count] : cells) reels[symbol] += count > kMaxPerReel;
      hasLowCard |= cells.contains(kLowCard);
    }
    return false;
  };
  game.Until(spins, 60);
  for (const auto& [symbol, count] : reels) EXPECT_LT(count, 3) << symbol;
  if (GetParam() == kJaguar) EXPECT_FALSE(hasLowCard);
}

TEST_P(HuntGames, TheNextMachineSpinsAtOnce) {
  PlayToTheEnd([] {});
  const auto spins = [this] {
    Database base(folder + "/players.db");
    return std::get<std::int64_t>(base.Run("SELECT totalSpin FROM players").front().front());
  };
  game.Tap("GameEntry_1038/BtnEntry");
  game.Until("ButtonSpin", 60);
  game.Gone("UILoadingTable");
  game.Wait(1);
  const std::int64_t before = spins();
  game.Tap("ButtonSpin");
  game.Wait(1);
  EXPECT_EQ(spins(), before + 1);
}

struct FullBook : GameFixture {};

TEST_F(FullBook, LeadsToTheDaysRewardAfterItsGames) {
  game.balance.isExact = true;
  Player::newcomer.level = 10;
  ReplaceFile(Folders::Persistent() + "/next_spins.txt", "win 10\n");
  TriggerEvents("signed 2 1\nhunt games 0 1\n");
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  const auto isTold = [this] {
    PressCollect(game);
    return game.Sees("UISigned_New");
  };
  game.Until(isTold, 300);
}

TEST_P(HuntGames, ALostConnectionLosesNothing) {
  double next = Time::Now() + 2;
  PlayToTheEnd([&] {
    if (Time::Now() < next) return;
    next = Time::Now() + 5 + Random::Int(0, 100) / 10.0;
    link->Close();
  });
}

}  // namespace
