#include "features/quest/quest_stamps.h"

#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "features/quest/quest_config.h"
#include "player/config/sprite_atlas_manager.h"
#include "protocol/PlatData/quest.msg.h"
#include "rules/bits.h"

using namespace PlatEvent;
using namespace TravelStamps;
using msg::Sub;

// --- A stamp ---

void UIQuestCollectCardItem::Show(int stampID, bool isHeld) {
  stampID_ = stampID;
  const QuestStampNCfg* const cfg = Journey().GetQuestStampNameCfg(stampID);
  spIcon->SetSprite(SpriteAtlasManager::Instance().GetSprite("UIQuestStamps", "stamp_" + std::to_string(stampID)));
  spIcon->Show(isHeld);
  missing->SetActive(!isHeld);
  lName->SetText(cfg ? cfg->name : "");
  lName->Show(isHeld);
  spNew->SetActive(false);
  nSelect->SetActive(false);
  splinters->SetActive(false);
}
void UIQuestCollectCardItem::ShowSplinters(int count) {
  constexpr float kGrowTime = 0.4F;
  splinters->SetActive(true);
  lCount->SetText("X" + std::to_string(count));
  PunchScale(*splinters, {0.4F, 0.4F, 0}, kGrowTime);
}
void UIQuestCollectCardItem::OnListenButton() {
  BtnItem->Click([this] {
    if (onPress) onPress();
  });
}

// --- The player's album ---

namespace {

Sub<UserIslandStampInfo> StampInfo() {
  return GameApp::Interface().GetModel<IPlatModel>()->Section<UserIslandStampInfo>();
}
Sub<IslandStampRoundCfg> Config() {
  const auto islandShowCfg = GameApp::Interface().GetModel<IPlatConfig>()->Section<IslandStampShowCfg>();
  return islandShowCfg && !islandShowCfg->stampCfg.empty() ? islandShowCfg->stampCfg.front() : nullptr;
}

}  // namespace

int QuestStamps::GoodsOf(int slot) {
  namespace GoodsID = Define::C_Common::GoodsID;
  return slot == kWild ? int(GoodsID::IslandWildStamp) : GoodsID::IslandGreenStamp + slot;
}
int QuestStamps::Held(int slot) {
  return GameApp::Interface().GetModel<IGoodsModel>()->GetNormalPropNum(GoodsOf(slot));
}

bool QuestStamps::IsLocked(int slot) {
  constexpr int kGoldCases = 3;
  return slot == kGoldCases && Round() == 1;
}
std::int64_t QuestStamps::SeasonEnd() {
  const auto islandShowCfg = GameApp::Interface().GetModel<IPlatConfig>()->Section<IslandStampShowCfg>();
  return islandShowCfg ? std::int64_t(islandShowCfg->endTime) : 0;
}

int QuestStamps::Splinters() {
  const auto islandShowCfg = GameApp::Interface().GetModel<IPlatConfig>()->Section<IslandStampShowCfg>();
  return islandShowCfg && islandShowCfg->stampWildSpliTran > 0 ? *islandShowCfg->stampWildSpliTran : kSplinters;
}

int QuestStamps::Round() { return StampInfo() ? std::max(1, *StampInfo()->round) : 1; }
bool QuestStamps::Has(int stampID) {
  return GameApp::Interface().GetModel<IGoodsModel>()->GetQuestCardNum(stampID) > 0;
}
bool QuestStamps::IsGroupPaid(int page, int group) {
  const auto info = StampInfo();
  return info && std::size_t(page) < info->groupRewardStatus.size() &&
         HasBit(info->groupRewardStatus[std::size_t(page)], group);
}
bool QuestStamps::IsPagePaid(int page) { return StampInfo() && HasBit(StampInfo()->pageRewardStatus, page); }
bool QuestStamps::IsRoundOver() {
  for (int page = 0; page < PagesIn(Round()); ++page)
    if (!IsPagePaid(page)) return false;
  return true;
}

int QuestStamps::GainPercent(int round) { return Config() ? round * Config()->roundGain : 0; }
std::int64_t QuestStamps::GroupCoins(int page, int group) {
  const auto cfg = Config();
  if (!cfg || std::size_t(page) >= cfg->islandGroupReward.size()) return 0;
  const auto& groups = cfg->islandGroupReward[std::size_t(page)]->groupReward;
  return std::size_t(group) < groups.size() ? WithGain(groups[std::size_t(group)]) : 0;
}
std::int64_t QuestStamps::PageCoins(int page) {
  const auto cfg = Config();
  return cfg && std::size_t(page) < cfg->islandPageReward.size()
             ? WithGain(cfg->islandPageReward[std::size_t(page)]->pageReward)
             : 0;
}
std::int64_t QuestStamps::WithGain(std::int64_t coins) {
  return TravelStamps::WithGain(coins, Round(), Config() ? *Config()->roundGain : 0);
}
std::int64_t QuestStamps::CoinsOf(const CollectIslandStampReward& paid) {
  std::int64_t coins = 0;
  for (const auto& page : paid.colPageReward) {
    coins += WithGain(page->pageCoin);
    for (const auto& group : page->groupReward) coins += WithGain(group->groupCoin);
  }
  return coins;
}
