#pragma once
// The gateway's memory of its players: what they own and how far they have come. Conversations name it: $coins, $level.

#include "gateway/database.h"
#include "gateway/gateway.h"
#include "gateway/player.h"

namespace PlatEvent {
struct Pro_PointLevelUpInfo;
struct Rsp_PointLevelUp;
}  // namespace PlatEvent

class Players : public GatewayPart {
 public:
  // Kept in a SQLite file; ":memory:" forgets them with the gateway.
  Players(Gateway& gateway, const std::string& file);

  // None before the client has logged in.
  Player* Of(const GatewayClient& client);
  Player& Known(std::int64_t userID);  // also while he is away
  void Keep(const Player& player);

  // Why the balance changes. The game shows each in its own way.
  enum class Why { Gift = 0, Spin = 1, LevelUp = 2, ShownLater = 3 };
  // Changes the balance, and tells the client so.
  void Pay(GatewayClient& client, std::int64_t coins, Why why);
  // Only tells it.
  void TellBalance(GatewayClient& client, std::int64_t change, std::int64_t coins, Why why);
  // A stake leaves the balance and brings experience; the next levels may be reached by that.
  void Stake(GatewayClient& client, std::int64_t coins);
  std::vector<std::function<void(const Player& player, std::int64_t coins)>> onStake;
  // His VIP tier, and what it multiplies: the store's free coins, experience, points for his club, and a challenge's
  // chests.
  struct VipTimes {
    std::int32_t tier = 0;
    double freeCoins = 1, exp = 1, clubPoints = 1, chests = 1;
  };
  std::function<VipTimes(const Player& player)> vip = [](const Player&) { return VipTimes{}; };
  // He has collected one of the lobby's bonuses, by the game's number for it, or the store's free coins.
  static constexpr int kFreeCoins = 0;
  std::vector<std::function<void(const Player& player, int bonus)>> onBonus;
  // He has finished the greatest mission of that day, counted from 1970 on, and has got what it brings: perhaps later.
  std::vector<std::function<void(const Player& player, std::int64_t day)>> onMissionOfTheDay;
  // Tells so at once if that day is over: for what ends with it, too.
  std::function<void(const Player& player)> endMissions = [](const Player&) {};
  // He has won stars on the islands of the quest.
  std::vector<std::function<void(const Player& player, int stars)>> onQuestStars;
  // What is added to the lobby's bonuses, in parts of them.
  std::vector<std::function<double(const Player& player)>> bonusShares;
  void CheckLevel(GatewayClient& client);
  // A level as the game is told of it. Whoever knows what more it brings adds that, or makes experience grow faster.
  PlatEvent::Pro_PointLevelUpInfo LevelInfo(const Player& player, std::int64_t level) const;
  std::function<void(const Player& player, PlatEvent::Pro_PointLevelUpInfo& level)> addToLevel;
  std::function<void(GatewayClient& client, const Player& player, PlatEvent::Rsp_PointLevelUp& notice)> addToNotice;
  std::vector<std::function<double(const Player& player)>> expTimes;
  // He has been told. A high bet brings several levels at once: those after `before`.
  std::vector<std::function<void(GatewayClient& client, Player& player, std::int64_t before)>> onLevel;
  void Win(GatewayClient& client, std::int64_t coins, Why why = Why::Spin);
  void CountJackpots(GatewayClient& client, const std::vector<std::int64_t>& won);  // for his profile
  // A spin: the profile shows what he plays most, and his rewards follow his bets.
  void Played(GatewayClient& client, std::int32_t machine, std::int64_t bet);
  // He has left a machine. Who plays for more by now is worth more at once, and who has reached a level there finds in
  // the lobby what it has opened: the game asks anew for all that it shows.
  void FollowBets(GatewayClient& client);
  // As he is by then: for what he is told and paid at once.
  Player Grown(const Player& player) const;
  void TellAll(GatewayClient& client);  // who he is and what he has; his diamonds only come so

  // Anything else about a player, by name. Empty when nothing was kept.
  std::string Note(std::int64_t userID, const std::string& name);
  // One that holds a number. What can't be read counts as nothing: only that feature begins anew.
  std::int64_t Number(std::int64_t userID, const std::string& name, std::int64_t otherwise = 0);
  void SetNote(std::int64_t userID, const std::string& name, const std::string& bytes);

  static std::int64_t NeedExp(std::int64_t level);  // points that complete it

  // As the machine shows it, in milliseconds: it may go back, unlike the gateway's own.
  std::int64_t Clock() const { return clock_(); }

  void Overheard(GatewayClient& client, const GatewayMessage& message) override;
  bool Received(GatewayClient& client, const GatewayMessage& message) override {
    return steps_.Received(client, message);
  }
  void Left(GatewayClient& client) override { who_.erase(&client), risen_.erase(&client); }
  void Undone() override { players_.clear(); }

 private:
  void GoOn();
  void Appraise(Player& player) const;
  void AnswerSteps();
  void AnswerProfile();
  std::string Favourite(const GatewayClient& client, int place);  // a machine's number; "0": none

  Gateway& gateway_;
  const std::function<std::int64_t()> clock_;
  Database base_;
  MessageTable steps_;
  std::map<std::int64_t, Player> players_;  // who have been here since the start
  std::map<const GatewayClient*, std::int64_t> who_;
  std::set<const GatewayClient*> risen_;  // by a level, since they came to their machine
};
