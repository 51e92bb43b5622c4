#pragma once
// The player's timed activities, such as a wheel or a sale: which ones run, their configuration, and the player's
// progress. The event "activity 4" starts one (gateway/README.md). Each feature describes its own:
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
    std::function<std::string(const Player& player)> config;  // computed at each login
    std::function<std::string()> standing = [] { return std::string(); };
    // Called when the activity has ended, with the player's last progress. Sends unclaimed rewards by mail.
    void (*over)(const FeatureHost& host, const Player& player, const std::string& standing) = nullptr;
  };
  static void Make(CLevel kind, Kind like) { Kinds()[kind] = std::move(like); }

  explicit Activities(const FeatureHost& host) : host_(host) {}

  // Starts an activity; the game gets it at the next login. `end`: Unix seconds; 0: in three days.
  void Begin(const Player& player, CLevel kind, std::int64_t end = 0) const;
  void End(const Player& player, CLevel kind) const;
  // Sends the game only the configuration of an activity that doesn't run yet.
  void Announce(const Player& player, CLevel kind) const { Begin(player, kind), End(player, kind); }

  msg::Sub<PlatEvent::Rsp_RefreshActive> Load(const Player& player) const;  // all running activities; ends expired ones
  msg::Sub<PlatEvent::ActiveData> DataOf(const Player& player, CLevel kind) const;  // null if it doesn't run
  bool Runs(const Player& player, CLevel kind) const { return DataOf(player, kind).has(); }
  // True while the activity runs and for some seconds after its end, because the game shows it until it asks again.
  bool IsStillShown(const Player& player, CLevel kind) const;
  std::int64_t EndOf(const Player& player, CLevel kind) const;  // Unix seconds; 0: it doesn't run
  std::int64_t LastEnd(const Player& player, CLevel kind) const {
    return host_.players.Number(player.userID, EndNote(int(kind)));
  }
  template <class T>
  msg::Sub<T> Standing(const Player& player, CLevel kind) const {
    const auto data = DataOf(player, kind);
    return data ? msg::Parse<T>(*data->data) : nullptr;
  }
  void Configure(const Player& player) const;  // updates all running activities
  // Saves the player's progress, and sends it if the player is online.
  void Change(const Player& player, CLevel kind, const msg::Message& standing) const;

 private:
  static std::map<CLevel, Kind>& Kinds();
  static std::string EndNote(std::int32_t kind) { return "activity ended " + std::to_string(kind); }
  std::int32_t Now() const { return std::int32_t(host_.gateway.nowMillis() / 1000); }

  const FeatureHost host_;
  const PlayerRecord<PlatEvent::Rsp_RefreshActive> all_{host_.players, "activities"};
};

// Base class of features with activities. It answers the requests that all activities share, by their kind.
class ActivityPart : public FeaturePart {
 protected:
  explicit ActivityPart(const FeatureHost& host) : FeaturePart(host), activities_(host) {}

  // Starts the activity at login, if it doesn't run, for players from that level on.
  void AlwaysRuns(CLevel kind, std::int64_t fromLevel);
  template <class Call>
  void OnCollect(CLevel kind, Call call) {
    Answer<PlatEvent::Req_CollectActiveReward>(PlatEvent::COLLECT_ACTIVE_REWARD, int(kind), std::move(call));
  }
  template <class Call>
  void OnSay(CLevel kind, Call call) {
    Answer<PlatEvent::Req_ActiveSend>(PlatEvent::ACTIVE_OF_C_SEND, int(kind), std::move(call));
  }
  static void Reply(GatewayClient& client, CLevel kind, std::string data = "");  // answers a request of OnSay
  static void Award(GatewayClient& client, CLevel kind, PlatEvent::RewardInfo reward, std::string data = "");

  const Activities activities_;
};
