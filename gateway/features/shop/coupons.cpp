#include "gateway/features/shop/coupons.h"

#include "base/time_units.h"
#include "gateway/features/goods_lists.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;

void GiveCoupon(const FeatureHost& host, Player& player, std::int32_t prop, std::int32_t percent) {
  RewardInfo reward;
  reward.propInfo.push_back(PropExpireInfo{.propID = prop, .time = std::int32_t(kDaySeconds), .extInt = percent});
  host.goods.Give(player, reward);
  GatewayClient* const client = host.goods.ClientOf(player);
  if (!client) return;
  // Sends the notice shortly after the login. During the login, the game would save the coupon for the previous player.
  constexpr double kLogsIn = 0.2;
  client->After(kLogsIn, [client, prop, given = msg::Sub<RewardInfo>(std::move(reward))] {
    if (prop == GoodsLists::kCoupon)
      client->Send(Lobby(COUPON_LOGIN_REWARD), Rsp_CouponLoginReward{.reward = given});
    else
      client->Send(Lobby(SAVE_COUPON_LOGIN_REWARD), Rsp_SaveCouponLoginReward{.reward = given});
  });
}
