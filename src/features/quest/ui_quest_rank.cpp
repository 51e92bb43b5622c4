#include "api/account.h"
#include "api/notify.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/util.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "features/quest/quest_events.h"
#include "features/quest/quest_panels.h"
#include "features/quest/quest_system.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/Rank.msg.h"
#include "slot/systems/jackpot_score.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/rank_prize.h"
#include "ui/widgets/tab_look.h"
#include "ui/widgets/time_left_update.h"

using namespace PlatEvent;
using msg::Sub;

// Ranking by the stars won in this season, and its rewards; or the result of the last season.
class UIQuestRank : public PopBackView {
  static constexpr int kMedals = 3;
  Element<Button> btn_close{*this, "btn_close"}, btn_rank{*this, "btn_rank"}, btn_rewards{*this, "btn_rewards"},
      btn_js{*this, "btn_js"}, btn_info{*this, "btn_info"}, btn_closeInfo{*this, "btn_closeInfo"};
  Element<Text> jp{*this, "jp"}, TimeTv{*this, "TimeTv"}, endTip{*this, "endTip"};
  Element<Node> rankNode{*this, "rankNode"}, awardNode{*this, "awardNode"}, Rows{*this, "rankNode/Rows"},
      Rewards{*this, "awardNode/Rewards"}, myRankItem{*this, "myRankItem"}, rankJS{*this, "rankJS"},
      Tabs{*this, "Tabs"}, caikuang{*this, "caikuang"}, notRank{*this, "notRank"}, infoPop{*this, "infoPop"};
  Prototype<Node> pbRank{*this, "pbRank"}, pbReward{*this, "pbReward"};

  Ref<Node> own_;  // the player's own row in the list of the current season; null: none

  bool IsEnd() { return Data<UIQuestRankData>()->type == QuestRankType::End && Journey().EndMsg; }

  void OnInit() override {
    rankJS->SetActive(IsEnd());
    caikuang->SetActive(!IsEnd());
    btn_close->Show(!IsEnd());
    Tabs->SetActive(!IsEnd());
    btn_js->Show(IsEnd());
    btn_info->Show(!IsEnd());
    infoPop->SetActive(false);
    ShowHead();
    ShowList();
    ShowRewards();
    ClickTopMenu(0);
    GetArchitecture().SendEvent<QuestHideRankEvent>();
  }

  void ShowHead() {
    constexpr int kDigits = 14;
    jp->SetText(Coins::TransGoldValue(Pool(), kDigits));
    if (IsEnd()) {
      endTip->SetText(FormatText("You finished last season at No. {0}!", *Journey().EndMsg->rank));
      return;
    }
    constexpr int kClimbsFrom = 80;  // the shown coins start at 80 percent of the pool, and climb to 100
    if (Pool() > 0)
      GetSystem<IJackPotSystem>()->StartSystemAnimation(JPSystemType::SlotCash,
                                                        *jp->node->GetOrAdd<SlotJPScoreChange>(), Pool(), kClimbsFrom);
    const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
    if (!cfg || !cfg->newIslandPassInfo || !cfg->newIslandPassInfo->cfg) return;
    TimeTv->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        *cfg->newIslandPassInfo->cfg->endTime,
        [this](const std::string& left, std::chrono::seconds) { TimeTv->SetText("Ends in " + left); },
        [this] { GetNet<IPlatNet>()->ReqGetPlatInfo(); });
  }
  std::int64_t Pool() {
    const auto more = IsEnd() ? msg::Parse<RankIslandAttachMsg>(*Journey().EndMsg->attachMsg) : nullptr;
    return more ? std::int64_t(*more->coin) : Journey().QuestRankCoin;
  }

  static void ShowPlace(const Node& row, int place, const std::string& text) {
    for (int i = 1; i <= kMedals; ++i) row.Find("medal" + std::to_string(i))->SetActive(place == i);
    row.Find("rank")->SetActive(place > kMedals);
    row.Find("rank")->Get<Text>()->SetText(text);
  }

  // Shows all players. Leaves out the last entry of the current season's list, which repeats the player's own entry.
  void ShowList() {
    auto list = IsEnd() ? Journey().EndMsg->lastRankInfo : Journey().RankLst;
    const std::int64_t own = GetModel<IAccountModel>()->UserID();
    Sub<UserRankPointsInfo> ownEntry;
    for (const auto& player : list)
      if (player->userID == own) ownEntry = player;
    if (!IsEnd() && !list.empty()) list.pop_back();
    int place = 0;
    for (const auto& player : list) {
      Node* const row = pbRank.Make(Rows.Get());
      ShowPlayer(*row, *player, ++place, player->userID == own);
      if (!IsEnd() && player->userID == own) own_ = row;
    }
    notRank->SetActive(!ownEntry || ownEntry->score < 1);
    myRankItem->SetActive(ownEntry && ownEntry->score > 0);
    if (ownEntry && ownEntry->score > 0)
      ShowPlayer(*myRankItem, *ownEntry, IsEnd() ? *Journey().EndMsg->rank : *ownEntry->rank, true);
  }
  // Hides the player's row at the bottom of the page while the list shows the player, too.
  void OnOpen() override {
    constexpr double kPause = 0.1;
    if (own_ && myRankItem->ActiveSelf()) Every(kPause, [this] { myRankItem->SetActive(!IsSeen(*own_)); });
  }
  // True while the row is in the visible part of the list.
  bool IsSeen(const Node& row) const {
    const Rect its = row.WorldRect(), all = Rows->GetAbove<ScrollView>()->node->WorldRect();
    return its.y + its.height > all.y && its.y < all.y + all.height;
  }
  void ShowPlayer(const Node& row, const UserRankPointsInfo& player, int place, bool isOwn) {
    ShowPlace(row, place, std::to_string(place));
    GetSystem<IUtilSystem>()->SetName(*row.Find("name")->Get<Text>(), player.nickName);
    constexpr int kDigits = 4;
    row.Find("points")->Get<Text>()->SetText(
        Coins::TransGoldByType(std::to_string(*player.score), EGoldShowType::NotScale, kDigits));
    row.Find("di")->SetActive(isOwn);
    GetSystem<IUtilSystem>()->CreateUserHead(*row.Find("userHead"), player.picUrl, player.picUrl2, player.frame, isOwn);
  }

  // Lists which part of the prize pool each place in the ranking wins.
  void ShowRewards() {
    constexpr int kDigits = 4;
    const auto islandRankCfg = GetModel<IPlatConfig>()->Section<RankIslandPointCfg>();
    if (!islandRankCfg) return;
    auto tiers = islandRankCfg->pointsReward;
    std::erase_if(tiers, [](const auto& tier) { return tier->rank.empty(); });
    std::ranges::sort(tiers, {}, [](const auto& tier) { return tier->rank.front(); });
    for (const auto& tier : tiers) {
      const std::int64_t coins = BoundedAmount(double(Pool()) * tier->bonusPool / 100);
      Node& row = *pbReward.Make(Rewards.Get());
      const int first = tier->rank.front(), last = tier->rank.back();
      ShowPlace(row, first, first == last ? std::to_string(first) : FormatText("{0}-{1}", first, last));
      row.GetOrAdd<RankPrize>()->Show(coins > 0 ? Coins::TransGoldValue(coins, kDigits) : "", tier->goods);
    }
  }

  void ClickTopMenu(int type) {
    rankNode->SetActive(type == 0);
    awardNode->SetActive(type != 0);
    for (const auto& [tab, isChosen] : {std::pair(&btn_rank, type == 0), std::pair(&btn_rewards, type != 0)})
      ShowTabAs(*(*tab)->node, isChosen);
  }

  void OnListenButton() override {
    btn_rank->Click([this] { ClickTopMenu(0); });
    btn_rewards->Click([this] { ClickTopMenu(1); });
    btn_close->Click([this] { ClickCloseButton(); });
    btn_info->Click([this] { infoPop->SetActive(true); });
    btn_closeInfo->Click([this] { infoPop->SetActive(false); });
    btn_js->Click([this] {
      btn_js->SetInteractable(false);
      const auto end = std::exchange(Journey().EndMsg, nullptr);
      QuestModel::kSeasonEnd.MarkSeen();
      if (!end || !end->rankReward) return CloseSelf();
      GetSystem<INotifySystem>()->GetAwardByReward(end->rankReward, [self = Ref(this)] {
        if (self) self->CloseSelf();
      });
    });
  }
  void OnListenEvent() override {
    Listen<CloseQuestChapterEvent>([this](const CloseQuestChapterEvent&) { CloseSelf(); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIQuestRank>();
