#pragma once
// What the gateway knows of a player.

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
  std::int64_t points = 0;  // experience since the last level
  // One who never span is led to his first machine before he sees the lobby.
  std::int64_t totalSpin = 0;
  std::int64_t totalWins = 0, biggestWin = 0;
  std::int64_t jpHit = 0, biggestJp = 0;
  std::int64_t guideDot = 0;  // the guide's last step that he saw
  std::int64_t clientSt = 0;  // bits of what is shown only once
  std::int64_t pbStatus = 1;  // bit 0: features open to him level by level
  std::string country = "US";
  std::int64_t frame = 0, theme = 0;               // around his picture, and of his lobby
  std::int64_t hasOwnName = 0, hasOwnPicture = 0;  // chosen in the game: they hold over those of his account
  // Of the lobby's bonuses: when they are due, in milliseconds, and how far he is on the way to their games.
  std::int64_t silverAt = 0, goldAt = 0;
  std::int64_t miniSlotSteps = 0, wheelSteps = 0;
  std::int64_t diamonds = 100;
  std::int64_t paid = 0;                    // in all, in cents
  std::int64_t usualBet = 30'000;           // that he has played of late
  std::int64_t lastBet = 0, lastBetAt = 0;  // in Unix seconds; an evening's matter, so nobody keeps it
  // These change when he logs in, and grow when he leaves a machine: each time the game asks anew for all that it
  // shows, so that he is paid what his screens have promised.
  std::int64_t proposedBet = 30'000;  // in a machine that doesn't know him; what he does each day is made for it
  std::int64_t worth = 1;             // rewards and tasks are made for beginners, and multiplied by this
  std::int64_t packWorth = 1;         // the same for whatever costs money
  std::int64_t giftBet = 30'000;      // the same, as far as it is usual at his level: gifts are counted in such spins
  std::int64_t SpinsOf(std::int64_t beginners) const;  // coins that are worth as many of them
  // The same for what opens with a show. It follows his bet much farther.
  std::int64_t ShownOf(std::int64_t beginners) const;
  // No gift is less: a spin that he plays, or five that are usual.
  std::int64_t LeastGift() const;
  // What he has earned by playing is no less: three spins that he plays, or nine that are usual.
  std::int64_t LeastEarned() const;
  // Of these bets his usual one, as long as his coins last for it, else the highest for which they do.
  std::int64_t Fitting(const std::vector<std::int64_t>& bets, std::int64_t usual) const;
  void SkipGuides();  // he knows the game, and all is open that his level allows

  static Player newcomer;  // what somebody has who comes for the first time
};
inline Player Player::newcomer;
