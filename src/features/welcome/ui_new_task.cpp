#include "api/config_texts/missions.h"
#include "api/connection.h"
#include "api/level_model.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/notify.h"
#include "api/plat_net.h"
#include "api/quest.h"
#include "api/remote_config.h"
#include "api/report.h"
#include "api/sound.h"
#include "base/texts.h"
#include "engine/log.h"
#include "engine/ui/markup.h"
#include "features/welcome/messages.h"
#include "features/welcome/new_task_pass.h"
#include "features/welcome/new_task_system.h"
#include "features/welcome/welcome_events.h"
#include "player/red_point/red_point_tips.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatData/welcome.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/button_request.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/pop_tip.h"
#include "ui/widgets/row_moves.h"
#include "ui/widgets/time_left_update.h"
#include "ui/widgets/ui_collect_coin.h"
#include "ui/words.h"

using namespace PlatEvent;
using namespace MissionStatus;
using enum Define::C_UILobby::LobbyBtnIDEnum;
using ButtonID = Define::C_UILobby::LobbyBtnIDEnum;
using Task_ = NewTaskSystem::Task;
using msg::Sub;

namespace {

class NewTaskDay : public Component {
 public:
  enum class Look { Locked, Normal, Selected };
  Element<Button> BtnSelect{*this, "BtnSelect"};

  void SetNumber(int day) {
    for (const Element<Node>* const look : {&nLock, &nNormal, &nSelect})
      (*look)->Find("lTip1")->Get<Text>()->SetText(std::to_string(day));
  }
  void Show(Look look) {
    nLock->SetActive(look == Look::Locked);
    nNormal->SetActive(look == Look::Normal);
    nSelect->SetActive(look == Look::Selected);
  }

 private:
  Element<Node> nLock{*this, "nLock"}, nNormal{*this, "nNormal"}, nSelect{*this, "nSelect"};
};

class NewTaskRow : public Component {
 public:
  Element<Button> BtnCollect{*this, "BtnCollect"}, BtnGo{*this, "BtnGo"};
  Task_ task;

  // The picture of the first reward: the coins, if there are any.
  Ref<Node> Reward() const { return nAward->Child(0)->GetOrAdd<GoodsCell>()->Picture(); }

  void Show(const Task_& shown) {
    // Targets from this number on are amounts of coins, and are shown in a short form.
    constexpr std::int64_t kMinCoinTarget = 100'000;
    constexpr int kDigits = 3, kTaskWithoutBar = 49;
    task = shown;
    const std::int64_t done = task->progress.empty() ? 0 : std::stoll(task->progress[0]);
    const std::int64_t all = task->target.empty() ? 1 : std::stoll(task->target[0]);
    const auto text = [all](std::int64_t count) {
      const std::string digits = std::to_string(count);
      return all >= kMinCoinTarget ? Coins::TransGoldByType(digits, EGoldShowType::DefaultUP_2, kDigits) : digits;
    };
    Confidition->SetText(
        task->status == kCollected
            ? NewTaskSystem::PlainTextOf(*task)
            : Tagged(GameApp::Interface().GetSystem<IMissionSystem>()->GetConfidtionStr(*task, MissionText::NewTask)));
    Fill->SetFill(float(double(done) / double(std::max<std::int64_t>(all, 1))));
    lPro->SetText(text(done) + "/" + text(all));
    Bar->SetActive(task->status != kCollected && task->eventID != kTaskWithoutBar);
    nFinish->SetActive(task->status == kCollected);
    BtnCollect->Show(task->status == kDone);
    BtnCollect->SetInteractable(true);
    BtnGo->Show(task->status == kRunning);
    for (int i = 0; i < nAward->ChildCount(); ++i) {
      const bool isThere = std::size_t(i) < task->propList.size();
      nAward->Child(i)->SetActive(isThere);
      if (isThere) nAward->Child(i)->GetOrAdd<GoodsCell>()->Show(*task->propList[std::size_t(i)]);
    }
  }

 private:
  Element<Text> Confidition{*this, "Confidition"}, lPro{*this, "lPro"};
  Element<Image> Fill{*this, "Fill"};
  Element<Node> Bar{*this, "Bar"}, nFinish{*this, "nFinish"}, nAward{*this, "nAward"};
};

// Returns the IDs of tasks as a page first lists them: unclaimed rewards, then open tasks, then collected ones.
std::vector<int> OrderOf(std::vector<Task_> tasks) {
  const auto place = [](const Task_& task) {
    constexpr int kPlaces[] = {1, 0, 2};  // positions in the list for running, done and collected tasks
    return std::pair(kPlaces[std::clamp(*task->status, 0, 2)], *task->order);
  };
  std::ranges::stable_sort(tasks, {}, place);
  std::vector<int> order;
  for (const Task_& task : tasks) order.push_back(task->missionID);
  return order;
}

}  // namespace

class UINewTask : public PopBackView {
  Element<Button> BtnClose{*this, "BtnClose"};
  Element<Text> TimeText{*this, "TimeText"}, lPoint{*this, "lPoint"};
  Element<Node> nAllDays{*this, "nAllDays"}, list_{*this, "Rows"}, nPoint{*this, "nPoint"},
      nUnLockTip{*this, "nUnLockTip"};
  Element<Node> pass{*this, "pass"};
  Prototype<Node> pbItemDay{*this, "pbItemDay"}, pbItemTask{*this, "pbItemTask"}, nPointEffect{*this, "nPointEffect"};

  std::vector<Ref<NewTaskDay>> days_;
  std::vector<Ref<NewTaskRow>> rows_;
  std::vector<int> order_;  // IDs of the listed tasks. A task that is collected moves to the end
  ButtonRequest request_{*this, COLLECT_NEWBIE_AWARD};
  int selected_ = -1, today_ = 0;  // days count from 0
  bool isBusy_ = false;            // true while a reward is requested or shown
  Ref<Tween> tip_;

  static NewTaskSystem& Tasks() { return NewTaskSystem::Instance(); }

 public:
  UINewTask() { BNeedShowSound = true; }

 private:
  void OnInit() override {
    request_.lost = [this] { GoOn(); };
    nUnLockTip->SetActive(false);
    const auto week = Tasks().Week();
    if (!week) return;
    TimeText->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        week->endTime,
        [this](const std::string& left, std::chrono::seconds) {
          TimeText->SetText(left);
          if (Tasks().GetCurDay() != today_) ShowDays();
        },
        [this] {
          if (!isBusy_) GoOn();
        },
        true);
    for (int day = 0; day < NewTaskSystem::kDays; ++day) {
      auto* const tab = pbItemDay.Make(nAllDays.Get())->GetOrAdd<NewTaskDay>();
      tab->SetNumber(day + 1);
      tab->BtnSelect->Click([this, day] { Select(day); });
      days_.push_back(tab);
    }
    ShowDays();
    for (int day = 0; day < NewTaskSystem::kDays; ++day) {
      AddRedPoint(*days_[std::size_t(day)]->node, [day] { return Tasks().UnclaimedOn(day + 1); }, {37, 48});
    }
    Select(std::min(today_, NewTaskSystem::kDays - 1));
  }

  void OnOpen() override {
    using namespace Define::C_Report::ClickAction;
    GetSystem<IReportSystem>()->ReportClickAction(Data<UINewTaskData>()->from == 1 ? NewTaskAuto : NewTaskClickEntry);
  }
  void OnListenButton() override {
    BtnClose->Click([this] { CloseSelf(); });
  }
  void OnListenEvent() override {
    Listen<RspCollectNewbieMFEvent>([this](const RspCollectNewbieMFEvent& event) {
      LogInfo("七日任务奖励" + msg::ToText(*event.msg));
      request_.End();
      StartRoutine(ShowReward(event.msg));
    });
    const auto show = [this](const auto&) {
      if (!isBusy_) GoOn();
    };
    Listen<RspNotifyUserPassInfoEvent>(show);
    Listen<RspGetPlatInfoEvent>(show);
  }

  // --- Days ---

  void ShowDays() {
    using Look = NewTaskDay::Look;
    today_ = Tasks().GetCurDay();
    for (int day = 0; day < int(days_.size()); ++day) {
      days_[std::size_t(day)]->Show(day > today_ ? Look::Locked : day == selected_ ? Look::Selected : Look::Normal);
    }
  }

  void Select(int day) {
    if (day == selected_ || isBusy_) return;
    if (const int left = day - today_; left > 0)
      return ShowTip(*days_[std::size_t(day)]->node, "Unlock in " + Words::Count(left, "day"));
    selected_ = day;
    order_ = OrderOf(Tasks().Tasks(day + 1));
    ShowDays();
    ShowTasks();
  }

  void ShowTip(const Node& above, const std::string& text) {
    constexpr float kShowTime = 1.5F, kDistanceAbove = 60;
    if (tip_) tip_->Kill();
    nUnLockTip->Find("Text")->Get<Text>()->SetText(text);
    nUnLockTip->SetActive(true);
    nUnLockTip->scale = {1, 1, 1};
    const Rect target = above.WorldRect(), screen = node->WorldRect();
    const float half = nUnLockTip->WorldRect().width / 2;
    const float x = std::clamp(target.x + target.width / 2, screen.x + half, screen.x + screen.width - half);
    nUnLockTip->SetPosition({x, target.y + target.height + kDistanceAbove, 0});
    tip_ = PopTip(*nUnLockTip, kShowTime);
  }

  // --- Tasks ---

  std::ptrdiff_t PlaceOf(const Task_& task) const {
    return std::ranges::find(order_, *task->missionID) - order_.begin();
  }
  void ShowTasks() {
    isBusy_ = false;
    std::vector<Task_> tasks = Tasks().Tasks(selected_ + 1);
    std::ranges::stable_sort(tasks, {}, [this](const Task_& task) { return PlaceOf(task); });
    while (rows_.size() < tasks.size()) {
      auto* const row = pbItemTask.Make(list_.Get())->GetOrAdd<NewTaskRow>();
      row->BtnCollect->Click([this, row] { Collect(*row); });
      row->BtnGo->Click([this, row] { Go(*row); });
      rows_.push_back(row);
    }
    for (std::size_t i = 0; i < rows_.size(); ++i) {
      rows_[i]->node->SetActive(i < tasks.size());
      if (i < tasks.size()) rows_[i]->Show(tasks[i]);
    }
    ShowPoints();
  }
  // Shows the tasks as they are now. Closes the page if the week is over: then all unclaimed rewards come by mail.
  void GoOn() { Tasks().CheckIsShowNewTask() ? ShowTasks() : CloseSelf(); }
  void ShowPoints() {
    const auto week = Tasks().Week();
    pass->GetOrAdd<NewTaskPass>()->UpdateUI();
    lPoint->SetText(std::to_string(week && week->userPassInfo ? *week->userPassInfo->exp : 0));
  }

  void Collect(NewTaskRow& row) {
    if (std::exchange(isBusy_, true)) return;
    row.BtnCollect->SetInteractable(false);
    request_.Begin();
    // The player may have closed the page before the last reply, and pressed again.
    if (!GetNet<IPlatNet>()->IsAwaited(COLLECT_NEWBIE_AWARD)) ReqCollectNewbieMF(selected_ + 1, row.task->missionID);
  }

  // Opens the place where the task can be done, or tells why it isn't available.
  void Go(NewTaskRow& row) {
    const MissionTypeOut* const config = GetModel<IMissionModel>()->misstionType();
    if (!config) return;
    const auto kind = std::ranges::find(config->DailyMission, *row.task->eventID, &MissionTypeConfig::eventID);
    if (kind == config->DailyMission.end() || kind->btnID == 0) return;
    const auto id = ButtonID(kind->btnID);
    const Ref<ILobbySystem> lobby = GetSystem<ILobbySystem>();
    constexpr int kQuestTasks[] = {37, 44};
    const bool isOldQuest = id == Quest && !GetSystem<IQuestSystem>()->CheckIsNew() &&
                            std::ranges::count(kQuestTasks, *row.task->eventID) > 0;
    if (lobby->GetIsLock(id) && GetModel<IQHModel>()->GetNewPlayerGuideShow())
      ShowTip(*row.BtnGo->node,
              FormatText("Reach {0} level\nto unlock", GetModel<ILevelModel>()->GetModuleLimitLv(id)));
    else if (id != Theme && lobby->IsNeedXZModule(id, true))
      ShowTip(*row.BtnGo->node, "Preparing\nresources...");
    else if (isOldQuest)
      ShowTip(*row.BtnGo->node, "Tycoon quest\nhas expired.");
    else
      Tasks().GoToTask(id, kind->subType);
  }

  // --- Rewards, which the player owns already ---

  Task<> ShowReward(Sub<Rsp_CollectNewbieMF> answer) {
    constexpr int kPoints = 30014;
    isBusy_ = true;
    const auto found = std::ranges::find_if(rows_, [&](const Ref<NewTaskRow>& row) {
      return row->node->ActiveSelf() && row->task->missionID == answer->missionID;
    });
    const Ref<NewTaskRow> row = found == rows_.end() ? nullptr : *found;
    const auto& reward = answer->rewardInfo;
    const auto shown = std::make_shared<Promised<bool>>(*this);
    if (row && reward && std::ranges::count(reward->rewardGoods, kPoints, [](const auto& each) { return *each->id; })) {
      GetSystem<ISoundSystem>()->PlaySound("newtask_newweek_collec");
      Coins::ShowCoinFlyAnimation({.parent = node, .startTrans = row->Reward(), .coins = *reward->coin}, *node);
      co_await FlyPoints(*row->Reward());
      shown->Set(true);
    } else if (reward) {
      GetSystem<INotifySystem>()->GetAwardByReward(reward, [shown] { shown->Set(true); });
    } else {
      shown->Set(true);
    }
    co_await *shown;
    ShowDays();
    if (row && PlaceOf(row->task) + 1 < std::ssize(order_)) co_await MoveToEnd(row);
    GoOn();
  }
  // Moves a row out of the list, and back in at its end.
  Task<> MoveToEnd(Ref<NewTaskRow> row) {
    constexpr float kExitTime = 0.3F, kPause = 0.2F, kEntryTime = 0.3F, kDistance = -500;
    const Ref<Node> node = row->node;
    FadeTo(*node, 0, kExitTime);
    TweenTo([] { return 0.F; }, [node](float to) { node->sway.shift.x = to; }, kDistance, kExitTime)
        ->SetEase(Ease::OutQuad)
        ->SetTarget(*node);
    co_await Seconds(kExitTime + kPause);
    Glide(*list_, [&] {
      std::erase(order_, *row->task->missionID);
      order_.push_back(row->task->missionID);
      std::ranges::stable_sort(rows_, {}, [this](const Ref<NewTaskRow>& each) { return PlaceOf(each->task); });
      for (const Ref<NewTaskRow>& each : rows_) each->node->SetAsLastSibling();
      node->GetOrAdd<CanvasGroup>()->alpha = 1;
      ShowTasks();
      isBusy_ = true;
    });
    Tweens::Kill(node.Get());
    node->sway.shift = {0, -node->Size().y};
    co_await TweenTo([node] { return node->sway.shift.y; }, [node](float to) { node->sway.shift.y = to; }, 0,
                     kEntryTime)
        ->SetEase(Ease::OutCubic)
        ->SetTarget(*node)
        ->Finished();
  }

  Task<> FlyPoints(const Node& from) {
    constexpr int kCount = 10;
    constexpr float kFlightTime = 0.5F, kInterval = 0.06F;
    const Vec3 start = from.Position();
    for (int i = 0; i < kCount; ++i) {
      const Ref<Node> point = nPointEffect.Make(node);
      point->SetPosition(start);
      MoveTo(*point, nPoint->Position(), kFlightTime)->SetEase(Ease::InQuad)->OnComplete([this, point, i] {
        point->DestroyLater();
        if (i == 0) pass->GetOrAdd<NewTaskPass>()->FillBar([this] { ShowPoints(); });
      });
      co_await Seconds(kInterval);
    }
    co_await Seconds(kFlightTime);
    PunchScale(*nPoint, {0.2F, 0.2F, 0}, 0.4F);
  }
};
template const PanelClass& PanelOf<UINewTask>();
