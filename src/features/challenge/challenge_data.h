#pragma once
// The texts of the merge game and the pipe game, and the configuration of the merge board's items.

#include <string>
#include <string_view>
#include <vector>

#include "base/reflection/members.h"

namespace Define::Challenge {

inline constexpr std::string_view BLevelMission[] = {"Use Z items in\nMerge Game", "Use Z items in\nPipe Connect"};
inline constexpr std::string_view BLevelShop[] = {"Tavern Coins in\nMerge Game", "Tokens in\nPipe Connect"};
inline constexpr std::string_view BLevelName[] = {"Tavern Coins", "Tokens"};
inline constexpr std::string_view BLevelEntry[] = {"Merge Game", "Pipe Connect"};

// Texts about what each prop brings. "%d" stands for a number.
inline constexpr std::string_view BLevelProp[2][3] = {
    {"Boost your Tavern coins by\nreceiving %d Tavern coins\nfor meter completion.",
     "Additional reward-items are\nproduced when you merge\nitems above level 3.",
     "Chance to produce 2 kinds of\nwild items, which can be\nmerged with any item."},
    {"Energy doubles when\nthe meter is full.", "2 Reels turn to locked wild.",
     "Convert the pipe into\nthe color you want."},
};

struct MergeItemData {
  int serverID = 0;
  std::string name, contentType, content;
  // The kind of item:
  // - 6: coins
  // - 7: diamonds
  // - 8: an item that can't be merged
  // - other values: a family of items that can be merged
  int contentTypeID = 0;
  int level = 0;  // the item's step in its family; merging two equal items gives the next step
  int type = 0;   // 3: a joker, which merges with any item
  std::string spriteName;
  template <class T>
  using Members = MemberTable<&T::serverID, &T::name, &T::contentType, &T::content, &T::contentTypeID, &T::level,
                              &T::type, &T::spriteName>;
};
struct ChallengeConfig {
  std::vector<MergeItemData> MergeGame;
  template <class T>
  using Members = MemberTable<&T::MergeGame>;
};

enum class MergeSearchState { Normal, Freeze, Forbidden };

}  // namespace Define::Challenge
