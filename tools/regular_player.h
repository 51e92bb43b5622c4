#pragma once
// A simulated player, who comes each day or for the first time, spins at the proposed bets, and collects all rewards.
// The player's coins show whether rewards fit the bets.

#include <map>
#include <optional>
#include <set>

#include "gateway/players.h"

struct RegularStart {
  std::int64_t level, coins, bet;  // the bet is the average of recent bets
};

class RegularPlayer {
 public:
  // `files`: an empty folder. `seed`: for all random numbers. `start`: none for a new player.
  RegularPlayer(const std::string& files, const std::optional<RegularStart>& start, std::uint64_t seed);
  ~RegularPlayer();

  // Plays the next day: three visits of about 40 spins.
  void PlayDay();
  // Plays one machine of a new player's first evening, each time another one.
  void TryMachine(int spins);

  const Player& PlayerData() const { return *player_; }
  std::int64_t Bet() const { return bet_; }
  // Coins since the start, by their source.
  const std::map<std::string, std::int64_t>& Earned() const { return earned_; }
  int LoweredBets() const { return lowered_; }
  // Number of different stamps in the season's album, when the player last collected stamps.
  int Stamps() const { return stamps_; }
  const std::set<std::int32_t>& Given() const { return given_; }  // IDs of the timed props that the player has got
  int TimesBroke() const { return broke_; }

 private:
  class Connection;

  void LogIn();
  void Visit(int spins);
  void Play(int spins, std::int64_t secondsEach);
  void Ask(MessageId id, const msg::Message& request);
  void Collect(const char* from, MessageId id, const msg::Message& request);
  void CollectAll();
  void CollectMails();
  void CollectGems();
  void CollectJourney();
  void CollectStamps();
  void CollectWelcome();
  void PlayPipes();
  std::int32_t Machine();
  std::int32_t NextInLobby();
  void SitDown(std::int32_t scene);
  void ChooseBet();
  void Spin();
  std::int32_t Ask(std::int64_t bet);  // returns the error code; 0: the spin is accepted
  void EndTurn();
  void Wait(std::int64_t seconds);
  template <class T>
  msg::Sub<T> Answer(MessageId id) const;

  Gateway gateway_;
  std::shared_ptr<GatewayClient> client_;
  Connection* connection_ = nullptr;
  Players* players_ = nullptr;
  Player* player_ = nullptr;
  static constexpr std::int64_t kStartTime =
      1'750'032'000'000;  // in Unix milliseconds; a day of the server begins then
  std::int64_t now_ = kStartTime;
  std::uint64_t seed_;
  std::vector<std::int64_t> bets_;
  std::int64_t bet_ = 0;
  int stamps_ = 0, visits_ = 0, lowered_ = 0, broke_ = 0;
  std::map<std::string, std::int64_t> earned_;
  std::set<std::int32_t> given_;
};
