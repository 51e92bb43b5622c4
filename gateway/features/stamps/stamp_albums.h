#pragma once
// The players' albums of stamps. A season lasts three months. Full books pay, and so does the full album, which can
// then be filled again, for more.

#include <chrono>

#include "gateway/features/season_worth.h"
#include "gateway/kept.h"
#include "protocol/command_ids.h"
#include "rules/stamps.h"

namespace PlatEvent {
struct StampProp;
struct StampSeasonInfo;
struct UserStampInfo;
}  // namespace PlatEvent

class StampAlbums {
 public:
  static constexpr std::int32_t kUnlockLevel = 14, kSection = 1;
  static constexpr std::int32_t kFirstSpins[] = {1, 1, 2, 2, 3}, kFurtherSpins = 1;               // of the shiny slot
  static constexpr std::int32_t kGoals[] = {5, 9, 13, 17, 21}, kGoalSpins[] = {3, 5, 8, 12, 20};  // of shiny stamps
  static constexpr std::int64_t kBaseCoins = 10'000, kRounds[] = {50'000'000, 80'000'000, 120'000'000};
  static constexpr std::int64_t kStarCoins = 50'000;  // for a star of what he has more than once
  static constexpr std::int64_t BookCoins(int book) { return kBaseCoins * (50 + 10 * book); }
  // By how much all these are multiplied for him.
  std::int64_t Worth(const Player& player) const {
    return SeasonWorth(host_, "stamps worth " + std::to_string(Quarter(player))).Of(player);
  }

  static constexpr std::int32_t Kind(int place) {
    const int inBook = place % StampRules::kInBook;
    return inBook == 8 ? StampRules::kShiny : inBook >= 6 ? StampRules::kRoyal : StampRules::kCommon;
  }
  static constexpr std::int32_t Stars(int place) {
    constexpr std::int32_t kStars[StampRules::kInBook] = {1, 1, 1, 2, 2, 3, 3, 4, 5};
    return kStars[place % StampRules::kInBook];
  }

  explicit StampAlbums(const FeatureHost& host) : host_(host) {}

  // --- Seasons ---
  static constexpr int kSeasons = 5;  // then they begin anew
  int Quarter(const Player& player) const;
  std::int32_t Season(const Player& player) const { return Quarter(player) % kSeasons + 1; }
  // The latest season with that number.
  int QuarterOf(const Player& player, std::int32_t season) const;
  // All of which he still has an album, the present one last.
  std::vector<std::int32_t> Seasons(const Player& player) const;
  static std::int64_t Begin(int quarter);
  void NextSeason(const Player& player);

  // --- What he has ---
  PlatEvent::UserStampInfo Standing(const Player& player) const;
  void Keep(const Player& player, const PlatEvent::UserStampInfo& standing);
  // How many of each, by their places; none when he had no album in that season.
  std::vector<std::int32_t> Counts(const Player& player, std::int32_t season) const;
  std::vector<std::int32_t> Counts(const Player& player) const;
  static std::vector<msg::Sub<PlatEvent::StampProp>> Props(std::int32_t season,
                                                           const std::vector<std::int32_t>& counts);
  static bool IsFull(const std::vector<std::int32_t>& counts, int book);
  static int Shiny(const std::vector<std::int32_t>& counts);

  // Copies come and go; he hears of it, and of books that are full now.
  using Changes = std::map<int, int>;  // by place
  void Change(Player& player, const Changes& changes) { Change(player, Season(player), changes); }
  void Change(Player& player, std::int32_t season, const Changes& changes);
  void KeepCounts(const Player& player, const std::vector<std::int32_t>& counts);
  void KeepCounts(const Player& player, std::int32_t season, const std::vector<std::int32_t>& counts);
  static PlatEvent::PropInfo Prop(const PlatEvent::StampProp& prop);
  // All stars of what he has more than once.
  static int Stars(const std::vector<std::int32_t>& counts);

  void Pay(Player& player, std::int64_t coins, Players::Why why);

 private:
  static constexpr const char* kAhead = "stamp seasons ahead";  // a note
  Kept<PlatEvent::StampSeasonInfo> AlbumOf(std::int32_t season) const {
    return {host_.players, "stamps of season " + std::to_string(season)};
  }
  std::int64_t Number(const Player& player, const char* note) const;

  void PayForBooks(Player& player, GatewayClient* client, std::int32_t season, const std::vector<std::int32_t>& before,
                   const std::vector<std::int32_t>& now, PlatEvent::UserStampInfo& standing);

  const FeatureHost host_;
  const Kept<PlatEvent::UserStampInfo> standing_{host_.players, "stamps"};
};
