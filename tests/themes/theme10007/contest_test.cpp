// The fishing contest, in which all players at the table take part.

#include "api/account.h"
#include "api/slot.h"
#include "engine/ui.h"
#include "heard.h"
#include "machine_fixture.h"
#include "protocol/Theme1007.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10007/fishing_contest.h"
#include "shown.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

using namespace FishingContest;
using Lines = std::vector<std::string>;  // one text for each player

struct TheContest_10007 : MachineFixture {
  static constexpr const char* kPlaces[kPlayers] = {"1ST", "2ND", "3RD", "4TH", "5TH"};
  std::vector<std::pair<std::string, Lines>> steps;     // texts beside each player at the end of each step
  std::vector<std::pair<std::string, Lines>> rankings;  // each ranking's title and rows, from the first place on
  std::vector<Lines> turns{kPlayers};                   // successive texts about the turns left, for each player
  Lines banners, fish;
  ExpectSounds sounds;

  TheContest_10007() : MachineFixture("1007") {}

  static std::string Of(const char* part, int number) { return part + std::to_string(number); }
  static Lines ReadPlayers(const Node& page) {
    Lines lines;
    for (int i = 0; i < kPlayers; ++i) {
      int higher = 0;
      for (int other = 0; other < kPlayers; ++other)
        higher += page.FindDeep(Of("Player", other))->Position().y > page.FindDeep(Of("Player", i))->Position().y + 1;
      std::string line =
          Shown::Words(page, Of("Points", i)) + " " + Shown::Words(page, Of("Place", i)) + " " + kPlaces[higher];
      for (const char* const mark : {"GoldHook", "Double", "You"}) line += Shown::Is(page, Of(mark, i)) ? mark : "";
      lines.push_back(line);
    }
    return lines;
  }
  static Lines ReadRanking(const Node& page) {
    Lines rows;
    for (int i = 0; i < kPlayers; ++i)
      rows.push_back(Shown::Words(page, Of("RowName", i)) + " " + Shown::Words(page, Of("RowPoints", i)) + " " +
                     Shown::Words(page, Of("RowWin", i)) + (Shown::Is(page, Of("OwnPlate", i)) ? " own" : ""));
    return rows;
  }
  template <class T>
  static void Keep(std::vector<std::pair<std::string, T>>& all, const std::string& words, T now) {
    if (all.empty() || all.back().first != words) all.emplace_back(words, T());
    all.back().second = std::move(now);
  }
  void Watch() override {
    if (!game.Sees("UISocial_10007")) return;
    const Node& page = game.Find("UISocial_10007");
    Add(banners, Shown::Words(page, "BannerWords"));
    if (Shown::Is(page, "Ranking")) return Keep(rankings, Shown::Words(page, "RankingTitle"), ReadRanking(page));
    const std::string round = Shown::Words(page, "RoundWords");
    if (round.empty() || (!Shown::Is(page, "Pool") && !Shown::Is(page, "Pond"))) return;
    Keep(steps, round, ReadPlayers(page));
    if (!Shown::Is(page, "Pond")) return;
    for (int i = 0; i < kPlayers; ++i)
      if (Lines& left = turns[std::size_t(i)]; left.empty() || left.back() != Shown::Words(page, Of("Turns", i)))
        left.push_back(Shown::Words(page, Of("Turns", i)));
    for (int i = int(fish.size()); i < int(std::size(kTurns)); ++i)
      fish.push_back(Shown::Words(page, Of("FishValue", i)));
  }
};

TEST_F(TheContest_10007, EachStepSaysWhatThePlayersHaveCaught) {
  TriggerEvents("table game other\n");
  game.Until([this] { return Watch(), game.Sees("ButtonOk"); }, 600);
  game.Wait(1);
  Watch();

  const Slot2::TCbResult& result = *Model<ISlotGameModel>()->CBGameResult->cbResult;
  const auto play = msg::Parse<Slot2::THookFishCbPlay>(std::string_view(*result.cbPlays));
  const int own = int(std::ranges::find(result.users, Model<IAccountModel>()->UserID(),
                                        [](const auto& user) { return *user->userID; }) -
                      result.users.begin());
  const auto players = [&](const std::vector<int>& points, const std::vector<int>& gold) {
    Lines lines;
    const std::vector<int> ranks = RanksOf(points);
    for (int i = 0; i < kPlayers; ++i) {
      const std::string place = kPlaces[ranks[std::size_t(i)]];
      lines.push_back(std::to_string(points[std::size_t(i)]) + " " + place + " " + place +
                      (std::ranges::count(gold, i) > 0 ? "GoldHookDouble" : "") + (i == own ? "You" : ""));
    }
    return lines;
  };
  const auto ranking = [&](const std::vector<int>& points, const std::string& times, const auto& last) {
    Lines rows(kPlayers);
    const std::vector<int> ranks = RanksOf(points);
    for (int i = 0; i < kPlayers; ++i)
      rows[std::size_t(ranks[std::size_t(i)])] = (i == own ? "YOU" : *result.users[std::size_t(i)]->nickName) + " " +
                                                 times + std::to_string(points[std::size_t(i)]) + " " + last(i) +
                                                 (i == own ? " own" : "");
    return rows;
  };

  std::vector<std::pair<std::string, Lines>> expected;
  std::vector<TableSpin> spins;
  for (const auto& told : play->spinInfo) {
    TableSpin& spin = spins.emplace_back();
    for (const auto& column : told->wheel->reels) spin.pool.push_back(column->symbols);
    for (const auto& at : told->positions) spin.robbed.push_back({at->x, at->y});
    spin.goldHooks = told->goldHooks;
    expected.emplace_back(
        "ROUND 1: SPIN " + std::to_string(spins.size()) + " OF " + std::to_string(play->spinInfo.size()),
        // the hooks are back already, as the next spin needs them
        players(TotalsOf(spins),
                spins.size() < play->spinInfo.size() ? play->spinInfo[spins.size()]->goldHooks : std::vector<int>()));
  }
  const std::vector<int> before = TotalsOf(spins), ranks = RanksOf(before);
  expected.emplace_back("ROUND 2: THE LARGE ONES", players(play->personMulti, {}));
  EXPECT_EQ(steps, expected);

  Lines values, caught{std::string("YOUR PLACE: ") + kPlaces[ranks[std::size_t(own)]] + "\nx" +
                       std::to_string(before[std::size_t(own)])};
  for (std::size_t turn = 0; turn < play->fishMulti.size(); ++turn) {
    values.push_back(std::to_string(play->fishMulti[turn]));
    if (kTurns[turn] == ranks[std::size_t(own)]) caught.push_back("x" + values.back());
  }
  EXPECT_EQ(fish, values);
  caught.erase(std::unique(caught.begin(), caught.end()), caught.end());  // removes repeated texts
  std::erase_if(banners,
                [](const std::string& words) { return !words.starts_with("YOUR") && !words.starts_with("x"); });
  EXPECT_EQ(banners, caught);

  const auto turnsOf = [&](int player) { return int(std::ranges::count(kTurns, ranks[std::size_t(player)])); };
  for (int player = 0; player < kPlayers; ++player) {
    Lines left;
    for (int more = turnsOf(player); more > 0; --more)
      left.push_back(std::to_string(more) + (more == 1 ? " TURN" : " TURNS"));
    left.emplace_back();
    EXPECT_EQ(turns[std::size_t(player)], left) << player;
  }
  const std::vector<std::pair<std::string, Lines>> winners = {
      {"AFTER ROUND 1", ranking(before, "", [&](int player) { return std::to_string(turnsOf(player)); })},
      {"THE WINNERS", ranking(play->personMulti, "X", [&](int player) {
         return Coins::TransGoldValue(result.users[std::size_t(player)]->win, 9);
       })}};
  EXPECT_EQ(rankings, winners);
  sounds.Expect("th10007_", {"reward_move",
                             "bonusgame_bgm",
                             "WELCOME TO FISHING COMPETITON",
                             "FIRST PLACE AWARDS THE MOST FISHING CHANCES IN NEXT ROUND",
                             "lets_paly",
                             "EVERYBODY GET READY！LET'S GO",
                             "words_tips",
                             "fish_get",
                             "fish_reward",
                             "coin_add",
                             "bonus_rank",
                             "rank_tips",
                             "rank_totel",
                             "rank_light",
                             "ROUND 2",
                             "star_tips",
                             "bonus_bait",
                             "fish_bite",
                             "fish_coin",
                             "bonus_ranking"});
  if (std::ranges::any_of(spins, [](const TableSpin& spin) { return !spin.goldHooks.empty(); }))
    sounds.Expect("th10007_", {"collection_tips"});
  if (std::ranges::any_of(spins, [](const TableSpin& spin) { return !spin.robbed.empty(); }))
    sounds.Expect("th10007_", {"fish_move", "fish_totel"});
  EXPECT_EQ(game.Text("OwnPoints"), std::to_string(play->personMulti[std::size_t(own)]));
  EXPECT_EQ(game.Text("OwnCredit"), Coins::TransGoldValue(result.users[std::size_t(own)]->credit, 3));
}
