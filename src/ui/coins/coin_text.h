#pragma once
// Coin amounts as texts: "1,234", "1.23M". All of it works on decimal digits, so no amount is ever off by one.

#include <cstdint>
#include <string>

#include "ui/coins/gold_kinds.h"

GoldTranCfg CoinStyle(EGoldShowType type);

// Writes an amount. If it has more than `overPower` digits, K, M, B, T or Q shorten it. `scale` multiplies it first.
std::string CoinText(std::string gold, const GoldTranCfg& style, int overPower, int scale = 1);

int DigitsWithSeparators(std::int64_t amount);
// Writes an amount in a fixed unit. `indentLevel`: 0: none, 1: K, 2: M and so on. An amount below the unit gets a
// smaller one.
std::string CoinTextInUnits(std::int64_t amount, int indentLevel, const GoldTranCfg& style, int scale = 1);
