// Games that all players at a machine play together, and that start when all seats are taken. Each step must show what
// the server has sent.

#include "api/account.h"
#include "api/slot.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "machine_fixture.h"
#include "protocol/Social2.msg.h"
#include "protocol/Social3.msg.h"
#include "protocol/Social4.msg.h"
#include "protocol/SocialCommon.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "rules/theme10019/knock_out.h"
#include "rules/theme10021/luck_mine.h"
#include "rules/theme10024/ball_drop.h"
#include "screen_log.h"
#include "shown.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

using Lines = std::vector<std::string>;

struct PlaceGameSpins : MachineFixture {
  using MachineFixture::MachineFixture;

  static std::string Of(const char* part, int number) { return part + std::to_string(number); }
  static std::string Short(std::int64_t coins) { return Coins::TransSymbolValue(coins, 3); }

  const Slot2::TCbResult& Result() const { return *Model<ISlotGameModel>()->CBGameResult->cbResult; }
  template <class T>
  msg::Sub<T> Course() const {
    return msg::Parse<T>(std::string_view(*Result().cbPlays));
  }
  const Slot2::TCbUser& UserAt(int place) const { return *Result().users.at(std::size_t(place)); }
  static bool IsOwn(const Slot2::TCbUser& user) { return user.userID == Model<IAccountModel>()->UserID(); }
  std::string NameOf(const Slot2::TCbUser& user) const { return *user.nickName; }
  std::int64_t OwnWin() const {
    for (const auto& user : Result().usersWin)
      if (IsOwn(*user)) return user->win;
    return 0;
  }

  // Takes part in the game that all players at the machine play together. Another player starts this game.
  void PlayTheTablesGame() {
    PlayTurn("tickets 3");
    TriggerEvents("table game other\n");
    constexpr float kWhole = 0.95F;
    const std::string number = "10" + machine.substr(1), page = "UISocial_" + number;
    std::string own;
    game.Until(
        [&] {
          if (game.Sees(page)) Look(game.Find(page));
          return game.Sees("UISocial_FinalRank_" + number);
        },
        900);
    const Node& ranks = *UIKit::Root().node->FindDeep("UISocial_FinalRank_" + number);
    EXPECT_LT(ranks.FindDeep("root")->scale.x, kWhole) << "the ranking doesn't jump in";
    ExpectRanks("UISocial_FinalRank_" + number);
    ExpectWin("UISocialReplay_" + number);
    game.Tap("UISocialReplay_" + number + "/ButtonCollect");
    game.Until(
        [&] {
          if (game.Sees(page)) own = game.Text(page + "/TextOwnWin");
          return !game.Sees(page);
        },
        30);
    EXPECT_EQ(own, CoinsOnScreen(OwnWin()));
  }
  // Checks the final ranking: the highest multiplier comes first.
  void ExpectRanks(const std::string& panel) {
    constexpr double kAll = 2;  // seconds until all players are shown, the best ones first
    constexpr std::size_t kPodium = 3;
    game.Wait(kAll);
    auto users = Result().usersWin;
    std::ranges::stable_sort(users, std::greater(),
                             [](const auto& user) { return std::pair(*user->mult, *user->win); });
    Lines told, seen;
    for (std::size_t i = 0; i < users.size(); ++i)
      told.push_back((IsOwn(*users[i]) ? "YOU own" : NameOf(*users[i])) + Of(" X", users[i]->mult) + " " +
                     Coins::TransGoldValue(users[i]->win, i < kPodium ? 9 : 12));
    const auto read = [&](const Node& row) {
      const std::string name = Shown::Words(row, "name") + (Shown::Is(row, "ImgYou") ? " own" : "");
      seen.push_back(name + " " + Shown::Words(row, "mult") + " " + Shown::Words(row, "score"));
    };
    for (std::size_t i = 0; i < std::min(kPodium, users.size()); ++i) read(game.Find(panel + Of("/Place", int(i))));
    for (const Node* const row : Shown::Rows(game.Find(panel + "/Rows"))) read(*row);
    EXPECT_EQ(seen, told);
    game.Tap(panel + "/ButtonCollect");
  }
  void ExpectWin(const std::string& panel) {
    game.Until(panel);
    game.Wait(3);
    const Node& collect = game.Find(panel + "/ButtonCollect");
    EXPECT_EQ(game.Text(panel + "/TextTotalWin"), CoinsOnScreen(OwnWin()));
    EXPECT_FALSE(game.Sees(panel + "/ButtonReplay")) << "the player has just seen the game";
    EXPECT_NEAR(collect.WorldRect().Center().x, game.Find(panel).WorldRect().Center().x, 1);
  }
  virtual void Look(const Node& page) = 0;  // called in each frame
};

// --- The wolf's square ---

struct WolfsSquare_10019 : PlaceGameSpins {
  WolfsSquare_10019() : PlaceGameSpins("1019") {}
  // for each banner: its text with the round, and a text for each player
  std::vector<std::pair<std::string, Lines>> banners;

  void Look(const Node& page) override {
    const std::string words = Shown::Words(page, "TextBanner");
    int lit = 0;
    while (lit + 1 < int(KnockOut::kTimes.size()) &&
           std::abs(page.FindDeep(Of("Times", lit))->Position().x - page.FindDeep("TimesLight")->Position().x) > 1)
      ++lit;
    if (words.empty() || (!banners.empty() && banners.back().first == words + Of(" ", lit))) return;
    for (const char* const ofTheWind : {"Leaves", "GustMark0", "GustMark1"})
      EXPECT_FALSE(Shown::Is(page, ofTheWind)) << ofTheWind << " at " << words;
    Lines users;
    for (const Node* const user : Shown::Rows(*page.FindDeep("Square")))
      users.push_back(Shown::Words(*user, "Credit") + (Shown::Is(*user, "Dark") ? " out" : "") +
                      (Shown::Is(*user, "Own") ? " own" : ""));
    banners.emplace_back(words + Of(" ", lit), users);
  }
};

TEST_F(WolfsSquare_10019, EachRoundShowsThePlayersLeftAndTheirMultipliers) {
  using namespace KnockOut;
  ScreenLog left{"UISocial_10019/TextLeft"}, winner{"WinnerName", "WinnerSum", "WinnerWin"};
  PlayTheTablesGame();

  const auto play = Course<Slot2::TPlaySocial3>();
  Square square;
  TextSteps counts{"-"};
  std::vector<std::pair<std::string, Lines>> expected;
  const auto count = [&] { Add(counts, std::to_string(square.Left().size())); };
  const auto tell = [&](const std::string& words, int round) {
    Lines users;
    for (int place = 0; place < kPlayers; ++place)
      users.push_back(Short(UserAt(place).credit * square.credits[std::size_t(place)]) +
                      (square.isOut[std::size_t(place)] ? " out" : "") + (IsOwn(UserAt(place)) ? " own" : ""));
    expected.emplace_back(words + Of(" ", round), users);
  };
  // Before some rounds, lucky players get double credit. Meanwhile, the screen still shows the previous round.
  const auto beLucky = [&](int round) {
    for (const auto& lucky : play->luckyPlayer) {
      if (lucky->round != round) continue;
      const bool isTop = lucky->multiplierPlayer.front() == kTop;
      tell(isTop ? "THE LAST ONE WINS\nTWICE AS MUCH" : "LUCKY PLAYERS\nHAVE DOUBLE CREDITS", round - 1);
      square.Double(lucky->multiplierPlayer);
    }
  };
  count();
  for (int round = 0; round < kWinds; ++round) {
    beLucky(round);
    tell("ROUND " + std::to_string(round + 1) + Of(": X", kTimes[std::size_t(round)]), round);
    if (round == 0) square.Blow(play->play.front(), round);
    square.Blow(play->play[std::size_t(round) + 1], round);
    count();
  }
  beLucky(kWinds);
  tell("SOME COME BACK", kWinds - 1);
  for (const int place : play->revivePlayer) square.Revive(place), count();
  tell(Of("THE DRAW: X", kTimes[kWinds]), kWinds);
  EXPECT_EQ(banners, expected);
  for (std::size_t more = square.Left().size(); more-- > 1;) counts.push_back(std::to_string(more));
  std::string told;
  for (const std::string& line : counts) told += line + "\n";
  EXPECT_THAT(left.ReadNew(), testing::StartsWith(told));

  const Slot2::TCbUser& last = UserAt(play->finalPlayer);
  const std::int64_t credit = last.credit * square.credits[std::size_t(*play->finalPlayer)];
  const std::string name = (IsOwn(last) ? "YOU ARE" : NameOf(last) + " IS") + " THE LAST ONE | ";
  EXPECT_THAT(winner.ReadNew(), testing::StartsWith("- | - | -\n" + name + " | " + Coins::TransGoldValue(credit, 9) +
                                                    "\n" + name + Short(credit) + " X " + std::to_string(square.top) +
                                                    " | " + Coins::TransGoldValue(credit * square.top, 9) + "\n"));
}

// --- The hamster's mine ---

struct HamstersMine_10021 : PlaceGameSpins {
  HamstersMine_10021() : PlaceGameSpins("1021") {}
  Lines cells;  // the mine's cells before each spin: "." is open, "x" was hit, and "#" is behind rocks
  std::string spins;

  void Look(const Node& page) override {
    const std::string now = Shown::Words(page, "TextSpins"), before = std::exchange(spins, now);
    if (before.empty() || now.empty() || std::stoi(now) >= std::stoi(before)) return;
    std::string all;
    for (const Node* const front : page.FindDeep("Fronts")->Children())
      if (front->ActiveSelf()) all += Shown::Is(*front, "Rock") ? '#' : Shown::Is(*front, "Hit") ? 'x' : '.';
    cells.push_back(all);
  }
};

TEST_F(HamstersMine_10021, EachSpinShowsTheCellsInPlayAndAllWins) {
  using namespace LuckMine;
  ScreenLog counts{"UISocial_10021/TextSpins", "UISocial_10021/TextGold"}, lucky{"LuckyName", "LuckyWin"};
  PlayTheTablesGame();

  const auto play = Course<Slot2::TPlaySocial2>();
  Mine mine;
  TextSteps told{"- | -"};
  Lines begins;
  const auto count = [&](int spins) { Add(told, std::to_string(spins) + " | X" + std::to_string(mine.gold)); };
  std::int64_t won = 0;
  count(mine.spins);
  for (std::size_t next = 0; next < play->itemLists.size();) {
    const bool isLucky = mine.spins == 0;
    const std::vector<int> lands = play->itemLists[next++]->symbolList;
    if (isLucky) {
      mine.hadLuck = true;
      for (int cell = 0; cell < kCells; ++cell)
        if (const int spot = lands[std::size_t(cell)]; IsSpot(spot))
          won += UserAt(spot - 1).credit * kPlan[std::size_t(FloorOf(cell))].times;
      mine.Land(lands);
      // This was the lucky player's spin. If the lucky player's own symbol has landed, this player spins again.
      if (std::ranges::count(lands, *play->luckyPlayer) > 0 && mine.HasRoom()) continue;
    } else {
      std::string all;
      for (int cell = 0; cell < kCells; ++cell)
        all += !mine.IsInPlay(cell, false) ? '#' : mine.isHit[std::size_t(cell)] ? 'x' : '.';
      begins.push_back(all);
      count(--mine.spins);
      for (int spins = mine.spins; const int cell : lands)
        if (cell == kMoreSpin) count(++spins);
      mine.Land(lands);
    }
    mine.ClimbTo(mine.Reached());
    count(mine.spins);
  }
  EXPECT_EQ(cells, begins);
  std::string all;
  for (const std::string& line : told) all += line + "\n";
  EXPECT_THAT(counts.ReadNew(), testing::StartsWith(all));
  const Slot2::TCbUser& owner = UserAt(*play->luckyPlayer - 1);
  const std::string name = IsOwn(owner) ? "YOU ARE LUCKY! | \n- | -\nYOUR LUCK | "
                                        : NameOf(owner) + " IS LUCKY! | \n- | -\n" + NameOf(owner) + "'S LUCK | ";
  EXPECT_EQ(lucky.ReadNew(), mine.hadLuck
                                 ? "- | -\nWHO IS LUCKY? | \n" + name + Coins::TransGoldValue(won, 9) + "\n- | -\n"
                                 : "- | -\n");
}

// --- The salon's balls ---

struct SalonsBalls_10024 : PlaceGameSpins {
  SalonsBalls_10024() : PlaceGameSpins("1024") {}
  std::map<std::string, Lines> rounds;  // for each round, the texts that its players have at the end
  TextSteps balls;                      // for each ball, the text that says whose ball it is
  // multipliers of the slots into which the balls fall, read before each ball
  std::set<std::string> slots;

  void Look(const Node& page) override {
    const std::string round = Shown::Words(page, "TextRound"), news = Shown::Words(page, "TextNews");
    if (round.empty()) return;
    Lines& players = rounds[round];
    players.clear();
    std::string all;
    for (int i = 0; i < BallDrop::kBallsPerRound; ++i) {
      const Node& user = *page.FindDeep(Of("User", i));
      players.push_back(Shown::Words(user, "Credit") + " " + Shown::Words(user, "Badge") +
                        (Shown::Is(user, "Dark") ? " paid" : "") + (Shown::Is(user, "Own") ? " own" : ""));
    }
    for (std::size_t i = 0; i < BallDrop::kSlots.size(); ++i)
      all += Shown::Words(*page.FindDeep(Of("Slot", int(i))), "Times") + " ";
    const bool isBall = news.find("BALL") != std::string::npos;
    if (isBall && (balls.empty() || balls.back() != news)) slots.insert(all), balls.push_back(news);
  }
};

TEST_F(SalonsBalls_10024, EachBallPaysWhatTheServerHasSent) {
  using namespace BallDrop;
  PlayTheTablesGame();
  const auto play = Course<Slot2::TPlaySocial4>();
  std::map<std::string, Lines> told;
  TextSteps owners;
  for (int i = 0; i < kBalls; ++i) {
    const Slot2::TBallResult& ball = *play->play[std::size_t(i)];
    const Slot2::TCbUser& user = UserAt(ball.player);
    Add(owners, IsOwn(user) ? "YOUR BALL!" : "A BALL FOR " + NameOf(user));
    told["ROUND " + std::to_string(i / kBallsPerRound + 1) + Of(" OF ", kBalls / kBallsPerRound)].push_back(
        Short(user.credit) + Of(" X", kSlots[std::size_t(*ball.result)] * TimesOf(ball.multiL, ball.multiR)) + " paid" +
        (IsOwn(user) ? " own" : ""));
  }
  EXPECT_EQ(rounds, told);
  EXPECT_EQ(balls, owners);
  EXPECT_EQ(slots, std::set<std::string>{"X50 X75 X125 X200 X125 X75 X50 "});
}
