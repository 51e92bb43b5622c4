#pragma once
// The timed activities that run for a player, how each is configured, and how he stands in it. A wish begins one
// ("activity 4"); who makes it says what it is like:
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
    std::function<std::string(const Player& player)> config;  // made anew with each login
    std::function<std::string()> standing = [] { return std::string(); };
    // It has ended, and he stood so: what he has won there and not collected goes by mail.
    void (*over)(const FeatureHost& host, const Player& player, const std::string& standing) = nullptr;
  };
  static void Make(CLevel kind, Kind like) { Kinds()[kind] = std::move(like); }

  explicit Activities(const FeatureHost& host) : host_(host) {}

  // The game hears of it when it logs in. `end`: Unix seconds; without one it lasts three days.
  void Begin(const Player& player, CLevel kind, std::int64_t end = 0) const;
  void End(const Player& player, CLevel kind) const;
  // The game learns what one is like that doesn't run yet.
  void Announce(const Player& player, CLevel kind) const { Begin(player, kind), End(player, kind); }

  msg::Sub<PlatEvent::Rsp_RefreshActive> Load(const Player& player) const;          // all that run
  msg::Sub<PlatEvent::ActiveData> DataOf(const Player& player, CLevel kind) const;  // none while it doesn't run
  bool Runs(const Player& player, CLevel kind) const { return DataOf(player, kind).has(); }
  // The game shows it until it has asked anew.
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
  void Configure(const Player& player) const;  // all that run
  // Keeps it, and tells him when he is here.
  void Change(const Player& player, CLevel kind, const msg::Message& standing) const;

 private:
  static std::map<CLevel, Kind>& Kinds();
  static std::string EndNote(std::int32_t kind) { return "activity ended " + std::to_string(kind); }
  std::int32_t Now() const { return std::int32_t(host_.gateway.nowMillis() / 1000); }

  const FeatureHost host_;
  const Kept<PlatEvent::Rsp_RefreshActive> all_{host_.players, "activities"};
};

// Who answers for some activities.
class ActivityPart : public FeaturePart {
 protected:
  explicit ActivityPart(const FeatureHost& host) : FeaturePart(host), activities_(host) {}

  // For players of that level: it begins anew when they come after its end.
  void AlwaysRuns(CLevel kind, std::int64_t fromLevel);
  template <class Call>
  void OnCollect(CLevel kind, Call call) {
    Answer<PlatEvent::Req_CollectActiveReward>(PlatEvent::COLLECT_ACTIVE_REWARD, int(kind), std::move(call));
  }
  template <class Call>
  void OnSay(CLevel kind, Call call) {
    Answer<PlatEvent::Req_ActiveSend>(PlatEvent::ACTIVE_OF_C_SEND, int(kind), std::move(call));
  }
  static void Reply(GatewayClient& client, CLevel kind, std::string data = "");  // to what the game says
  static void Award(GatewayClient& client, CLevel kind, PlatEvent::RewardInfo reward, std::string data = "");

  const Activities activities_;
};
