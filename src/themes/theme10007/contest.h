#pragma once
// The contest of all players at a table, as the player sees it. The server has already decided the result.

#include "protocol/ThemeCommon/table_games.msg.h"
#include "rules/theme10007/fishing_contest.h"
#include "ui/panels/abstract_view.h"

namespace Theme10007 {

struct ContestGame {
  std::vector<FishingContest::TableSpin> spins;
  // `fish`: points caught in each turn of the second round. `finals`: final points of each player.
  std::vector<int> fish, finals;
  // The players. In the first round, each player fishes in one column, in this order.
  std::vector<msg::Sub<Slot2::TCbUser>> users;
  int own = -1;  // index of the player; -1: not in the contest

  static ContestGame Of(const Slot2::TCbResult& result);
  const Slot2::TCbUser& Own() const { return *users.at(std::size_t(own)); }
};

// Shows the contest. Returns the player's win, once the player has closed the last ranking.
Task<std::int64_t> PlayContest(msg::Sub<Slot2::TCbResult> result);
Task<> EndContest(std::int64_t won);

class UISocial_10007 : public AbstractView {
 public:
  Task<> Play(ContestGame game);
  // Returns the player's points. The win is the player's credits times these points.
  int Times() const { return points_.at(std::size_t(game_.own)); }

  void SetPoints(int player, int points);
  void AddPoints(int player, int points) { SetPoints(player, points_[std::size_t(player)] + points); }
  void CountOwn();  // counts up the player's own points in the bar below
  Node& PlateOf(int player) { return *players[player]; }
  bool IsOwn(int player) const { return player == game_.own; }
  void SetTurns(int player, const std::string& words) { turns[player]->SetText(words); }
  Task<> Rank();  // moves better players higher
  void LineUp();  // places the players side by side, from the best one on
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
  void ShowPlayers();  // shows the players' pictures, after the welcome
  void ShowRanking(const std::string& title, bool isEnd);
  Task<> Ended();  // waits until the player closes the last ranking

  ContestGame game_;
  std::vector<int> points_, ranks_;
  int ownPointsShown_ = 0;
};

}  // namespace Theme10007
