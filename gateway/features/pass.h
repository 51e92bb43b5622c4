#pragma once
// A pass: points make levels, and each level has a reward on every track that the player owns. A feature says what its
// pass is like, and where it is kept:
//
//   const Pass pass_{host, {.type = 4, .name = "Quest pass", .levels = 20, .tracks = 3, .points = StarsFor, .goods =
//                           GoodsOf}, "quest pass"};
//
// What is left when it is over comes by mail.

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
  using His = msg::Sub<PlatEvent::UserPassInfo>;
  enum Track : std::int32_t { kFree, kGold, kDiamond };
  static constexpr std::int32_t kAll = -1;
  // The free gift of a level.
  struct Portrait {
    std::int32_t level = 0, prop = 0;
  };

  struct Rules {
    std::int32_t type;    // by which the game knows it
    const char* name;     // of the mail
    std::int32_t levels;  // behind the first one, which has no reward
    std::int32_t tracks = 2;
    std::int32_t (*points)(std::int32_t level) = nullptr;  // that it needs in all
    Goods (*goods)(std::int32_t level, std::int32_t track) = nullptr;
    std::int32_t greatEvery = 0;  // such levels are drawn larger
    Portrait portrait = {};
    EndlessPass endless = {};  // its goods are those of the level behind the last one
    // The game lists what it collects before it asks, and lets coins fly from there.
    bool isListed = true;
    bool followsBets = false;               // its coins are worth as many spins to each player
    std::int64_t times = 1, paidTimes = 1;  // what they are multiplied by, and those of the tracks that are sold
    std::int64_t spin = 1;                  // what one costs him

    std::int64_t Least() const { return kFreeSpins * spin; }

    PlatEvent::PassInfo Config(std::int64_t start = 0, std::int64_t end = 0) const;  // Unix seconds
    void AddPoints(PlatEvent::UserPassInfo& his, std::int32_t more) const;
    // Takes that out, for whoever pays it. False: there is nothing.
    bool Take(PlatEvent::UserPassInfo& his, PlatEvent::RewardInfo& reward, std::int32_t level = kAll,
              std::int32_t track = kAll) const;

    Goods GoodsAt(std::int32_t level, std::int32_t track) const;

   private:
    bool TakeEndless(PlatEvent::UserPassInfo& his, PlatEvent::RewardInfo& reward, std::int32_t track) const;
    PlatEvent::PassLevelCfg Row(std::int32_t level) const;
  };
  struct Place {
    std::function<His(const Player&)> load;  // none: he has not begun it
    std::function<void(const Player&, const His&)> keep;
  };
  static Place InNote(const FeatureHost& host, const std::string& note);  // a UserPassInfo

  Pass(const FeatureHost& host, const Rules& rules, Place place);
  Pass(const FeatureHost& host, const Rules& rules, const char* note) : Pass(host, rules, InNote(host, note)) {}

  const Rules rules;
  std::function<Portrait(const Player& player)> portraitFor;  // in each season another one
  // As they are for him. A season keeps what it has promised: his coins become more with his bets, and never less.
  Rules For(const Player& player) const;

  His Of(const Player& player) const;
  void Change(const Player& player, const His& his) const;  // he hears of it when he is here
  void AddPoints(const Player& player, std::int32_t points) const;
  bool Has(const Player& player, Track track) const;
  void Open(const Player& player, Track track) const;
  // Coins, when he has got it since he ordered it. When the season has ended since then, he has it in the new one, and
  // what it would have brought him comes by mail.
  void Open(Purchase& purchase, Track track) const;
  // It begins anew, and what was left in it comes by mail, with `more` that belongs to it.
  void End(const Player& player, PlatEvent::RewardInfo more = {}) const;
  void Forget(const Player& player) const { worth_.End(player); }  // what it has promised him

  // The game collects a level on a track, or all.
  void Collect(GatewayClient& client, Player& player, const PlatEvent::Req_CollectPassAward& request);

 private:
  void Tell(const Player& player, const His& his) const;

  // What he has paid for, by the machine's clock. One that was ahead for a while has ended the season too early: then
  // he has it in the next one as well.
  struct Paid {
    std::int32_t tracks = 0;
    std::int64_t from = 0, until = 0;
    std::int32_t StillHis(std::int64_t clock) const;
  };
  void SendMissed(const Purchase& purchase, Track track) const;
  Paid PaidOf(const Player& player) const;
  void KeepPaid(const Player& player, const Paid& paid) const;

  const FeatureHost host_;
  const SeasonWorth worth_;
  const std::string paid_, endedAt_;           // notes
  const Kept<PlatEvent::UserPassInfo> ended_;  // how he stood at the end of the last season
  const Place place_;
};
