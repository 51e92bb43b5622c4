#pragma once
// The server's IDs for goods and props.

namespace Define::C_Common {

enum class GoodsInfoType { Prop = 1, Gold, Diamond = 6, ShiWu = 20, rmbDavuvaHBQuan = 18, Stamp = 70 };
namespace GoodsCfgType {
enum : int {
  MissionPoint = -5,
  Energy = -4,
  Fast = -3,
  AutoSpin = -2,
  Lottery = -1,
  GOLD = 1,
  DIAMOND = 2,
  STAMP = 3,
  Prop = 4,
  Buff = 5,
  ShiWu = 6,
  ShopStamp = 7,
  MergeProp = 20001,
};
}
enum class PropId {
  VERSATILE_STAMPS = 1,
  DOUBLE_EXP,
  DOUBLE_COIN,
  NEW_PUB,
  LOUNGE_PASS,
  COUPON,
  PigCoupon,
  MYSTIC_STAMPS
};
namespace SubPropID {
inline constexpr int Double = 0, X5 = 5, X5_EXP = 5, X5_COIN = 5;
}
namespace GoodsID {
enum : int {
  LoungeCard = 5,
  VIP = 10001,
  MISSIONPASS = 10002,
  GAMEMASTER = 10003,
  NormalStamp = 10004,
  GoldStamp = 10005,
  RainbowStamp = 10006,
  MergeProp = 20001,
  MergeProp1 = 20002,
  MergeProp2 = 20003,
  MergeProp3 = 20004,
  ExchangeCoin = 30001,
  ShopTreasure = 30002,
  SignTreasure = 30003,
  MissionTreasure = 30004,
  BuyTreasure = 30005,
  IslandSplinter = 30006,
  IslandWildStamp = 30007,
  IslandGreenStamp = 30008,
  IslandBlueStamp = 30009,
  IslandPurpleStamp = 30010,
  IslandGoldStamp = 30011,
  IslandGoldPassExchange = 30012,
  NewTaskPoint = 30014,
  HalloweenTheme = 43001,
  Skip = 100001,
  DoubleSpin = 100002,
  LoungePoint = 100010,
  BuidDreamBox_1 = 100011,
  BuidDreamBox_2 = 100012,
  BuidDreamBox_3 = 100013,
  BuidDreamBox_4 = 100014,
  BuidDreamBox_5 = 100015,
  BuildDreamRankPoint = 100016,
  ShopGashapon_1 = 100017,
  ShopGashapon_2 = 100018,
  ShopGashapon_3 = 100019,
  HalloweenPassExp = 100020,
  HalloweenSliverMarble = 100021,
  HalloweenGoldMarble = 100022,
};
}

}  // namespace Define::C_Common
