#include "features/dream_town/town_books.h"

#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/notify.h"
#include "features/dream_town/build_dream_model.h"
#include "features/dream_town/build_dream_system.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "ui/release_manager.h"
#include "ui/widgets/fit_picture.h"

LocalBuildDreamCfg TownBooks::TextsOf(int bookID) {
  const LocalBuildDreamCfg* const texts = BuildDreamModel::Instance().GetLocalBuildDreamCfg(bookID);
  return texts ? *texts : LocalBuildDreamCfg();
}

std::int64_t TownBooks::CoinsOf(int bookID, int level) {
  const auto reward = BuildDreamModel::Instance().GetServerBuildDreamData(bookID, level).goodsCfg;
  return reward && reward->type == 1 ? *reward->num : 0;
}
std::int64_t TownBooks::CoinsOf(int bookID, int before, int after) {
  std::int64_t coins = 0;
  for (int level = std::max(before, 0); level < std::min(after, BuildDreamModel::kStars); ++level)
    coins += CoinsOf(bookID, level);
  return coins;
}

msg::Sub<PlatEvent::RewardInfo> TownBooks::GrowthReward(
    const std::vector<msg::Sub<PlatEvent::DreamBookAddPoint>>& towns,
    const msg::Sub<PlatEvent::DreamTownRankPointAdd>& rank, bool hasFinalPrize) {
  const Ref<INotifySystem> notices = GameApp::Interface().GetSystem<INotifySystem>();
  msg::Sub<PlatEvent::RewardInfo> all;
  for (const auto& town : towns) {
    all =
        notices->MergeReward(all, PlatEvent::RewardInfo{.coin = CoinsOf(town->bookID, town->beforeLv, town->afterLv)});
    all = notices->MergeReward(all, town->wildRewardInfo);
  }
  return rank && !hasFinalPrize ? notices->MergeReward(all, rank->rankRewardInfo) : all;
}

void TownBooks::ShowCard(Image& image, int bookID, ResLoader& loader) {
  const float place = std::max(image.node->Size().x, image.node->Size().y);
  BuildDreamSystem::Instance().ChangeCardSprite(image, bookID, loader, EnumDreamSeasonType::Card);
  FitPicture(image, place, 1);
}

void TownBooks::ShowReward(const msg::Sub<PlatEvent::GoodsCfg>& goods, Image& icon, Text& count) {
  const float place = icon.node->Size().y * icon.node->scale.y;
  if (!goods) {
    icon.SetSprite(ReleaseManager::Instance().LoadSync<Sprite>("crown"));
    return void(count.SetText("RANK"));
  }
  GameApp::Interface().GetSystem<IGoodsSystem>()->ShowGoodsInfo(*goods, {.image = &icon, .lCount = &count});
  FitPicture(icon, place, icon.node->scale.y);
  if (goods->type == Define::C_Common::GoodsCfgType::ShiWu) count.SetText("x" + std::to_string(*goods->num));
}
