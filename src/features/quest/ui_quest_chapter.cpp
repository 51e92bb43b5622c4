#include "api/connection.h"
#include "api/constants.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/report.h"
#include "api/server_clock.h"
#include "api/sound.h"
#include "api/storage.h"
#include "base/texts.h"
#include "features/quest/messages.h"
#include "features/quest/panel_ids.h"
#include "features/quest/quest_events.h"
#include "features/quest/quest_panels.h"
#include "features/quest/quest_system.h"
#include "features/quest/quest_views.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/Rank.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"
#include "ui/panels/panel_transitions.h"
#include "ui/panels/system_view.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/time_txt_countdown.h"

using namespace PlatEvent;
using Define::C_Common::RankType;
namespace LayerID = Define::C_Layer::LayerID;

// The map of all islands, with the first one at the bottom. The player's last island opens by itself.
class UIQuestChapter : public SystemView {
  Element<Button> CloseBtn{*this, "CloseBtn"}, TipsBtn{*this, "TipsBtn"}, MapBtn{*this, "MapBtn"},
      Revert{*this, "Revert"}, nextTipBtn{*this, "nextTipBtn"};
  Element<Text> StarValue{*this, "StarValue"}, TimeText{*this, "TimeText"}, starCount{*this, "starCount"};
  Element<Node> Islands{*this, "Islands"}, NextIslandTip{*this, "NextIslandTip"}, finger{*this, "Revert/finger"},
      finish_0{*this, "finish_0"}, finish_1{*this, "finish_1"};
  Element<QuestFoot> foot{*this, "Foot"};
  Prototype<IsQuestlandItem> pbLandItem{*this, "pbLandItem"};
  Prototype<Node> pbItemPlane{*this, "pbItemPlane"};
  std::vector<Ref<IsQuestlandItem>> items_;
  bool isNextAsked_ = false;

 public:
  UIQuestChapter() {
    BContorlLobby = needShowBgm = true;
    BGMSound = "Quest_bgm";
  }

 private:
  void OnInit() override {
    Journey().OpenChapter(true);
    GetNet<IPlatNet>()->ReqGetRankList(RankType::QuestRank, 0);
    CollectRankRewards();
    GetSystem<IReportSystem>()->ReportUserAction(Define::C_Report::ClickAction::NewQuestGetIn);
    NextIslandTip->SetActive(false);
    Build();
    foot->Refresh();
    ShowTime();
  }
  void CollectRankRewards() {
    const auto rankDataInfo = GetModel<IPlatModel>()->Section<UserRankDataInfo>();
    if (!rankDataInfo) return;
    for (const int type : rankDataInfo->rankRewardType)
      if (type == int(RankType::QuestRank)) GetNet<IPlatNet>()->ReqCollectRankReward(RankType::QuestRank);
  }

  // --- Islands ---

  void Build() {
    const QuestModel& journey = Journey();
    const auto& islands = journey.CurIslandInfo();
    StarValue->SetText(std::to_string(journey.GetQuestStars()));
    const bool isOver = journey.QuestData() && journey.QuestData()->allIslandCityPlayed == 1;
    Revert->Show(isOver);
    MapBtn->Show(FindPanelClass(LayerID::UIQuestMap));
    finger->SetActive(GetSystem<IStorageSystem>()->GetDataByIdOr<int>("QuestRevert") == 0 &&
                      !std::exchange(Journey().HasSeenFinger, true));
    for (std::size_t i = 0; i < islands.size(); ++i) {
      constexpr float kFirstY = 150, kDistance = 285, kOffsetX = 150;
      IsQuestlandItem& item = *pbLandItem.Make(Islands.Get());
      item.node->name = "Island" + std::to_string(i + 1);
      item.node->anchoredPosition = {i % 2 == 0 ? -kOffsetX : kOffsetX, kFirstY + kDistance * float(i)};
      item.Init(
          *islands[i], [id = int(islands[i]->islandID)] { JourneyGuide().OpenQuestIsland(id); },
          [this, i] { ShowNextIslandTip(i); });
      items_.push_back(&item);
    }
    if (HasNews()) items_[std::size_t(journey.NewIslandIndex)]->SetItemState(QuestStatus::kLocked);
    ScrollToLast();
  }
  // Makes the map as high as its islands need, and scrolls to the last open one.
  void ScrollToLast() {
    constexpr float kMarginAbove = 175;
    auto* const view = Islands->GetAbove<ScrollView>();
    if (!view || items_.empty()) return;
    view->content = Islands.Get();
    Islands->SetHeight(std::max(Islands->Size().y, items_.back()->node->anchoredPosition.y + kMarginAbove));
    const auto& islands = Journey().CurIslandInfo();
    const auto open =
        std::ranges::count_if(islands, [](const auto& island) { return island->islandStatus != QuestStatus::kLocked; });
    const float seen = view->node->Size().y, room = Islands->Size().y - seen,
                at = items_[std::size_t(std::max(open - 1, {}))]->node->anchoredPosition.y;
    view->SetVerticalPosition(room > 0 ? std::clamp((at - seen / 2) / room, 0.F, 1.F) : 0);
  }

  // Shows what is missing to open this island, until the next press.
  void ShowNextIslandTip(std::size_t place) {
    const auto& islands = Journey().CurIslandInfo();
    if (place == 0 || place >= islands.size()) return;
    NextIslandTip->SetActive(true);
    nextTipBtn->Show(true);
    NextIslandTip->SetPosition(items_[place]->node->Position());
    NextIslandTip->anchoredPosition.x = 0;  // centers the tip, so that all of its text is on the screen
    starCount->SetText(FormatText("To open it, win {0} stars on the island before", *islands[place]->starLimit));
    const NewIsland& before = *islands[place - 1];
    finish_0->SetActive(before.userIslandStar >= islands[place]->starLimit);
    finish_1->SetActive(before.cityAllPlayed == 1);
  }

  // True if an island has just opened. In a new season, it is locked again.
  bool HasNews() const {
    const auto& islands = Journey().CurIslandInfo();
    const int place = Journey().NewIslandIndex;
    return place > 0 && std::size_t(place) < std::min(islands.size(), items_.size()) &&
           islands[std::size_t(place)]->islandStatus != QuestStatus::kLocked;
  }
  Task<> FlyToNewIsland() {
    constexpr float kPause = 0.5F, kFlightTime = 1.5F, kPauseBeforeLight = 0.5F;
    const auto place = std::size_t(std::exchange(Journey().NewIslandIndex, QuestModel::kNone));
    co_await Seconds(kPause);
    Node& plane = *pbItemPlane.Make(Islands.Get());
    plane.SetPosition(items_[place - 1]->node->Position());
    plane.scale.x = place % 2 == 0 ? -1 : 1;
    GetSystem<ISoundSystem>()->PlaySound("Quest_maps_airplan");
    co_await MoveTo(plane, items_[place]->node->Position(), kFlightTime)->Finished();
    plane.DestroyLater();
    co_await Seconds(kPauseBeforeLight);
    items_[place]->ShowUnlock();
  }

  // --- Going on to the player's island ---

  void OnOpen() override {
    constexpr double kPause = 2.2;
    CloseBtn->SetInteractable(false);
    After(kPause, [this] {
      CloseBtn->SetInteractable(true);
      GoOn();
    });
  }
  void GoOn() {
    if (IsCovered(node)) return;
    if (Journey().EndMsg) {
      const Ref<UIPanel> result =
          LayerManager::OpenPanel(LayerID::UIQuestRank, UIQuestRankData{.type = QuestRankType::End});
      // Goes on once the player has closed the result.
      if (result)
        return result->OnClosed([self = Ref(this)] {
          if (self && !Journey().EndMsg) self->GoOn();
        });
    }
    // A player who comes back from a city first sees its island, which shows the new stars.
    const int last = Journey().CurOpenIslandID;
    JourneyGuide().OpenQuestIsland(last > 0 ? last : JourneyGuide().GetLastIslandID());
  }

  void OnListenEvent() override {
    Listen<QuestIslandEvent>([this](const QuestIslandEvent& event) {
      if (event.isShow) return;
      foot->Refresh();
      // If the island closes because the player enters a city, the next map shows the new island.
      if (HasNews() && !Journey().IsInQuest()) StartRoutine(FlyToNewIsland());
    });
    Listen<CloseQuestChapterEvent>([this](const CloseQuestChapterEvent&) {
      CloseButton();
      CloseAllPages();  // those of the journey, and what was opened over them
    });
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { ShowTime(); });
    Listen<RspCollectRankRewardEvent>([this](const RspCollectRankRewardEvent& event) {
      if (event.msg->rankType == int(RankType::QuestRank) && event.msg->reward)
        UnseenRewards::Show("QUEST RANKING", event.msg->reward, *this).Detach();
    });
    Listen<RspNewNotifyIslandEvent>([this](const RspNewNotifyIslandEvent&) {
      if (!std::exchange(Journey().RevertQuest, false)) return;
      CloseSelf();
      JourneyGuide().OpenQuestChapter();
    });
  }

  // --- The season ---

  void ShowTime() {
    const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
    if (!cfg || !cfg->newIslandPassInfo || !cfg->newIslandPassInfo->cfg) return;
    const std::int64_t end = cfg->newIslandPassInfo->cfg->endTime;
    // This season is over: requests the data of the next one.
    if (end <= GetSystem<IServerClock>()->GetServerTime() && !std::exchange(isNextAsked_, true))
      return GetNet<IPlatNet>()->ReqGetPlatInfo();
    auto* const clock = TimeText->node->GetOrAdd<TimeTxtCountdown>();
    clock->countdownTime = end;
    clock->SetPlusDes("");
    clock->callback = [] {
      LayerManager::OpenPanel(LayerID::UIQuestNewDialog, UIQuestNewDialogData{.type = QuestNewDialogType::End});
    };
    clock->UpdateDay();
  }

  void OnListenButton() override {
    // An island that opens at this moment would lose its data.
    CloseBtn->Click([this] {
      if (!IsCovered(node)) ClickCloseButton();
    });
    TipsBtn->Click([] { LayerManager::OpenPanel(LayerID::UIQuestInfoDialog); });
    nextTipBtn->Click([this] {
      NextIslandTip->SetActive(false);
      nextTipBtn->Show(false);
    });
    MapBtn->Click([] { LayerManager::OpenPanel(LayerID::UIQuestMap); });
    Revert->Click([this] {
      finger->SetActive(false);
      LayerManager::OpenPanel(LayerID::UIQuestNewDialog, UIQuestNewDialogData{.type = QuestNewDialogType::Revert});
    });
  }
  // Leaves the journey. This isn't in OnClose, as the map also closes when the player enters a machine.
  void CloseButton() override {
    // Requests the cities of the player's last island, so that the lobby can open this island without the map.
    constexpr int kIsland = 2;
    Journey().IsInQuest(false);
    Journey().CurOpenIslandID = QuestModel::kNone;
    if (const auto& journey = Journey().QuestData()) ReqNewIslandQuest(kIsland, journey->lastIsland);
    CloseSelf();
  }
};
template const PanelClass& PanelOf<UIQuestChapter>();
