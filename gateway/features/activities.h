#pragma once
// The player's timed activities, such as a wheel or a sale. This class has the running activities, their configuration,
// and the player's progress in them. The event "activity 4" starts an activity (gateway/README.md). A feature registers
// its own:
//
//   Activities::Make(CLevel::Clevel_wheel, {.config = ConfigOfWheel, .over = PayLeft});
//   ...
//   if (const auto wheel = activities_.Standing<UserDwData>(player, CLevel::Clevel_wheel)) ...   // while it runs

#include "api/activities.h"
#include "gateway/features/feature_part.h"
#include "protocol/PlatData/promotions.msg.h"

class Activities {
 public:
  struct Kind {
    // Returns the configuration for this player; called at each login.
    std::function<std::string(const Player& player)> config;
    std::function<std::string()> standing = [] { return std::string(); };
    // Called when the activity has ended. `standing`: the player's last progress. Unclaimed rewards should be sent by
    // mail here.
    void (*over)(const FeatureHost& host, const Player& player, const std::string& standing) = nullptr;
  };
  static void Make(CLevel kind, Kind like) { Kinds()[kind] = std::move(like); }

  explicit Activities(const FeatureHost& host) : host_(host) {}

  // Starts an activity, which the game learns of at the next login. `end`: in Unix seconds; 0: in three days.
  void Begin(const Player& player, CLevel kind, std::int64_t end = 0) const;
  void End(const Player& player, CLevel kind) const;
  // Sends the game the configuration of an activity without starting it. The game can then show what is coming.
  void Announce(const Player& player, CLevel kind) const { Begin(player, kind), End(player, kind); }

  // Returns all running activities. Ends those that have expired.
  msg::Sub<PlatEvent::Rsp_RefreshActive> Load(const Player& player) const;
  // Null if the activity isn't running.
  msg::Sub<PlatEvent::ActiveData> DataOf(const Player& player, CLevel kind) const;
  bool Runs(const Player& player, CLevel kind) const { return DataOf(player, kind).has(); }
  // True while the activity runs, and for 10 seconds after its end. Until then, the game may still show the activity.
  bool IsStillShown(const Player& player, CLevel kind) const;
  std::int64_t EndOf(const Player& player, CLevel kind) const;  // in Unix seconds; 0: the activity isn't running
  std::int64_t LastEnd(const Player& player, CLevel kind) const {
    return host_.players.Number(player.userID, EndNote(int(kind)));
  }
  template <class T>
  msg::Sub<T> Standing(const Player& player, CLevel kind) const {
    const auto data = DataOf(player, kind);
    return data ? msg::Parse<T>(*data->data) : nullptr;
  }
  void Configure(const Player& player) const;  // computes the configuration of all running activities again
  // Saves the player's progress in an activity. If the player is online, also sends it to the game.
  void Change(const Player& player, CLevel kind, const msg::Message& standing) const;

 private:
  static std::map<CLevel, Kind>& Kinds();
  static std::string EndNote(std::int32_t kind) { return "activity ended " + std::to_string(kind); }
  std::int32_t Now() const { return std::int32_t(host_.gateway.nowMillis() / 1000); }

  const FeatureHost host_;
  const PlayerRecord<PlatEvent::Rsp_RefreshActive> all_{host_.players, "activities"};
};

// Base class of features with activities. All activities share the same commands, so each feature answers only requests
// for its own kind of activity.
class ActivityPart : public FeaturePart {
 protected:
  explicit ActivityPart(const FeatureHost& host) : FeaturePart(host), activities_(host) {}

  // At each login, starts the activity if it isn't running, for players who have reached `fromLevel`.
  void AlwaysRuns(CLevel kind, std::int64_t fromLevel);
  template <class Call>
  void OnCollect(CLevel kind, Call call) {
    Answer<PlatEvent::Req_CollectActiveReward>(PlatEvent::COLLECT_ACTIVE_REWARD, int(kind), std::move(call));
  }
  template <class Call>
  void OnSay(CLevel kind, Call call) {
    Answer<PlatEvent::Req_ActiveSend>(PlatEvent::ACTIVE_OF_C_SEND, int(kind), std::move(call));
  }
  // Replies to a request that OnSay() handles.
  static void Reply(GatewayClient& client, CLevel kind, std::string data = "");
  static void Award(GatewayClient& client, CLevel kind, PlatEvent::RewardInfo reward, std::string data = "");

  const Activities activities_;
};
