#pragma once
// A player who comes each day, or for the first time: he spins at the bet that his machine proposes, and collects
// whatever the gateway has for him. What his coins do shows whether rewards and stakes fit each other.

#include <map>
#include <optional>
#include <set>

#include "gateway/players.h"

struct RegularStart {
  std::int64_t level, coins, bet;  // that he has played of late
};

class RegularPlayer {
 public:
  // `files`: an empty folder. The seed is that of all chance. Without a start he is new, and has what they have.
  RegularPlayer(const std::string& files, const std::optional<RegularStart>& start, std::uint64_t seed);
  ~RegularPlayer();

  // The next day, with three visits of some forty spins each.
  void PlayDay();
  // One machine of a new player's evening, which leads him to another one each time.
  void TryMachine(int spins);

  const Player& His() const { return *player_; }
  std::int64_t Bet() const { return bet_; }
  // Since the start: coins by what brought them, and how often he had to take a lower bet, or had nothing left to play.
  const std::map<std::string, std::int64_t>& Earned() const { return earned_; }
  int Lowered() const { return lowered_; }
  int Stamps() const { return stamps_; }  // different ones in this season's album, when he was last in the lobby
  const std::set<std::int32_t>& Given() const { return given_; }  // props that last for a while or for good
  int Broke() const { return broke_; }

 private:
  class Road;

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
  std::int32_t Ask(std::int64_t bet);  // why the spin is refused; 0: it isn't
  void EndTurn();
  void Wait(std::int64_t seconds);
  template <class T>
  msg::Sub<T> Answer(MessageId id) const;

  Gateway gateway_;
  std::shared_ptr<GatewayClient> client_;
  Road* road_ = nullptr;
  Players* players_ = nullptr;
  Player* player_ = nullptr;
  static constexpr std::int64_t kBegins = 1'750'032'000'000;  // milliseconds; a day of the server begins
  std::int64_t now_ = kBegins;
  std::uint64_t seed_;
  std::vector<std::int64_t> bets_;
  std::int64_t bet_ = 0;
  int stamps_ = 0, visits_ = 0, lowered_ = 0, broke_ = 0;
  std::map<std::string, std::int64_t> earned_;
  std::set<std::int32_t> given_;
};
