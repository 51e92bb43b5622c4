#pragma once
// Texts, rewards and pictures of towns, which are numbered from 1.

#include "engine/ui.h"
#include "features/dream_town/build_dream_model.h"
#include "framework/res_loader.h"

namespace TownBooks {

// Titles for rewards of boxes that haven't been shown yet.
inline constexpr auto kGrown = "YOUR TOWNS GROW", kAllBuilt = "ALL TOWNS ARE BUILT!";

inline int StyleOf(int bookID) { return (bookID - 1) / 2; }  // every two towns look alike

LocalBuildDreamCfg TextsOf(int bookID);
std::int64_t CoinsOf(int bookID, int level);                 // coins for the next star
std::int64_t CoinsOf(int bookID, int before, int after);     // coins for all stars between these levels
void ShowCard(Image& image, int bookID, ResLoader& loader);  // fits the card into the image
// Shows a reward. Null: shows a crown, as points count for the ranking then.
void ShowReward(const msg::Sub<PlatEvent::GoodsCfg>& goods, Image& icon, Text& count);

}  // namespace TownBooks
