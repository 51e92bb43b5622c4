// The rewards at the end of a league season, and past seasons.

#include "api/club.h"
#include "api/goods_ids.h"
#include "api/notify.h"
#include "base/texts.h"
#include "features/clubs/club_panels.h"
#include "features/clubs/clubs.h"
#include "features/clubs/league_rows.h"
#include "features/clubs/panel_ids.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/hunts.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/pending_diamonds.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/ui_collect_coin.h"

using namespace PlatEvent;
using LeagueRows::Ordinal;
using LeagueRows::Score;
namespace GoodsCfgType = Define::C_Common::GoodsCfgType;

namespace {

// Base class: a reward flies to the balance, then this panel closes and the next one opens.
class SeasonEnd : public SystemView {
 protected:
  Element<Button> btn_collect{*this, "btn_collect"};

  explicit SeasonEnd(double closeDelay) : closeDelay_(closeDelay) {}
  virtual std::function<void()> TakeCall() = 0;
  void OnClose() override {
    if (const auto call = TakeCall()) call();
  }
  void FlyReward(UICollectCoinType type, std::int64_t won) {
    btn_collect->SetInteractable(false);
    if (won < 1) return OnArrived();
    Coins::ShowCoinFlyAnimation({.parent = node, .startTrans = btn_collect->node, .type = type, .coins = won}, *node,
                                [self = Ref(this)] {
                                  if (self) self->OnArrived();
                                });
  }
  virtual void OnArrived() { CloseSoon(); }
  void CloseSoon() {
    After(closeDelay_, [this] { CloseSelf(); });
  }

 private:
  const double closeDelay_;  // seconds between the reward's arrival and closing
};

}  // namespace

class UIClubRankEnd : public SeasonEnd {
  Element<Text> title{*this, "title"}, place{*this, "place"};
  Element<Image> Level{*this, "Level"}, Level_words{*this, "Level_words"};
  Element<Node> content{*this, "content"};

 public:
  UIClubRankEnd() : SeasonEnd(0.4) {}

 private:
  std::function<void()> TakeCall() override { return std::exchange(Data<UIClubRankEndData>()->call, nullptr); }
  // Shows the reward's stamps, and then closes.
  void OnArrived() override {
    constexpr int kStampsFromPass = 2;
    const auto& reward = Data<UIClubRankEndData>()->award->rewardInfo;
    if (!reward || (!reward->stamp && reward->gold < 1)) return CloseSelf();
    if (!reward->stamp) return CloseSoon();
    GetSystem<INotifySystem>()->ShowStampCollectAward(
        RewardInfo{.stamp = reward->stamp},
        [self = Ref(this)] {
          UnseenRewards::MarkSeen(ClubSystem::kLeagueAward);
          if (self) self->CloseSoon();
        },
        kStampsFromPass);
  }
  // Returns the won diamonds and packs of stamps. In the server's data, diamonds are called `gold`.
  static std::vector<msg::Sub<GoodsCfg>> WonGoods(const ClubAward& award) {
    std::vector<msg::Sub<GoodsCfg>> won;
    if (const auto& reward = award.rewardInfo; reward && reward->gold > 0)
      won.push_back(GoodsCfg{.type = GoodsCfgType::DIAMOND, .num = *reward->gold});
    std::ranges::copy_if(award.goodsCfg, std::back_inserter(won),
                         [](const auto& goods) { return goods->type == GoodsCfgType::STAMP; });
    return won;
  }
  void OnListenButton() override {
    btn_collect->Click([this] {
      const auto& reward = Data<UIClubRankEndData>()->award->rewardInfo;
      UnseenRewards::MarkSeen(ClubSystem::kLeagueAward);
      if (reward && reward->stamp)  // unseen until OnArrived has shown them
        UnseenRewards::Keep(ClubSystem::kLeagueAward, RewardInfo{.stamp = reward->stamp});
      FlyReward(UICollectCoinType::Diamond, reward ? *reward->gold : 0);
    });
  }
  void OnInit() override {
    const ClubAward& award = *Data<UIClubRankEndData>()->award;
    const auto& club = Clubs::Model().SelfClubInfo();
    const int before = award.gradeLv, now = club ? int(*club->leagueLv) : before;
    title->SetText(now > before ? "PROMOTED!" : now < before ? "DEMOTED" : "SEASON OVER");
    place->SetText(now < before ? "" : Ordinal(award.rank) + " PLACE");
    ClubSystem::ShowClubSectionImg(now, *Level);
    ClubSystem::ShowClubLvNameImg(now, *Level_words);
    const auto won = WonGoods(award);
    PendingDiamonds::On(*node, award.rewardInfo ? *award.rewardInfo->gold : 0);
    LeagueRows::ShowGoods(*content, won);
    ShowOneByOne(now == before);
    if (won.empty()) btn_collect->node->GetBelow<Text>(Inactive::Include)->SetText("OK");
  }
  // First shows the league's tier, and then the rewards one after another.
  void ShowOneByOne(bool isKept) {
    constexpr float kGrowTime = 0.25F, kPause = 0.25F;
    float delay = isKept ? 1.5F : 3.7F;
    for (Node* const each : content->Children()) {
      if (!each->ActiveSelf()) continue;
      each->scale = {0, 0, 1};
      Sequence(*each)->AppendInterval(delay)->Append(ScaleTo(*each, 1, kGrowTime));
      delay += kGrowTime + kPause;
    }
  }
};
template const PanelClass& PanelOf<UIClubRankEnd>();

class UIClubRankMemberEnd : public SeasonEnd {
  Element<Text> rank{*this, "rank"}, coins{*this, "coins"};

 public:
  UIClubRankMemberEnd() : SeasonEnd(1.5) {}

 private:
  std::function<void()> TakeCall() override { return std::exchange(Data<UIClubRankMemberEndData>()->call, nullptr); }
  void OnListenButton() override {
    btn_collect->Click([this] {
      UnseenRewards::MarkSeen(ClubSystem::kMemberAward);
      FlyReward(UICollectCoinType::Coin, Data<UIClubRankMemberEndData>()->coins);
    });
  }
  void OnInit() override {
    constexpr int kPictures = 4;  // medals for ranks 1 to 3, and one picture for all others
    const auto data = Data<UIClubRankMemberEndData>();
    rank->SetText(Ordinal(data->rank));
    coins->SetText(Coins::TransGoldValue(data->coins, 13));
    for (int i = 1; i <= kPictures; ++i)
      node->FindDeep("medal" + std::to_string(i))->SetActive(i == std::min(data->rank, kPictures));
  }
};
template const PanelClass& PanelOf<UIClubRankMemberEnd>();

// --- Past seasons ---

class UIClubRankHistory : public SystemView {
  Element<Button> btn_close{*this, "btn_close"};
  Element<Text> bestRank{*this, "bestRank"}, bestScore{*this, "bestScore"};
  Element<Image> leagueLevel{*this, "leagueLevel"};
  Element<Node> Rows{*this, "Rows"};

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override { CloseSelf(); }

  void OnInit() override {
    const auto& club = Clubs::Model().SelfClubInfo();
    if (!club) return;
    bestRank->SetText(std::to_string(club->highLeaRank));
    bestScore->SetText(Score(club->highLeaPt));
    ClubSystem::ShowClubSectionImg(club->highLeaLv, *leagueLevel);
    for (const auto& season : club->historyList)
      if (const Ref<Node> row = mResLoader->Instantiate("UIClubHistoryItem", Rows.Get()))
        ShowSeason(*row, *season, season.get() == club->historyList.front().get());
  }

  static std::string DateText(std::int64_t millis) {
    const std::time_t time = millis / 1000;
    std::tm date{};
    gmtime_r(&time, &date);
    char text[32];
    std::strftime(text, sizeof text, "%Y/%m/%d", &date);
    return text;
  }
  void ShowSeason(Node& row, const LeagueHistoryInfo& season, bool isLatest) {
    const auto write = [&row](const char* name, const std::string& text) {
      row.FindDeep(name)->Get<Text>()->SetText(text);
    };
    ClubSystem::ShowClubSectionImg(season.leaLv, *row.FindDeep("levelIcon")->Get<Image>());
    write("saijiTime", "S" + std::to_string(season.season));
    write("time", DateText(season.startMill) + "-" + DateText(season.endMill));
    write("tv_rank", "Rank:" + std::to_string(season.rank));
    write("tv_score", Score(season.point));
    write("score", Score(season.championPt));
    if (season.champion) {
      const BaseHead& best = *season.champion;
      write("nickName", LeagueRows::ShortName(best.nickName));
      write("tv_mvp", best.userID == Clubs::Model().LeaderID() ? "MVP/Leader" : "MVP");
      LeagueRows::ShowHead(*row.FindDeep("userHead"), best.picUrl, best.picUrl2, best.frame);
    }
    const auto& league = Clubs::Model().LeagueRankMsg;
    auto* const members = row.FindDeep("btn_history")->Get<Button>();
    members->Show(isLatest && league && !league->lastRankInfo.empty());
    members->Click([] { LayerManager::OpenPanel(Define::C_Layer::LayerID::UIClubRankHistoryMember); });
  }
};
template const PanelClass& PanelOf<UIClubRankHistory>();

// The members' ranking at the end of the last season.
class UIClubRankHistoryMember : public SystemView {
  Element<Button> btn_close{*this, "btn_close"};
  Element<Node> Rows{*this, "Rows"};

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override { CloseSelf(); }
  void OnInit() override {
    const auto& league = Clubs::Model().LeagueRankMsg;
    for (int place = 0; league && place < int(league->lastRankInfo.size()); ++place)
      if (const Ref<Node> row = mResLoader->Instantiate("UILeagueMemberItem", Rows.Get())) {
        LeagueRows::ShowMember(*row, *league->lastRankInfo[std::size_t(place)], place);
        // hidden, because the member's level may have changed since that season
        row->FindDeep("lLevel")->SetActive(false);
        row->FindDeep("nickName")->anchoredPosition.y = 0;
      }
  }
};
template const PanelClass& PanelOf<UIClubRankHistoryMember>();
