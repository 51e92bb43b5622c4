// The league's page: the player's group, and all divisions.

#include "api/account.h"
#include "api/constants.h"
#include "api/goods_ids.h"
#include "api/level_model.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/plat.h"
#include "api/plat_net.h"
#include "api/pop_scene.h"
#include "api/profile_model.h"
#include "api/sound.h"
#include "api/util.h"
#include "base/texts.h"
#include "features/ranks/panel_ids.h"
#include "features/ranks/rank_events.h"
#include "features/ranks/rank_panels.h"
#include "features/ranks/rank_system.h"
#include "player/net/enter_table_command.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/ranks.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "rules/bits.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"
#include "ui/panels/page_request.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/tab_look.h"
#include "ui/widgets/time_left_update.h"

using namespace PlatEvent;
using Define::C_UILobby::LobbyBtnIDEnum;
namespace LayerID = Define::C_Layer::LayerID;

void ShowRankRow(const Node& row, int place, const UserRankPointsInfo& player, int dan) {
  constexpr int kMedals = 3, kDigits = 4;
  const IArchitecture& game = GameApp::Interface();
  const bool isOwn = player.userID == game.GetModel<IAccountModel>()->UserID();
  for (int i = 0; i < kMedals; ++i) row.Find("medal" + std::to_string(i))->SetActive(place == i);
  row.Find("rank")->SetActive(place >= kMedals);
  row.Find("rank")->Get<Text>()->SetText(TextOf(place + 1));
  row.Find("di")->SetActive(isOwn);
  game.GetSystem<IUtilSystem>()->SetName(*row.Find("name")->Get<Text>(), player.nickName);
  row.Find("tv_point")
      ->Get<Text>()
      ->SetText(Coins::TransGoldByType(TextOf(game.GetModel<IProfileModel>()->TransRankPoint(player.score)),
                                       EGoldShowType::NotScale, kDigits));
  game.GetSystem<IUtilSystem>()->CreateUserHead(*row.Find("userHead"), player.picUrl, player.picUrl2, player.frame,
                                                isOwn);
  const auto prize = Divisions::Prize(dan, place);
  row.Find("gift")->SetActive(!prize.empty());
  if (prize.empty()) return;
  row.Find("gift")->GetOrAdd<GoodsCell>()->Show(*prize.front(), GoodsCell::Boosts::Lasting);
  row.Find("gift/more")->SetActive(prize.size() > 1);
}

class UIRank : public PopBackView {
  Element<Button> btn_close{*this, "btn_close"}, btn_info{*this, "btn_info"}, btn_rank{*this, "btn_rank"},
      btn_divisions{*this, "btn_divisions"}, btn_closePop{*this, "btn_closePop"};
  Element<Node> rank{*this, "rank"}, divisions{*this, "divisions"}, Rows{*this, "Rows"},
      ContentDivisions{*this, "ContentDivisions"}, unlock{*this, "unlock"}, locked{*this, "locked"},
      curLv{*this, "curLv"}, pop{*this, "pop"}, popGoods_{*this, "pop/Place/Goods"};
  Element<Text> time{*this, "time"}, lockedText{*this, "locked/Text"}, coinBenefit{*this, "coinBenefit/Value/Text"},
      shopBenefit{*this, "shopBenefit/Value/Text"};
  Elements<Node> podium_{*this, "number_{}", 3};
  PageRequest list_{*this, Rows, [this] { GetNet<IPlatNet>()->ReqGetRankList(Define::C_Common::RankType::Rank, 0); }};
  RoutineId building_;
  Ref<Node> ownRow_, ownDivision_;
  bool showsRanks_ = true, hasSeenDivisions_ = false, hasSettled_ = false;
  bool hasCollected_ = false;  // true: the season's prize has been collected

 public:
  UIRank() { NeedOpenAnim = true; }

 private:
  static RankModel& Ranks() { return RankModel::Instance(); }
  bool IsLocked() { return GetSystem<ILobbySystem>()->GetIsLock(LobbyBtnIDEnum::Rank); }

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_info->Click([] { LayerManager::OpenPanel(LayerID::UIRankInfoPop); });
    btn_rank->Click([this] {
      if (!showsRanks_ && !IsLocked()) ShowContent(true);
    });
    btn_divisions->Click([this] {
      if (showsRanks_) ShowContent(false);
    });
    btn_closePop->Click([this] { ShowGoodsPop({}, {}); });
  }
  // After the season's prize is collected, closing this page also skips the remaining steps of the season's end.
  void CloseButton() override {
    CloseSelf();
    if (const auto end = Ranks().EndInfo(); end && hasCollected_) SendCommand<NotiffyRankJSEndCommond>(*end->curDan);
    if (const Ref<UIPanel> step = LayerManager::FindPanel("UIRankJS"))
      // closes the next step of the season's end, which may have opened just now
      step->CloseSelf();
  }

  void OnListenEvent() override {
    Listen<RankGoodsPopEvent>([this](const RankGoodsPopEvent& event) { ShowGoodsPop(event.goods, event.pos); });
    Listen<RankShowGuide>([this](const RankShowGuide& event) { ShowContent(event.showRank); });
    Listen<RspGetRankListEvent>([this](const RspGetRankListEvent& event) {
      if (event.type != RankModel::kLeague) return;
      list_.Came();
      if (!Ranks().EndInfo() && !ownRow_) InitUI();  // doesn't replace a list that the player is reading
    });
    Listen<RankMachineEndEvent>([this](const RankMachineEndEvent&) { BeginSettlement(0); });
    Listen<RankJSEnd>([this](const RankJSEnd&) { GoToStep(JSType::DanWeiJS); });
    Listen<RankJSShowLstFrame>([this](const RankJSShowLstFrame&) { GoToStep(JSType::FrameLstJS); });
    Listen<RankJSShowFrame>([this](const RankJSShowFrame&) {
      if (RankSystem::CheckNewFrame()) return GoToStep(JSType::FrameJS);
      if (const auto end = Ranks().EndInfo()) SendCommand<NotiffyRankJSEndCommond>(*end->curDan);
    });
    // Everything about the season's end has been shown. Now shows the player's new group.
    Listen<RankJSEndFlush>([this](const RankJSEndFlush&) {
      InitUI();
      ShowContent(!IsLocked());
    });
  }

  void OnInit() override {
    GetSystem<ISoundSystem>()->PlaySound("rank_qualiying_pop");
    ShowGoodsPop({}, {});
    InitUI();
  }
  void OnOpen() override {
    ShowContent(!IsLocked());
    constexpr double kListShowTime = 2.5, kCloseDelay = 0.5;
    if (Ranks().EndInfo()) return BeginSettlement(kListShowTime);
    btn_close->SetInteractable(false);
    After(kCloseDelay, [this] { btn_close->SetInteractable(true); });
    if (!IsLocked() && Ranks().GetRankLst(RankModel::kLeague).empty()) list_.Ask();
  }

  // Fills the page. At a season's end, first shows the old list and division.
  void InitUI() {
    const auto end = Ranks().EndInfo();
    const int dan = end ? *end->lastDan : Divisions::Own();
    const auto mine = Divisions::Rewards(dan);
    coinBenefit->SetText(Divisions::Percent(mine->bonusAdd));
    shopBenefit->SetText(Divisions::Percent(mine->storeAdd));
    GetSystem<IUtilSystem>()->CreateUserRank(*curLv, dan);
    const bool isLocked = IsLocked();
    locked->SetActive(isLocked);
    unlock->SetActive(!isLocked);
    lockedText->SetText("REACH LEVEL " + TextOf(GetModel<ILevelModel>()->GetModuleLimitLv(LobbyBtnIDEnum::Rank)) +
                        " TO UNLOCK");
    const std::vector<RankEntry> list = end ? end->lastRankInfo : Ranks().GetRankLst(RankModel::kLeague);
    ShowTime();
    ShowPodium(list);
    if (building_) StopRoutine(building_);
    building_ = StartRoutine(Build(list, dan));
    GetSystem<IRankSystem>()->UpdateLastRank(RankModel::kLeague);
  }
  void ShowTime() {
    const std::int64_t end = Ranks().GetRankEndTime(RankModel::kLeague);
    time->Show(end > 0);
    time->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        end / 1000,
        [this](const std::string& text, std::chrono::seconds left) {
          time->SetText((left < std::chrono::days(1) ? "Reset in " : "") + text);
        },
        [this] { time->SetText("IN SETTLEMENT"); }, true);
  }
  void ShowPodium(const std::vector<RankEntry>& list) {
    for (int i = 0; i < podium_.Count(); ++i) {
      podium_[i]->SetActive(std::size_t(i) < list.size());
      if (!podium_[i]->ActiveSelf()) continue;
      const auto& player = *list[std::size_t(i)];
      GetSystem<IUtilSystem>()->SetName(*podium_[i]->FindDeep("name")->Get<Text>(), player.nickName);
      GetSystem<IUtilSystem>()->CreateUserHead(*podium_[i]->FindDeep("userhead"), player.picUrl, player.picUrl2,
                                               player.frame);
    }
  }

  // Builds a few rows in each frame, so that the page opens at once.
  Task<> Build(std::vector<RankEntry> list, int dan) {
    constexpr int kRowsPerFrame = 4;
    for (Node* const parent : {Rows.Get(), ContentDivisions.Get()})
      for (Node* const row : std::vector(parent->Children().begin(), parent->Children().end())) row->Destroy();
    const auto marks = Divisions::Marks(dan);
    for (int place = 0; place < int(list.size()); ++place) {
      if (place == marks->up && place > 0) AddLine("UIRankRise", std::min(dan + 1, 15));
      if (place == marks->down) AddLine("UIRankFall", dan - 1);
      AddPlayer(place, *list[std::size_t(place)], dan);
      if (place % kRowsPerFrame == kRowsPerFrame - 1) co_await NextFrame();
    }
    co_await NextFrame();  // from the next frame on, all rows have their positions
    ScrollToOwn(ownRow_, Ranks().EndInfo() ? kScrollTime : 0);
    if (Ranks().EndInfo() && ownRow_)
      After(kScrollTime, [row = ownRow_] {
        constexpr float kPulse = 0.08F, kPulseTime = 0.6F;
        if (row) PunchScale(*row, {kPulse, kPulse, 0}, kPulseTime);
      });
    const auto cfg = Divisions::Cfg();
    for (auto row = cfg->danReward.rbegin(); row != cfg->danReward.rend(); ++row) {
      AddDivision(**row, dan);
      co_await NextFrame();
    }
  }
  // Seconds for scrolling to the player's row.
  static constexpr float kScrollTime = 0.5F;
  static void ScrollToOwn(const Ref<Node>& row, float seconds) {
    if (!row) return;
    auto* const view = row->GetAbove<ScrollView>();
    const Rect all = row->Parent()->WorldRect(), own = row->WorldRect(), seen = view->node->WorldRect();
    const float room = all.height - seen.height;
    if (room <= 0) return;
    const float below = own.y + own.height / 2 - all.y - seen.height / 2;
    const Vec2 place{0, std::clamp(below / room, 0.F, 1.F)};
    seconds > 0 ? void(ScrollTo(*view, place, seconds)) : view->SetNormalizedPosition(place);
  }
  void AddLine(const char* name, int dan) {
    const Ref<Node> line = mResLoader->Instantiate(name, Rows.Get());
    if (line) GetSystem<IUtilSystem>()->CreateUserRank(*line->FindDeep("lv"), dan);
  }
  void AddPlayer(int place, const UserRankPointsInfo& player, int dan) {
    const Ref<Node> row = mResLoader->Instantiate("UIRankItem", Rows.Get());
    if (!row) return;
    ShowRankRow(*row, place, player, dan);
    if (player.userID == GetModel<IAccountModel>()->UserID()) ownRow_ = row;
    const auto prize = Divisions::Prize(dan, place);
    row->Find("btn_box")->SetActive(prize.size() > 1);
    row->Find("btn_box")->Get<Button>()->Click(*this, [this, prize, box = Ref(row->Find("btn_box"))] {
      if (box) GetArchitecture().SendEvent(RankGoodsPopEvent{.goods = prize, .pos = box->Position()});
    });
  }
  void AddDivision(const RankMachineDanRewardCfg& division, int own) {
    const Ref<Node> row = mResLoader->Instantiate("pbRankDivisionsItem", ContentDivisions.Get());
    if (!row) return;
    row->Find("myBg")->SetActive(division.rankDan == own && !IsLocked());
    if (division.rankDan == own) ownDivision_ = row;
    GetSystem<IUtilSystem>()->CreateUserRank(*row->Find("rankLv"), division.rankDan);
    const auto write = [&row](const char* part, const std::string& text) {
      row->FindDeep(part)->Get<Text>()->SetText(text);
    };
    write("lName", Ranks().GetLocalRanksCfg(division.rankDan).name);
    write("coinBenefit", Divisions::Percent(division.bonusAdd));
    write("shopBenefit", Divisions::Percent(division.storeAdd));
    const auto prop = std::ranges::find_if(
        division.goods, [](const auto& goods) { return goods->type == Define::C_Common::GoodsCfgType::Prop; });
    row->Find("goods")->SetActive(prop != division.goods.end());
    if (prop == division.goods.end()) return;
    row->Find("goods")->GetOrAdd<GoodsCell>()->Show(**prop, GoodsCell::Boosts::Lasting);
    constexpr int kFirstFrame = 40'000;
    const auto cfg = msg::Parse<PropExpireCfg>(*(*prop)->param);
    if (cfg && cfg->propID >= kFirstFrame) write("Info", "TIME-LIMITED\nFRAME");
  }

  void ShowContent(bool showRank) {
    showsRanks_ = showRank;
    rank->SetActive(showRank);
    divisions->SetActive(!showRank);
    for (const auto& [tab, isChosen] : {std::pair(&btn_rank, showRank), std::pair(&btn_divisions, !showRank)})
      ShowTabAs(*(*tab)->node, isChosen);
    GetArchitecture().SendEvent(RankChangeContentEvent{});
    if (showRank) return StartGuide();
    constexpr double kUnfoldTime = 0.05;  // seconds until the rows have their positions
    if (Ranks().EndInfo() || !std::exchange(hasSeenDivisions_, true))
      After(kUnfoldTime, [this] { ScrollToOwn(ownDivision_, Ranks().EndInfo() ? kScrollTime : 0); });
  }
  // Starts the guide, once for each player, but not at a season's end.
  void StartGuide() {
    constexpr int kLeagueGuide = 15;
    const auto player = GetModel<IPlatModel>()->UserInfo();
    if (!player || HasBit(player->pbStatus, kLeagueGuide) || Ranks().EndInfo() || hasSettled_ ||
        std::exchange(Ranks().ShowGuide, true))
      return;
    GetNet<IPlatNet>()->ReqPluginBoot(kLeagueGuide);
    StartRoutine(OpenGuide());
  }
  Task<> OpenGuide() {
    constexpr double kPause = 0.5;
    co_await WaitUntilVisible(kPause);
    LayerManager::OpenPanel(LayerID::UIRankGuide);
  }
  // Waits some seconds, and then until no other panel covers this one.
  Task<> WaitUntilVisible(double seconds) {
    co_await RealSeconds(seconds);
    co_await Until([this] { return !IsCovered(node); });
  }

  void ShowGoodsPop(const std::vector<msg::Sub<GoodsCfg>>& goods, Vec3 at) {
    btn_closePop->Show(!goods.empty());
    pop->SetActive(!goods.empty());
    if (goods.empty()) return;
    pop->SetPosition({pop->Position().x, at.y, 0});
    while (popGoods_->ChildCount() < int(goods.size())) popGoods_->Child(0)->Copy(popGoods_.Get());
    GoodsCell::Fill(*popGoods_, goods, GoodsCell::Boosts::Lasting);
  }

  // --- A season's end ---

  void BeginSettlement(double delay) {
    hasSettled_ = true;
    InitUI();
    ShowContent(true);
    if (Ranks().EndInfo()->rank < 1) return GoToStep(JSType::DanWeiJS);  // the prize was collected before a new login
    btn_close->SetInteractable(false);  // the panel with the prize opens before the player can close this one
    After(delay, [this] { btn_close->SetInteractable(true); });
    StartRoutine(OpenStep(JSType::RankJS, delay));
  }
  void GoToStep(JSType step) {
    constexpr double kPauseBeforeFrame = 0.5;
    hasCollected_ = true;
    ShowContent(false);
    StartRoutine(OpenStep(step, step == JSType::DanWeiJS ? 0 : kPauseBeforeFrame));
  }
  Task<> OpenStep(JSType step, double pause) {
    co_await WaitUntilVisible(pause);
    if (Ranks().EndInfo() && !LayerManager::FindPanel("UIRankJS"))
      LayerManager::OpenPanel(LayerID::UIRankJS, UIRankJSData{.type = step});
  }
};
template const PanelClass& PanelOf<UIRank>();

// The league's rules, in pages.
class UIRankInfoPop : public SystemView {
  Element<Node> rule{*this, "rule"}, Points{*this, "Points"};
  Element<Button> btn_left{*this, "btn_left"}, btn_right{*this, "btn_right"}, btn_close{*this, "btn_close"},
      btn_guide{*this, "btn_guide"};
  int curIndex_ = 0;

 public:
  UIRankInfoPop() { NeedOpenAnim = BNeedShowSound = true; }

 private:
  void OnInit() override { ShowPage(0); }
  void OnListenButton() override {
    btn_left->Click([this] { ShowPage(curIndex_ - 1); });
    btn_right->Click([this] { ShowPage(curIndex_ + 1); });
    btn_close->Click([this] { ClickCloseButton(); });
    btn_guide->Click([this] {
      CloseSelf();
      RankModel::Instance().ShowGuide = true;  // otherwise, the league's page would start the guide a second time
      GetArchitecture().SendEvent(RankShowGuide{.showRank = true});
      LayerManager::OpenPanel(LayerID::UIRankGuide);
    });
  }
  void CloseButton() override { CloseSelf(); }
  void ShowPage(int page) {
    const int pages = rule->ChildCount();
    curIndex_ = (page + pages) % pages;
    for (int i = 0; i < pages; ++i) {
      rule->Child(i)->SetActive(i == curIndex_);
      if (Node* const dot = Points->Child(i)) dot->Child(0)->SetActive(i == curIndex_);
    }
  }
};
template const PanelClass& PanelOf<UIRankInfoPop>();
