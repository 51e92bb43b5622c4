#pragma once
// How far a player is on his journey: islands, their cities, and what waits there.

#include "gateway/features/features.h"
#include "gateway/features/quest/quest_steps.h"
#include "gateway/kept.h"
#include "gateway/play/chance.h"

namespace PlatEvent {
struct NewIsland;
struct Rsp_NewIslandQuest;
}  // namespace PlatEvent

class Islands {
 public:
  using State = msg::Sub<PlatEvent::Rsp_NewIslandQuest>;
  static constexpr std::int64_t kBoxCoins = 10'000, kRookieCoins = 300'000;  // more in each next chest or box

  static constexpr int kSectors = 6;  // of an island's wheel

  explicit Islands(const FeatureHost& host) : host_(host) {}

  State Load(const Player& player) const;
  void Keep(const Player& player, const PlatEvent::Rsp_NewIslandQuest& journey) const {
    journey_.Keep(player, journey);
  }
  State Begin(const Player& player, std::int32_t round) const;
  // He has reached that island. Until he has done something there, its tasks follow his bets.
  void Reach(const Player& player, std::int32_t island) const;

  // Of one island. Without any, he has never been there.
  State CitiesOf(const Player& player, std::int32_t island) const;
  void KeepCities(const Player& player, const PlatEvent::Rsp_NewIslandQuest& cities) const;
  static std::vector<msg::Sub<PlatEvent::MissionInfo>> Missions(const PlatEvent::Rsp_NewIslandQuest& cities,
                                                                std::int32_t city);

  // All cities tell of all chests: each has its own bit.
  static bool IsOpened(const PlatEvent::Rsp_NewIslandQuest& cities, std::size_t place);
  static void Open(PlatEvent::Rsp_NewIslandQuest& cities, std::size_t place);
  // By how much chests pay more than those of the first round.
  static double Gain(const PlatEvent::Rsp_NewIslandQuest& journey);
  // Takes out what is due there. None: it is not.
  std::optional<PlatEvent::RewardInfo> OpenChest(const Player& player, PlatEvent::Rsp_NewIslandQuest& cities,
                                                 std::size_t place) const;
  static std::optional<PlatEvent::RewardInfo> SpinWheel(PlatEvent::NewIsland& island, std::size_t spin, int sector);
  // All of that at once.
  PlatEvent::RewardInfo TakeAll(const Player& player, std::int32_t island, Chance& chance) const;

 private:
  Kept<PlatEvent::Rsp_NewIslandQuest> Island(std::int32_t number) const {
    return {host_.players, "quest island " + std::to_string(number)};
  }
  std::int32_t BeginIsland(const Player& player, std::int32_t round, std::int32_t island) const;

  const FeatureHost host_;
  const Kept<PlatEvent::Rsp_NewIslandQuest> journey_{host_.players, "quest"};
};
