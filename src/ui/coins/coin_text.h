#pragma once
// Coin amounts as texts: "1,234", "1.23M". All of it works on decimal digits, so no amount is ever off by one.

#include <cstdint>
#include <string>
#include <vector>

#include "ui/coins/gold_kinds.h"

GoldTranCfg CoinStyle(EGoldShowType type);

// From `overPower` digits on, K, M, B, T and Q shorten it. `scale` multiplies what is shown.
std::string CoinText(std::string gold, const GoldTranCfg& style, int overPower, int scale = 1);

// Whole where all of them have no more digits than that, else all in the largest unit that leaves something of each.
std::vector<std::string> FittingTexts(const std::vector<std::int64_t>& amounts, int digits, int scale = 1);
// A bet and what is added to it, in the largest one's unit and with all their decimals: he compares it with what he
// pays.
std::vector<std::string> StakeTexts(const std::vector<std::int64_t>& parts, int digits, int scale = 1);
int FittingUnit(const std::vector<std::int64_t>& amounts, int scale = 1);  // that one: 1 for K, 3 for B
// "9.018B": with decimals enough to be seen climbing, and always as many, so that the text stands still.
std::string ClimbingText(std::int64_t amount, int unit);

int UnitOf(std::int64_t amount, int digits, int scale = 1);  // that leaves so many digits of it: 1 for K
int DigitsWithSeparators(std::int64_t amount);
int DigitsOf(std::int64_t amount);
// In units of 1000 to that level: 1 for K. An amount below the unit is written as it is.
std::string CoinTextInUnits(std::int64_t amount, int indentLevel, const GoldTranCfg& style, int scale = 1);
