#pragma once
// The timed activities that run for a player, how each is configured, and how he stands in it. A wish begins one
// ("activity 4"); who makes it says what it is like:
//
//   Activities::Make(kWheel, [] { return msg::Serialize(ActiveDreamWheelCfg{...}); });
//   ...
//   if (const auto wheel = activities_.Standing<UserDwData>(player, kWheel)) ...   // none while it doesn't run

#include "gateway/features/features.h"
#include "protocol/PlatData.msg.h"
#include "protocol/command_ids.h"

class Activities {
 public:
  using Bytes = std::function<std::string()>;
  static void Make(
      int kind, Bytes config, Bytes standing = [] { return std::string(); }) {
    Kinds()[kind] = {std::move(config), std::move(standing)};
  }

  explicit Activities(const FeatureHost& host) : host_(host) {}

  // The game hears of it when it logs in. `end`: Unix seconds; without one it lasts three days.
  void Begin(const Player& player, int kind, std::int64_t end = 0) {
    constexpr std::int32_t kRuns = 3 * 86'400;  // seconds
    const auto known = Kinds().find(kind);
    if (known == Kinds().end()) return;
    const auto all = Load(player);
    std::erase_if(all->cfg, [kind](const auto& each) { return each->type == kind; });
    std::erase_if(all->activeData, [kind](const auto& each) { return each->type == kind; });
    all->cfg.push_back(PlatEvent::ActiveCCfg{.type = kind, .cfg = known->second.config()});
    all->activeData.push_back(PlatEvent::ActiveData{.type = kind,
                                                    .data = known->second.standing(),
                                                    .startTime = Now(),
                                                    .endTime = end > 0 ? std::int32_t(end) : Now() + kRuns});
    Keep(player, *all);
  }
  void End(const Player& player, int kind) {
    const auto all = Load(player);
    std::erase_if(all->activeData, [kind](const auto& each) { return each->type == kind; });
    Keep(player, *all);
  }

  // One that always runs for those of that level: it begins anew when they come after its end.
  void KeepRunning(const GatewayClient& client, const GatewayMessage& message, int kind, std::int64_t fromLevel) {
    if (message.id != MessageId{vexosdk::CMD_ID_PRIVATE, PlatEvent::GET_PLAT_INFO}) return;
    const Player* const player = host_.players.Of(client);
    if (player && player->level >= fromLevel && !Runs(*player, kind)) Begin(*player, kind);
  }

  // All that run.
  msg::Sub<PlatEvent::Rsp_RefreshActive> Load(const Player& player) const {
    auto all = msg::Parse<PlatEvent::Rsp_RefreshActive>(host_.players.Note(player.userID, kNote));
    if (!all) all = PlatEvent::Rsp_RefreshActive();
    std::erase_if(all->activeData, [now = Now()](const auto& each) { return each->endTime <= now; });
    return all;
  }
  bool Runs(const Player& player, int kind) const {
    return std::ranges::any_of(Load(player)->activeData, [kind](const auto& each) { return each->type == kind; });
  }
  template <class T>
  msg::Sub<T> Standing(const Player& player, int kind) const {
    const auto all = Load(player);
    for (const auto& each : all->activeData)
      if (each->type == kind) return msg::Parse<T>(*each->data);
    return {};
  }
  // For him alone; the game hears of it when it logs in.
  void Configure(const Player& player, int kind, const msg::Message& config) {
    const auto all = Load(player);
    for (const auto& each : all->cfg)
      if (each->type == kind) each->cfg = msg::Serialize(config);
    Keep(player, *all);
  }
  // Keeps it, and tells him when he is here.
  void Change(const Player& player, int kind, const msg::Message& standing) {
    const auto all = Load(player);
    for (const auto& each : all->activeData) {
      if (each->type != kind) continue;
      each->data = msg::Serialize(standing);
      Keep(player, *all);
      if (GatewayClient* const client = host_.goods.ClientOf(player))
        client->Send({vexosdk::CMD_ID_PRIVATE, PlatEvent::NOTIFY_USER_ACTIVE_INFO},
                     PlatEvent::Rsp_NotifyUserActiveInfo{.type = kind, .userActiveInfo = each});
    }
  }

 private:
  struct Kind {
    Bytes config, standing;
  };
  static std::map<int, Kind>& Kinds() {
    static std::map<int, Kind> kinds;
    return kinds;
  }
  static constexpr const char* kNote = "activities";  // a Rsp_RefreshActive
  std::int32_t Now() const { return std::int32_t(host_.gateway.nowMillis() / 1000); }
  void Keep(const Player& player, const PlatEvent::Rsp_RefreshActive& all) {
    host_.players.SetNote(player.userID, kNote, msg::Serialize(all));
  }

  const FeatureHost host_;
};

// Who answers for some activities only. What is asked of the others goes on to their parts.
class ActivityPart : public MessageTable {
 public:
  explicit ActivityPart(const FeatureHost& host) : host_(host), activities_(host) {}
  bool Received(GatewayClient& client, const GatewayMessage& message) override {
    constexpr MessageId kCollect{vexosdk::CMD_ID_PRIVATE, PlatEvent::COLLECT_ACTIVE_REWARD},
        kSay{vexosdk::CMD_ID_PRIVATE, PlatEvent::ACTIVE_OF_C_SEND};
    if (message.id == kCollect) return Ask<PlatEvent::Req_CollectActiveReward>(collects_, client, message);
    if (message.id == kSay) return Ask<PlatEvent::Req_ActiveSend>(says_, client, message);
    return MessageTable::Received(client, message);
  }

 protected:
  template <class Request>
  using Call = std::function<void(GatewayClient& client, Player& player, const Request& request)>;
  void OnCollect(int kind, Call<PlatEvent::Req_CollectActiveReward> call) { collects_[kind] = std::move(call); }
  void OnSay(int kind, Call<PlatEvent::Req_ActiveSend> call) { says_[kind] = std::move(call); }
  static void Award(GatewayClient& client, int kind, PlatEvent::RewardInfo reward, std::string data = "") {
    client.Send({vexosdk::CMD_ID_PRIVATE, PlatEvent::COLLECT_ACTIVE_REWARD},
                PlatEvent::Rsp_CollectActiveAward{.type = kind, .rewards = std::move(reward), .data = std::move(data)});
  }

  const FeatureHost host_;
  Activities activities_;

 private:
  template <class Request>
  bool Ask(const std::map<int, Call<Request>>& calls, GatewayClient& client, const GatewayMessage& message) {
    const auto request = msg::Parse<Request>(message.body);
    const auto call = calls.find(request ? int(*request->type) : -1);
    Player* const player = host_.players.Of(client);
    if (call == calls.end() || !player) return false;
    call->second(client, *player, *request);
    return true;
  }
  std::map<int, Call<PlatEvent::Req_CollectActiveReward>> collects_;
  std::map<int, Call<PlatEvent::Req_ActiveSend>> says_;
};
