// The league: the ranking of clubs in one tier, and of the members of the player's club.

#include "api/constants.h"
#include "api/plat_net.h"
#include "api/player_flags.h"
#include "api/rank.h"
#include "base/texts.h"
#include "features/clubs/clubs.h"
#include "features/clubs/league_rows.h"
#include "features/clubs/panel_ids.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatData/hunts.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/page_request.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/tab_look.h"
#include "ui/widgets/time_left_update.h"

using namespace PlatEvent;
using Define::C_Common::RankType;
namespace LayerID = Define::C_Layer::LayerID;

class UIClubRankMain : public SystemView {
  Element<Button> btn_close{*this, "btn_close"}, btn_league{*this, "btn_league"}, btn_member{*this, "btn_member"},
      btn_info{*this, "btn_info"}, btn_history{*this, "btn_history"}, btn_memberInfo{*this, "btn_memberInfo"};
  Element<Node> leagueRank{*this, "leagueRank"}, memberRank{*this, "memberRank"}, leagueRows{*this, "leagueRows"},
      memberRows{*this, "memberRows"}, noClubs{*this, "leagueRank/noneTv"}, noMembers{*this, "memberRank/noneTv"},
      reward{*this, "reward"}, tip{*this, "tip"};
  Element<Image> lvImg{*this, "lvImg"}, lvName{*this, "lvName"};
  Element<Text> lLeftTime{*this, "lLeftTime"};
  PageRequest clubs_{*this, leagueRows, [this] { GetNet<IPlatNet>()->ReqGetRankList(RankType::ClubLeagueRank, 0); }},
      members_{*this, memberRows, [this] { GetNet<IPlatNet>()->ReqGetRankList(RankType::ClubMemberRank, 0); }};

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_league->Click([this] { ShowContent(true); });
    btn_member->Click([this] { ShowContent(false); });
    btn_memberInfo->Click([this] { tip->SetActive(!tip->ActiveSelf()); });
    btn_info->Click([] { LayerManager::OpenPanel(LayerID::UIClubRankLevelInfo); });
    btn_history->Click([] { LayerManager::OpenPanel(LayerID::UIClubRankHistory); });
  }
  void CloseButton() override { CloseSelf(); }
  void OnListenEvent() override {
    Listen<RspGetRankListEvent>([this](const RspGetRankListEvent& event) {
      if (event.type == int(RankType::ClubLeagueRank)) ShowClubs(*event.msg);
      if (event.type == int(RankType::ClubMemberRank)) ShowMembers(*event.msg);
    });
  }

  void OnInit() override {
    for (const auto& part : {&noClubs, &noMembers, &reward}) (*part)->SetActive(false);
    ShowContent(true);
    const auto& club = Clubs::Model().SelfClubInfo();
    if (!club) return;
    ClubSystem::ShowClubSectionImg(club->leagueLv, *lvImg);
    ClubSystem::ShowClubLvNameImg(club->leagueLv, *lvName);
    btn_history->Show(!club->historyList.empty());
    clubs_.Ask();
    members_.Ask();
    lLeftTime->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        club->endTime + 1, [this](const std::string& left, std::chrono::seconds) { lLeftTime->SetText(left); },
        [this] {
          LayerManager::CloseAllPanel({"UIClubRankHistory", "UIClubRankLevelInfo", "UIClubRulePop"});
          CloseSelf();
        },
        true);
  }

  void ShowContent(bool clubs) {
    leagueRank->SetActive(clubs);
    memberRank->SetActive(!clubs);
    tip->SetActive(false);
    for (const auto& [tab, isChosen] : {std::pair(&btn_league, clubs), std::pair(&btn_member, !clubs)})
      ShowTabAs(*(*tab)->node, isChosen);
  }

  static void Clear(const Node& rows) {
    for (Node* const row : std::vector(rows.Children().begin(), rows.Children().end())) row->Destroy();
  }

  // Lists the clubs, with lines between those that will be promoted, stay, or be demoted.
  void ShowClubs(const Rsp_GetRankList& answer) {
    const auto league = msg::Parse<LeagueRankMsg>(*answer.teamMsg);
    const auto& own = Clubs::Model().SelfClubInfo();
    clubs_.Came();
    Clear(*leagueRows);
    noClubs->SetActive(!league || league->rankList.empty());
    if (!league || !own) return;
    Clubs::Model().LeagueRankMsg = league;
    const auto cfg = Clubs::Cfg();
    msg::Sub<LeagueRankCfg> tier;
    if (cfg && cfg->leagueCfg)
      for (const auto& each : cfg->leagueCfg->leagueRankCfgs)
        if (!tier || each->level == own->leagueLv) tier = each;
    constexpr int kHighestTier = 5;
    const int count = int(league->rankList.size());
    const int up = tier && own->leagueLv < kHighestTier ? std::min(*tier->up, count) : 0,
              down = tier ? *tier->down : count;
    for (int place = 0; place < count; ++place) {
      if (up > 0 && place == up) AddLine("up");
      if (place == down && own->leagueLv > 1) AddLine("down");
      if (const Ref<Node> row = mResLoader->Instantiate("UILeagueRankItem", leagueRows.Get()))
        LeagueRows::ShowClub(*row, *league->rankList[std::size_t(place)], place);
    }
    if (up > 0 && up == count) AddLine("up");
  }
  void AddLine(const char* which) {
    if (const Ref<Node> line = mResLoader->Instantiate("UILeagueLine", leagueRows.Get()))
      for (const char* const each : {"up", "down"}) line->Find(each)->SetActive(each == std::string_view(which));
  }

  void ShowMembers(const Rsp_GetRankList& answer) {
    const auto cfg = Clubs::Cfg();
    std::int64_t all = 0;
    for (const auto& member : answer.rankInfoList) all += member->score;
    const bool isTooLittle = cfg && cfg->leagueCfg && all < cfg->leagueCfg->lowScore;
    members_.Came();
    Clear(*memberRows);
    noMembers->SetActive(isTooLittle);
    reward->SetActive(!isTooLittle);
    if (isTooLittle) return;
    for (int place = 0; place < int(answer.rankInfoList.size()); ++place)
      if (const Ref<Node> row = mResLoader->Instantiate("UILeagueMemberItem", memberRows.Get()))
        LeagueRows::ShowMember(*row, *answer.rankInfoList[std::size_t(place)], place);
    ShowBands();
  }
  // Shows the members' rewards by rank: "1", "2-3", "4-10".
  void ShowBands() {
    const auto& club = Clubs::Model().SelfClubInfo();
    int before = 0;
    const int indent = club && !club->memLeagueCfgs.empty() ? Coins::GetIndent(club->memLeagueCfgs[0]->coin, 6) : 0;
    for (int i = 0; club && i < reward->ChildCount(); ++i) {
      const Node& item = *reward->Child(i);
      const bool isThere = std::size_t(i) < club->memLeagueCfgs.size();
      reward->Child(i)->SetActive(isThere);
      if (!isThere) continue;
      const LeagueMemberRankCfg& band = *club->memLeagueCfgs[std::size_t(i)];
      item.Find("rank")->Get<Text>()->SetText(band.rank == before + 1 ? std::to_string(band.rank)
                                                                      : FormatText("{0}-{1}", before + 1, *band.rank));
      item.Find("Text")->Get<Text>()->SetText(Coins::GetNumberIndent(band.coin, indent));
      before = band.rank;
    }
  }
};
template const PanelClass& PanelOf<UIClubRankMain>();

// The league's rules.
class UIClubRulePop : public SystemView {
  Element<Button> btn_close{*this, "btn_close"};

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIClubRulePop>();

// Lists all tiers of the league, with the reward for the best club in each tier.
class UIClubRankLevelInfo : public SystemView {
  Element<Button> btn_close{*this, "btn_close"}, BtnRules{*this, "BtnRules"};
  Element<Node> content{*this, "content"};

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    BtnRules->Click([] { LayerManager::OpenPanel(LayerID::UIClubRulePop); });
  }
  void CloseButton() override { CloseSelf(); }
  void OnInit() override {
    const auto cfg = Clubs::Cfg();
    const auto& club = Clubs::Model().SelfClubInfo();
    if (!cfg || !cfg->leagueCfg) return;
    for (const auto& tier : cfg->leagueCfg->leagueRankCfgs) {
      const Node* const row = content->Find("level_" + std::to_string(tier->level));
      if (!row) continue;
      ClubSystem::ShowClubSectionImg(tier->level, *row->Find("Badge")->Get<Image>());
      ClubSystem::ShowClubLvNameImg(tier->level, *row->Find("Name")->Get<Image>());
      row->Find("me")->SetActive(club && club->leagueLv == tier->level);
      LeagueRows::ShowGoods(*row->Find("content"),
                            tier->awardCfg.empty() ? std::vector<msg::Sub<GoodsCfg>>() : tier->awardCfg.front()->goods);
    }
  }
};
template const PanelClass& PanelOf<UIClubRankLevelInfo>();

// Introduces the league, once to each player.
class UIClubRankPop : public PopBackView {
  Element<Button> btn_collect{*this, "btn_collect"}, btn_close{*this, "btn_close"};

  void OnListenButton() override {
    btn_close->Click([this] { CloseSelf(); });
    btn_collect->Click([this] { NavigateTo([] { Clubs::System().OpenClub(); }); });
  }
  void OnInit() override { GetNet<IPlatNet>()->ReqOperClientStatus(Define::C_Common::ClientStatusType::ClubRankPop); }
};
template const PanelClass& PanelOf<UIClubRankPop>();
