#pragma once
// Writes amounts of coins as texts: "1,234", "1.23M". All calculations use decimal digits, so that no amount is ever
// off by one.

#include <cstdint>
#include <string>

#include "ui/coins/gold_kinds.h"

GoldTranCfg CoinStyle(EGoldShowType type);

// Writes an amount, multiplied by `scale`. An amount with more than `overPower` digits is shortened, such as "1.5M".
std::string CoinText(std::string gold, const GoldTranCfg& style, int overPower, int scale = 1);

int DigitsWithSeparators(std::int64_t amount);
// Writes an amount in the unit `indentLevel`: 0 for none, 1 for K, 2 for M and so on. Smaller amounts get a smaller
// unit. With one or two digits before the unit, a decimal is kept: "1.8M".
std::string CoinTextInUnits(std::int64_t amount, int indentLevel, const GoldTranCfg& style, int scale = 1);
