#pragma once
// Seasons end in the open. Some days ahead the player is told, and once one is over he hears what he has reached in it.
// Each feature brings a row for its own (ui/feature.h).

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

struct Season {
  std::string_view what;            // the same word as its offer has (ui/popup/offers.h)
  const char *name, *icon;          // as its lobby button
  std::int64_t (*end)();            // Unix seconds; 0: he has no part in one
  std::string (*reached)();         // as he stands now: "Level 14 of 30"; empty while that isn't known
  bool isToldAfterwards = false;    // no other screen tells that it is over
  std::string (*left)() = nullptr;  // how he stands, with what he has yet to use before its end
};

namespace Seasons {

void Add(std::span<const Season> rows);
void Follow();                               // notes down how he stands
std::string LastOne(std::string_view what);  // "Last season: Level 14 of 30"; empty: he had no part in it

// What he has yet to be told.
struct News {
  const Season* season;
  std::int64_t end;
  std::string reached;
  bool isOver = false;
};
std::vector<News> Due();
void Told(std::span<const News> news);

}  // namespace Seasons
