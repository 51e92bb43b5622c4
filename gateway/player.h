#pragma once
// A player's data, as the gateway saves it.

#include <cstdint>
#include <string>
#include <vector>

struct Player {
  std::int64_t userID = 0;
  std::string nickName = "Guest", picUrl = "6", picUrl2 = "1";
  std::int64_t sex = 1;
  std::int64_t createTime = 0;  // Unix seconds
  std::int64_t logins = 0;
  std::int64_t coins = 5'100'000;
  std::int64_t level = 1;
  std::int64_t points = 0;  // experience points since the last level
  // Number of spins. At 0, the player is led to the first machine before the lobby.
  std::int64_t totalSpin = 0;
  std::int64_t totalWins = 0, biggestWin = 0;
  std::int64_t jpHit = 0, biggestJp = 0;
  std::int64_t guideDot = 0;  // last step of the guide that the player has seen
  std::int64_t clientSt = 0;  // one bit for each notice that is shown only once; 1: it was shown
  std::int64_t pbStatus = 1;  // bit 0 is set for players whose features are unlocked one by one
  std::string country = "US";
  std::int64_t frame = 0, theme = 0;  // ID of the frame around the player's picture, and of the lobby's theme
  // 1 if the player has chosen the name or the picture in the game; 0 if it comes from the account
  std::int64_t hasOwnName = 0, hasOwnPicture = 0;
  // The lobby's timed bonuses:
  //   - silverAt, goldAt: when the next egg can be collected, in Unix milliseconds
  //   - miniSlotSteps, wheelSteps: eggs that were collected towards each bonus game
  std::int64_t silverAt = 0, goldAt = 0;
  std::int64_t miniSlotSteps = 0, wheelSteps = 0;
  std::int64_t diamonds = 100;
  std::int64_t paid = 0;                    // total price of all purchases, in cents
  std::int64_t usualBet = 30'000;           // average of recent bets
  std::int64_t lastBet = 0, lastBetAt = 0;  // the last spin's bet, and its time in Unix seconds; not saved
  // The next four values follow the player's level and bets, but don't change while the player is at a machine.
  // `proposedBet`: the bet that is set at a new machine
  std::int64_t proposedBet = 30'000;
  std::int64_t worth = 1;      // factor for rewards and for the goals of missions; both are configured for beginners
  std::int64_t packWorth = 1;  // factor for the coins of products that cost money
  // Gifts are worth a multiple of this bet. It is the proposed bet, but at most the usual bet at the player's level.
  std::int64_t giftBet = 30'000;
  // Returns the coins with which this player can play as many spins as a beginner with `beginners` coins.
  std::int64_t ScaleCoins(std::int64_t beginners) const;
  // Like ScaleCoins, but grows with `proposedBet`, which can be higher than `giftBet`.
  std::int64_t ScaleShowCoins(std::int64_t beginners) const;
  // Returns the smallest worth of a gift: one `proposedBet`, but at most five times `giftBet`.
  std::int64_t MinimumGift() const;
  // Returns the smallest amount of coins for an earned reward. It is larger than the smallest gift.
  std::int64_t MinimumEarned() const;
  // Returns the highest of `bets` up to `usual` for which the coins pay 30 spins. If there is none: the lowest bet.
  std::int64_t Fitting(const std::vector<std::int64_t>& bets, std::int64_t usual) const;
  void SkipGuides();  // skips all guides, and opens the features of the player's level

  static Player newcomer;  // the data that new players begin with
};
inline Player Player::newcomer;
