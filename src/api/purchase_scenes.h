#pragma once
// Where in the game a product is offered.

enum class ItemSceneID {
  None,
  Shop,
  Bank,
  ShopPass,
  Island,
  Challenge,
  FGift,
  InfiShop,
  MonthCard,
  SpeedGift,
  FirstPayGift,
  NormalGift = 12,
  LimitGift,
  NewIsland = 15,
  NewSlotsPass,
  GrowthFund,
  TreasureGift,
  BrokeGift,
  Gacha,
  HalloweenPass = 22,
  HalloweenMarble,
  BingoSpins
};
