#pragma once
// Texts, rewards and pictures of the towns. `bookID` is a town's number, from 1.

#include "engine/ui.h"
#include "features/dream_town/build_dream_model.h"
#include "framework/res_loader.h"

namespace TownBooks {

// Titles under which UnseenRewards shows rewards that the player has missed.
inline constexpr auto kGrown = "YOUR TOWNS GROW", kAllBuilt = "ALL TOWNS ARE BUILT!", kCrowns = "TOWN RANKING";

inline int StyleOf(int bookID) { return (bookID - 1) / 2; }  // 0 to 2; every two towns look alike

LocalBuildDreamCfg TextsOf(int bookID);
std::int64_t CoinsOf(int bookID, int level);              // coins for the next star of a town with `level` stars
std::int64_t CoinsOf(int bookID, int before, int after);  // coins if a town grows from `before` to `after` stars
// The reward for towns that have grown by an opened box. It includes the crowns' reward (`rank`), unless the final
// prize is shown before the crowns.
msg::Sub<PlatEvent::RewardInfo> GrowthReward(const std::vector<msg::Sub<PlatEvent::DreamBookAddPoint>>& towns,
                                             const msg::Sub<PlatEvent::DreamTownRankPointAdd>& rank,
                                             bool hasFinalPrize);
// shows the picture of a town's card, scaled to the size of `image`
void ShowCard(Image& image, int bookID, ResLoader& loader);
// Shows the icon and the number of a reward. If `goods` is null, shows a crown, the ranking's prize.
void ShowReward(const msg::Sub<PlatEvent::GoodsCfg>& goods, Image& icon, Text& count);

}  // namespace TownBooks
