#pragma once
// What players own beside their coins, and how a reward becomes theirs:
//
//   host.goods.Give(player, RewardInfo{.coin = 5'000'000, .gold = 50});
//
// Whoever shows the reward does that after this call: the balance is the new one by then.

#include "gateway/kept.h"

namespace PlatEvent {
struct ExpireProp;
struct PropExpireInfo;
struct PropInfo;
struct RewardInfo;
struct Rsp_PropInfo;
struct StampPackage;
}  // namespace PlatEvent

class Goods : public MessageTable {
 public:
  Goods(Gateway& gateway, Players& players);
  static constexpr std::int32_t kVipPoints = 10001;  // their number among goods
  static constexpr std::int32_t kForGood = -1;       // the time of a prop that never runs out

  // Coins, diamonds, VIP points and props; he is told when he is here. A prop that runs out gets its end and, when it
  // has none, a number of its own, also in `reward`.
  // Coins are shown by whoever shows the reward; with Why::Gift at once.
  void Give(Player& player, PlatEvent::RewardInfo& reward, Players::Why coins = Players::Why::ShownLater);

  int Count(const Player& player, int propID);
  void Add(const Player& player, int propID, int count);  // also below 0
  // Those that have not run out.
  std::vector<msg::Sub<PlatEvent::ExpireProp>> Timed(const Player& player, int propID);
  void Use(const Player& player, const PlatEvent::ExpireProp& prop);  // it is gone

  std::function<void(const Player& player, std::int64_t points)> addVipPoints;           // by whoever keeps them
  std::vector<std::function<void(const Player& player, int propID, int count)>> onUsed;  // of what he had
  std::function<void(Player& player, PlatEvent::StampPackage& package)> openStamps;  // puts stamps in, and gives them

  GatewayClient* ClientOf(const Player& player);  // none while he is away

 private:
  using Props = std::vector<msg::Sub<PlatEvent::PropInfo>>;
  msg::Sub<PlatEvent::Rsp_PropInfo> Load(const Player& player);
  void Tell(const Player& player, Props changed);
  void AddTimed(const Player& player, PlatEvent::PropExpireInfo& prop);
  std::int64_t Now() const { return gateway_.nowMillis() / 1000; }

  Gateway& gateway_;
  Players& players_;
  const Kept<PlatEvent::Rsp_PropInfo> props_{players_, "props"};
};
