#include "gateway/features/pass.h"

#include "base/texts.h"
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

// The first passes of the game have two tracks with names of their own.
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
  const Kept<UserPassInfo> kept(host.players, note);
  return {.load = [kept](const Player& player) { return kept.Known(player); },
          .keep = [kept](const Player& player, const Pass::His& his) { kept.Keep(player, *his); }};
}

// --- What the game is told ---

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

// --- How a player stands ---

Pass::Rules Pass::For(const Player& player) const {
  Rules his = rules;
  if (rules.followsBets)
    his.times = worth_.Of(player), his.paidTimes = player.packWorth, his.spin = worth_.Spin(player);
  if (portraitFor) his.portrait = portraitFor(player);
  return his;
}

Pass::His Pass::Of(const Player& player) const {
  const His kept = place_.load(player);
  const His his = kept && kept->lv.has() ? kept : His(UserPassInfo{.lv = 0, .exp = 0, .plusFlag = 0});
  if (his->plusFlag == 0) his->plusFlag = PaidOf(player).StillHis(host_.players.Clock());
  return his;
}
void Pass::Change(const Player& player, const His& his) const {
  place_.keep(player, his);
  Tell(player, his);
}
void Pass::Tell(const Player& player, const His& his) const {
  if (GatewayClient* const client = host_.goods.ClientOf(player))
    client->Send(Lobby(NOTIFY_USER_PASS_INFO), Rsp_NotifyUserPassInfo{.type = rules.type, .userPassInfo = his});
}
void Pass::Rules::AddPoints(UserPassInfo& his, std::int32_t more) const {
  his.exp += more;
  while (his.lv < levels && his.exp >= points(his.lv + 1)) his.lv += 1;
}
void Pass::AddPoints(const Player& player, std::int32_t points) const {
  const His his = Of(player);
  rules.AddPoints(*his, points);
  Change(player, his);
}
void Pass::Open(const Player& player, Track track) const {
  const His his = Of(player);
  his->plusFlag = his->plusFlag | 1 << (track - 1);
  KeepPaid(player, {.tracks = *his->plusFlag, .from = host_.players.Clock()});
  Change(player, his);
}

bool Pass::Has(const Player& player, Track track) const { return HasBit(Of(player)->plusFlag, track - 1); }
void Pass::Open(Purchase& purchase, Track track) const {
  SendMissed(purchase, track);
  Has(purchase.player, track) ? host_.store.GiveCoins(purchase) : Open(purchase.player, track);
}

void Pass::SendMissed(const Purchase& purchase, Track track) const {
  const Player& player = purchase.player;
  const His last = ended_.Known(player);
  if (!last || host_.players.Number(player.userID, endedAt_) <= purchase.order.at) return;
  last->plusFlag = last->plusFlag | 1 << (track - 1);
  RewardInfo missed;
  For(player).Take(*last, missed);
  ended_.Keep(player, *last);
  Mailbox(host_).SendLeft(player, rules.name, missed);
}

Pass::Paid Pass::PaidOf(const Player& player) const {
  Paid paid;
  std::istringstream(host_.players.Note(player.userID, paid_)) >> paid.tracks >> paid.from >> paid.until;
  return paid;
}
void Pass::KeepPaid(const Player& player, const Paid& paid) const {
  host_.players.SetNote(player.userID, paid_, FormatText("{0} {1} {2}", paid.tracks, paid.from, paid.until));
}
std::int32_t Pass::Paid::StillHis(std::int64_t clock) const {
  constexpr std::int64_t kSeason = 28 * Calendar::kDay;
  return clock >= from && clock < std::min(until, from + kSeason) ? tracks : 0;
}

void Pass::End(const Player& player, RewardInfo more) const {
  const His his = Of(player);
  if (Paid paid = PaidOf(player); his->plusFlag != 0) {
    paid.until = std::max(paid.until, host_.players.Clock());
    KeepPaid(player, paid);
  }
  For(player).Take(*his, more);
  ended_.Keep(player, *his);
  host_.players.SetNote(player.userID, endedAt_, std::to_string(host_.gateway.nowMillis()));
  Forget(player);
  Change(player, UserPassInfo{.lv = 0, .exp = 0, .plusFlag = 0});
  Mailbox(host_).SendLeft(player, rules.name, more);
}

// --- What it brings ---

namespace {

PassColStatus& StatusOf(UserPassInfo& his, std::int32_t track) {
  const auto find = [&his](std::int32_t wanted) {
    return std::ranges::find(his.allColStatus, wanted, [](const auto& each) { return std::int32_t(each->passType); });
  };
  for (std::int32_t each = 0; each <= track; ++each)
    if (find(each) == his.allColStatus.end()) his.allColStatus.push_back(PassColStatus{.passType = each});
  return **find(track);
}

// A bit for each level.
std::int64_t& Collected(std::int32_t type, UserPassInfo& his, std::int32_t track) {
  auto& bits = !HasNamedTracks(type)  ? StatusOf(his, track).colStatus
               : track == Pass::kFree ? his.normalStatus
                                      : his.plusStatus;
  if (bits.empty()) bits.push_back(0);
  return bits.front();
}

}  // namespace

bool Pass::Rules::Take(UserPassInfo& his, RewardInfo& reward, std::int32_t level, std::int32_t track) const {
  bool isThere = false;
  for (std::int32_t each = kFree; each < tracks; ++each) {
    const bool isHis = each == kFree || HasBit(his.plusFlag, each - 1);
    const bool isAsked = track == kAll || track == each || (level == kAll && track != kFree);
    if (!isHis || !isAsked) continue;
    std::int64_t& collected = Collected(type, his, each);
    for (std::int32_t reached = 1; reached <= std::min(*his.lv, levels); ++reached) {
      if ((level != kAll && level != reached) || HasBit(collected, reached)) continue;
      collected |= std::int64_t(1) << reached;
      for (const auto& goods : GoodsAt(reached, each)) AddTo(reward, *goods);
      isThere = true;
    }
    if (level == kAll) isThere |= TakeEndless(his, reward, each);
  }
  return isThere;
}
// What lies behind the last level comes again and again.
bool Pass::Rules::TakeEndless(UserPassInfo& his, RewardInfo& reward, std::int32_t track) const {
  if (endless.step < 1 || his.exp < endless.last) return false;
  PassColStatus& status = StatusOf(his, track);
  const std::int32_t times = endless.Times(his.exp, status.upStatus);
  const Goods again = GoodsAt(levels + 1, track);
  if (times < 1 || again.empty()) return false;
  for (const auto& thing : again) AddTo(reward, *thing, times);
  status.upStatus = std::max(endless.last, *status.upStatus) + times * endless.step;
  return true;
}

void Pass::Collect(GatewayClient& client, Player& player, const Req_CollectPassAward& request) {
  const His his = Of(player);
  RewardInfo reward;
  if (!For(player).Take(*his, reward, request.lv, request.plus))
    return client.Send(Lobby(NOTIFY_EXCEPTION), Rsp_Exception{.cmd = COLLECT_PASS_AWARD, .code = 2});
  place_.keep(player, his);
  host_.goods.Give(player, reward);
  const bool isCoins = reward.gold == 0 && !reward.stamp && reward.rewardGoods.empty() && reward.propInfo.empty();
  Rsp_CollectPassAward answer{.type = rules.type};
  if (!isCoins || !rules.isListed) answer.rewards = std::move(reward);
  client.Send(Lobby(COLLECT_PASS_AWARD), answer);
  Tell(player, his);
}
