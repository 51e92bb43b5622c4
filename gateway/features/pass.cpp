#include "gateway/features/pass.h"

#include "base/texts.h"
#include "base/time_units.h"
#include "gateway/features/calendar.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/mail/mailbox.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"
#include "rules/bits.h"

using namespace PlatEvent;

namespace {

// True for the game's oldest passes, whose messages have separate fields for the free and the paid track.
bool HasNamedTracks(std::int32_t type) { return type <= 3; }

}  // namespace

Pass::Pass(const FeatureHost& host, const Rules& rules, Place place)
    : rules(rules),
      host_(host),
      worth_(host, "pass times " + std::to_string(rules.type)),
      paid_("pass paid " + std::to_string(rules.type)),
      endedAt_("pass ended at " + std::to_string(rules.type)),
      ended_(host.players, "pass ended " + std::to_string(rules.type)),
      place_(std::move(place)) {}
Pass::Place Pass::InNote(const FeatureHost& host, const std::string& note) {
  const PlayerRecord<UserPassInfo> kept(host.players, note);
  return {.load = [kept](const Player& player) { return kept.Known(player); },
          .keep = [kept](const Player& player, const Pass::Info& own) { kept.Keep(player, *own); }};
}

// --- Data for the game ---

Pass::Goods Pass::Rules::GoodsAt(std::int32_t level, std::int32_t track) const {
  constexpr std::int32_t kCoins = 1;
  if (track == kFree && level == portrait.level) return {GoodsLists::Look(portrait.prop)};
  Goods all = goods(level, track);
  for (const auto& each : all)
    if (each->type == kCoins) each->num = std::max(each->num * (track == kFree ? times : paidTimes), Least());
  return all;
}
PassLevelCfg Pass::Rules::Row(std::int32_t level) const {
  PassLevelCfg row{.lv = level,
                   .exp = points(level),
                   .value = 1,
                   .bigOrSmall = greatEvery > 0 && level > 0 && level % greatEvery == 0};
  const auto of = [&](std::int32_t track) { return level > 0 ? GoodsAt(level, track) : Goods(); };
  if (HasNamedTracks(type)) {
    row.normalCfg = of(kFree);
    row.plusCfg = of(kGold);
    return row;
  }
  for (std::int32_t track = 0; track < tracks; ++track)
    row.allRewardCfg.push_back(PassRewardCfg{.passType = track, .goodsCfg = of(track)});
  return row;
}
PassInfo Pass::Rules::Config(std::int64_t start, std::int64_t end) const {
  PassInfo pass{.cfg = PassCfg{.type = type, .startTime = std::int32_t(start), .endTime = std::int32_t(end)}};
  for (std::int32_t level = 0; level <= levels; ++level) pass.levelCfgs.push_back(Row(level));
  if (endless.step > 0) pass.endlessCfg = PassEndlessCfg{.levelCfgs = Row(levels + 1), .needExp = endless.step};
  return pass;
}

// --- The player's progress ---

Pass::Rules Pass::For(const Player& player) const {
  Rules own = rules;
  if (rules.followsBets)
    own.times = worth_.Of(player), own.paidTimes = player.packWorth, own.spin = worth_.Spin(player);
  if (portraitFor) own.portrait = portraitFor(player);
  return own;
}

Pass::Info Pass::Of(const Player& player) const {
  const Info kept = place_.load(player);
  const Info own = kept && kept->lv.has() ? kept : Info(UserPassInfo{.lv = 0, .exp = 0, .plusFlag = 0});
  if (own->plusFlag == 0) own->plusFlag = PaidOf(player).OwnedTracks(host_.players.Clock());
  return own;
}
void Pass::Change(const Player& player, const Info& own) const {
  place_.keep(player, own);
  Tell(player, own);
}
void Pass::Tell(const Player& player, const Info& own) const {
  if (GatewayClient* const client = host_.goods.ClientOf(player))
    client->Send(Lobby(NOTIFY_USER_PASS_INFO), Rsp_NotifyUserPassInfo{.type = rules.type, .userPassInfo = own});
}
void Pass::Rules::AddPoints(UserPassInfo& own, std::int32_t more) const {
  own.exp += more;
  while (own.lv < levels && own.exp >= points(own.lv + 1)) own.lv += 1;
}
void Pass::AddPoints(const Player& player, std::int32_t points) const {
  const Info own = Of(player);
  rules.AddPoints(*own, points);
  Change(player, own);
}
void Pass::Open(const Player& player, Track track) const {
  const Info own = Of(player);
  own->plusFlag = own->plusFlag | 1 << (track - 1);
  KeepPaid(player, {.tracks = *own->plusFlag, .from = host_.players.Clock()});
  Change(player, own);
}

bool Pass::Has(const Player& player, Track track) const { return HasBit(Of(player)->plusFlag, track - 1); }
void Pass::Open(Purchase& purchase, Track track) const {
  SendMissed(purchase, track);
  Has(purchase.player, track) ? host_.store.GiveCoins(purchase) : Open(purchase.player, track);
}

void Pass::SendMissed(const Purchase& purchase, Track track) const {
  const Player& player = purchase.player;
  const Info last = ended_.Known(player);
  if (!last || host_.players.Number(player.userID, endedAt_) <= purchase.order.at) return;
  last->plusFlag = last->plusFlag | 1 << (track - 1);
  RewardInfo missed;
  For(player).Take(*last, missed);
  ended_.Keep(player, *last);
  Mailbox(host_).SendLeft(player, rules.name, missed);
}

Pass::Paid Pass::PaidOf(const Player& player) const {
  Paid paid;
  std::istringstream(host_.players.LoadValue(player.userID, paid_)) >> paid.tracks >> paid.from >> paid.until;
  return paid;
}
void Pass::KeepPaid(const Player& player, const Paid& paid) const {
  host_.players.SaveValue(player.userID, paid_, FormatText("{0} {1} {2}", paid.tracks, paid.from, paid.until));
}
std::int32_t Pass::Paid::OwnedTracks(std::int64_t clock) const {
  constexpr std::int64_t kSeason = 28 * kDayMillis;
  return clock >= from && clock < std::min(until, from + kSeason) ? tracks : 0;
}

void Pass::End(const Player& player, RewardInfo more) const {
  const Info own = Of(player);
  if (Paid paid = PaidOf(player); own->plusFlag != 0) {
    paid.until = std::max(paid.until, host_.players.Clock());
    KeepPaid(player, paid);
  }
  For(player).Take(*own, more);
  ended_.Keep(player, *own);
  host_.players.SaveValue(player.userID, endedAt_, std::to_string(host_.gateway.nowMillis()));
  Forget(player);
  Change(player, UserPassInfo{.lv = 0, .exp = 0, .plusFlag = 0});
  Mailbox(host_).SendLeft(player, rules.name, more);
}

// --- Rewards ---

namespace {

PassColStatus& StatusOf(UserPassInfo& own, std::int32_t track) {
  const auto find = [&own](std::int32_t wanted) {
    return std::ranges::find(own.allColStatus, wanted, [](const auto& each) { return std::int32_t(each->passType); });
  };
  for (std::int32_t each = 0; each <= track; ++each)
    if (find(each) == own.allColStatus.end()) own.allColStatus.push_back(PassColStatus{.passType = each});
  return **find(track);
}

// Returns which rewards of a track were collected, as bits: bit 3 is the reward of level 3.
std::int64_t& Collected(std::int32_t type, UserPassInfo& own, std::int32_t track) {
  auto& bits = !HasNamedTracks(type)  ? StatusOf(own, track).colStatus
               : track == Pass::kFree ? own.normalStatus
                                      : own.plusStatus;
  if (bits.empty()) bits.push_back(0);
  return bits.front();
}

}  // namespace

bool Pass::Rules::Take(UserPassInfo& own, RewardInfo& reward, std::int32_t level, std::int32_t track) const {
  bool isThere = false;
  for (std::int32_t each = kFree; each < tracks; ++each) {
    const bool isOwned = each == kFree || HasBit(own.plusFlag, each - 1);
    const bool isAsked = track == kAll || track == each || (level == kAll && track != kFree);
    if (!isOwned || !isAsked) continue;
    std::int64_t& collected = Collected(type, own, each);
    for (std::int32_t reached = 1; reached <= std::min(*own.lv, levels); ++reached) {
      if ((level != kAll && level != reached) || HasBit(collected, reached)) continue;
      collected |= std::int64_t(1) << reached;
      for (const auto& goods : GoodsAt(reached, each)) AddTo(reward, *goods);
      isThere = true;
    }
    if (level == kAll) isThere |= TakeEndless(own, reward, each);
  }
  return isThere;
}
// Collects the rewards that come again and again after the last level.
bool Pass::Rules::TakeEndless(UserPassInfo& own, RewardInfo& reward, std::int32_t track) const {
  if (endless.step < 1 || own.exp < endless.last) return false;
  PassColStatus& status = StatusOf(own, track);
  const std::int32_t times = endless.Times(own.exp, status.upStatus);
  const Goods again = GoodsAt(levels + 1, track);
  if (times < 1 || again.empty()) return false;
  for (const auto& thing : again) AddTo(reward, *thing, times);
  status.upStatus = std::max(endless.last, *status.upStatus) + times * endless.step;
  return true;
}

void Pass::Collect(GatewayClient& client, Player& player, const Req_CollectPassAward& request) {
  const Info own = Of(player);
  RewardInfo reward;
  if (!For(player).Take(*own, reward, request.lv, request.plus))
    return client.Send(Lobby(NOTIFY_EXCEPTION), Rsp_Exception{.cmd = COLLECT_PASS_AWARD, .code = 2});
  place_.keep(player, own);
  host_.goods.Give(player, reward);
  client.Send(Lobby(COLLECT_PASS_AWARD), GoodsLists::Collected(rules.type, std::move(reward)));
  Tell(player, own);
}
