#pragma once
// The machine of the world hunt, a feature in which players collect cards. A full book of cards wins free games here.

namespace Theme10070 {

constexpr const char* kMachine = "10070";
constexpr int kSymbols = 11, kWild = 1001, kCoin = 2001;
constexpr int kFirstLowCard = 7;  // this symbol and all after it up to kSymbols are low cards

enum Board { BaseBoard, LowBoard, HighBoard };
enum Crew { Dragon, Camel, Bull, Jaguar, kCrew };

}  // namespace Theme10070
