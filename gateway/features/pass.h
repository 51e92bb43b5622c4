#pragma once
// A pass: points raise its level, and each level has a reward on every track that the player owns. A feature gives the
// rules of its pass, and the name under which it is saved:
//
//   const Pass pass_{host, {.type = 4, .name = "Quest pass", .levels = 20, .tracks = 3, .points = StarsFor, .goods =
//                           GoodsOf}, "quest pass"};
//
// When a pass ends, its unclaimed rewards are sent by mail.

#include "gateway/features/season_worth.h"
#include "protocol/PlatData/rewards.msg.h"
#include "rules/endless_pass.h"

namespace PlatEvent {
struct PassInfo;
struct PassLevelCfg;
struct Req_CollectPassAward;
struct UserPassInfo;
}  // namespace PlatEvent

class Pass {
 public:
  using Goods = std::vector<msg::Sub<PlatEvent::GoodsCfg>>;
  using Info = msg::Sub<PlatEvent::UserPassInfo>;
  enum Track : std::int32_t { kFree, kGold, kDiamond };
  static constexpr std::int32_t kAll = -1;
  // A portrait as a level's free reward.
  struct Portrait {
    std::int32_t level = 0, prop = 0;
  };

  struct Rules {
    std::int32_t type;    // the pass's type in messages
    const char* name;     // title of its mails
    std::int32_t levels;  // number of levels after the first one, which has no reward
    std::int32_t tracks = 2;
    std::int32_t (*points)(std::int32_t level) = nullptr;  // total points for that level
    Goods (*goods)(std::int32_t level, std::int32_t track) = nullptr;
    std::int32_t greatEvery = 0;  // one in this many levels is drawn larger; 0: none
    Portrait portrait = {};
    EndlessPass endless = {};  // comes again and again; its reward is that of the level after the last one
    // True: the game lists the rewards before it requests them, and lets coins fly from there. So the reply only has
    // them if there is more than coins.
    bool isListed = true;
    bool followsBets = false;               // true: coins are worth the same number of spins to each player
    std::int64_t times = 1, paidTimes = 1;  // multipliers of coins, on the free track and on the paid ones
    std::int64_t spin = 1;                  // coins that a spin is worth

    std::int64_t Least() const { return kFreeSpins * spin; }

    PlatEvent::PassInfo Config(std::int64_t start = 0, std::int64_t end = 0) const;  // Unix seconds
    void AddPoints(PlatEvent::UserPassInfo& own, std::int32_t more) const;
    // Marks rewards as collected and adds them to `reward`, which the caller pays. Returns false if there are none.
    bool Take(PlatEvent::UserPassInfo& own, PlatEvent::RewardInfo& reward, std::int32_t level = kAll,
              std::int32_t track = kAll) const;

    Goods GoodsAt(std::int32_t level, std::int32_t track) const;

   private:
    bool TakeEndless(PlatEvent::UserPassInfo& own, PlatEvent::RewardInfo& reward, std::int32_t track) const;
    PlatEvent::PassLevelCfg Row(std::int32_t level) const;
  };
  struct Place {
    std::function<Info(const Player&)> load;  // null: not begun yet
    std::function<void(const Player&, const Info&)> keep;
  };
  static Place InNote(const FeatureHost& host, const std::string& note);  // saves a UserPassInfo under that name

  Pass(const FeatureHost& host, const Rules& rules, Place place);
  Pass(const FeatureHost& host, const Rules& rules, const char* note) : Pass(host, rules, InNote(host, note)) {}

  const Rules rules;
  std::function<Portrait(const Player& player)> portraitFor;  // if set, gives each season's portrait
  // The rules with the player's multipliers. These follow the player's bets, but never fall during a season.
  Rules For(const Player& player) const;

  Info Of(const Player& player) const;
  void Change(const Player& player, const Info& own) const;  // saves the pass, and sends it if the player is online
  void AddPoints(const Player& player, std::int32_t points) const;
  bool Has(const Player& player, Track track) const;
  void Open(const Player& player, Track track) const;
  // Opens a bought track. If the player has got it since the order, the purchase is paid in coins. If the season has
  // ended since then, the track is open in the new season, and its rewards of the old one are sent by mail.
  void Open(Purchase& purchase, Track track) const;
  // Ends the season. Sends all unclaimed rewards by mail, together with `more`, and resets the pass.
  void End(const Player& player, PlatEvent::RewardInfo more = {}) const;
  void Forget(const Player& player) const { worth_.End(player); }  // resets the multipliers

  // Answers a request for the reward of one level and track, or for all.
  void Collect(GatewayClient& client, Player& player, const PlatEvent::Req_CollectPassAward& request);

 private:
  void Tell(const Player& player, const Info& own) const;

  // The tracks that were bought, with times by the computer's clock. If that clock was ahead for a while, the season
  // has ended too early, and the tracks are also open in the next one.
  struct Paid {
    std::int32_t tracks = 0;
    std::int64_t from = 0, until = 0;
    std::int32_t OwnedTracks(std::int64_t clock) const;
  };
  void SendMissed(const Purchase& purchase, Track track) const;
  Paid PaidOf(const Player& player) const;
  void KeepPaid(const Player& player, const Paid& paid) const;

  const FeatureHost host_;
  const SeasonWorth worth_;
  const std::string paid_, endedAt_;                   // names of saved numbers
  const PlayerRecord<PlatEvent::UserPassInfo> ended_;  // the player's pass at the end of the last season
  const Place place_;
};
