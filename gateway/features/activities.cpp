#include "gateway/features/activities.h"
#include "base/time_units.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;

std::map<CLevel, Activities::Kind>& Activities::Kinds() {
  static std::map<CLevel, Kind> kinds;
  return kinds;
}

void Activities::Begin(const Player& player, CLevel kind, std::int64_t end) const {
  // In seconds. Activities start a minute early, in case the game's clock is behind.
  constexpr std::int32_t kDuration = 3 * kDaySeconds, kClockTolerance = kMinuteSeconds;
  const auto known = Kinds().find(kind);
  if (known == Kinds().end()) return;
  const auto all = Load(player);
  std::erase_if(all->cfg, [kind](const auto& each) { return each->type == int(kind); });
  std::erase_if(all->activeData, [kind](const auto& each) { return each->type == int(kind); });
  all->cfg.push_back(ActiveCCfg{.type = int(kind), .cfg = known->second.config(player)});
  all->activeData.push_back(ActiveData{.type = int(kind),
                                       .data = known->second.standing(),
                                       .startTime = Now() - kClockTolerance,
                                       .endTime = end > 0 ? std::int32_t(end) : Now() + kDuration});
  all_.Keep(player, *all);
}
void Activities::End(const Player& player, CLevel kind) const {
  const auto all = Load(player);
  std::erase_if(all->activeData, [kind](const auto& each) { return each->type == int(kind); });
  all_.Keep(player, *all);
}

msg::Sub<Rsp_RefreshActive> Activities::Load(const Player& player) const {
  const auto all = all_.Of(player);
  std::vector<msg::Sub<ActiveData>> over;
  std::erase_if(all->activeData, [&](const auto& each) {
    const bool isOver = each->endTime <= Now();
    if (isOver) over.push_back(each);
    return isOver;
  });
  if (over.empty()) return all;
  all_.Keep(player, *all);  // saved first, so that the rewards can't be paid twice
  for (const auto& each : over)
    host_.players.SaveValue(player.userID, EndNote(each->type), std::to_string(*each->endTime));
  for (const auto& each : over)
    if (const Kind& kind = Kinds()[CLevel(*each->type)]; kind.over) kind.over(host_, player, *each->data);
  return all;
}
msg::Sub<ActiveData> Activities::DataOf(const Player& player, CLevel kind) const {
  const auto all = Load(player);
  const auto found = std::ranges::find(all->activeData, int(kind), [](const auto& each) { return *each->type; });
  return found == all->activeData.end() ? nullptr : *found;
}
bool Activities::IsStillShown(const Player& player, CLevel kind) const {
  constexpr std::int64_t kRefresh = 10;  // seconds within which the game requests the activities again
  return Runs(player, kind) || Now() - LastEnd(player, kind) < kRefresh;
}
std::int64_t Activities::EndOf(const Player& player, CLevel kind) const {
  const auto data = DataOf(player, kind);
  return data ? *data->endTime : 0;
}

void Activities::Configure(const Player& player) const {
  const auto all = Load(player);
  for (const auto& each : all->cfg)
    if (const auto known = Kinds().find(CLevel(*each->type)); known != Kinds().end())
      each->cfg = known->second.config(player);
  all_.Keep(player, *all);
}
void Activities::Change(const Player& player, CLevel kind, const msg::Message& standing) const {
  const auto all = Load(player);
  for (const auto& each : all->activeData) {
    if (each->type != int(kind)) continue;
    each->data = msg::Serialize(standing);
    all_.Keep(player, *all);
    if (GatewayClient* const client = host_.goods.ClientOf(player))
      client->Send(Lobby(NOTIFY_USER_ACTIVE_INFO), Rsp_NotifyUserActiveInfo{.type = int(kind), .userActiveInfo = each});
  }
}

void ActivityPart::AlwaysRuns(CLevel kind, std::int64_t fromLevel) {
  Before(GET_PLAT_INFO, [this, kind, fromLevel](const Player& player) {
    if (player.level >= fromLevel && !activities_.Runs(player, kind)) activities_.Begin(player, kind);
  });
}
void ActivityPart::Reply(GatewayClient& client, CLevel kind, std::string data) {
  client.Send(Lobby(ACTIVE_OF_C_SEND), Rsp_ActiveSend{.type = int(kind), .data = std::move(data)});
}
void ActivityPart::Award(GatewayClient& client, CLevel kind, RewardInfo reward, std::string data) {
  client.Send(Lobby(COLLECT_ACTIVE_REWARD),
              Rsp_CollectActiveAward{.type = int(kind), .rewards = std::move(reward), .data = std::move(data)});
}
