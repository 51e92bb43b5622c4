#pragma once
// What screens tell of a town. Towns are numbered from 1 on.

#include "engine/ui.h"
#include "features/dream_town/build_dream_model.h"
#include "framework/res_loader.h"

namespace TownBooks {

// What boxes have brought him, until he has seen it.
inline constexpr auto kGrown = "YOUR TOWNS GROW", kAllBuilt = "ALL TOWNS ARE BUILT!";

inline int StyleOf(int bookID) { return (bookID - 1) / 2; }  // each two towns look alike

LocalBuildDreamCfg TextsOf(int bookID);
std::int64_t CoinsOf(int bookID, int level);                 // for its next star
std::int64_t CoinsOf(int bookID, int before, int after);     // for all between them
void ShowCard(Image& image, int bookID, ResLoader& loader);  // as large as the image is
// None: from here on points count for the ranking.
void ShowReward(const msg::Sub<PlatEvent::GoodsCfg>& goods, Image& icon, Text& count);

}  // namespace TownBooks
