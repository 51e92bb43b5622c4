// Respins on a board with locked rows. Each row opens after a certain number of coins.

#include "api/slot.h"
#include "engine/ui.h"
#include "machine_fixture.h"
#include "protocol/Theme1032.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "screen_log.h"
#include "shown.h"
#include "slot/machine/boards.h"
#include "slot/machine/machine_view.h"
#include "themes/theme10032/held_columns.h"
#include "themes/theme10032/ui_theme.h"
#include "ui/coins/coins.h"

struct LinkRows_10032 : MachineFixture {
  LinkRows_10032() : MachineFixture("1032") {}
  std::vector<std::string> locks;        // last text on each lock: "open", or the number of missing coins
  std::set<std::pair<long, long>> paid;  // places of the coins that were paid
  std::map<Cell, std::string> coins;     // texts of the coins in free games
  std::string onWheel;

  // Empties column 0, which may already have coins: a full column starts a bonus, and is empty afterwards.
  void BurnColumn0() { PlayTurn("fire 0 7"); }
  void Watch() override {
    PressThere("ButtonStartLink");
    if (game.Sees("SideWheel/Light")) onWheel = game.Text("SideWheel/Window");
    if (game.Sees("Board1")) {
      const auto* const columns = game.Find("Board1").GetBelow<HeldColumns>();
      for (int x = 0; x < LockLink::kColumns; ++x)
        for (int y = 0; y < LockLink::kRows; ++y)
          if (const Node* const coin = columns->At({x, y})) coins[{x, y}] = Shown::Words(*coin, "Amount");
    }
    if (game.Sees("LinkGame"))
      for (const Node* const mark : game.Find("LinkGame").Children())
        if (mark->name == "Paid") paid.insert({std::lround(mark->Position().x), std::lround(mark->Position().y)});
    if (!game.Sees("LinkGame") || !game.Sees("TextCounter")) return;
    locks.clear();
    for (int i = 0; i < 4; ++i) {
      const Node& lock = *game.Find("LinkGame").FindDeep("Lock" + std::to_string(i));
      locks.push_back(lock.Get<CanvasGroup>()->alpha < 0.5F
                          ? "open"
                          : lock.FindDeep("TextLock" + std::to_string(i))->Get<Text>()->GetText());
    }
  }
};

TEST_F(LinkRows_10032, OpenWithEightTwelveSixteenAndTwentyCoins) {
  constexpr int kRows = 8, kFirstOpen = 4;
  for (const char* const wish : {"fire 0 7", "fire 0 14", "fire 2 21"}) {
    SCOPED_TRACE(wish);
    locks.clear();
    PlayTurn(wish);
    const Grid last =
        GridsOf(OwnMessage<Slot2::RevavoReveBonusGame>(Model<ISlotGameModel>()->BonusGame)->themeReSpin).back();
    int open = kFirstOpen;
    const auto coins = [&] {
      std::ptrdiff_t count = 0;
      for (const std::vector<int>& column : last)
        count += kRows - open - std::count(column.begin() + open, column.end(), 0);
      return int(count);
    };
    std::vector<std::string> expected;
    for (const int needed : {8, 12, 16, 20}) {
      const bool opens = coins() >= needed;
      open -= opens;
      expected.push_back(opens ? "open" : std::to_string(needed - coins()) + " MORE");
    }
    EXPECT_EQ(locks, expected);
  }
}

TEST_F(LinkRows_10032, TheBonusWinIsShownOnTheColumnThatStartedIt) {
  ScreenLog column{"ColumnWin0"}, counter{"TextCounter"};
  PlayTurn("fire 0 12");
  const std::int64_t won = Model<ISlotGameModel>()->BonusGame->bonusWin;
  EXPECT_EQ(column.ReadNew(), "-\n" + Coins::TransSymbolValue(won, 3) + "\n");
  EXPECT_THAT(counter.ReadNew(), testing::EndsWith("\n" + CoinsOnScreen(won) + "\n-\n"));
  PlayTurn("nothing");
  EXPECT_EQ(column.ReadNew(), "-\n") << "the next spin hides it";
}

// Coins stay in their column for three spins, which three hearts count. Each new coin brings back all hearts.
TEST_F(LinkRows_10032, AColumnKeepsItsCoinsForThreeSpins) {
  using namespace LockLink;
  const auto hearts = [this] {
    int lit = 0;
    const Node& all = *game.Find("Hearts").Find("Hearts0");
    for (const Node* const heart : all.Children()) lit += all.ActiveSelf() && heart->Get<Image>()->color.a > 0.5F;
    return lit;
  };
  const auto coins = [this] {
    const auto* const columns = game.Find("Board0").GetBelow<HeldColumns>();
    int held = 0;
    for (int y = 0; y < kRows; ++y) held += columns->At({0, y}) != nullptr;
    return held;
  };
  BurnColumn0();
  int left = 0, held = 0;
  for (const char* const wish :
       {"full 0", "nothing", "link 0 3005", "nothing", "link 0 3005", "nothing", "nothing", "nothing"}) {
    SCOPED_TRACE(wish);
    Wish(wish);
    game.Tap("ButtonSpin");
    game.Wait(0.4);
    EXPECT_EQ(hearts(), std::max(left - 1, 0)) << "as soon as it turns";
    FinishTurn(false);
    game.Wait(1);
    // Reads the coins from the reply, as more may land by chance.
    const Grid landed = GridOf(Model<ISlotGameModel>()->MainGame->wheel);
    const bool isFull = IsFull(landed, 0);
    left = isFull ? 0 : Held(landed, 0) > held ? 3 : std::max(left - 1, 0);
    EXPECT_EQ(hearts(), left);
    EXPECT_EQ(coins(), (isFull && BurningColumn(landed) != 0) || left > 0 ? Held(landed, 0) : 0);
    held = left > 0 ? Held(landed, 0) : 0;
  }
}

TEST_F(LinkRows_10032, EachRespinIsCountedAndAllOpenCoinsArePaid) {
  using namespace LockLink;
  for (const char* const wish : {"fire 0 9", "fire 1 17"}) {
    SCOPED_TRACE(wish);
    paid.clear();
    ScreenLog respins{"TextRespins"}, counter{"TextCounter"};
    PlayTurn(wish);
    const auto boards =
        GridsOf(OwnMessage<Slot2::RevavoReveBonusGame>(Model<ISlotGameModel>()->BonusGame)->themeReSpin);
    int left = kRespins;
    std::string told = "-\n3\n";
    for (std::size_t i = 1; i < boards.size(); ++i) {
      bool isNew = false;
      for (int x = 0; x < kColumns; ++x)
        for (int y = OpenRow(boards[i - 1]); y < kRows; ++y)
          isNew = isNew || boards[i][std::size_t(x)][std::size_t(y)] != boards[i - 1][std::size_t(x)][std::size_t(y)];
      told += std::to_string(--left) + "\n";
      if (isNew) told += std::to_string(left = kRespins) + "\n";
    }
    EXPECT_EQ(respins.ReadNew(), told + "-\n");
    std::size_t worth = 0;
    for (const std::vector<int>& column : boards.back())
      worth += std::size_t(std::count_if(column.begin() + OpenRow(boards.back()), column.end(),
                                         [](int symbol) { return symbol > kFire; }));
    EXPECT_EQ(paid.size(), worth);
    const auto bonus = Model<ISlotGameModel>()->BonusGame;
    const LockLink::Coins rules{.firstJackpot = 3021};
    auto jackpot = bonus->jpWin.begin();
    std::int64_t sum = 0;
    told = "-\n0\n";
    for (const std::vector<int>& column : boards.back())
      for (int y = OpenRow(boards.back()); y < kRows; ++y) {
        const Worth coin = rules.Of(column[std::size_t(y)]);
        if (coin.jackpot >= 0) told += CoinsOnScreen(sum += (*jackpot++)->jpWin) + "\n";
        if (coin.tenths > 0) told += CoinsOnScreen(sum += bonus->bet * coin.tenths / 10) + "\n";
      }
    EXPECT_EQ(counter.ReadNew(), told + "-\n");
  }
}

TEST_F(LinkRows_10032, TheWheelOfFreeGamesRaisesEachCoinOfItsColumn) {
  Wish("free game\nwheel 2 3005");
  game.Tap("ButtonSpin");
  AdvanceUntil([&] { return Watch(), !onWheel.empty(); });
  const std::map<Cell, std::string> before = coins;
  AdvanceUntil([&] { return Watch(), !game.Sees("SideWheel/Light"); });
  const auto free = Model<ISlotGameModel>()->FreeGame;
  const int raised = OwnMessage<Slot2::RevavoReveFreeGame>(free)->bonusEnd.at(2);
  const LockLink::Coins rules{.firstJackpot = 3021};
  const auto words = [&](int symbol) { return Coins::TransSymbolValue(free->bet * rules.Of(symbol).tenths / 10, 3); };
  EXPECT_EQ(onWheel, words(raised));
  int seen = 0;
  const Grid told = GridOf(free->wheel);
  for (const auto& [at, amount] : before) {
    const int symbol = told[std::size_t(at.x)][std::size_t(at.y)];
    if (rules.Of(symbol).jackpot >= 0 || !LockLink::Stays(symbol)) continue;
    SCOPED_TRACE(testing::Message() << at.x << " " << at.y << ": " << symbol);
    EXPECT_EQ(amount, words(symbol));
    EXPECT_EQ(coins[at], words(at.x == 2 ? rules.Raised(symbol, raised) : symbol));
    seen += at.x == 2;
  }
  EXPECT_GT(seen, 0);
}

// In the last free game, a wheel adds a coin, which must count only once. Otherwise, the game reports an error.
TEST_F(LinkRows_10032, CoinsOfTheLastWheelCountOnceEvenAfterStop) {
  const auto slot = Model<ISlotGameModel>();
  Wish("free game");
  game.Tap("ButtonSpin");
  game.Until([&] { return slot->HasFreeGame; });
  std::string wishes = "wheel 2 3005";
  for (int spin = 1; spin < slot->FreeGame->totalFreeSpins; ++spin) wishes = "nothing\n" + wishes;
  Wish(wishes);
  AdvanceUntil("SideWheel/Light");
  game.Tap("ButtonStop");
  FinishTurn();
}

TEST_F(LinkRows_10032, TheCellGlowsWhereAColumnLacksItsLastCoin) {
  const auto* const columns = game.Find("Board0").GetBelow<HeldColumns>();
  std::optional<Cell> free;
  while (!free) {  // spins again if further coins have landed by chance
    BurnColumn0();
    PlayTurn("link 0 3005 3005 3005");
    free = LockLink::LastFree(columns->Coins(), 0);
  }
  Wish("nothing");
  game.Tap("ButtonSpin");
  game.Until("columnLight");
  EXPECT_LT((game.Find("columnLight").Position() - columns->PlaceOf(*free)).Length(), 1);
  FinishTurn(false);
}

// After re-entry, the game must not show jackpots again that the player has already collected.
TEST_F(LinkRows_10032, EachJackpotOfFreeGamesIsShownOnceDespiteReentry) {
  constexpr double kButtonEntryTime = 1;
  constexpr int kMaxTurns = 20;
  const std::string dialog = "UIJPDialog_10032";
  const auto slot = Model<ISlotGameModel>();
  Wish("free game\nlink 4 3021");
  game.Tap("ButtonSpin");
  const auto isTold = [&] { return game.Sees(dialog); };
  const auto next = [&] {
    AdvanceUntil([&] { return Watch(), isTold() || game.Sees("UIFgTransDialog_10032/CollectTitle"); });
    return isTold();
  };
  int told = 0;
  while (told < kMaxTurns && next()) {
    // True after the last free game, unless this game has won a bonus.
    const bool isEnd = slot->FreeGame->freeSpins < 1 && !slot->HasBonusGame;
    game.Wait(kButtonEntryTime);
    game.Tap(dialog + "/ButtonCollect");
    game.Gone(dialog);
    if (!isEnd) continue;
    ++told;
    Leave();
    GoIn();
  }
  EXPECT_GT(told, 0);
  EXPECT_EQ(told, std::ssize(slot->FreeGame->jpWin));
}
