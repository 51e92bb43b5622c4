#pragma once
// The timed activities that run for a player, how each is configured, and how he stands in it. A wish begins one
// ("activity 4"); who makes it says what it is like:
//
//   Activities::Make(kWheel, {.config = ConfigOfWheel, .over = PayLeft});
//   ...
//   if (const auto wheel = activities_.Standing<UserDwData>(player, kWheel)) ...   // none while it doesn't run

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
  static void Make(int kind, Kind like) { Kinds()[kind] = std::move(like); }

  explicit Activities(const FeatureHost& host) : host_(host) {}

  // The game hears of it when it logs in. `end`: Unix seconds; without one it lasts three days.
  void Begin(const Player& player, int kind, std::int64_t end = 0) const;
  void End(const Player& player, int kind) const;

  // All that run.
  msg::Sub<PlatEvent::Rsp_RefreshActive> Load(const Player& player) const;
  bool Runs(const Player& player, int kind) const;
  std::int64_t EndOf(const Player& player, int kind) const;  // Unix seconds; 0: it doesn't run
  template <class T>
  msg::Sub<T> Standing(const Player& player, int kind) const {
    const auto all = Load(player);
    for (const auto& each : all->activeData)
      if (each->type == kind) return msg::Parse<T>(*each->data);
    return {};
  }
  void Configure(const Player& player) const;  // all that run
  // Keeps it, and tells him when he is here.
  void Change(const Player& player, int kind, const msg::Message& standing) const;

 private:
  static std::map<int, Kind>& Kinds();
  std::int32_t Now() const { return std::int32_t(host_.gateway.nowMillis() / 1000); }

  const FeatureHost host_;
  const Kept<PlatEvent::Rsp_RefreshActive> all_{host_.players, "activities"};
};

// Who answers for some activities.
class ActivityPart : public FeaturePart {
 protected:
  explicit ActivityPart(const FeatureHost& host) : FeaturePart(host), activities_(host) {}

  // For players of that level: it begins anew when they come after its end.
  void AlwaysRuns(int kind, std::int64_t fromLevel);
  template <class Call>
  void OnCollect(int kind, Call call) {
    Answer<PlatEvent::Req_CollectActiveReward>(PlatEvent::COLLECT_ACTIVE_REWARD, kind, std::move(call));
  }
  template <class Call>
  void OnSay(int kind, Call call) {
    Answer<PlatEvent::Req_ActiveSend>(PlatEvent::ACTIVE_OF_C_SEND, kind, std::move(call));
  }
  static void Award(GatewayClient& client, int kind, PlatEvent::RewardInfo reward, std::string data = "");

  const Activities activities_;
};
