#pragma once

// Ways to write an amount of coins. The names end with the number of decimals: none, _1 or _2.
enum class EGoldShowType {
  Default,
  Default_1,
  Default_2,
  NotScale,
  NotScale_1,
  NotScale_2,
  NotSep,
  NotSep_1,
  NotSep_2,
  DefaultUP,
  DefaultUP_1,
  DefaultUP_2,
  NotScaleFloor,
  NotScaleFloor_1,
  NotScaleFloor_2,
  DefaultAnim,
  DefaultAnim_1,
  DefaultAnim_2
};
struct GoldTranCfg {
  int remainPower = 0;     // maximum number of decimals
  int floorType = -1;      // -1: rounds down, 1: up, 0: to the nearest
  bool bNotScale = false;  // true: writes the real amount, without the factor by which shown coins are multiplied
  int sepType = 1;         // 1: "," between thousands
};
