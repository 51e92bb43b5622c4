#pragma once
// The gateway's players: what they own, and their progress.

#include "gateway/database.h"
#include "gateway/gateway.h"
#include "gateway/player.h"

namespace PlatEvent {
struct Pro_PointLevelUpInfo;
struct Rsp_PointLevelUp;
}  // namespace PlatEvent

class Players : public GatewayPart {
 public:
  // Saves the players in a SQLite file; ":memory:": saves them only until the gateway ends.
  Players(Gateway& gateway, const std::string& file);

  // Returns the client's player, or null before the login.
  Player* Of(const GatewayClient& client);
  Player& Known(std::int64_t userID);  // works for offline players, too
  void Keep(const Player& player);

  // Why the balance changes. The game shows each kind of change in its own way.
  enum class BalanceReason { Gift = 0, Spin = 1, LevelUp = 2, ShownLater = 3 };
  // Changes the balance and notifies the game.
  void Pay(GatewayClient& client, std::int64_t coins, BalanceReason why);
  // Notifies the game without changing the balance.
  void TellBalance(GatewayClient& client, std::int64_t change, std::int64_t coins, BalanceReason why);
  // Takes a spin's stake from the balance and adds experience. Call CheckLevel afterwards.
  void Stake(GatewayClient& client, std::int64_t coins);
  std::vector<std::function<void(const Player& player, std::int64_t coins)>> onStake;
  // The player's VIP tier, and the factors that it brings.
  struct VipTimes {
    std::int32_t tier = 0;
    double freeCoins = 1, exp = 1, clubPoints = 1, chests = 1;
  };
  std::function<VipTimes(const Player& player)> vip = [](const Player&) { return VipTimes{}; };
  static constexpr int kFreeCoins = 0;
  // Called when the player has collected a bonus. `bonus`: type of the lobby's timed bonus; kFreeCoins: the store's
  // free coins
  std::vector<std::function<void(const Player& player, int bonus)>> onBonus;
  // Called when the player gets the reward of the day's largest mission. `day`: the mission's day, in days since 1970.
  std::vector<std::function<void(const Player& player, std::int64_t day)>> onMissionOfTheDay;
  // Ends the missions of past days. A feature that counts missions must call this before it begins a new day or week.
  std::function<void(const Player& player)> endMissions = [](const Player&) {};
  // Called when the player has won stars on the quest's islands.
  std::vector<std::function<void(const Player& player, int stars)>> onQuestStars;
  // Additions to the lobby's timed bonuses, as fractions: 0.1 adds 10 %.
  std::vector<std::function<double(const Player& player)>> bonusShares;
  void CheckLevel(GatewayClient& client);
  // Returns a level's data for the game, with the rewards that features add (addToLevel).
  PlatEvent::Pro_PointLevelUpInfo LevelInfo(const Player& player, std::int64_t level) const;
  std::function<void(const Player& player, PlatEvent::Pro_PointLevelUpInfo& level)> addToLevel;
  std::function<void(GatewayClient& client, const Player& player, PlatEvent::Rsp_PointLevelUp& notice)> addToNotice;
  std::vector<std::function<double(const Player& player)>> expTimes;
  // Called after the player has reached new levels. `before`: the previous level. A high bet can bring several levels
  // at once.
  std::vector<std::function<void(GatewayClient& client, Player& player, std::int64_t before)>> onLevel;
  void Win(GatewayClient& client, std::int64_t coins, BalanceReason why = BalanceReason::Spin);
  // counts won jackpots for the player's profile
  void CountJackpots(GatewayClient& client, const std::vector<std::int64_t>& won);
  // Counts a spin: the profile shows the most played machines, and rewards follow recent bets.
  void Played(GatewayClient& client, std::int32_t machine, std::int64_t bet);
  // Raises the player's rewards if the level or the bets have risen.
  void FollowBets(GatewayClient& client);
  // Like FollowBets, but changes only the returned copy of the player. Use this copy for rewards that are paid at once.
  Player Grown(const Player& player) const;
  // sends the player's profile and balance; no other message contains the number of diamonds
  void TellAll(GatewayClient& client);

  // Returns the data that was saved for a player under this name, or an empty text if there is none.
  std::string LoadValue(std::int64_t userID, const std::string& name);
  // Returns a saved number, or the parameter `otherwise` if there is none or if it is damaged.
  std::int64_t Number(std::int64_t userID, const std::string& name, std::int64_t otherwise = 0);
  void SaveValue(std::int64_t userID, const std::string& name, const std::string& bytes);

  static std::int64_t NeedExp(std::int64_t level);  // experience points from this level to the next

  // The device's clock, in Unix milliseconds. It can go back, unlike the gateway's time.
  std::int64_t Clock() const { return clock_(); }

  void Overheard(GatewayClient& client, const GatewayMessage& message) override;
  bool Received(GatewayClient& client, const GatewayMessage& message) override {
    return steps_.Received(client, message);
  }
  void Left(GatewayClient& client) override { userIDs_.erase(&client), hasLeveledUp_.erase(&client); }
  void Undone() override { players_.clear(); }

 private:
  void StartClock();
  void Appraise(Player& player) const;
  void AnswerSteps();
  void AnswerProfile();
  // Returns the ID of one of the player's most played machines, or "0" if there is none. `place`: from 0, the
  // most played one
  std::string Favourite(const GatewayClient& client, int place);

  Gateway& gateway_;
  const std::function<std::int64_t()> clock_;
  Database base_;
  MessageTable steps_;
  std::map<std::int64_t, Player> players_;  // cache of all players since the start
  std::map<const GatewayClient*, std::int64_t> userIDs_;
  // clients whose player has reached a new level since entering the current machine
  std::set<const GatewayClient*> hasLeveledUp_;
};
