#include "features/clubs/club_chat.h"

#include "api/account.h"
#include "api/notify.h"
#include "api/report.h"
#include "api/stamp.h"
#include "api/util.h"
#include "engine/frame.h"
#include "engine/tween.h"
#include "features/clubs/club_events.h"
#include "features/clubs/club_panels.h"
#include "features/clubs/club_rows.h"
#include "features/clubs/clubs.h"
#include "features/clubs/panel_ids.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/scroll_v_comp.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;
namespace Click = Define::C_Report::ClickAction;

static constexpr auto kGifts = "CLUB GIFTS";  // title under which the next login shows unseen gifts

static bool IsDayLimitReached(int type) {
  const auto& info = Clubs::Model().ClubInfo;
  const auto cfg = Clubs::System().GetServerHelpCfg(type);
  const auto place = std::size_t(type);
  return info && cfg && place < info->helpSt.size() && info->helpSt[place]->sendNum >= cfg->dayLimit;
}

void ClubChat::Build() {
  ScrollChat->GetOrAdd<ScrollVComp>()->pbCell = mResLoader->LoadSync<Template>("UIClubChatItem");
  for (const auto& part : {&nOtherSort, &nOtherRequest, &pbHelpTip}) (*part)->SetActive(false);
  Choose(EnumClubChatSort::All);
  ShowLimits();
  request_.lost = [this] {
    ScrollChat->Get<ScrollVComp>()->Refresh();
    ShowCollected();  // no reply: COLLECT ALL stops, and the rewards collected so far are shown
  };
}

void ClubChat::OnListenButton() {
  BtnSend->Click([this] {
    const std::string text = InputChatMsg->GetText();
    if (text.empty()) return;
    Clubs::System().SendMsg(ClubChatType::Text, text);
    InputChatMsg->SetText("");
  });
  BtnEmoji->Click([] { LayerManager::OpenPanel(LayerID::UIClubChatEmoji); });
  BtnSort->Click([this] { ToggleSorts(); });
  BtnSortAll->Click([this] { Choose(EnumClubChatSort::All); });
  BtnSortChat->Click([this] { Choose(EnumClubChatSort::Chat); });
  BtnSortRequest->Click([this] { Choose(EnumClubChatSort::Request); });
  BtnRequest->Click([this] { nOtherRequest->SetActive(!nOtherRequest->ActiveSelf()); });
  BtnCollect->Click([this] { CollectAll(); });
  BtnCoin->Click([this] {
    nOtherRequest->SetActive(false);
    GetSystem<IReportSystem>()->ReportClickAction(Click::ClickClubReqCoin);
    Clubs::System().SendHelpMsg(ClubChatItemHelpType::Coin);
  });
  BtnStamp->Click([this] {
    nOtherRequest->SetActive(false);
    LayerManager::OpenPanel(
        LayerID::UIClubStamp, UIClubStampData{.closeBack = [](const msg::Sub<StampInfo>& stamp) {
          GameApp::Interface().GetSystem<IReportSystem>()->ReportClickAction(Click::ClickClubReqStamp);
          Clubs::System().SendHelpMsg(ClubChatItemHelpType::Stamp, stamp);
        }});
  });
}

void ClubChat::OnListenEvent() {
  Listen<RspSyncClubChatEvent>([this](const RspSyncClubChatEvent& event) { Add(*event.msg); });
  Listen<RspOperClubChatEvent>([this](const RspOperClubChatEvent& event) { OnReply(*event.msg); });
  Listen<RspSyncClubMemEvent>([this](const RspSyncClubMemEvent&) { ScrollChat->Get<ScrollVComp>()->Refresh(); });
  Listen<RspNotifyClubHelpStEvent>([this](const RspNotifyClubHelpStEvent&) { ShowLimits(); });
  Listen<RspGetClubInfoEvent>([this](const RspGetClubInfoEvent&) {
    Choose(sort_);
    ShowLimits();
  });
}

// --- Showing the chat ---

void ClubChat::Choose(EnumClubChatSort sort) {
  struct Names {
    const char *name, *tip;
  };
  constexpr Names kNames[] = {{"ALL", "Display all messages"},
                              {"CHAT", "Display player messages"},
                              {"REQUEST", "Display unfulfilled requests"}};
  sort_ = sort;
  nOtherSort->SetActive(false);
  nSortUpArrow->SetActive(false);
  nSortDownArrow->SetActive(true);
  lSortSelect->SetText(kNames[int(sort)].name);
  lSortTip->SetText(kNames[int(sort)].tip);
  ScrollChat->Get<ScrollVComp>()->Init(
      [this](Node& row, int index) {
        const auto& chats = Clubs::Model().GetChatRecordList(sort_);
        if (std::size_t(index) < chats.size()) row.GetOrAdd<UIClubChatItem>()->Refresh(chats[std::size_t(index)]);
      },
      int(Clubs::Model().GetChatRecordList(sort).size()), true);
  nNothing->SetActive(Clubs::Model().GetChatRecordList(sort).empty());
  ScrollChat->Get<ScrollVComp>()->MoveToBottom();
  ShowHelpButtons();
}

void ClubChat::ToggleSorts() {
  const bool opens = !nOtherSort->ActiveSelf();
  nOtherSort->SetActive(opens);
  nSortUpArrow->SetActive(opens);
  nSortDownArrow->SetActive(!opens);
  BtnSortAll->Show(sort_ != EnumClubChatSort::All);
  BtnSortChat->Show(sort_ != EnumClubChatSort::Chat);
  BtnSortRequest->Show(sort_ != EnumClubChatSort::Request);
}

void ClubChat::Add(const Rsp_SyncClubChat& change) {
  constexpr int kNew = 0;
  auto* const list = ScrollChat->Get<ScrollVComp>();
  const std::size_t count = Clubs::Model().GetChatRecordList(sort_).size();
  nNothing->SetActive(count == 0);
  if (change.oper != kNew || int(count) != list->GetDataCount() + 1)
    int(count) == list->GetDataCount() ? list->Refresh() : Choose(sort_);
  else
    list->AddOneItem(true);
  ShowHelpButtons();
}

void ClubChat::ShowHelpButtons() {
  const bool canCollect = Clubs::Model().IsCanGetAward(GetModel<IAccountModel>()->UserID());
  BtnCollect->Show(canCollect);
  BtnRequest->Show(!canCollect);
  if (canCollect) nOtherRequest->SetActive(false);
}

// Fades the request buttons once the day's limit is reached. They still work, since the server decides.
void ClubChat::ShowLimits() {
  constexpr float kAlpha = 0.5F;
  for (const auto& [type, button] :
       {std::pair(int(ClubChatItemHelpType::Coin), &BtnCoin), {ClubChatItemHelpType::Stamp, &BtnStamp}})
    (*button)->node->GetOrAdd<CanvasGroup>()->alpha = IsDayLimitReached(type) ? kAlpha : 1;
}

// --- Giving and collecting ---

void ClubChat::SendOper(int oper, std::int64_t msgID) {
  if (!request_.Begin()) return;
  ScrollChat->Get<ScrollVComp>()->Refresh();
  Clubs::Net().ReqOperClubChat(oper, msgID);
}

void ClubChat::CollectAll() {
  if (isCollectingAll_) return;
  isCollectingAll_ = true;
  CollectNext();
}

void ClubChat::CollectNext() {
  const auto next = Clubs::Model().GetAwardChatInfo(GetModel<IAccountModel>()->UserID());
  if (!next) return ShowCollected();
  SendOper(ClubChatOperType::Award, next->msgID);
}

void ClubChat::OnReply(const Rsp_OperClubChat& answer) {
  request_.End();
  ScrollChat->Get<ScrollVComp>()->Refresh();
  if (answer.oper == ClubChatOperType::Help) {
    ShowHelped(answer.addHelp);
    return ShowHelpButtons();
  }
  if (answer.rewardInfo) collected_.push_back(answer.rewardInfo);
  KeepUnseen(collected_);
  isCollectingAll_ ? CollectNext() : ShowCollected();
}

static msg::Sub<RewardInfo> Sum(const std::vector<msg::Sub<RewardInfo>>& rewards) {
  msg::Sub<RewardInfo> all;
  for (const auto& reward : rewards) all = System<INotifySystem>()->MergeReward(all, reward);
  return all;
}

// Saves the members' gifts that no panel has shown yet. Replaces the gifts that were saved before.
void ClubChat::KeepUnseen(const std::vector<msg::Sub<RewardInfo>>& gifts) {
  UnseenRewards::MarkSeen(kGifts);
  UnseenRewards::Keep(kGifts, Sum(gifts));
}

// Shows the collected rewards: coins first, then stamps.
void ClubChat::ShowCollected() {
  const auto firstStamps =
      std::ranges::stable_partition(collected_, [](const auto& reward) { return reward->coin >= 1; });
  const bool hasCoins = firstStamps.begin() != collected_.begin();
  std::vector<msg::Sub<RewardInfo>> shown;
  if (hasCoins) {
    shown.assign(collected_.begin(), firstStamps.begin());
    collected_.erase(collected_.begin(), firstStamps.begin());
  } else {
    shown = std::exchange(collected_, {});
  }
  ShowHelpButtons();
  if (shown.empty()) return void(isCollectingAll_ = false);
  const auto next = [self = Ref(this), stamps = hasCoins ? nullptr : shown.back()] {
    KeepUnseen(self ? self->collected_ : std::vector<msg::Sub<RewardInfo>>());
    if (self) self->ContinueAfterPanel(stamps);
  };
  const int type = hasCoins ? ClubChatItemHelpType::Coin : ClubChatItemHelpType::Stamp;
  if (!LayerManager::OpenPanel(LayerID::UIClubReward,
                               UIClubRewardData{.rewardList = shown, .closeBack = next, .type = type}))
    // The panel can't be opened, but nothing is lost: the server has already paid these rewards.
    collected_.clear(), isCollectingAll_ = false;
}

void ClubChat::ShowRemaining() {
  ShowBook([all = Sum(std::exchange(collected_, {}))] {
    System<INotifySystem>()->GetAwardByReward(all, [] { UnseenRewards::MarkSeen(kGifts); });
  });
}

// Continues with the remaining rewards, after the panel with gifts from other members has closed.
void ClubChat::ContinueAfterPanel(const msg::Sub<RewardInfo>& stamps) {
  constexpr double kPause = 0.5;
  lastStamps_ = stamps;
  After(*this, kPause, [this] {
    ShowBook([self = Ref(this)] {
      if (self) self->ShowCollected();
    });
  });
}

// If the last stamps have completed a book of the stamp album, shows this book. Then calls `next`.
void ClubChat::ShowBook(const std::function<void()>& next) {
  constexpr int kStampsFromSpin = 1;
  const auto stamps = std::exchange(lastStamps_, nullptr);
  if (stamps && stamps->stamp && GetModel<IStampModel>()->AlbumCollect())
    GetSystem<INotifySystem>()->ShowStampCollectAward(stamps, next, kStampsFromSpin);
  else
    next();
}

void ClubChat::ShowHelped(int addHelp) {
  constexpr float kDistance = 150, kFlightTime = 2;
  if (addHelp < 1) return;
  Node* const tip = pbHelpTip->Copy(pbHelpTip->Parent());
  tip->GetBelow<Text>(Inactive::Include)->SetText("+" + std::to_string(addHelp));
  tip->SetActive(true);
  const Vec3 place = tip->LocalPosition();
  LocalMoveTo(*tip, {place.x, place.y + kDistance, 0}, kFlightTime)->OnComplete([tip = Ref(tip)] {
    if (tip) tip->Destroy();
  });
}
