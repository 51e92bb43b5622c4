// Panels that show the coins of daily boxes, the prize for all towns, and the end of a season.

#include "api/constants.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/plat_net.h"
#include "api/sound.h"
#include "features/dream_town/build_dream_system.h"
#include "features/dream_town/dream_panels.h"
#include "features/dream_town/town_books.h"
#include "protocol/PlatData/goods.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/system_view.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/fit_picture.h"
#include "ui/widgets/ui_collect_coin.h"

using namespace PlatEvent;

// Shows the coins of daily boxes, as one sum for each of the three styles of boxes.
class UIBuildDreamIdleAward : public SystemView {
  static constexpr int kGroups = 3;
  Elements<Node> slots_{*this, "nItem{}", kGroups};
  TimerId ending_;

  struct ItemAwardInfo {
    std::int64_t awardNum = 0;
    int index = 0;  // style of the box, 0 to 2
  };
  std::vector<ItemAwardInfo> Groups() {
    std::vector<ItemAwardInfo> groups;  // the sum of coins for each style of box, in the order of the reply
    const auto& answer = *Data<UIBuildDreamIdleAwardData>()->msg;
    for (std::size_t i = 0; i < std::min(answer.bookID.size(), answer.rewardCoin.size()); ++i) {
      const int style = TownBooks::StyleOf(answer.bookID[i]);
      if (style < 0 || style >= kGroups) continue;
      auto group = std::ranges::find(groups, style, &ItemAwardInfo::index);
      if (group == groups.end()) group = groups.insert(group, {.index = style});
      group->awardNum += answer.rewardCoin[i];
    }
    return groups;
  }

  void OnOpen() override {
    constexpr float kDistance = 226;
    constexpr double kShowTime = 5.5;
    const auto groups = Groups();
    for (Element<Node>& slot : slots_) slot->SetActive(false);
    for (std::size_t i = 0; i < groups.size(); ++i) {
      Node& slot = *slots_[groups[i].index];
      slot.anchoredPosition.x = kDistance * (float(i) - float(groups.size() - 1) / 2);
      slot.SetActive(true);
      Show(slot, groups[i].awardNum);
    }
    GetSystem<ISoundSystem>()->PlaySound("bld_box_open");
    // The reply to another request opens the page again. The page then stays until those coins have flown, too.
    Cancel(ending_);
    ending_ = After(kShowTime, [this] { CloseSelf(); });
  }
  void Show(Node& slot, std::int64_t coins) {
    constexpr float kGrowTime = 0.5F, kPause = 3;
    Node& cell = *slot.FindDeep("pbAwardItem");
    Image& icon = *cell.FindDeep("spIcon")->Get<Image>();
    const float place = icon.node->Size().y;
    GetSystem<IGoodsSystem>()->ShowGoodsInfo(
        GoodsCfg{.type = int(Define::C_Common::GoodsCfgType::GOLD), .num = coins},
        {.image = &icon, .lCount = cell.FindDeep("lCount")->Get<Text>(), .type = UIGoodsDataType::Add});
    FitPicture(icon, place, 1);
    slot.scale = {0, 0, 1};
    ScaleTo(slot, 1, kGrowTime)->SetEase(Ease::OutBack);
    Sequence(*node)->AppendInterval(kPause)->AppendCallback([this, cell = &cell, coins] {
      Coins::ShowCoinFlyAnimation({.parent = node, .startTrans = cell, .coins = coins}, *node);
    });
  }
};
template const PanelClass& PanelOf<UIBuildDreamIdleAward>();

// Shows the prize that the player wins when all six towns are finished.
class UIBuildDreamCollect : public SystemView {
  Element<Image> SeasonIcon{*this, "SeasonIcon"};
  Element<Text> CoinTxt{*this, "CoinTxt"};
  Element<Button> Btn{*this, "Btn"};

  void OnInit() override {
    constexpr int kDigits = 12, kFirstTown = 1;
    const float place = SeasonIcon->node->Size().y;
    BuildDreamSystem::Instance().ChangeCardSprite(*SeasonIcon, kFirstTown, *mResLoader,
                                                  EnumDreamSeasonType::Exhibition);
    FitPicture(*SeasonIcon, place, 1);
    CoinTxt->SetText(Coins::TransGoldValue(Data<UIBuildDreamCollectData>()->coin, kDigits));
  }
  void OnListenButton() override {
    Btn->Click([this] {
      Btn->SetInteractable(false);
      UnseenRewards::MarkSeen(TownBooks::kAllBuilt);
      Coins::ShowCoinFlyAnimation(
          {.btn = Btn, .parent = node, .startTrans = Btn->node, .coins = Data<UIBuildDreamCollectData>()->coin},
          *node->Parent()->Parent(), [self = Ref(this)] {
            if (self) self->End();
          });
    });
  }
  void End() {
    if (const auto next = std::exchange(Data<UIBuildDreamCollectData>()->callback, nullptr)) next();
    CloseSelf();
  }
};
template const PanelClass& PanelOf<UIBuildDreamCollect>();

// Says that the season is over, and requests the next one.
class UIBuildDreamEndTip : public SystemView {
  Element<::Button> Button{*this, "Button"};

  void OnInit() override {
    GetNet<IPlatNet>()->ReqGetPlatInfo();
    GetNet<IPlatNet>()->ReqGetRankList(Define::C_Common::RankType::BuildDream, 0);
    BuildDreamSystem::Instance().ReqGetDreamTownData();
  }
  void OnListenButton() override {
    Button->Click([this] { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIBuildDreamEndTip>();
