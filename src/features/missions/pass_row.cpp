#include "features/missions/pass_row.h"

#include "api/challenge.h"
#include "api/constants.h"
#include "api/goods_ids.h"
#include "api/mission.h"
#include "api/panels/features.h"
#include "features/missions/mission_events.h"
#include "features/missions/mission_panels.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/layer_manager.h"

using namespace PlatEvent;
using namespace Define::C_Common;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;

// --- Texts of gifts ---

namespace {

struct Wording {
  std::string text;
  float scale = 0.8F;
};

Wording WordsOfTimed(const PropExpireCfg& prop) {
  constexpr int kMagicStamp = 1, kMysticStamp = 8, kCoupon = 6;
  const std::string length = std::to_string(prop.time / 60) + " Mins";
  if (prop.propID >= NewPassHeadID_MIN && prop.propID <= NewPassHeadID_MAX) return {"A photo for your profile"};
  if (prop.propID == kMagicStamp) return {"Magic Stamp", 1};
  if (prop.propID == kMysticStamp) return {"Mystic Stamp", 1};
  if (prop.propID == int(PropId::DOUBLE_EXP)) return {"+" + length + " DOUBLE XP\n(Level up faster with\nX2 XP)"};
  if (prop.propID == int(PropId::DOUBLE_COIN)) return {length + " LEVEL BURST\n(Double your level-up\ncoin rewards)"};
  if (prop.propID == kCoupon) return {std::to_string(*prop.extInt) + "% STORE COUPON"};
  return {};
}

Wording WordsOfThing(int id, std::int64_t count) {
  if (id == GoodsID::MergeProp)
    return {std::to_string(count) + " " +
            GameApp::Interface().GetSystem<IBLevelSystem>()->GetTips(Define::Challenge::TokenTip)};
  constexpr std::pair<int, const char*> kThings[] = {
      {30001, " Exchange Tokens"},      {100001, " SKIP JOURNEY"},   {100010, " LOUNGE POINTS"},
      {100011, " Basic Toolboxes"},     {100012, " Fine Toolboxes"}, {100013, " Master Toolboxes"},
      {100014, " Legendary Toolboxes"}, {100015, " Wild Toolboxes"}, {100016, " Build Dream Rank Point"}};
  const auto* const thing = std::ranges::find(kThings, id, &std::pair<int, const char*>::first);
  return thing == std::end(kThings) ? Wording() : Wording{std::to_string(count) + thing->second};
}

Wording WordsOf(const GoodsCfg& goods) {
  constexpr int kDigits = 3;
  const std::string digits = std::to_string(*goods.num);
  switch (goods.type) {
    case GoodsCfgType::GOLD:
      return {Coins::TransGoldValue(goods.num, kDigits) + " coins", 1};
    case GoodsCfgType::DIAMOND:
      return {Coins::TransGoldByType(digits, EGoldShowType::NotScale, kDigits) + " diamond", 1};
    case GoodsCfgType::STAMP: {
      constexpr const char* kPacks[] = {"NORMAL", "ROYAL", "DREAM"};
      const auto pack = msg::Parse<StampPackage>(*goods.param);
      return {(pack && pack->type >= 0 && pack->type < 3 ? kPacks[*pack->type] : std::string()) + " Stamp", 1};
    }
    case GoodsCfgType::Prop: {
      const auto prop = msg::Parse<PropExpireCfg>(*goods.param);
      return prop ? WordsOfTimed(*prop) : Wording();
    }
    case GoodsCfgType::Buff:
      return {"ALL pass points you\nget during this season\nwill be increased by 20%"};
    case GoodsCfgType::ShiWu: {
      const auto thing = msg::Parse<Pro_GoodsInfo>(*goods.param);
      return thing ? WordsOfThing(thing->id, goods.num) : Wording();
    }
    default:
      return {};
  }
}

}  // namespace

// --- The row ---

int UIPassSingle::Level() const { return level_ ? *level_->lv : -1; }
const std::vector<Sub<GoodsCfg>>& UIPassSingle::Goods(Side side) const {
  return side == kPlus ? level_->plusCfg : level_->normalCfg;
}

void UIPassSingle::OnListenButton() {
  for (const Side side : {kFree, kPlus}) View(side).Click([this, side](int index) { Press(side, index); });
}

void UIPassSingle::Show(const Sub<PassLevelCfg>& level, bool isPreview) {
  level_ = level;
  isPreview_ = isPreview;
  passNum->SetText(std::to_string(*level->lv));
  isBig->SetActive(level->bigOrSmall == 1);
  for (const Side side : {kFree, kPlus}) View(side).Show(Goods(side));
  if (const auto progress = GetModel<IMissionModel>()->UserPassInfo()) Update(*progress);
}

void UIPassSingle::Update(const UserPassInfo& progress) {
  if (!level_) return;
  const bool isReached = progress.lv >= Level();
  ShowWay(progress);
  for (const Side side : {kFree, kPlus}) {
    const bool isOwned = side == kFree || progress.plusFlag != 0;
    const bool isDone =
        IMissionSystem::IsLevelReceive(side == kPlus ? progress.plusStatus : progress.normalStatus, Level());
    canCollect_[side] = !Goods(side).empty() && isReached && isOwned && !isDone;
    View(side).Mark({.isReady = canCollect_[side], .isLocked = !isOwned, .isDone = isDone});
  }
  // The row of the current level has a button that sells the next level. Before the first level, row 1 has this button.
  const bool isFirst = progress.lv == 0 && Level() == 1;
  if (!isPreview_ && (progress.lv == Level() || isFirst))
    SendCommand<PassShowTipUnlockCommand>(
        PassShowTipUnlockEvent{.Parent = tipNode.Get(), .Level = *progress.lv, .Active = true});
}

// Fills the line that connects the rows, up to the player's progress.
void UIPassSingle::ShowWay(const UserPassInfo& progress) {
  const Ref<IMissionSystem> missions = GetSystem<IMissionSystem>();
  const auto has = float(missions->PassNowLevelExp(progress)), needed = float(missions->PassNowLevelNeedExp(progress));
  const float toNext = needed > 0 ? std::clamp(has / needed, 0.F, 1.F) : 1;
  const float part = progress.lv >= Level() ? 1 : progress.lv + 1 == Level() ? toNext : 0;
  progressMask->SetActive(part > 0);
  progressMask->scale = {1, part, 1};
  progressMask->anchoredPosition = {0, (1 - part) * progressMask->Size().y / 2};
}

void UIPassSingle::Press(Side side, int index) {
  constexpr int kMissions = 1;
  const auto progress = GetModel<IMissionModel>()->UserPassInfo();
  if (canCollect_[side] && progress) {
    const UIPassCollectData which{.userPassInfo = progress, .CollectLevel = Level(), .IsPlus = side, .type = kMissions};
    LayerManager::OpenPanel(progress->plusFlag != 0 ? LayerID::UIPassCollectPlus : LayerID::UIPassCollect, which);
    return;
  }
  const GoodsCfg& goods = *Goods(side)[std::size_t(index)];
  const Wording words = WordsOf(goods);
  if (isPreview_ || words.text.empty()) return;
  SendCommand<PassShowTipCommand>(PassShowTipEvent{.Parent = View(side).Gift(index),
                                                   .IsPlus = side,
                                                   .Value = words.text,
                                                   .Index = index,
                                                   .Count = int(Goods(side).size()),
                                                   .TextScale = words.scale,
                                                   .isCoin = goods.type == GoodsCfgType::GOLD,
                                                   .coinNum = *goods.num});
}
