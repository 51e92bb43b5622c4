// The panel with the season's ranking and its rewards.

#include "api/account.h"
#include "api/constants.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/rank.h"
#include "api/seasonal.h"
#include "api/util.h"
#include "features/dream_town/build_dream_model.h"
#include "features/dream_town/build_dream_system.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/scroll_v_comp.h"
#include "ui/widgets/tab_look.h"
#include "ui/widgets/time_left_update.h"

using namespace PlatEvent;

class UIBuildDreamRank : public SystemView {
  static constexpr int kMedals = 3;
  Element<Button> btn_close{*this, "btn_close"}, btn_rank{*this, "btn_rank"}, btn_rewards{*this, "btn_rewards"};
  Element<Node> rankNode{*this, "rankNode"}, awardNode{*this, "awardNode"}, content_award{*this, "content_award"},
      myRankItem{*this, "myRankItem"}, notRank{*this, "notRank"};
  Element<ScrollView> scroll{*this, "scroll"};
  Element<Text> TimeTv{*this, "TimeTv"}, notText{*this, "notText"};
  Prototype<Node> pbRankItem{*this, "pbRankItem"}, pbAwardItem{*this, "pbAwardItem"};

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_rank->Click([this] { ClickTopMenu(0); });
    btn_rewards->Click([this] { ClickTopMenu(1); });
  }
  void OnListenEvent() override {
    Listen<BuildDreamEndEvent>([this](const BuildDreamEndEvent&) { CloseSelf(); });
    Listen<RspGetRankListEvent>([this](const RspGetRankListEvent& event) {
      if (event.type == int(Define::C_Common::RankType::BuildDream)) InitRankLst();
    });
  }
  void CloseButton() override { CloseSelf(); }

  void OnInit() override {
    InitAwards();
    InitRankLst();
    TimeTv->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        BuildDreamModel::Instance().Cfg()->endTime,
        [this](const std::string& left, std::chrono::seconds) { TimeTv->SetText("Ends in " + left); },
        [this] {
          GetNet<IPlatNet>()->ReqGetPlatInfo();
          GetNet<IPlatNet>()->ReqNewIslandPass();
        });
    ClickTopMenu(0);
  }
  void ClickTopMenu(int type) {
    rankNode->SetActive(type == 0);
    awardNode->SetActive(type != 0);
    for (const auto& [tab, isOpen] : {std::pair{&btn_rank, type == 0}, std::pair{&btn_rewards, type != 0}})
      ShowTabAs(*(*tab)->node, isOpen);
  }

  // --- Rewards ---

  void InitAwards() {
    pbAwardItem.Original()->SetActive(false);
    const auto dreamTownRankCfg = GetModel<IPlatConfig>()->Section<RankDreamTownCfg>();
    if (!dreamTownRankCfg) return;
    auto rows = dreamTownRankCfg->pointsCfg;
    std::erase_if(rows, [](const auto& row) { return row->rankLimit.empty(); });
    std::ranges::stable_sort(rows, {}, [](const auto& row) { return row->rankLimit.front(); });
    for (const auto& row : rows) ShowAward(*pbAwardItem.Make(content_award.Get()), *row);
  }
  static void ShowAward(const Node& row, const RankDreamTownPointsCfg& places) {
    constexpr int kOpenEndedPlace = 101, kDigits = 9;
    const int first = places.rankLimit.front();
    ShowPlace(row, first,
              std::to_string(first) + (places.rankLimit.size() > 1 ? "-" + std::to_string(places.rankLimit[1])
                                       : first == kOpenEndedPlace  ? "+"
                                                                   : ""));
    row.Find("di")->SetActive(!places.reward.empty());
    row.Find("rewards")->SetActive(!places.reward.empty());
    if (!places.reward.empty())
      row.FindDeep("coin")->Get<Text>()->SetText(Coins::TransGoldValue(places.reward.front()->num, kDigits));
  }
  static void ShowPlace(const Node& row, int place, const std::string& text) {
    for (int medal = 1; medal <= kMedals; ++medal)
      row.FindDeep("medal" + std::to_string(medal))->SetActive(place == medal);
    row.Find("RankNumImg")->SetActive(place > kMedals);
    row.FindDeep("rank")->Get<Text>()->SetText(text);
  }

  // --- Players ---

  // Lists all players. Leaves out the last entry of RankLst, which is a copy of the player's own entry.
  void InitRankLst() {
    const BuildDreamModel::RankList& list = BuildDreamModel::Instance().RankLst;
    const int count = std::max(0, int(list.size()) - 1);
    pbRankItem.Original()->SetActive(false);
    auto* const rows = scroll->node->GetOrAdd<ScrollVComp>();
    rows->itemCell = pbRankItem.Original();
    rows->Init(
        [list](Node& row, int index) {
          if (std::size_t(index) < list.size()) ShowPlayer(row, *list[std::size_t(index)], index + 1);
        },
        count);
    const bool hasPlace = !list.empty() && list.back()->score > 0;
    myRankItem->SetActive(hasPlace);
    notRank->SetActive(!hasPlace);
    notText->SetText(BuildDreamModel::Instance().IsFinished()
                         ? "Open more boxes: they move you up here now!"
                         : "Finish all six towns,\nand your boxes move you up here!");
    if (hasPlace) ShowPlayer(*myRankItem, *list.back(), OwnPlace(list));
  }
  static int OwnPlace(const BuildDreamModel::RankList& list) {
    const auto own = std::ranges::find(list, *list.back()->userID, [](const auto& entry) { return *entry->userID; });
    return own + 1 == list.end() ? *list.back()->rank : int(own - list.begin()) + 1;
  }
  static void ShowPlayer(const Node& row, const UserRankPointsInfo& player, int place) {
    constexpr int kDigits = 4;
    IArchitecture& game = GameApp::Interface();
    const bool isOwn = player.userID == game.GetModel<IAccountModel>()->UserID();
    ShowPlace(row, place, std::to_string(place));
    game.GetSystem<IUtilSystem>()->SetName(*row.Find("name")->Get<Text>(), player.nickName);
    row.Find("score")->Get<Text>()->SetText(
        Coins::TransGoldByType(std::to_string(*player.score), EGoldShowType::NotScale, kDigits));
    row.Find("self")->SetActive(isOwn);
    game.GetSystem<IUtilSystem>()->CreateUserHead(*row.Find("usrHead"), player.picUrl, player.picUrl2, player.frame);
  }
};
template const PanelClass& PanelOf<UIBuildDreamRank>();
