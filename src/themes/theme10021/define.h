#pragma once
// A machine with five rows. Three scatters open a wheel of prizes. Tunnels on the reels collect coins.

namespace Theme10021 {

constexpr const char* kMachine = "10021";
constexpr int kWild = 1001, kScatter = 2001, kTunnel = 2011, kTicket = 2021, kCoin = 3001, kLargeCoin = 4001;
constexpr int kFirstJackpot = 21, kJackpots = 5, kGrand = 4;
constexpr int kSymbols[] = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9};

enum Boards { BaseBoard, FiveRows, SixRows, EightRows };  // free games use the last three boards

}  // namespace Theme10021
