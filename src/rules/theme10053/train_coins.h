#pragma once
// The symbols of the train machine, and what they pay.

namespace TrainCoins {

constexpr int kScatter = 30, kStaySymbol = 31, kWild = 1001, kCoin = 2000, kTrain = 5000, kFirstJackpot = 5001;
// Jackpots: kGrand if coins cover the whole board, kFortune if coins cover all cells around the train.
constexpr int kFortune = 3, kGrand = 4;
constexpr int kCoinsForRespins = 6, kCellsAroundTrain = 8;
constexpr int kGamesForSuper = 6;  // every sixth win of free games brings super free games

constexpr bool IsCoin(int symbol) { return symbol >= kCoin; }
constexpr int JackpotOf(int symbol) { return symbol >= kFirstJackpot ? symbol - kFirstJackpot : -1; }
// A coin's worth in tenths of the bet. 0 for the train, which is worth what it collects.
constexpr int TenthsOf(int symbol) {
  return symbol < kCoin || symbol >= kTrain ? 0 : symbol == kCoin ? 10 : symbol - kCoin;
}

}  // namespace TrainCoins
