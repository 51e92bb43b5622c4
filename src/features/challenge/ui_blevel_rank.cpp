// Ranks the players by the tokens used in this period. At the end, the best rise to the next tier, and the last ones
// fall.

#include "api/account.h"
#include "api/constants.h"
#include "api/goods.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/rank.h"
#include "api/server_clock.h"
#include "api/storage.h"
#include "api/util.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "features/challenge/blevel_skin.h"
#include "features/challenge/blevel_system.h"
#include "features/challenge/panel_ids.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/Rank.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/page_request.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/time_left_update.h"

using namespace PlatEvent;
using Define::C_Common::RankType;

class UIBLevelRank : public BLevelView {
  Element<Button> btn_close{*this, "btn_close"}, btn_info{*this, "btn_info"};
  Element<Text> TimeText{*this, "TimeText"}, lTier{*this, "lTier"}, notText{*this, "notText"};
  Element<Node> Rows{*this, "Rows"}, myRankItem{*this, "myRankItem"}, notJoin{*this, "notJoin"};
  Element<Button> btn_closePop{*this, "btn_closePop"};
  Element<Node> pop{*this, "btn_closePop/pop"};
  Elements<GoodsCell> popGoods_{*this, "pop/Goods{}", 3};
  Prototype<Node> pbRankItem{*this, "pbRankItem"}, pbLineItem{*this, "pbLineItem"}, pbRankEmpty{*this, "pbRankEmpty"};
  PageRequest list_{*this, Rows, [this] { GetNet<IPlatNet>()->ReqGetRankList(RankType::BLevelRank, 0); }};
  Ref<Node> own_;  // the player's own row in the list; null: the player isn't in the ranking

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_info->Click([] { LayerManager::OpenPanel(Define::C_Layer::LayerID::UIBLevelRankInfo); });
    btn_closePop->Click([this] { btn_closePop->Show(false); });
  }
  void CloseButton() override { CloseSelf(); }
  void OnListenEvent() override {
    Listen<RspGetRankListEvent>([this](const RspGetRankListEvent& event) {
      if (event.type == int(RankType::BLevelRank) && event.msg) ShowList(*event.msg);
    });
  }

  void OnInit() override {
    pbRankItem.Original()->SetActive(false);
    pbLineItem.Original()->SetActive(false);
    pbRankEmpty.Original()->SetActive(false);
    myRankItem->SetActive(false);
    notJoin->SetActive(false);
    TimeText->Show(false);
    const auto rankDataInfo = GetModel<IPlatModel>()->Section<UserRankDataInfo>();
    if (rankDataInfo) {
      lTier->SetText("TIER " + std::to_string(std::max(1, *rankDataInfo->challengeRankDan)));
      for (const int type : rankDataInfo->rankRewardType)
        if (type == int(RankType::BLevelRank)) GetNet<IPlatNet>()->ReqCollectRankReward(RankType::BLevelRank);
    }
    list_.Ask();
  }

  void ShowList(const Rsp_GetRankList& list) {
    list_.Came();
    TimeText->Show(true);
    TimeText->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        list.deadLine, [this](const std::string& left, std::chrono::seconds) { TimeText->SetText(left); },
        [this] {
          GetNet<IPlatNet>()->ReqGetRankList(RankType::BLevelRank, 0);
          CloseSelf();
        },
        true);
    for (Node* const row : std::vector(Rows->Children().begin(), Rows->Children().end())) row->Destroy();
    const auto lines = Lines();
    int place = 0, own = -1;
    for (const auto& entry : list.rankInfoList) {
      if (lines && (place == lines->up || place == lines->down)) {
        const Node& line = *pbLineItem.Make(Rows.Get());
        const bool isUp = place == lines->up;
        line.Find(isUp ? "down" : "up")->SetActive(false);
        Node& shown = *line.Find(isUp ? "up" : "down");
        shown.SetActive(true);
        const std::string tier = "TO TIER " + std::to_string(std::max(1, Tier() + (isUp ? 1 : -1)));
        shown.Find("Text")->Get<Text>()->SetText(isUp ? "▲ UP " + tier + " ▲" : "▼ DOWN " + tier + " ▼");
      }
      Node* const row = pbRankItem.Make(Rows.Get());
      if (entry->userID == GetModel<IAccountModel>()->UserID()) own = place, own_ = row;
      ShowPlayer(*row, *entry, place++);
    }
    // Adds an empty row, so that the player's own row at the bottom of the page doesn't cover the last player.
    pbRankEmpty.Make(Rows.Get());
    const bool isIn = own >= 0;
    Rows->GetAbove<ScrollView>()->node->SetActive(isIn);
    notJoin->SetActive(!isIn);
    // On the last day it is too late to enter the ranking.
    const bool isOn = list.deadLine / 1000 > GetSystem<IServerClock>()->GetServerTime() + kDaySeconds;
    const bool isMerging = BLevelSystem::Instance().GetBLevelType() == BLevelSystem::kMerge;
    notText->SetText(
        isOn ? FormatText("Use at least 1 {0} to\nenter the Rank List!", isMerging ? "Tavern Coin" : "Token")
             : "The RANK LIST is over,\nsee you next time!");
    if (!isIn) return;
    ShowPlayer(*myRankItem, *list.rankInfoList[std::size_t(own)], own);
    GetSystem<IStorageSystem>()->SetDataById("BLevelRank", own);
  }

  void OnOpen() override {
    constexpr double kPause = 0.1;
    Every(kPause, [this] { myRankItem->SetActive(own_ && !IsSeen(*own_)); });
  }
  // True while the row is in the visible part of the list.
  bool IsSeen(const Node& row) const {
    const Rect its = row.WorldRect(), all = Rows->GetAbove<ScrollView>()->node->WorldRect();
    return its.y + its.height > all.y && its.y < all.y + all.height;
  }

  msg::Sub<RankChallengeDanUpDown> Lines() const {
    const auto rankChallengeCfg = GetModel<IPlatConfig>()->Section<RankChallengeCfg>();
    const int tier = Tier();
    if (rankChallengeCfg)
      for (const auto& lines : rankChallengeCfg->rankUpDown)
        if (lines->dan == tier) return lines;
    return {};
  }
  int Tier() const {
    const auto rankDataInfo = GetModel<IPlatModel>()->Section<UserRankDataInfo>();
    return rankDataInfo ? std::max(1, *rankDataInfo->challengeRankDan) : 1;
  }
  // Returns the prizes for a place; empty: the place has no prize.
  msg::List<msg::Sub<GoodsCfg>> PrizesOf(int place) const {
    const auto rankChallengeCfg = GetModel<IPlatConfig>()->Section<RankChallengeCfg>();
    const auto rankDataInfo = GetModel<IPlatModel>()->Section<UserRankDataInfo>();
    if (!rankChallengeCfg || !rankDataInfo) return {};
    for (const auto& tier : rankChallengeCfg->pointsReward)
      for (const auto& day : tier->dayReward)
        if (tier->rankDan == Tier() && day->day == rankDataInfo->challengeRankDay &&
            std::size_t(place) < day->pointReward.size())
          return day->pointReward[std::size_t(place)]->goods;
    return {};
  }

  void ShowPlayer(const Node& row, const UserRankPointsInfo& player, int place) {
    constexpr int kMedals = 3, kDigits = 4;
    const bool isOwn = player.userID == GetModel<IAccountModel>()->UserID();
    for (int i = 0; i < kMedals; ++i) row.Find("medal" + std::to_string(i + 1))->SetActive(place == i);
    row.Find("rank")->SetActive(place >= kMedals);
    row.Find("rank")->Get<Text>()->SetText(std::to_string(place + 1));
    GetSystem<IUtilSystem>()->SetName(*row.Find("name")->Get<Text>(), player.nickName);
    row.Find("points")->Get<Text>()->SetText(
        Coins::TransGoldByType(std::to_string(*player.score), EGoldShowType::NotScale, kDigits));
    row.Find("di")->SetActive(isOwn);
    GetSystem<IUtilSystem>()->CreateUserHead(*row.Find("userHead"), player.picUrl, player.picUrl2, player.frame, isOwn);
    ShowPrizes(row, PrizesOf(place));
  }
  // Shows a single prize as a picture. Several prizes are shown as a chest, and a press on it lists them.
  void ShowPrizes(const Node& row, const msg::List<msg::Sub<GoodsCfg>>& prizes) {
    row.Find("gift")->SetActive(prizes.size() == 1);
    if (prizes.size() == 1) row.Find("gift")->GetOrAdd<GoodsCell>()->Show(*prizes.front(), GoodsCell::Boosts::Lasting);
    const Ref<Node> chest = row.Find("btn_box");
    chest->SetActive(prizes.size() > 1);
    chest->Get<Button>()->Click([this, chest, prizes] {
      constexpr Vec2 kOffset{-56, 0};
      btn_closePop->Show(true);
      GoodsCell::Fill(popGoods_, prizes, GoodsCell::Boosts::Lasting);
      pop->SetLocalPosition({pop->Parent()->FromWorld(chest->WorldRect().Center()) + kOffset, 0});
      pop->scale = {0, 0, 1};
      ScaleTo(*pop, 1, 0.3F)->SetEase(Ease::OutBack);
    });
  }
};
template const PanelClass& PanelOf<UIBLevelRank>();

class UIBLevelRankInfo : public BLevelView {
  Element<Button> btn_close{*this, "btn_close"};
  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIBLevelRankInfo>();
