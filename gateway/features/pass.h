#pragma once
// A pass, in which the player collects points. Points raise the pass's level. Each level has a reward on every track:
// one on the free track, and others on tracks that the player can buy. A feature sets the rules of its pass, and the
// name under which it is saved:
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
  // A portrait for the player's profile, as the free reward of one level.
  struct Portrait {
    std::int32_t level = 0, prop = 0;
  };

  struct Rules {
    std::int32_t type;    // ID of this kind of pass in the game's messages
    const char* name;     // title of the mails with unclaimed rewards
    std::int32_t levels;  // number of levels with rewards; the player starts at level 0
    std::int32_t tracks = 2;
    std::int32_t (*points)(std::int32_t level) = nullptr;  // returns the total points that a level needs
    Goods (*goods)(std::int32_t level, std::int32_t track) = nullptr;
    std::int32_t greatEvery = 0;  // 5: the game shows every fifth level larger; 0: none
    Portrait portrait = {};
    // A reward that comes again and again after the last level.
    EndlessPass endless = {};
    // true if players with higher bets get more coins
    bool followsBets = false;
    std::int64_t times = 1, paidTimes = 1;  // factors for coins: on the free track, and on the tracks for sale
    std::int64_t spin = 1;                  // what a spin is worth to the player, in coins

    std::int64_t Least() const { return kFreeSpins * spin; }

    // `start` and `end` are in Unix seconds
    PlatEvent::PassInfo Config(std::int64_t start = 0, std::int64_t end = 0) const;
    void AddPoints(PlatEvent::UserPassInfo& own, std::int32_t more) const;
    // Marks rewards as collected, and adds them to `reward`. Returns false if there was no reward to collect.
    bool Take(PlatEvent::UserPassInfo& own, PlatEvent::RewardInfo& reward, std::int32_t level = kAll,
              std::int32_t track = kAll) const;

    Goods GoodsAt(std::int32_t level, std::int32_t track) const;

   private:
    bool TakeEndless(PlatEvent::UserPassInfo& own, PlatEvent::RewardInfo& reward, std::int32_t track) const;
    PlatEvent::PassLevelCfg Row(std::int32_t level) const;
  };
  struct Place {
    std::function<Info(const Player&)> load;  // returns the player's saved pass; null: there is none yet
    std::function<void(const Player&, const Info&)> keep;
  };
  // Returns functions that load and save the player's pass under the name `note`.
  static Place InNote(const FeatureHost& host, const std::string& note);

  Pass(const FeatureHost& host, const Rules& rules, Place place);
  Pass(const FeatureHost& host, const Rules& rules, const char* note) : Pass(host, rules, InNote(host, note)) {}

  const Rules rules;
  // If set, replaces `rules.portrait` by the portrait of the current season.
  std::function<Portrait(const Player& player)> portraitFor;
  // Returns `rules` with this player's rewards: higher bets bring more coins. Within a season, rewards never fall.
  Rules For(const Player& player) const;

  Info Of(const Player& player) const;
  // Saves the player's pass, and sends it to the game if the player is online.
  void Change(const Player& player, const Info& own) const;
  void AddPoints(const Player& player, std::int32_t points) const;
  bool Has(const Player& player, Track track) const;
  void Open(const Player& player, Track track) const;
  // Opens a track that the player has bought. A player who already has this track gets coins instead.
  void Open(Purchase& purchase, Track track) const;
  // Ends the season. Sends all unclaimed rewards by mail, together with `more`, and resets the pass.
  void End(const Player& player, PlatEvent::RewardInfo more = {}) const;
  void Forget(const Player& player) const { worth_.End(player); }  // resets the factors for the player's coins

  // Replies to a request for the reward of one level and track, or for all unclaimed rewards.
  void Collect(GatewayClient& client, Player& player, const PlatEvent::Req_CollectPassAward& request);

 private:
  void Tell(const Player& player, const Info& own) const;

  // The tracks that the player has bought, and the time during which they are open.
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
  const std::string paid_, endedAt_;  // names under which `Paid` and the end of the last season are saved
  const PlayerRecord<PlatEvent::UserPassInfo> ended_;  // the player's pass as it was at the end of the last season
  const Place place_;
};
