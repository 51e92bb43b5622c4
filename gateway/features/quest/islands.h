#pragma once
// The player's progress in the journey: the islands, their cities, and unclaimed rewards.

#include "gateway/features/features.h"
#include "gateway/features/quest/quest_steps.h"
#include "gateway/play/rng.h"
#include "gateway/player_record.h"

namespace PlatEvent {
struct NewIsland;
struct Rsp_NewIslandQuest;
}  // namespace PlatEvent

class Islands {
 public:
  using State = msg::Sub<PlatEvent::Rsp_NewIslandQuest>;
  // Base amounts of the coins in the cities' chests: on the journey, and on the new players' island.
  static constexpr std::int64_t kBoxCoins = 10'000, kRookieCoins = 300'000;

  static constexpr int kSectors = 6;  // number of sectors of an island's wheel

  explicit Islands(const FeatureHost& host) : host_(host) {}

  State Load(const Player& player) const;
  void Keep(const Player& player, const PlatEvent::Rsp_NewIslandQuest& journey) const {
    journey_.Keep(player, journey);
  }
  State Begin(const Player& player, std::int32_t round) const;
  // Adapts the goals of an island's missions to the player's bets, until the player has made progress in them.
  void Reach(const Player& player, std::int32_t island) const;

  // Returns the player's progress in the cities of an island, or null if none is saved. Each city has a slot machine
  // and missions.
  State CitiesOf(const Player& player, std::int32_t island) const;
  void KeepCities(const Player& player, const PlatEvent::Rsp_NewIslandQuest& cities) const;
  static std::vector<msg::Sub<PlatEvent::MissionInfo>> Missions(const PlatEvent::Rsp_NewIslandQuest& cities,
                                                                std::int32_t city);

  // Returns true if a city's chest is open. `place`: index of the city on the island
  static bool IsOpened(const PlatEvent::Rsp_NewIslandQuest& cities, std::size_t place);
  static void Open(PlatEvent::Rsp_NewIslandQuest& cities, std::size_t place);
  // Players who finish the last island start again at the first one, with more coins in the chests. Returns this bonus:
  // 0.1 means 10% more.
  static double Gain(const PlatEvent::Rsp_NewIslandQuest& journey);
  // Returns a chest's reward, and marks it as paid. Returns none if the reward isn't earned, or was already paid.
  std::optional<PlatEvent::RewardInfo> OpenChest(const Player& player, PlatEvent::Rsp_NewIslandQuest& cities,
                                                 std::size_t place) const;
  // Returns the prize of a spin of the island's wheel, and marks it as paid. Returns none if the prize isn't earned, or
  // was already paid.
  static std::optional<PlatEvent::RewardInfo> SpinWheel(PlatEvent::NewIsland& island, std::size_t spin, int sector);
  // Returns the sum of all unclaimed rewards of an island, and marks them as paid.
  PlatEvent::RewardInfo TakeAll(const Player& player, std::int32_t island, Rng& rng) const;

 private:
  PlayerRecord<PlatEvent::Rsp_NewIslandQuest> Island(std::int32_t number) const {
    return {host_.players, "quest island " + std::to_string(number)};
  }
  std::int32_t BeginIsland(const Player& player, std::int32_t round, std::int32_t island) const;

  const FeatureHost host_;
  const PlayerRecord<PlatEvent::Rsp_NewIslandQuest> journey_{host_.players, "quest"};
};
