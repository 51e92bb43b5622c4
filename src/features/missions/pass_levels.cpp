// The levels of passes, and their rewards.

#include "api/goods_ids.h"
#include "api/notify.h"
#include "api/passes.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_system.h"
#include "api/quest.h"
#include "features/missions/mission_system.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "rules/bits.h"

using namespace PlatEvent;
using msg::Sub;

int MissionSystem::GetPassCount(int type) {
  const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
  if (!cfg) return 0;
  const auto& pass = type == int(CPassInfo::Quest) ? cfg->newIslandPassInfo : cfg->passInfo;
  return pass && !pass->levelCfgs.empty() ? int(pass->levelCfgs.size()) - 1 : 0;
}

static int ExpOf(const Sub<PlatCommonCfg>& cfg, int level) {
  if (!cfg || !cfg->passInfo || cfg->passInfo->levelCfgs.empty()) return 0;
  const auto& levels = cfg->passInfo->levelCfgs;
  return levels[std::size_t(std::clamp(level, 0, int(levels.size()) - 1))]->exp;
}
int MissionSystem::PassNowLevelExp(const UserPassInfo& pass) {
  return pass.exp - ExpOf(GetModel<IPlatConfig>()->PlatCfg(), pass.lv);
}
int MissionSystem::PassNowLevelNeedExp(const UserPassInfo& pass) {
  const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
  return ExpOf(cfg, pass.lv + 1) - ExpOf(cfg, pass.lv);
}

int MissionSystem::GetUnclaimedPass(int type, int startIndex) {
  const bool isQuest = type == int(CPassInfo::Quest);
  const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
  const auto player = isQuest ? GetModel<IQuestModel>()->UserPassInfo() : GetModel<IMissionModel>()->UserPassInfo();
  const auto pass = !cfg ? nullptr : isQuest ? cfg->newIslandPassInfo : cfg->passInfo;
  if (!pass || !player) return 0;
  int waiting = 0;
  for (int level = std::max(startIndex, 0); level <= player->lv && level < int(pass->levelCfgs.size()); ++level) {
    const PassLevelCfg& row = *pass->levelCfgs[std::size_t(level)];
    waiting += !row.normalCfg.empty() && !IsLevelReceive(player->normalStatus, level);
    waiting += player->plusFlag == 1 && !row.plusCfg.empty() && !IsLevelReceive(player->plusStatus, level);
  }
  return waiting;
}

// --- Rewards ---

namespace {

enum PassType { kMissions = 1, kIsland = 2, kChallenge = 3, kLastWithTracks = 1000 };
enum Track { kFree, kGold, kDiamond };

struct Pass {
  Sub<PassInfo> cfg;
  Sub<UserPassInfo> progress;
  bool hasThreeTracks = false;
  int Last(int level) const { return std::min(level, int(cfg->levelCfgs.size()) - 1); }
  explicit operator bool() const { return cfg && progress; }
};

Pass PassOf(int type) {
  auto& game = GameApp::Interface();
  if (type == int(CPassInfo::Quest) || (type >= int(CPassInfo::GrowthFund) && type <= kLastWithTracks)) {
    const Ref<IPlatSystem> plat = game.GetSystem<IPlatSystem>();
    return {plat->GetPassInfoCfg(CPassInfo(type)), plat->GetUserPassInfo(CPassInfo(type)), true};
  }
  const auto cfg = game.GetModel<IPlatConfig>()->PlatCfg();
  const auto player = game.GetModel<IPlatModel>()->UserInfo();
  if (!cfg) return {};
  if (type == kChallenge) return {cfg->challengePassInfo, player ? player->challengePassInfo : nullptr};
  return {type == kIsland ? cfg->islandPassInfo : cfg->passInfo, game.GetModel<IMissionModel>()->UserPassInfo()};
}

void AddTrack(IMissionSystem::Goods& goods, const PassLevelCfg& level, std::size_t track) {
  if (track >= level.allRewardCfg.size()) return;
  const auto& more = level.allRewardCfg[track]->goodsCfg;
  goods.insert(goods.end(), more.begin(), more.end());
}

// The server lists these goods as things (`type` 1). In GoodsCfg, their ID is the type.
constexpr int kThings[] = {Define::C_Common::GoodsID::Skip, Define::C_Common::GoodsID::DoubleSpin,
                           Define::C_Common::GoodsID::MergeProp};
bool IsThing(const Pro_GoodsInfo& goods) { return goods.type == 1 && std::ranges::count(kThings, *goods.id) > 0; }
void AddSide(IMissionSystem::Goods& goods, const std::vector<Sub<Pro_GoodsInfo>>& things,
             const std::vector<Sub<GoodsCfg>>& more) {
  for (const auto& thing : things)
    if (IsThing(*thing)) goods.push_back(GoodsCfg{.type = *thing->id, .num = *thing->num});
  goods.insert(goods.end(), more.begin(), more.end());
}

IMissionSystem::Goods AddUp(const IMissionSystem::Goods& all) {
  using namespace Define::C_Common;
  std::vector<int> kinds = {GoodsCfgType::GOLD, GoodsCfgType::DIAMOND, GoodsCfgType::STAMP, GoodsCfgType::Prop};
  kinds.insert(kinds.end(), std::begin(kThings), std::end(kThings));
  IMissionSystem::Goods sums;
  for (const int kind : kinds) {
    GoodsCfg sum{.type = kind, .num = 0};
    for (const auto& goods : all)
      if (goods->type == kind) sum.num += *goods->num, sum.param = *goods->param;
    if (sum.num > 0 || !sum.param->empty()) sums.push_back(std::move(sum));
  }
  return sums;
}

}  // namespace

void MissionSystem::ReadOlderGoods(PassInfo& pass) {
  const auto read = [this](std::vector<Sub<Pro_GoodsInfo>>& older, std::vector<Sub<GoodsCfg>>& goods) {
    if (!goods.empty()) return;
    for (const auto& thing : std::exchange(older, {}))
      goods.push_back(IsThing(*thing) ? GoodsCfg{.type = *thing->id, .num = *thing->num}
                                      : GetSystem<INotifySystem>()->TransGoodsInfoToGoodsCfg(*thing));
  };
  for (const auto& level : pass.levelCfgs) {
    read(level->normalGoods, level->normalCfg);
    read(level->plusGoods, level->plusCfg);
  }
}

// Returns the unclaimed gifts of a paid track. If there are none, a holiday's pass returns the last level's gift, so
// that its offer isn't empty.
auto MissionSystem::GetSomePassLevelFFReward(int startLevel, int endLevel, int plusFlag, int type) -> Goods {
  const Pass pass = PassOf(type);
  if (!pass || pass.cfg->levelCfgs.empty() || (plusFlag != kGold && plusFlag != kDiamond)) return {};
  const PassStatus status = UpdatePassStatus(*pass.progress);
  const auto& collected = plusFlag == kGold ? status.gold : status.diamond;
  Goods goods;
  for (int level = std::max(startLevel, 0); level <= pass.Last(endLevel); ++level)
    if (!IsLevelReceive(collected, level))
      AddTrack(goods, *pass.cfg->levelCfgs[std::size_t(level)], std::size_t(plusFlag));
  if (goods.empty() && type == int(CPassInfo::Halloween))
    AddTrack(goods, *pass.cfg->levelCfgs.back(), std::size_t(plusFlag));
  return goods;
}

// Returns the unclaimed gifts of several levels: with `hasNormal` those of the free track, with `hasPlus` those of the
// paid track.
auto MissionSystem::GetSomePassLevelReward(int startLevel, int endLevel, bool hasNormal, bool hasPlus, bool integration,
                                           int type, int plusFlag) -> Goods {
  const Pass pass = PassOf(type);
  if (!pass) return {};
  // The paid tracks whose gifts are returned:
  // - with `hasPlus`: tracks that the player hasn't bought
  // - with `hasNormal`, if `plusFlag` is -1: tracks that the player has bought
  // - otherwise: the track with the number `plusFlag`
  const bool isBought = type == int(CPassInfo::Quest) || type == int(CPassInfo::Halloween);
  const auto isChosen = [&](Track track) {
    const bool isOwned = isBought && HasBit(pass.progress->plusFlag, track - 1);
    return (hasPlus ? !isOwned : plusFlag == track) || (plusFlag == -1 && hasNormal && isOwned);
  };
  const bool isFree = hasNormal && (plusFlag == -1 || (plusFlag == 0 && !hasPlus));
  const PassStatus status = UpdatePassStatus(*pass.progress);
  Goods goods, gold, diamond;
  for (int level = std::max(startLevel, 0); level <= pass.Last(endLevel); ++level) {
    const PassLevelCfg& row = *pass.cfg->levelCfgs[std::size_t(level)];
    if (pass.hasThreeTracks) {
      if (isFree && !IsLevelReceive(status.free, level)) AddTrack(goods, row, kFree);
      if (isChosen(kGold) && !IsLevelReceive(status.gold, level)) AddTrack(gold, row, kGold);
      if (isChosen(kDiamond) && !IsLevelReceive(status.diamond, level)) AddTrack(diamond, row, kDiamond);
    } else {
      if (hasNormal && !IsLevelReceive(pass.progress->normalStatus, level))
        AddSide(goods, row.normalGoods, row.normalCfg);
      if (hasPlus && !IsLevelReceive(pass.progress->plusStatus, level)) AddSide(goods, row.plusGoods, row.plusCfg);
    }
  }
  for (const Goods* const more : {&diamond, &gold}) goods.insert(goods.end(), more->begin(), more->end());
  return integration ? AddUp(goods) : goods;
}

int MissionSystem::GetCanCollectNum(int startLevel, int endLevel, bool hasNormal, bool, bool, int type, int) {
  if (!hasNormal || type < int(CPassInfo::GrowthFund) || type > kLastWithTracks) return 0;
  const Pass pass = PassOf(type);
  if (!pass) return 0;
  const PassStatus status = UpdatePassStatus(*pass.progress);
  int waiting = 0;
  for (int level = std::max(startLevel, 0); level <= pass.Last(endLevel); ++level)
    waiting += !IsLevelReceive(status.free, level);
  return waiting;
}
