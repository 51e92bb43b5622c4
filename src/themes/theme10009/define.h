#pragma once
// Three coins win respins, in which dolls (special symbols) raise, double or gather the coins.

#include "rules/theme10009/dolls.h"

namespace Theme10009 {

constexpr const char* kMachine = "10009";
constexpr int kPlainSymbols = 10, kWild = 1001, kLastWild = 1003, kScatter = 2001;  // all wilds share a picture
constexpr int kSymbolsForFeature = 3;  // number of scatters for free games, and of coins for respins

enum Board { BaseBoard, FreeBoard, RespinBoard };

void Play(const char* sound);

}  // namespace Theme10009
