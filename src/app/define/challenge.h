#pragma once
// Texts and kinds of the two challenge games: 0 the merge board, 1 the pipe game.

#include <string>
#include <string_view>
#include <vector>

#include "base/reflection/members.h"

namespace Define::Challenge {

inline constexpr std::string_view BLevelMission[] = {"Use Z items in \nMerge Game", "Use Z items in \nPipe Connect"};
inline constexpr std::string_view BLevelShop[] = {"Tavern Coins in \n Merge Game", "Tokens in \n Pipe Connect"};
inline constexpr std::string_view BLevelName[] = {"Tavern Coins", "Tokens"};
inline constexpr std::string_view BLevelEntry[] = {"Merge Game", "Pipe Connect"};

// "%d" stands for a number.
inline constexpr std::string_view BLevelProp[2][4] = {
    {"Boost your Tavern coins by\nreceiving %d Travern coins\nformeter completion.",
     "Boost your Tavern coins by\nreceiving %d         Travern coins\nformeter completion.",
     "Additional reward-items are\nproduced when you merge\nitems above level 3.",
     "Chance to produce 2 kinds of\nwild items,which can be\nmerged with any item."},
    {"Energy doubles when \nthe meter is full.", "Energy doubles when \nthe meter is full.",
     "2 Reels turn to locked wild.", "Convert the pipe into \nthe color you want."},
};

struct MergeItemData {
  int serverID = 0;
  std::string name, contentType, content;
  int contentTypeID = 0;  // the family: 6 coins, 7 diamonds, 8 what is collected and never merges
  int level = 0;          // in its family
  int type = 0;           // 3: goes with any other
  std::string spriteName;
  template <class T>
  using Members = MemberTable<&T::serverID, &T::name, &T::contentType, &T::content, &T::contentTypeID, &T::level,
                              &T::type, &T::spriteName>;
};
struct ChallengeConfig {  // the configuration text of that name
  std::vector<MergeItemData> MergeGame;
  template <class T>
  using Members = MemberTable<&T::MergeGame>;
};

enum class ReqType { None = -1, Play, Move, Split, Change, Undo, Sell, Break, Collect };
enum class GridState { Lock, UnLock };
enum class MergeSearchState { Normal, Freeze, Forbidden };
enum class MergeMoveState { Normal, CanMerge, ChangePos };

}  // namespace Define::Challenge
