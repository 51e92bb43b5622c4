#pragma once
// Coin amounts as texts: "1,234", "1.23M". All of it works on decimal digits, so no amount is ever off by one.

#include <cstdint>
#include <string>

#include "ui/coins/gold_kinds.h"

GoldTranCfg CoinStyle(EGoldShowType type);

// From `overPower` digits on, K, M, B, T and Q shorten it. `scale` multiplies what is shown.
std::string CoinText(std::string gold, const GoldTranCfg& style, int overPower, int scale = 1);

int DigitsWithSeparators(std::int64_t amount);
// In units of 1000 to that level: 1 for K. An amount below the unit has its own.
std::string CoinTextInUnits(std::int64_t amount, int indentLevel, const GoldTranCfg& style, int scale = 1);
