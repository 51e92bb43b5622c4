#include "features/missions/ui_daily_mission.h"

#include "api/activities.h"
#include "api/asset_names.h"
#include "api/client_state.h"
#include "api/connection.h"
#include "api/notify.h"
#include "api/plat.h"
#include "api/plat_net.h"
#include "api/sign_in.h"
#include "api/sound.h"
#include "api/treasure.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "features/missions/messages.h"
#include "features/missions/mission_events.h"
#include "features/missions/mission_model.h"
#include "features/missions/mission_panels.h"
#include "features/missions/mission_system.h"
#include "features/missions/panel_ids.h"
#include "features/missions/ui_mission_framework.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "rules/bits.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/anim_api.h"
#include "ui/widgets/row_moves.h"
#include "ui/words.h"

using namespace PlatEvent;
using namespace MissionStatus;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;
namespace Sounds = Define::Mission::Audio;

void UIDailyMission::OnInit() {
  mask->SetActive(false);
  Row(kLegend).showsPoints = true;
  mission_.lost = legend_.lost = [this] { Refused(); };
  AbstractMonoController::OnInit();
  ShowAll();
  constexpr Vec2 kBesideItsGoods{70, 80};
  GetSystem<ITreasureSystem>()->CreateTreasureAddEntry(*rows_[kMissions - 1], EnumTreasureKey::Mission,
                                                       {kBesideItsGoods, 0}, 1);
  Guide();
}

void UIDailyMission::OnListenButton() {
  for (int row = 0; row < kRows; ++row) Row(row).collect = [this, row] { Collect(row); };
  for (int chest = 0; chest < kChests; ++chest)
    chests_[chest]->Click([this, chest] {
      if (IsReady(chest)) Collect(kChest + chest);
    });
}

void UIDailyMission::OnEnable() {
  ShowAll();  // shows the current state, as the player may have left the page in the middle of an animation
  StartRoutine([](Ref<UIDailyMission> self) -> Task<> {
    while (true) {
      self->ShowTime();
      co_await Seconds(1);
    }
  }(this));
}

// Ends all animations and requests of the page, as another page is shown now.
void UIDailyMission::OnDisable() {
  mission_.End(), legend_.End();
  pointsFly_ = false;
  mask->SetActive(false);
  Unblock();
  if (stamps_) MissionSystem::Instance().QueueStamps(std::exchange(stamps_, {})).Detach();
}

void UIDailyMission::OnListenEvent() {
  Listen<RspMissionInfoEvent>([this](const RspMissionInfoEvent&) {
    if (!GetModel<IMissionModel>()->IsPlayAnim) return ShowAll();
    if (!pointsFly_) ShowChests(true);
  });
  Listen<UpdateDailyMissionInfoEvent>([this](const UpdateDailyMissionInfoEvent&) { ShowAll(); });
  Listen<RspCollectMissionEvent>([this](const RspCollectMissionEvent& event) {
    if (mission_.End()) StartRoutine(ShowReward(event.msg));
  });
  Listen<CLevelAward>([this](const CLevelAward& event) {
    if (event.msg->type != int(CLevel::Legend) || !legend_.End()) return;
    const auto reward = msg::Parse<Rsp_CollectMissionAward>(*event.msg->data);
    reward ? void(StartRoutine(ShowReward(reward))) : Refused();
  });
}

// --- Content ---

void UIDailyMission::ShowAll() {
  const auto daily = GetModel<IMissionModel>()->DailyMission();
  for (int row = 0; row < kMissions; ++row) {
    Row(row).Show(
        daily && std::size_t(row) < daily->missionList.size() ? daily->missionList[std::size_t(row)] : nullptr,
        MissionText::Daily);
    Row(row).ShowExtras(row, daily && daily->doulbeSt == 1);
  }
  const auto legend = daily ? daily->legendMData : nullptr;
  Row(kLegend).Show(legend ? legend->legendMission : nullptr, MissionText::Daily);
  Row(kLegend).ShowExtras(kLegend, false);
  if (daily) Row(kMissions - 1).Lock(daily->bigUnlock == 0);
  if (legend) Row(kLegend).Lock(legend->legendLock == 0);
  ShowChests(false);
}

void UIDailyMission::ShowChests(bool moves) {
  constexpr float kContinueDelay = 0.5F;
  const auto daily = GetModel<IMissionModel>()->DailyMission();
  if (!daily || daily->wmTarget.empty()) return;
  const auto& targets = daily->wmTarget;
  const int last = targets.back(), now = daily->wmProgress;
  const auto user = GetModel<IPlatModel>()->Section<UserIndepInfo>();
  const int chests = user && user->legendMissionAb == 1 ? kChests - 1 : kChests;
  const float part = last > 0 ? float(std::min(now, last)) / float(last) : 0;
  Tweens::Kill(Fill.Get());  // ends a running animation, which would move the bar back
  moves ? void(FillTo(*Fill, part, kContinueDelay)) : Fill->SetFill(part);
  Process->SetText(FormatText("{0}/{1}", std::min(now, last), last));
  for (int i = 0; i < kChests; ++i) {
    Node& chest = *chests_[i]->node;
    chest.SetActive(i < std::min(chests, int(std::ssize(targets))));
    if (!chest.ActiveSelf()) continue;
    const int target = targets[std::size_t(i)];
    const bool isCollected = HasBit(daily->dSt, i);
    // Places the chest where the bar reaches the number of points that opens it.
    const float width = Fill->node->Parent()->Size().x;
    chest.anchoredPosition.x = last > 0 ? width * (float(target) / float(last) - 0.5F) - chest.Size().x / 4 : 0;
    chest.Find("Goal")->Get<Text>()->SetText(std::to_string(target));
    chest.Find("State")->SetActive(!isCollected);
    chest.Find("lihe")->SetActive(isCollected);
    collected_[i]->SetActive(isCollected);
    MissionRow::PulseChest(*chest.Find("State"), IsReady(i));
  }
}

void UIDailyMission::ShowTime() {
  TimeTips->SetText("Reset in " + Words::RemainingTime(ISignedSystem::TimeLeftToday()));
  DaysLeft->SetText(MissionRow::LeftOfWeek());
}

void UIDailyMission::ShowLegend() {
  constexpr double kPause = 0.4;
  constexpr float kScrollTime = 0.5F;
  ::After(*this, kPause, [this] { ScrollTo(*list_, {0, 0}, kScrollTime); });
}

// --- Rewards ---

bool UIDailyMission::IsReady(int chest) {
  const auto daily = GetModel<IMissionModel>()->DailyMission();
  return daily && std::size_t(chest) < daily->wmTarget.size() && !HasBit(daily->dSt, chest) &&
         daily->wmProgress >= daily->wmTarget[std::size_t(chest)];
}

void UIDailyMission::Collect(int reward) {
  constexpr int kMission = 1, kChestReward = 3;
  const Ref<IMissionModel> model = GetModel<IMissionModel>();
  const bool isLarge = reward == kMissions - 1 || reward == kLegend;
  if (model->MissionUIInNetDirty || (isLarge && model->IsPlayAnim)) return;
  if (GetNet<IPlatNet>()->IsAwaited(GET_MISSION_INFO)) return;  // the old list still offers the last reward
  model->MissionUIInNetDirty = true;
  ++rewards_;
  award_.emplace(PopUpPriority::Award, *this);
  asked_ = reward;
  if (reward < kRows) Row(reward).HideButton();
  if (reward < kMissions) GetArchitecture().SendEvent<ClsoeMissionDailyEvent>();
  (reward == kLegend ? legend_ : mission_).Begin();
  if (reward == kLegend)
    GetNet<IPlatNet>()->ReqCLevelAward(int(CLevel::Legend), -1, 0);
  else if (reward >= kChest)
    ReqCollectMissionAward(kChestReward, reward - kChest);
  else
    ReqCollectMissionAward(kMission, Row(reward).Mission()->order);
}

void UIDailyMission::Refused() {
  GetModel<IMissionModel>()->MissionUIInNetDirty = false;
  award_.reset();
  if (--rewards_ == 0) Unblock();
  ReqMissionInfo();
}
void UIDailyMission::Unblock() {
  const Ref<IMissionModel> model = GetModel<IMissionModel>();
  model->MissionUIInNetDirty = model->IsPlayAnim = false;
  award_.reset();
  rewards_ = 0;
}

Task<> UIDailyMission::ShowReward(Sub<Rsp_CollectMissionAward> answer) {
  const Ref<IMissionModel> model = GetModel<IMissionModel>();
  const int reward = asked_;
  std::optional<QueuedPopUp> award = std::exchange(award_, {});
  const Sub<Rsp_CollectMissionAward> all = msg::Clone(*answer);
  // `coin` and `rewardInfo` have the same coins, so shows them only once
  if (all->coin != 0 && all->rewardInfo) all->rewardInfo->coin = 0;
  model->MissionUIInNetDirty = false;
  model->IsPlayAnim = true;
  pointsFly_ = all->missionPoint > 0 && reward < kRows;
  // requests the new missions already now, so that they can be shown when the player closes the reward
  ReqMissionInfo();
  const char* const title = reward >= kChest ? "CHEST OPENED" : "MISSION COMPLETE";
  const bool isLegend = reward == kLegend;
  if (isLegend && all->rewardInfo && all->rewardInfo->stamp) {
    stamps_ = RewardInfo{.stamp = all->rewardInfo->stamp};
    MissionSystem::KeepStamps(stamps_);
  }
  co_await Closed(LayerManager::OpenPanel(LayerID::UIMissionAward,
                                          UIMissionAwardData{.msg = all, .title = title, .showsStamps = !isLegend}));
  if (reward < kRows) co_await ShowCollected(reward, award);
  if (--rewards_ > 0) co_return;
  Unblock();
  GetArchitecture().SendEvent<UpdateDailyMissionInfoEvent>();
}

// Lets the mission's points fly to the bar and its star to the pass, then marks the mission as finished.
// Resets `award` when the star has landed.
Task<> UIDailyMission::ShowCollected(int row, std::optional<QueuedPopUp>& award) {
  constexpr float kRiseTime = 0.5F, kPause = 0.4F, kLandTime = 0.3F, kFinishTime = 0.7F;
  const bool isSmall = row < kMissions - 1;
  if (row == kMissions - 1) {
    const auto shown = std::make_shared<Promised<bool>>(*this);
    GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Mission, [shown] { shown->Set(true); });
    co_await *shown;
  }
  if (pointsFly_) co_await FlyPoints(*Row(row).node);
  if (row == kLegend) {
    if (stamps_) co_await MissionSystem::Instance().ShowStamps(std::exchange(stamps_, {}));
    co_await Seconds(kPause);
  }
  if (const Ref<UIMissionFramework> frame = UIMissionFramework::Find())
    co_await frame->FlyToPass(Row(row).TakeStar(), isSmall ? kRiseTime + kPause : kPause);
  co_await Seconds(kLandTime);
  award.reset();
  co_await Seconds(kFinishTime);
  co_await Row(row).ShowFinished();
}

// Lets points fly from the mission to the bar of the week's chests. The bar swells with each point that arrives.
Task<> UIDailyMission::FlyPoints(Node& row) {
  constexpr float kStartDelay = 0.5F, kFadeTime = 0.3F, kInterval = 0.1F, kFlightTime = 0.6F, kLandTime = 1;
  constexpr float kMaskAlpha = 0.6F, kHitScale = 1.05F, kShrinkTime = 0.15F;
  constexpr int kPoints = 8, kMinRadius = 30, kMaxRadius = 120;
  mask->SetActive(true);
  mask->GetOrAdd<CanvasGroup>()->alpha = 0;
  FadeTo(*mask, kMaskAlpha, kFadeTime);
  co_await Seconds(kStartDelay);
  point->SetPosition(Vec2(row.WorldRect().Center()));
  GetSystem<ISoundSystem>()->PlaySound(Sounds::MissionFly);
  for (const Vec2 place : AnimAPI::GenerateCircularRandomPoints({}, kPoints, kMinRadius, kMaxRadius)) {
    const Ref<Node> flying = icon.Make(point.Get());
    flying->anchoredPosition = place;
    flying->scale = {0, 0, 1};
    GetSystem<ISoundSystem>()->PlaySound(Sounds::MissionDailyAppear);
    Sequence(*flying)
        ->Append(ScaleTo(*flying, 1, kFadeTime))
        ->Append(MoveTo(*flying, endPos->Position(), kFlightTime)->SetEase(Ease::InQuad))
        ->Join(ScaleTo(*flying, 0.6F, kFlightTime))
        ->OnComplete([this, flying] {
          flying->DestroyLater();
          Swell(*Fill->node->Parent(), kHitScale, 0, kShrinkTime);
          GetSystem<ISoundSystem>()->PlaySound(Sounds::MissionDailyCollect);
          if (std::exchange(pointsFly_, false)) ShowChests(true);
        });
    co_await Seconds(kInterval);
  }
  co_await Seconds(kLandTime);
  co_await FadeTo(*mask, 0, kFadeTime)->Finished();
  mask->SetActive(false);
}

// --- The guide ---

Node* UIDailyMission::FirstButton() {
  const auto& first = Row(0).Mission();
  return first && first->status == kDone ? &Row(0).CollectButton() : nullptr;
}

// Starts the guide to the first reward. If the first mission has no reward to collect, there is no guide.
void UIDailyMission::Guide() {
  constexpr int kStarts = 1, kLeadsToReward = 2, kNone = -1;
  const Ref<IClientState> state = GetModel<IClientState>();
  if (state->MissionGude() != kStarts) return;
  state->MissionGude(FirstButton() ? kLeadsToReward : kNone);
  if (state->MissionGude() == kLeadsToReward)
    ::After(*this, 0, [] {
      if (!LayerManager::OpenPanel(LayerID::UIMissionDailyGuide))
        GameApp::Interface().GetModel<IClientState>()->MissionGude(kNone);
    });
}
