// The team match's label in a machine: the pool, the time left, and the players with similar ranks.

#include "api/account.h"
#include "api/activities.h"
#include "api/base_classes.h"
#include "api/machine_events.h"
#include "api/panels/features.h"
#include "api/plat_net.h"
#include "api/profile_model.h"
#include "api/rank.h"
#include "api/report.h"
#include "api/server_clock.h"
#include "api/top_labels.h"
#include "api/util.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "engine/frame.h"
#include "engine/templates.h"
#include "features/team_match/messages.h"
#include "features/team_match/panel_ids.h"
#include "framework/ui_kit.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "slot/events/board.h"
#include "slot/social/label_rows.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/panels/system_view.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/ui_collect_coin.h"
#include "ui/words.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;
namespace Click = Define::C_Report::ClickAction;

struct UIThemeGroupRankEndData : UIPanelData {
  std::int64_t coin = 0;
  int rank = 0;  // the player's place in the match, counted from 0
};

class UIThemeGroupRank : public AbstractMonoController {
  static constexpr int kKind = int(CLevel::GroupRank), kRows = 5, kTopPlayers = 3;
  Element<Button> BtnOpen{*this, "BtnOpen"}, btn_info{*this, "btn_info"};
  Element<Node> List{*this, "List"}, Best{*this, "Best"}, Rows{*this, "Rows"}, calculating{*this, "calculating"};
  Element<Text> lLeftTime{*this, "lLeftTime"}, lScore{*this, "lScore"}, playCounts{*this, "playCounts"},
      lState{*this, "lState"}, lHint{*this, "lHint"};
  Elements<Node> rows_{*this, "Row{}", kRows}, top_{*this, "Top{}", kTopPlayers};

  msg::Sub<TeamMatchData> match_;
  std::int64_t newScore_ = -1;     // the player's points after the running spin; -1: none
  std::int64_t paidDeadLine_ = 0;  // deadline of the match whose prize was requested last
  static constexpr std::int64_t kFirstRetryPause = 2'000, kLongestRetryPause = 60'000;
  // Time of the next request for a new match, and pause until the request after that, in milliseconds.
  std::int64_t nextRequestAt_ = 0, retryPause_ = kFirstRetryPause;
  bool isListOpen_ = false;

  void OnInit() override {
    AbstractMonoController::OnInit();
    // Must come before LabelRows::Put, which moves the hint's node to a place where `lHint` can't find it.
    lHint->Show(false);
    LabelRows::Put(*Rows, *node);
    match_ = GetSystem<ICLevelSystem>()->CLevelInfo<TeamMatchData>(CLevel::GroupRank);
    ShowAll();
    ShowPhase();
    // Updates in real time, because the match goes on even while the game's own time is stopped.
    Every(
        *this, 1,
        [this] {
          if (IsRunning() || !RemoveAfterLastMatch()) ShowPhase();
        },
        Clocked::Real);
  }
  void OnListenButton() override {
    BtnOpen->Click([this] {
      GetSystem<IReportSystem>()->ReportClickAction(Click::ThemeGroupRank);
      ShowList(!isListOpen_);
    });
    btn_info->Click([this] {
      GetSystem<IReportSystem>()->ReportClickAction(Click::ThemeGroupInfoRank);
      LayerManager::OpenPanel(LayerID::UIThemeGroupRankInfo);
    });
  }
  void OnListenEvent() override {
    Listen<RspActiveSendEvent>([this](const RspActiveSendEvent& event) {
      if (event.msg->type != kKind) return;
      const auto answer = msg::Parse<TeamMatchSendRsp>(*event.msg->data);
      if (answer) SetMatch(answer->teamMatchData);
    });
    Listen<RspTeamMatchIntoGroup>([this](const RspTeamMatchIntoGroup& event) { SetMatch(event.msg->teamMatchData); });
    Listen<RspTeamMatchAddScore>([this](const RspTeamMatchAddScore& event) { newScore_ = event.msg->finalScore; });
    Listen<HandleSpinFinishEvent>([this](const HandleSpinFinishEvent&) {
      if (newScore_ > 0) CheckRankChange(std::exchange(newScore_, -1));
    });
    Listen<LabelHelperPickLabelEvent>([this](const LabelHelperPickLabelEvent&) { ShowList(false, 0); });
    Listen<CLevelAward>([this](const CLevelAward& event) {
      if (event.msg->type == kKind) ShowAward(*event.msg);
    });
  }

  // --- The match ---

  void SetMatch(const msg::Sub<TeamMatchData>& match) {
    if (!match || match->teamMatchInfo.empty()) return;
    match_ = msg::Clone(*match);
    retryPause_ = kFirstRetryPause;
    GetSystem<ICLevelSystem>()->SetCLevelStanding(CLevel::GroupRank, *match);
    ShowAll();
    ShowPhase();
  }
  int OwnPlace() {
    const std::int64_t own = GetModel<IAccountModel>()->UserID();
    const auto& all = match_->teamMatchInfo;
    const auto found = std::ranges::find(all, own, [](const auto& each) { return *each->userID; });
    return found == all.end() || match_->inRankList < 1 ? -1 : int(found - all.begin());
  }
  void CheckRankChange(std::int64_t score) {
    const int before = match_ ? OwnPlace() : -1;
    if (before < 0) return;
    auto& all = match_->teamMatchInfo;
    const auto own = all[std::size_t(before)];
    own->score = score;
    all.erase(all.begin() + before);
    const auto above = std::ranges::find_if(all, [score](const auto& each) { return each->score <= score; });
    all.insert(above, own);
    ShowAll();
  }

  // True while the match is played and its points are counted. Stays true if the player's prize isn't paid yet.
  bool IsRunning() {
    const std::int64_t now = GetSystem<IServerClock>()->GetServerMillTime();
    const bool isPaid = !match_ || match_->settleFlag != 0 || OwnPlace() < 0;
    return match_ && now < (isPaid ? match_->settleTime : match_->coolDown);
  }
  // Shows the match's phase: play, settlement or pause. After that, requests the next match.
  void ShowPhase() {
    constexpr std::int64_t kRedSeconds = 60;
    constexpr Color kRed{1, 0.12F, 0.28F}, kGreen{0.19F, 0.89F, 0.18F};
    const std::int64_t now = GetSystem<IServerClock>()->GetServerMillTime();
    const bool isPlayed = match_ && now < match_->deadLine, isSettled = match_ && !isPlayed && now < match_->settleTime;
    lHint->SetText(isPlayed ? "Spin once to join the match." : "The next match begins soon.");
    calculating->SetActive(isSettled);
    lLeftTime->Show(!isSettled);
    constexpr float kListHeight = 290, kHeightInPause = 84;
    Best->SetActive(isPlayed || isSettled);
    playCounts->Show(isPlayed || isSettled);
    List->SetHeight(isPlayed || isSettled ? kListHeight : kHeightInPause);
    if (isSettled) return void(lState->SetText("Counting the points"));
    const auto show = [this](const char* state, std::int64_t left, Color color) {
      lState->SetText(state);
      lLeftTime->SetText(Words::RemainingTime(std::chrono::seconds(std::max<std::int64_t>(0, left / kSecondMillis))));
      lLeftTime->color = color;
    };
    if (isPlayed) {
      const std::int64_t left = match_->deadLine - now;
      const bool isRed = left <= kRedSeconds * kSecondMillis && left / kSecondMillis % 2 == 0;
      return show("Spin to win a share!", left, isRed ? kRed : Color{});
    }
    if (match_ && match_->settleFlag == 0 && OwnPlace() >= 0 &&
        std::exchange(paidDeadLine_, *match_->deadLine) != match_->deadLine)
      GetNet<IPlatNet>()->ReqCLevelAward(kKind, -1);
    if (match_ && now < match_->coolDown) return show("The next match begins soon", match_->coolDown - now, kGreen);
    if (now < nextRequestAt_) return;
    // Waits longer after each request: if the server's clock is behind, the server has no new match yet.
    nextRequestAt_ = now + retryPause_;
    retryPause_ = std::min(2 * retryPause_, kLongestRetryPause);
    GetNet<IPlatNet>()->ReqActiveSend(kKind, msg::Serialize(TeamMatchSend{.acType = 1}));
  }

  void ShowAward(const Rsp_CollectActiveAward& award) {
    const std::int64_t coins = award.rewards ? std::int64_t(award.rewards->coin) : 0;
    const int place = match_ ? OwnPlace() : -1;
    if (match_) match_->settleFlag = 1;
    if (coins > 0 && place >= 0 && place < kRows) ShowShare(coins, place).Detach();
    RemoveAfterLastMatch();
  }
  // The player may leave the machine before that, so the prize is shown in the lobby, too.
  static Task<> ShowShare(std::int64_t coins, int place) {
    constexpr auto kTitle = "TEAM MATCH";
    UnseenRewards::Keep(kTitle, RewardInfo{.coin = coins});
    const QueuedPopUp mine =
        co_await WaitInPopUpQueue(PopUpPriority::PopUps, *UIKit::Root().node);  // waits until no other panel is open
    if (!mine.IsHis()) co_return;
    co_await Closed(
        LayerManager::OpenPanel(LayerID::UIThemeGroupRankEnd, UIThemeGroupRankEndData{.coin = coins, .rank = place}));
    UnseenRewards::MarkSeen(kTitle);
  }
  // Removes the match's display if the activity ends before another match can begin. Returns true if it was removed.
  bool RemoveAfterLastMatch() {
    const Ref<ICLevelSystem> activities = GetSystem<ICLevelSystem>();
    const auto cfg = activities->CLevelCfg<ActiveCTeamMatchCfg>(CLevel::GroupRank);
    const std::int64_t left = activities->CLevelEndTime(CLevel::GroupRank) - GetSystem<IServerClock>()->GetServerTime();
    if (!cfg || left >= cfg->specialTime / 1000) return false;
    GetArchitecture().SendEvent(NotifyTopLabbelEvent{.bActive = false, .label = EnumUserLabel::GroupRank});
    return true;
  }

  // --- Display ---

  void ShowList(bool isOpen, float seconds = 0.25F) {
    if (std::exchange(isListOpen_, isOpen) == isOpen) return;
    List->SetActive(true);
    if (isOpen) List->scale = {1, 0, 1};
    Tweens::Kill(List.Get());
    ScaleTo(*List, {1, isOpen ? 1.F : 0.F, 1}, seconds)->OnComplete([this] { List->SetActive(isListOpen_); });
  }
  void ShowAll() {
    for (auto* const rows : {&rows_, &top_})
      for (auto& row : *rows) row->SetActive(false);
    if (!match_) return;
    const int own = OwnPlace(), players = int(match_->teamMatchInfo.size());
    lScore->SetText(Coins::GetNumberIndent(match_->pool, Indent()));
    playCounts->SetText(TextOf(players) + " PLAYERS");
    lHint->Show(own < 0);
    const int first = std::clamp(own - 2, 0, std::max(0, players - kRows));
    for (int i = 0; own >= 0 && i < std::min(kRows, players); ++i) ShowPlayer(*rows_[i], first + i);
    for (int i = 0; i < std::min(kTopPlayers, players); ++i) ShowPlayer(*top_[i], i);
  }
  int Indent() const { return Coins::GetIndent(match_->pool, 3); }
  void ShowPlayer(Node& row, int place) {
    constexpr int kDigits = 6;
    row.SetActive(true);
    const auto& player = *match_->teamMatchInfo[std::size_t(place)];
    const bool isOwn = player.userID == GetModel<IAccountModel>()->UserID();
    row.Find("own")->SetActive(isOwn);
    row.Find("rank")->Get<Text>()->SetText(TextOf(place + 1));
    GetSystem<IUtilSystem>()->CreateUserHead(*row.Find("userHead"), player.picUrl, player.picUrl2, -1, isOwn);
    row.Find("points")->Get<Text>()->SetText(Coins::TransGoldByType(
        TextOf(GetModel<IProfileModel>()->TransRankPoint(player.score)), EGoldShowType::NotScale, kDigits));
    const auto cfg = GetSystem<ICLevelSystem>()->CLevelCfg<ActiveCTeamMatchCfg>(CLevel::GroupRank);
    const bool isPaid = cfg && std::size_t(place) < cfg->poolDivide.size();
    Node* const share = row.Find("share");  // null in the rows of the bottom bar, which have no room for prizes
    if (!share) return;
    share->SetActive(isPaid);
    if (isPaid)
      share->Find("Text")->Get<Text>()->SetText(Coins::GetNumberIndent(
          BoundedAmount(cfg->poolDivide[std::size_t(place)] * double(match_->pool)), std::max(1, Indent() - 1)));
  }
};

void AddTeamMatchLabel();
void AddTeamMatchLabel() { Templates::Add<UIThemeGroupRank>("UIThemeGroupRank"); }

// Shows the player's prize at the end of a match: a share of the match's pool of coins.
class UIThemeGroupRankEnd : public SystemView {
  Element<Text> tv_rank{*this, "tv_rank"}, score{*this, "score"};
  Element<Button> btn_collect{*this, "btn_collect"};

 public:
  UIThemeGroupRankEnd() { NeedOpenAnim = BNeedShowSound = true; }

 private:
  void OnInit() override {
    constexpr int kDigits = 9;
    const auto data = Data<UIThemeGroupRankEndData>();
    tv_rank->SetText(TextOf(data->rank + 1));
    score->SetText(Coins::TransGoldValue(data->coin, kDigits));
  }
  void OnListenButton() override {
    btn_collect->Click([this] {
      Coins::ShowCoinFlyAnimation({.btn = btn_collect,
                                   .parent = node,
                                   .startTrans = btn_collect->node,
                                   .coins = Data<UIThemeGroupRankEndData>()->coin},
                                  *node, [self = Ref(this)] {
                                    if (self) self->CloseSelf();
                                  });
    });
  }
};
template const PanelClass& PanelOf<UIThemeGroupRankEnd>();

class UIThemeGroupRankInfo : public SystemView {
  Element<Button> btn_close{*this, "btn_close"};

 public:
  UIThemeGroupRankInfo() { NeedOpenAnim = BNeedShowSound = true; }

 private:
  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIThemeGroupRankInfo>();
