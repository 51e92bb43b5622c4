#pragma once
// Enumerations that all machines share.

#include <cstdint>

// The feature that the player is in. Machines may add values of their own.
enum class E_FEATURE_GAME { FeatureNone, FeatureMainGame, FeatureFreeGame, FeatureBonusGame, FeaturePickGame };

// Whether a reply starts a feature, continues it or ends it.
enum class TURN_SPIN_STATUS { Start, Do, Finish };

enum class E_ERROR_CODE {
  Ok = 1,
  CoinNotEnough = -1000,
  BetCoinError = -1001,
  NoFreeTimes = -1002,
  SystemError = -1003,
  ReEnter = -1004,
  FeatureError = -1007
};

enum class BottomButtonState { None, Default, Spin, ForbidSpin, ForbidStop, Stop };
enum class BettingDisplayStatus { Empty = -1, Last, Normal, BonusNormal, FreeSpin, SpecialFreeSpin, InSpin };
enum class UIBigWinType { NONE, SMALL, NICE, BIG, SUPER, MEGA, UNLIMITE };

enum class AddTotalWinType {
  NORMAL_BASE_WIN,
  NORMAL_JACKPOT_WIN,
  NORMAL_BASE_JACKPOT_WIN,
  FREE_BASE_WIN,
  FREE_JACKPOT_WIN,
  FREE_BASE_JACKPOT_WIN,
  BONUS_WIN,
  CUSTOM_WIN
};

// The bet of a spin. `isAvg` is true in features that are played with the player's average bet.
struct SlotBetCfg {
  bool isAvg = false;
  std::int64_t bet = 0;
};
