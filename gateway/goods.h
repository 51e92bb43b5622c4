#pragma once
// What players own besides coins, and how to give them a reward:
//
//   host.goods.Give(player, RewardInfo{.coin = 5'000'000, .gold = 50});
//
// This call changes the balance. So send the message that shows the reward after it.

#include "api/goods_ids.h"
#include "gateway/player_record.h"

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
  static constexpr std::int32_t kVipPoints = Define::C_Common::GoodsID::VIP;
  static constexpr std::int32_t kForGood = -1;  // `time` of a prop that never expires

  // Gives the player a reward, and notifies the game. Adds the end times and IDs of props to `reward`.
  void Give(Player& player, PlatEvent::RewardInfo& reward,
            Players::BalanceReason coins = Players::BalanceReason::ShownLater);

  int Count(const Player& player, int propID);
  void Add(const Player& player, int propID, int count);  // a negative count removes some
  // The player's props of that kind that haven't expired.
  std::vector<msg::Sub<PlatEvent::ExpireProp>> Timed(const Player& player, int propID);
  void Use(const Player& player, const PlatEvent::ExpireProp& prop);  // removes the prop

  // gives VIP points; the VIP club sets this function
  std::function<void(const Player& player, std::int64_t points)> addVipPoints;
  std::vector<std::function<void(const Player& player, int propID, int count)>> onUsed;
  std::function<void(Player& player, PlatEvent::StampPackage& package)> openStamps;  // draws and gives the stamps

  GatewayClient* ClientOf(const Player& player);  // null while the player is offline

 private:
  using Props = std::vector<msg::Sub<PlatEvent::PropInfo>>;
  msg::Sub<PlatEvent::Rsp_PropInfo> Load(const Player& player);
  void Tell(const Player& player, Props changed);
  void AddTimed(const Player& player, PlatEvent::PropExpireInfo& prop);
  std::int64_t Now() const { return gateway_.nowMillis() / 1000; }

  Gateway& gateway_;
  Players& players_;
  const PlayerRecord<PlatEvent::Rsp_PropInfo> props_{players_, "props"};
};
