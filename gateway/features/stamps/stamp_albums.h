#pragma once
// The players' albums of stamps. There is a new album every three months. An album consists of books. Each full book
// pays coins, and so does the full album.

#include <chrono>

#include "gateway/features/season_worth.h"
#include "gateway/player_record.h"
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
  static constexpr std::int32_t kFirstSpins[] = {1, 1, 2, 2, 3}, kFurtherSpins = 1;
  static constexpr std::int32_t kGoals[] = {5, 9, 13, 17, 21}, kGoalSpins[] = {3, 5, 8, 12, 20};
  static constexpr std::int64_t kBaseCoins = 10'000, kRounds[] = {50'000'000, 80'000'000, 120'000'000};
  static constexpr std::int64_t kStarCoins = 50'000;  // coins for each star of a duplicate that is turned into coins
  static constexpr std::int64_t BookCoins(int book) { return kBaseCoins * (50 + 10 * book); }
  // All amounts of coins in this class are for players at level 1. Returns the multiplier for this player.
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
  static constexpr int kSeasons = 4;  // seasons in a year, numbered 1 to 4
  int Quarter(const Player& player) const;
  std::int32_t Season(const Player& player) const { return Quarter(player) % kSeasons + 1; }
  // A season's number repeats each year. Returns the quarter in which the latest season with this number began.
  int QuarterOf(const Player& player, std::int32_t season) const;
  // Numbers of the seasons for which the player has an album. The current season is the last one.
  std::vector<std::int32_t> Seasons(const Player& player) const;
  static std::int64_t Begin(int quarter);
  void NextSeason(const Player& player);

  // --- The player's stamps ---
  PlatEvent::UserStampInfo Standing(const Player& player) const;
  void Keep(const Player& player, const PlatEvent::UserStampInfo& standing);
  // Number of copies of each stamp, in the album's order. Empty if the player has no album of that season.
  std::vector<std::int32_t> Counts(const Player& player, std::int32_t season) const;
  std::vector<std::int32_t> Counts(const Player& player) const;
  static std::vector<msg::Sub<PlatEvent::StampProp>> Props(std::int32_t season,
                                                           const std::vector<std::int32_t>& counts);
  static bool IsFull(const std::vector<std::int32_t>& counts, int book);
  static int Shiny(const std::vector<std::int32_t>& counts);

  using Changes = std::map<int, int>;  // index of a stamp in the album, and copies to add (or to remove, if negative)
  // Adds and removes copies of stamps, and notifies the player. Pays each book (a part of the album) that is full now.
  void Change(Player& player, const Changes& changes) { Change(player, Season(player), changes); }
  void Change(Player& player, std::int32_t season, const Changes& changes);
  void KeepCounts(const Player& player, const std::vector<std::int32_t>& counts);
  void KeepCounts(const Player& player, std::int32_t season, const std::vector<std::int32_t>& counts);
  static PlatEvent::PropInfo Prop(const PlatEvent::StampProp& prop);
  // Sum of the stars of all duplicates.
  static int Stars(const std::vector<std::int32_t>& counts);

  void Pay(Player& player, std::int64_t coins, Players::BalanceReason why);

 private:
  // Key of a saved number: how many seasons test events have skipped.
  static constexpr const char* kSeasonsAhead = "stamp seasons ahead";
  PlayerRecord<PlatEvent::StampSeasonInfo> AlbumOf(std::int32_t season) const {
    return {host_.players, "stamp album " + std::to_string(season)};
  }
  // Older versions saved albums under another name, and first numbered the seasons from 1 to 5. Returns null if they
  // have saved none for this quarter.
  msg::Sub<PlatEvent::StampSeasonInfo> OldAlbum(const Player& player, int quarter) const;
  std::int64_t Number(const Player& player, const char* note) const;

  void PayForBooks(Player& player, GatewayClient* client, std::int32_t season, const std::vector<std::int32_t>& before,
                   const std::vector<std::int32_t>& now, PlatEvent::UserStampInfo& standing);

  const FeatureHost host_;
  const PlayerRecord<PlatEvent::UserStampInfo> standing_{host_.players, "stamps"};
};
