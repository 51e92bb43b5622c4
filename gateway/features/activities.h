#pragma once
// The player's timed activities, such as a wheel or a sale. A feature registers its own:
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
    // Called when the activity has ended, to send unclaimed rewards by mail. `standing`: the player's last progress.
    void (*over)(const FeatureHost& host, const Player& player, const std::string& standing) = nullptr;
  };
  static void Make(CLevel kind, Kind like) { Kinds()[kind] = std::move(like); }

  explicit Activities(const FeatureHost& host) : host_(host) {}

  // Starts an activity. `end`: in Unix seconds; 0: in three days.
  void Begin(const Player& player, CLevel kind, std::int64_t end = 0) const;
  void End(const Player& player, CLevel kind) const;
  // Saves the configuration of an activity without starting it. The game gets it with the other activities, and can
  // show what is coming.
  void Announce(const Player& player, CLevel kind) const { Begin(player, kind), End(player, kind); }

  // Ends expired activities, and returns the running ones.
  msg::Sub<PlatEvent::Rsp_RefreshActive> Load(const Player& player) const;
  // Returns null if the activity isn't running.
  msg::Sub<PlatEvent::ActiveData> DataOf(const Player& player, CLevel kind) const;
  bool Runs(const Player& player, CLevel kind) const { return DataOf(player, kind).has(); }
  // True while the activity runs. Also true for 10 seconds after its end, because the game notices the end late.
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
  // Saves the player's progress in an activity, and sends it to the game.
  void Change(const Player& player, CLevel kind, const msg::Message& standing) const;

 private:
  static std::map<CLevel, Kind>& Kinds();
  static std::string EndNote(std::int32_t kind) { return "activity ended " + std::to_string(kind); }
  std::int32_t Now() const { return std::int32_t(host_.gateway.nowMillis() / 1000); }

  const FeatureHost host_;
  const PlayerRecord<PlatEvent::Rsp_RefreshActive> all_{host_.players, "activities"};
};

// Base class of features with activities. Each feature answers only requests for its own kind of activity.
class ActivityPart : public FeaturePart {
 protected:
  explicit ActivityPart(const FeatureHost& host) : FeaturePart(host), activities_(host) {}

  // Starts the activity at each login if it isn't running. Only for players who have reached `fromLevel`.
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
