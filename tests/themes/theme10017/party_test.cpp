// The party, a game that all players at the machine play together. Each winning row pays the player at one of the
// seats.

#include "rules/theme10017/party.h"
#include "api/account.h"
#include "api/social.h"
#include "engine/input.h"
#include "engine/ui.h"
#include "heard.h"
#include "machine_fixture.h"
#include "protocol/Social1.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "shown.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

struct TheParty_10017 : MachineFixture {
  using Lines = std::vector<std::string>;
  std::string seats;  // a text like "YOU HAVE 2 SEATS"
  Lines spins, news;  // `spins`: successive texts of the spin counter. `news`: successive messages.
  Lines wins;         // name, credit, multiplier and win: "Cleo 30M X 12 360,000,000"
  Lines banners;
  std::string stars;  // successive numbers of lit stars
  std::string ownWin;
  ExpectSounds sounds;

  TheParty_10017() : MachineFixture("1017") {}
  void Watch() override {
    if (!game.Sees("UISocialWheel_10017")) return;
    const Node& page = game.Find("UISocialWheel_10017");
    if (const std::string now = Shown::Words(page, "TextOwnSeats"); !now.empty()) seats = now;
    EXPECT_NE(Shown::Is(page, "SeatsPage"), Shown::Is(page, "ReelsPage"));
    Add(spins, Shown::Words(page, "TextSpins"));
    Add(banners, Shown::Words(page, "TextBanner"));
    std::string bubble;
    for (const char* const part : {"BubbleName", "BubbleSum", "BubbleWin"}) bubble += Shown::Words(page, part) + "|";
    // While an amount counts up, keeps only the last text.
    const bool isEmpty = bubble == "|||", wasEmpty = wins.empty() || wins.back().empty();
    if (!isEmpty && !wasEmpty) wins.back() = bubble;
    if (isEmpty != wasEmpty) wins.push_back(isEmpty ? "" : bubble);
    const std::string lit = std::to_string(Shown::Is(page, "Lit0") + Shown::Is(page, "Lit1") + Shown::Is(page, "Lit2"));
    if (!stars.ends_with(lit)) stars += lit;
    ownWin = Shown::Words(page, "TextOwnWin");
    Add(news, Shown::Words(page, "TextNews"));
  }
};

TEST_F(TheParty_10017, EachSpinPaysTheSeatsThatItNames) {
  Wish("table game");
  game.Tap("ButtonSpin");
  AdvanceUntil([this] { return Watch(), game.Sees("UISocial_FinalRank_10017"); }, 900);
  const Slot2::TCbResult& result = *Model<ISocialModel>()->CBResult;
  const auto play = msg::Parse<Slot2::TPlaySocial1>(std::string_view(*result.cbPlays));
  const auto isOwn = [&](const auto& user) { return *user->userID == Model<IAccountModel>()->UserID(); };

  const auto own = std::ranges::count_if(result.users, isOwn);
  EXPECT_EQ(seats, "YOU HAVE " + std::to_string(own) + (own == 1 ? " SEAT" : " SEATS"));

  Lines numbers{"SPIN 0 OF 10"}, rows, bubbles, announced{"LET'S PARTY!"};
  std::string lit = "0";
  Party::Stars stars;
  int all = Party::kSpins, spin = 0;
  for (const auto& told : play->spinInfo) {
    numbers.push_back("SPIN " + std::to_string(++spin) + " OF " + std::to_string(all));
    rows.emplace_back("GOOD LUCK, EVERYBODY!");
    int won = 0;
    for (int row = 0; row < Party::kRows; ++row) {
      const int times = told->winMult[std::size_t(row)];
      if (times == 0) continue;
      ++won;
      const auto& user = result.users[std::size_t(told->headIndx[std::size_t(row)])];
      bubbles.push_back((isOwn(user) ? "YOU" : *user->nickName) + "|" + Coins::TransSymbolValue(user->credit, 3) +
                        " X " + std::to_string(times) + "|" + Coins::TransGoldValue(user->credit * times, 9) + "|");
      bubbles.emplace_back();
    }
    rows.push_back(won == 0 ? "NO ROW WINS THIS TIME" : won == 1 ? "1 ROW WINS" : std::to_string(won) + " ROWS WIN");
    for (const auto& reel : told->wheel->reels)
      for (const int symbol : reel->symbols) {
        if (symbol != Party::kStar) continue;
        lit += std::to_string(stars.lit + 1);
        const auto brings = stars.Add();
        if (brings == Party::Stars::Nothing) continue;
        lit += "0";
        if (brings == Party::Stars::Multipliers) {
          rows.emplace_back("EACH MULTIPLIER PAYS TWO SEATS");
          for (const char* const words : {"MULTIPLIERS\nFOR ALL SEATS", "ALL SEATS ARE PAID", "BACK TO THE REELS!"})
            announced.emplace_back(words);
          continue;
        }
        all += Party::kMoreSpins;
        numbers.push_back("SPIN " + std::to_string(spin) + " OF " + std::to_string(all));
        announced.emplace_back("3 MORE SPINS");
        announced.emplace_back("THE PARTY GOES ON!");
      }
  }
  announced.emplace_back("THE PARTY IS OVER");
  EXPECT_EQ(spins, numbers);
  EXPECT_EQ(news, rows);
  EXPECT_EQ(wins, bubbles);
  EXPECT_EQ(banners, announced);
  EXPECT_EQ(this->stars, lit);
  sounds.Expect("th10017_scplay_", {"bonusgame_bg", "number_tips", "feature_start", "ui_speed", "reward_win", "ui_win",
                                    "reward_number", "bonuscompleted"});
  if (lit != "0") sounds.Expect("th10017_scplay_", {"time_fly", "time_hit"});  // if star symbols have landed
  if (std::ranges::count(announced, "MULTIPLIERS\nFOR ALL SEATS") > 0)
    sounds.Expect("th10017_scplay_", {"feature_transition", "times_round", "times_stop", "reward_transition"});
  const auto paid = std::ranges::find_if(result.usersWin, isOwn);
  EXPECT_EQ(ownWin, CoinsOnScreen((*paid)->win));
}
