// Ranks the players of the extra bet by their points in the current season, and shows the rewards.

#include "api/account.h"
#include "api/constants.h"
#include "api/goods.h"
#include "api/plat.h"
#include "api/plat_net.h"
#include "api/rank.h"
#include "api/sound.h"
#include "api/util.h"
#include "features/hunts/hunt_offers.h"
#include "features/hunts/panel_ids.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/hunts.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/Rank.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/page_request.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/rank_prize.h"
#include "ui/widgets/tab_look.h"
#include "ui/widgets/time_left_update.h"

namespace {

constexpr int kRank = 105, kMedals = 3, kBosses = 3;

// Shows how many extra points each boss brings. Bosses are the figures for the three best prizes of the small slot.
void ShowBosses(Elements<Text>& texts) {
  const auto cfg = HuntOffers::ExtraBetCfg();
  for (int i = 0; i < texts.Count(); ++i) {
    const bool isThere = cfg && std::size_t(i) < cfg->bossAdd.size();
    texts[i]->Show(isThere);
    if (isThere) texts[i]->SetText("+" + std::to_string(cfg->bossAdd[std::size_t(i)]));
  }
}

void ShowPlace(const Node& row, int place, const std::string& text) {
  for (int i = 1; i <= kMedals; ++i) row.Find("medal" + std::to_string(i))->SetActive(place == i);
  row.Find("rank")->SetActive(place > kMedals);
  row.Find("rank")->Get<Text>()->SetText(text);
}

}  // namespace

class UIThreeDRank : public SystemView {
  Element<Button> btn_close{*this, "btn_close"}, btn_info{*this, "btn_info"}, tabRank{*this, "tabRank"},
      tabReward{*this, "tabReward"};
  Element<Node> nRank{*this, "nRank"}, nReward{*this, "nReward"}, Rows{*this, "nRank/Rows"},
      Rewards{*this, "nReward/Rewards"}, myRankItem{*this, "myRankItem"};
  Prototype<Node> pbRankItem{*this, "pbRankItem"}, pbReward{*this, "pbReward"};
  Element<Text> TimeText{*this, "TimeText"};
  Elements<Text> bosses_{*this, "num{}", kBosses};
  PageRequest list_{*this, Rows, [this] { GetNet<IPlatNet>()->ReqGetRankList(Define::C_Common::RankType(kRank), 0); }};
  Ref<Node> own_;  // the player's row in the list
  bool isRanked_ = false;

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_info->Click([] { LayerManager::OpenPanel(Define::C_Layer::LayerID::UIThreeDRankInfo); });
    tabRank->Click([this] { Select(true); });
    tabReward->Click([this] { Select(false); });
  }
  void CloseButton() override { CloseSelf(); }
  void OnListenEvent() override {
    Listen<RspGetRankListEvent>([this](const RspGetRankListEvent& event) {
      if (event.type == kRank && event.msg) ShowList(*event.msg);
    });
  }

  void OnInit() override {
    myRankItem->SetActive(false);
    TimeText->Show(false);
    ShowBosses(bosses_);
    AskForOwnReward();
    ShowRewards();
    Select(true);
    list_.Ask();
  }
  void AskForOwnReward() {
    const auto rankDataInfo = GetModel<IPlatModel>()->Section<PlatEvent::UserRankDataInfo>();
    if (!rankDataInfo) return;
    for (const int type : rankDataInfo->rankRewardType)
      if (type == kRank) GetNet<IPlatNet>()->ReqCollectRankReward(Define::C_Common::RankType(kRank));
  }

  void Select(bool ranks) {
    GetSystem<ISoundSystem>()->PlaySound("common_choose");
    nRank->SetActive(ranks);
    nReward->SetActive(!ranks);
    for (const auto& [tab, isChosen] : {std::pair(&tabRank, ranks), std::pair(&tabReward, !ranks)})
      ShowTabAs(*(*tab)->node, isChosen);
  }

  void ShowList(const PlatEvent::Rsp_GetRankList& list) {
    list_.Came();
    TimeText->Show(true);
    TimeText->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        list.deadLine, [this](const std::string& left, std::chrono::seconds) { TimeText->SetText("Ends in " + left); },
        [this] {
          list_.Ask();
          CloseSelf();
        });
    for (Node* const row : std::vector(Rows->Children().begin(), Rows->Children().end())) row->Destroy();
    int place = 0;
    own_ = nullptr;
    for (const auto& entry : list.rankInfoList) {
      Node* const row = pbRankItem.Make(Rows.Get());
      if (entry->userID == GetModel<IAccountModel>()->UserID()) own_ = row;
      ShowPlayer(*row, *entry, ++place);
    }
    const auto& own = list.userRankInfo;
    isRanked_ = own && own->rank > 0;
    if (isRanked_) ShowPlayer(*myRankItem, *own, own->rank);
    ShowOwn();
  }
  // Shows the player's row below the list, unless the list shows it.
  void ShowOwn() {
    const bool isSeen =
        own_ && own_->Active() && GetSystem<IUtilSystem>()->IsViewVisible(*own_, *Rows->GetAbove<ScrollView>()->node);
    myRankItem->SetActive(isRanked_ && !isSeen);
  }
  void OnOpen() override {
    constexpr double kPause = 0.1;
    Every(kPause, [this] { ShowOwn(); });
  }
  void ShowPlayer(const Node& row, const PlatEvent::UserRankPointsInfo& player, int place) {
    constexpr int kMaxPlace = 999, kDigits = 4;
    const bool isOwn = player.userID == GetModel<IAccountModel>()->UserID();
    ShowPlace(row, place, place > kMaxPlace ? "999+" : std::to_string(place));
    GetSystem<IUtilSystem>()->SetName(*row.Find("name")->Get<Text>(), player.nickName);
    row.Find("points")->Get<Text>()->SetText(
        Coins::TransGoldByType(std::to_string(*player.score), EGoldShowType::NotScale, kDigits));
    row.Find("di")->SetActive(isOwn);
    GetSystem<IUtilSystem>()->CreateUserHead(*row.Find("userHead"), player.picUrl, player.picUrl2, player.frame, isOwn);
  }

  void ShowRewards() {
    constexpr int kAllBelow = -1, kCoins = 1;
    const auto cfg = HuntOffers::ExtraBetCfg();
    if (!cfg) return;
    int last = 0;
    for (const auto& award : cfg->awardCfg) {
      Node& row = *pbReward.Make(Rewards.Get());
      const bool isOne = award->rank == last + 1;
      const std::string first = std::to_string(last + 1);
      ShowPlace(row, isOne ? *award->rank : kMedals + 1,
                award->rank == kAllBelow ? std::to_string(last) + "+"
                : isOne                  ? first
                                         : first + "-" + std::to_string(*award->rank));
      std::int64_t coins = 0;
      RankPrize::Goods others;
      for (const auto& goods : award->goods) {
        if (goods->type == kCoins)
          coins += goods->num;
        else
          others.push_back(goods);
      }
      row.GetOrAdd<RankPrize>()->Show(coins > 0 ? Coins::TransSymbolValue(coins, 3) : "", others);
      last = award->rank;
    }
  }
};
template const PanelClass& PanelOf<UIThreeDRank>();

class UIThreeDRankInfo : public SystemView {
  Element<Button> btn_close{*this, "btn_close"};
  Elements<Text> bosses_{*this, "num{}", kBosses};
  void OnInit() override { ShowBosses(bosses_); }
  void OnListenButton() override {
    btn_close->Click([this] { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIThreeDRankInfo>();
