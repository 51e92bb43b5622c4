#pragma once
// The contest of the whole table, as its players see it. The server has decided all of it:
// rules/theme10007/fishing_contest.h says what its result means.

#include "protocol/ThemeCommon/table_games.msg.h"
#include "rules/theme10007/fishing_contest.h"
#include "ui/panels/abstract_view.h"

namespace Theme10007 {

struct ContestGame {
  std::vector<FishingContest::TableSpin> spins;
  std::vector<int> fish, finals;                // of each turn of the second round; of each player, in the end
  std::vector<msg::Sub<Slot2::TCbUser>> users;  // a column each
  int own = -1;                                 // which of them is the player

  static ContestGame Of(const Slot2::TCbResult& result);
  const Slot2::TCbUser& Own() const { return *users.at(std::size_t(own)); }
};

Task<std::int64_t> PlayContest(msg::Sub<Slot2::TCbResult> result);  // until he has seen who won; ends with his win
Task<> EndContest(std::int64_t won);

class UISocial_10007 : public AbstractView {
 public:
  Task<> Play(ContestGame game);
  int Times() const { return points_.at(std::size_t(game_.own)); }  // what his credits are worth

  // What both halves show of the players.
  void SetPoints(int player, int points);
  void AddPoints(int player, int points) { SetPoints(player, points_[std::size_t(player)] + points); }
  void CountOwn();  // in the bar below
  Node& PlateOf(int player) { return *players[player]; }
  bool IsOwn(int player) const { return player == game_.own; }
  void SetTurns(int player, const std::string& words) { turns[player]->SetText(words); }
  Task<> Rank();  // by their points
  const std::vector<int>& Ranks() const { return ranks_; }
  Task<> Say(std::string words, float seconds);

 private:
  Elements<Node> players{*this, "Player{}", FishingContest::kPlayers}, heads{*this, "Head{}", FishingContest::kPlayers},
      you{*this, "You{}", FishingContest::kPlayers}, rows{*this, "Row{}", FishingContest::kPlayers},
      rowHeads{*this, "RowHead{}", FishingContest::kPlayers}, ownPlates{*this, "OwnPlate{}", FishingContest::kPlayers};
  Elements<Text> places{*this, "Place{}", FishingContest::kPlayers},
      points{*this, "Points{}", FishingContest::kPlayers}, turns{*this, "Turns{}", FishingContest::kPlayers},
      rowNames{*this, "RowName{}", FishingContest::kPlayers}, rowPoints{*this, "RowPoints{}", FishingContest::kPlayers},
      rowWins{*this, "RowWin{}", FishingContest::kPlayers};
  Element<Node> ranking{*this, "Ranking"}, banner{*this, "Banner"}, faces{*this, "Faces"},
      ownColumn{*this, "OwnColumn"};
  Element<Text> rankingTitle{*this, "RankingTitle"}, winHead{*this, "WinHead"}, bannerWords{*this, "BannerWords"},
      ownCredit{*this, "OwnCredit"}, ownPoints{*this, "OwnPoints"};
  Element<Button> ok{*this, "ButtonOk"};

  void TakeSeats();
  void ShowPlayers();  // once he has been welcomed
  void ShowRanking(const std::string& title, bool isEnd);
  Task<> Ended();  // he has seen the last ranking

  ContestGame game_;
  std::vector<int> points_, ranks_;
  int ownSeen_ = 0;
};

}  // namespace Theme10007
