#include "features/missions/ui_weekly_mission.h"

#include "api/asset_names.h"
#include "api/goods_ids.h"
#include "api/notify.h"
#include "api/plat_net.h"
#include "api/sound.h"
#include "base/texts.h"
#include "engine/tween.h"
#include "features/missions/messages.h"
#include "features/missions/mission_events.h"
#include "features/missions/mission_model.h"
#include "features/missions/ui_mission_framework.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/row_moves.h"

using namespace PlatEvent;
using namespace MissionStatus;
using msg::Sub;
namespace Sounds = Define::Mission::Audio;

void UIWeeklyMission::OnInit() {
  TipsText->SetActive(false);
  answer_.lost = [this] {
    GetModel<IMissionModel>()->MissionUIInNetDirty = false;
    award_.reset();
    if (--rewards_ == 0) Unblock();
    ReqMissionInfo();
  };
  AbstractMonoController::OnInit();
}

void UIWeeklyMission::OnListenButton() {
  for (int row = 0; row < kRows; ++row) Row(row).collect = [this, row] { Collect(row); };
  CollectAll->Click([this] { Collect(kAll); });
  Award->Click([this] { OpenChest(); });
  IconBtn->Click([this] { ShowTip(!TipsText->ActiveSelf()); });
}

void UIWeeklyMission::OnEnable() {
  ShowAll();  // shows the current state, as the player may have left the page in the middle of an animation
  StartRoutine([](Ref<UIWeeklyMission> self) -> Task<> {
    while (true) {
      self->ShowTime();
      co_await Seconds(1);
    }
  }(this));
}
void UIWeeklyMission::OnDisable() {
  if (tip_) tip_->Kill();
  TipsText->SetActive(false);
  // Ends the request and the animations of the page, as another page is shown now.
  answer_.End();
  Unblock();
}

void UIWeeklyMission::OnListenEvent() {
  Listen<RspMissionInfoEvent>([this](const RspMissionInfoEvent&) {
    if (!GetModel<IMissionModel>()->IsPlayAnim) ShowAll();
  });
  Listen<UpdateWeeklyMissionInfoEvent>([this](const UpdateWeeklyMissionInfoEvent&) { ShowAll(); });
  Listen<RspCollectMissionEvent>([this](const RspCollectMissionEvent& event) {
    if (answer_.End()) StartRoutine(ShowReward(event.msg));
  });
}

// --- Content ---

void UIWeeklyMission::ShowAll(bool moves) {
  const auto weekly = GetModel<IMissionModel>()->WeekMission();
  if (!weekly) return;
  for (int row = 0; row < kRows; ++row) {
    const auto mission =
        std::size_t(row) < weekly->missionList.size() ? weekly->missionList[std::size_t(row)] : nullptr;
    Row(row).Show(mission, MissionText::Weekly);
    if (!mission) continue;
    const int all = std::size_t(row) < weekly->maxDepths.size() ? weekly->maxDepths[std::size_t(row)] : 1;
    Row(row).ShowStep(mission->depth, all);
  }
  if (rewards_ == 0) CollectAll->SetInteractable(HasStep());
  ShowChest(moves);
}
// Shows the week's chest, and the bar with the steps that are still missing for it.
void UIWeeklyMission::ShowChest(bool moves) {
  constexpr float kFillTime = 0.5F;
  const auto weekly = GetModel<IMissionModel>()->WeekMission();
  if (!weekly) return;
  int steps = 0, done = 0;
  for (const int ofMission : weekly->maxDepths) steps += ofMission;
  for (const auto& mission : weekly->missionList) done += mission->depth - 1 + (mission->status == kCollected);
  Process->SetText(FormatText("{0}/{1}", done, steps));
  const float part = MissionModel::CalcProgress(*weekly);
  Tweens::Kill(Fill.Get());  // ends a running animation, which would move the bar back
  moves ? void(FillTo(*Fill, part, kFillTime)) : Fill->SetFill(part);
  collected_->SetActive(weekly->wSt > 0);
  Award->node->Find("State")->SetActive(weekly->wSt < 1);
  Award->node->Find("lihe")->SetActive(weekly->wSt > 0);
  MissionRow::PulseChest(*Award->node->Find("State"), weekly->wSt < 1 && part >= 1);
}
bool UIWeeklyMission::HasStep() {
  return std::ranges::any_of(std::views::iota(0, int(kRows)), [this](int row) {
    const auto& mission = Row(row).Mission();
    return mission && mission->status == kDone;
  });
}

void UIWeeklyMission::ShowTime() { TimeValue->SetText(MissionRow::LeftOfWeek()); }

void UIWeeklyMission::ShowTip(bool show) {
  constexpr float kMoveTime = 0.3F, kReadTime = 3;
  if (tip_) tip_->Kill();
  if (!show) return TipsText->SetActive(false);
  TipsText->SetActive(true);
  TipsText->scale = {0, 0, 1};
  tip_ = Sequence(*TipsText)
             ->Append(ScaleTo(*TipsText, 1, kMoveTime))
             ->AppendInterval(kReadTime)
             ->Append(ScaleTo(*TipsText, 0, kMoveTime))
             ->OnComplete([this] { TipsText->SetActive(false); });
}

// --- Rewards ---

bool UIWeeklyMission::Ask(int reward) {
  const Ref<IMissionModel> model = GetModel<IMissionModel>();
  // The chest can be opened while the stars of the last step still fly.
  if (model->MissionUIInNetDirty || (model->IsPlayAnim && reward != kChest)) return false;
  if (GetNet<IPlatNet>()->IsAwaited(GET_MISSION_INFO)) return false;  // the old list still offers the last reward
  model->MissionUIInNetDirty = true;
  asked_ = reward;
  ++rewards_;
  award_.emplace(PopUpPriority::Award, *this);
  return answer_.Begin();
}

void UIWeeklyMission::Collect(int order) {
  constexpr int kWeekMission = 2;
  std::vector<int> rows;
  for (int row = 0; row < kRows; ++row)
    if (const auto& mission = Row(row).Mission();
        mission && mission->status == kDone && (order == kAll || row == order))
      rows.push_back(row);
  if (rows.empty() || !Ask(order)) return;
  CollectAll->SetInteractable(false);  // stays off until ShowAll has shown the new state
  collecting_ = rows;
  ReqCollectMissionAward(kWeekMission, order == kAll ? kAll : *Row(order).Mission()->order);
}
void UIWeeklyMission::OpenChest() {
  constexpr int kChestReward = 4;
  const auto weekly = GetModel<IMissionModel>()->WeekMission();
  if (!weekly || weekly->wSt > 0 || MissionModel::CalcProgress(*weekly) < 1) return;
  if (Ask(kChest)) ReqCollectMissionAward(kChestReward, 0);
}

void UIWeeklyMission::Unblock() {
  const Ref<IMissionModel> model = GetModel<IMissionModel>();
  model->MissionUIInNetDirty = model->IsPlayAnim = false;
  award_.reset();
  rewards_ = 0;
}

Task<> UIWeeklyMission::ShowReward(Sub<Rsp_CollectMissionAward> reward) {
  constexpr int kStars = 10002;
  using enum Define::C_Common::GoodsInfoType;
  const Ref<IMissionModel> model = GetModel<IMissionModel>();
  const auto rows = std::exchange(collecting_, {});
  std::optional<QueuedPopUp> award = std::exchange(award_, {});
  const bool isChest = asked_ == kChest, isAll = asked_ == kAll;
  model->MissionUIInNetDirty = false;
  model->IsPlayAnim = true;
  // requests the new missions already now, so that they can be shown when the player closes the reward
  ReqMissionInfo();

  const auto closed = std::make_shared<Promised<bool>>(*this);
  const auto close = [closed] { closed->Set(true); };
  if (isChest) {
    RewardInfo all{.coin = *reward->coin, .gold = *reward->gold};
    all.rewardGoods = reward->goodsInfo;
    if (reward->magicInfo) all.propInfo.push_back(reward->magicInfo);
    GetSystem<INotifySystem>()->GetAwardByReward(std::move(all), close);
  } else {
    std::vector<UIAwardItemData> items = {{.num = *reward->coin, .type = int(Gold)}};
    if (reward->light > 0) items.push_back({.goodsID = kStars, .num = *reward->light, .type = int(ShiWu)});
    GetSystem<INotifySystem>()->ShowNormalAwardGet(std::move(items), close);
  }
  co_await *closed;
  ShowChest(true);
  if (!isChest) co_await ShowCollected(rows, isAll, award);
  if (--rewards_ > 0) co_return;
  Unblock();
  ShowAll(true);  // shows the missions again, as a reply may have arrived during the animation
}

// Lets the stars of the collected steps fly to the pass, and then shows the next steps. Resets `award` when the first
// star has landed.
Task<> UIWeeklyMission::ShowCollected(std::vector<int> rows, bool isAll, std::optional<QueuedPopUp>& award) {
  // Lets the stars of all rows fly at the same time, and waits until the first one has landed.
  constexpr float kPauseForOne = 0.5F, kPauseForAll = 1, kLandTime = 0.5F, kPauseAfterTurn = 0.7F, kFinishTime = 0.5F,
                  kPause = 1.2F;
  co_await Seconds(isAll ? kPauseForAll : kPauseForOne);
  for (std::size_t i = 1; i < rows.size(); ++i) StartRoutine(FlyStar(&Row(rows[i]), false));
  if (!rows.empty()) co_await FlyStar(&Row(rows[0]), true);
  award.reset();  // lets other pop-ups open again, such as a new level of the pass
  co_await Seconds(kLandTime);
  co_await Until([net = GetNet<IPlatNet>()] { return !net->IsAwaited(GET_MISSION_INFO); });  // brings the next steps
  // If a mission has another step, its row turns over and shows that step. Rows of finished missions get a mark.
  const auto weekly = GetModel<IMissionModel>()->WeekMission();
  const auto isFinished = [&weekly](int row) {
    return weekly && weekly->missionList.at(std::size_t(row))->status == kCollected;
  };
  std::vector<Ref<Node>> goOn;
  for (const int row : rows)
    if (!isFinished(row)) goOn.push_back(Row(row).node);
  const auto play = [this](std::string_view sound) { GetSystem<ISoundSystem>()->PlaySound(sound); };
  if (goOn.empty())
    co_await Seconds(kFinishTime);
  else
    play(Sounds::MissionOverTurn);
  co_await TurnOver(goOn, [this] { ShowAll(true); });
  for (const int row : rows)
    if (isFinished(row)) StartRoutine(Row(row).ShowFinished(row == rows[0]));
  if (!goOn.empty()) co_await Seconds(kPauseAfterTurn);
  play(Sounds::MissionFreeze);
  CollectAll->SetInteractable(HasStep());
  co_await Seconds(kPause);
}

Task<> UIWeeklyMission::FlyStar(Ref<MissionRow> row, bool isHeard) {
  constexpr float kShowTime = 0.5F;
  row->HideButton();
  if (const Ref<UIMissionFramework> frame = UIMissionFramework::Find())
    co_await frame->FlyToPass(row->TakeStar(), kShowTime, isHeard);
}

Node& UIWeeklyMission::GuideTarget() { return *list_; }
