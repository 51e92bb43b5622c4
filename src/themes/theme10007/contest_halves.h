#pragma once

#include "slot/board/slot_game.h"
#include "themes/theme10007/contest.h"

namespace Theme10007 {

// The contest's first half: each hook pulls up the fish in its player's column.
class ContestPool : public AbstractMonoController {
 public:
  void Fill(const ContestGame& game);  // shows the fish and the hooks before the contest begins
  Task<> Play(UISocial_10007& contest, const ContestGame& game);

 private:
  Elements<Node> boards{*this, "PoolBoard{}", 1}, hooks{*this, "Hook{}", FishingContest::kPlayers},
      plain{*this, "PlainHook{}", FishingContest::kPlayers}, gold{*this, "GoldHook{}", FishingContest::kPlayers},
      doubled{*this, "Double{}", FishingContest::kPlayers};
  Element<Node> pool{*this, "Pool"};
  Element<Text> round{*this, "RoundWords"};

  Task<> Turn(const FishingContest::TableSpin& spin);
  Task<> Rob(const FishingContest::TableSpin& spin);
  Task<> Double(int player, const std::vector<int>& column);  // a golden hook doubles the column's points
  // Pulls up the fish of a column. `next`: the next spin, for which the hook returns; none after the last spin.
  Task<> Pull(UISocial_10007& contest, int player, const std::vector<int>& column, int times,
              const FishingContest::TableSpin* next);
  void ShowHook(int player, const FishingContest::TableSpin* spin);  // plain, or golden
  Node* FishAt(Cell at) const;
  bool IsLeft(int player, int row, const std::vector<int>& column) const;
  static void Write(Node& fish, int points);

  Ref<SlotGame> board_;
};

// The contest's second half: the players catch large fish, one by one. A better rank gives more turns.
class ContestPond : public AbstractMonoController {
 public:
  Task<> Play(UISocial_10007& contest, const ContestGame& game);

 private:
  static constexpr int kFish = int(std::size(FishingContest::kTurns));
  Elements<Node> fish{*this, "Fish{}", kFish};
  Elements<Skeleton> pictures{*this, "FishPicture{}", kFish};
  Elements<Text> values{*this, "FishValue{}", kFish};
  Element<Node> pond{*this, "Pond"}, hook{*this, "BigHook"};
  Element<Text> round{*this, "RoundWords"};

  Task<> Catch(UISocial_10007& contest, int turn, int player, int points);
};

}  // namespace Theme10007
