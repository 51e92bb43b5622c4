#pragma once
// A simulated player, to find out whether rewards fit the bets. The player comes each day, or for the first time. The
// player spins at the bets that the machines propose, and collects all rewards.

#include <map>
#include <optional>
#include <set>

#include "gateway/players.h"

struct RegularStart {
  std::int64_t level, coins, bet;  // `bet` is the player's average bet in recent time
};

class RegularPlayer {
 public:
  // `files` is an empty folder for the player's data. `seed` determines all random numbers. `start` is none for a new
  // player.
  RegularPlayer(const std::string& files, const std::optional<RegularStart>& start, std::uint64_t seed);
  ~RegularPlayer();

  // Plays the next day: three visits of about 40 spins.
  void PlayDay();
  // Plays at one machine, as a new player does on the first evening. Each call uses another machine.
  void TryMachine(int spins);

  const Player& PlayerData() const { return *player_; }
  std::int64_t Bet() const { return bet_; }
  // The coins that the player has got since the start, by their source.
  const std::map<std::string, std::int64_t>& Earned() const { return earned_; }
  int LoweredBets() const { return lowered_; }
  // Number of different stamps that the player has of this season's album. Updated when the player collects stamps.
  int Stamps() const { return stamps_; }
  // IDs of the goods with a time limit that the player has got.
  const std::set<std::int32_t>& Given() const { return given_; }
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
  std::int32_t Ask(std::int64_t bet);  // asks for a spin; returns the error code of the reply; 0: the spin is accepted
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
      1'750'032'000'000;  // in Unix milliseconds; the exact beginning of a day on the server
  std::int64_t now_ = kStartTime;
  std::uint64_t seed_;
  std::vector<std::int64_t> bets_;
  std::int64_t bet_ = 0;
  int stamps_ = 0, visits_ = 0, lowered_ = 0, broke_ = 0;
  std::map<std::string, std::int64_t> earned_;
  std::set<std::int32_t> given_;
};
