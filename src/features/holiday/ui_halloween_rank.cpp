// The holiday's ranking by points, and the rewards at its end.

#include "api/account.h"
#include "api/constants.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/rank.h"
#include "api/seasonal.h"
#include "api/util.h"
#include "base/texts.h"
#include "features/holiday/holiday_clock.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/Rank.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/page_request.h"
#include "ui/panels/panel_transitions.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/scroll_v_comp.h"
#include "ui/widgets/tab_look.h"

using namespace PlatEvent;
using Define::C_Common::RankType;
using msg::Sub;

class UIHalloweenRank : public SystemView {
  static constexpr int kMedals = 3;
  Element<Button> btn_close{*this, "btn_close"}, btn_rank{*this, "btn_rank"}, btn_rewards{*this, "btn_rewards"};
  Element<Text> lTime{*this, "lTime"};
  Element<Node> rankArea{*this, "rankArea"}, rewardsArea{*this, "rewardsArea"}, Rewards{*this, "Rewards"},
      myItem{*this, "myItem"}, notRank{*this, "notRank"}, awardTip{*this, "awardTip"};
  Element<ScrollVComp> list_{*this, "list"};
  Prototype<Node> pbRank{*this, "pbRank"}, pbReward{*this, "pbReward"};
  Elements<GoodsCell> tipGoods_{*this, "awardTip/Good{}", 2};
  PageRequest ranking_{*this, rankArea, [this] { GetNet<IPlatNet>()->ReqGetRankList(RankType::HalloweenRank, 0); }};

  std::vector<Sub<UserRankPointsInfo>> players_;  // sorted by points, the best player first
  Ref<Node> ownRow_;                              // the player's row in the list; null while it isn't built
  TimerId rowCheck_;

 public:
  UIHalloweenRank() { BNeedShowSound = true; }

 private:
  void OnInit() override {
    ShowRewards();
    ranking_.Ask();
    ShowTab(true);
    const auto holidayCfg = GetModel<IPlatConfig>()->Section<HolidayCfg>();
    if (holidayCfg)
      ShowHolidayClock(*lTime, holidayCfg->endTime, [this] { GetNet<IPlatNet>()->ReqGetPlatInfo(); }, "Ends in ");
  }
  void ShowTab(bool isRanking) {
    rankArea->SetActive(isRanking);
    rewardsArea->SetActive(!isRanking);
    awardTip->SetActive(false);
    for (const auto& [tab, isChosen] : {std::pair(&btn_rank, isRanking), std::pair(&btn_rewards, !isRanking)})
      ShowTabAs(*(*tab)->node, isChosen);
  }

  // --- Players ---

  static void ShowPlace(const Node& row, int place, const std::string& text) {
    for (int i = 1; i <= kMedals; ++i) row.Find("medal" + std::to_string(i))->SetActive(place == i);
    row.Find("rank")->SetActive(place > kMedals);
    row.Find("rank")->Get<Text>()->SetText(text);
  }
  void ShowPlayer(const Node& row, const UserRankPointsInfo& player, int place) {
    constexpr int kDigits = 4, kMaxPlace = 1'000;
    const bool isOwn = player.userID == GetModel<IAccountModel>()->UserID();
    ShowPlace(row, place, place < kMaxPlace ? std::to_string(place) : "1K+");
    row.Find("di")->SetActive(isOwn);
    GetSystem<IUtilSystem>()->SetName(*row.Find("name")->Get<Text>(), player.nickName);
    row.Find("points")->Get<Text>()->SetText(
        Coins::TransGoldByType(TextOf(*player.score), EGoldShowType::NotScale, kDigits));
    GetSystem<IUtilSystem>()->CreateUserHead(*row.Find("userHead"), player.picUrl, player.picUrl2, player.frame, isOwn);
  }

  // Fills the ranking. The server's list ends with the player's own entry, which is shown at the page's bottom.
  void ShowPlayers() {
    players_ = GetModel<IRankModel>()->GetRankLst(int(RankType::HalloweenRank));
    if (players_.empty()) return;
    const Sub<UserRankPointsInfo> own = players_.back();
    players_.pop_back();
    const auto listed = std::ranges::find(players_, *own->userID, [](const auto& each) { return *each->userID; });
    const bool isListed = listed != players_.end();
    ShowPlayer(*myItem, *own, isListed ? int(listed - players_.begin()) + 1 : *own->rank);
    list_->itemCell = pbRank.Original();
    list_->Init(
        [this](Node& row, int place) {
          const UserRankPointsInfo& player = *players_[std::size_t(place)];
          ShowPlayer(row, player, place + 1);
          if (player.userID == GetModel<IAccountModel>()->UserID())
            ownRow_ = &row;
          else if (ownRow_.Get() == &row)
            ownRow_ = nullptr;
        },
        int(players_.size()));
    const bool isRanked = own->score > 0;
    notRank->SetActive(!isRanked);
    if (!isRanked) ShowPlace(*myItem, 0, "");
    myItem->SetActive(true);
    Cancel(rowCheck_);
    rowCheck_ = Every(0.2, [this] { myItem->SetActive(!SeesOwnRow()); });
  }
  bool SeesOwnRow() {
    if (!ownRow_ || !ownRow_->Active()) return false;
    const Rect row = ownRow_->WorldRect(), view = list_->node->WorldRect();
    return row.y < view.y + view.height && view.y < row.y + row.height;
  }

  // --- Prizes ---

  void ShowRewards() {
    constexpr int kMaxCharacters = 7, kLastBand = 101;
    const auto holidayRankCfg = GetModel<IPlatConfig>()->Section<RankHolidayCfg>();
    if (!holidayRankCfg) return;
    std::vector<Sub<RankHolidayPointsCfg>> bands = holidayRankCfg->pointsCfg;
    std::erase_if(bands, [](const auto& band) { return band->rankLimit.empty(); });
    std::ranges::stable_sort(bands, {}, [](const auto& band) { return band->rankLimit.front(); });
    const bool hasAny = !bands.empty() && !bands.front()->reward.empty();
    const int indent = hasAny ? Coins::GetIndent(bands.front()->reward.front()->num, kMaxCharacters) : 0;
    for (const auto& band : bands) {
      const Node& row = *pbReward.Make(Rewards.Get());
      const int first = band->rankLimit.front();
      ShowPlace(row, first,
                band->rankLimit.size() > 1 ? FormatText("{0}-{1}", first, band->rankLimit[1])
                                           : std::to_string(first) + (first == kLastBand ? "+" : ""));
      const bool hasMore = band->reward.size() > 1;
      for (const char* const part : {"coin", "jinbi"}) row.Find(part)->SetActive(hasMore);
      if (hasMore) row.Find("coin")->Get<Text>()->SetText(Coins::GetNumberIndent(band->reward.front()->num, indent));
      Node& button = *row.Find("Button");
      button.SetActive(!band->reward.empty());
      button.Get<Button>()->Click([this, band, &button] { ShowAwardTip(button, *band); });
    }
  }
  // Lists the rewards of a place that aren't visible in its row. With several rewards, the row only shows the first.
  void ShowAwardTip(const Node& button, const RankHolidayPointsCfg& band) {
    constexpr float kReadTime = 1.5F, kGoodsWidth = 100, kMargin = 40, kButtonDistance = 50;
    const std::vector<Sub<GoodsCfg>> goods(band.reward.begin() + (band.reward.size() > 1), band.reward.end());
    GoodsCell::Fill(tipGoods_, goods);
    awardTip->SetPosition(button.Position());
    awardTip->sizeDelta.x = kMargin + kGoodsWidth * float(std::min(tipGoods_.Count(), int(goods.size())));
    awardTip->anchoredPosition.x -= kButtonDistance + awardTip->sizeDelta.x / 2;
    ShowFor(*awardTip, kReadTime);
  }

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_rank->Click([this] { ShowTab(true); });
    btn_rewards->Click([this] { ShowTab(false); });
  }
  void OnListenEvent() override {
    Listen<BuildDreamEndEvent>([this](const BuildDreamEndEvent&) { CloseSelf(); });
    Listen<RspGetRankListEvent>([this](const RspGetRankListEvent& event) {
      if (event.type == int(RankType::HalloweenRank) && ranking_.Came()) ShowPlayers();
    });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIHalloweenRank>();
