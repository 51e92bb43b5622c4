#include "features/missions/ui_mission_framework.h"

#include "api/asset_names.h"
#include "api/client_state.h"
#include "api/mission.h"
#include "api/sound.h"
#include "engine/templates.h"
#include "features/missions/mission_counts.h"
#include "features/missions/mission_events.h"
#include "features/missions/panel_ids.h"
#include "features/missions/ui_daily_mission.h"
#include "player/red_point/red_point_tips.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/anim_api.h"
#include "ui/widgets/tab_look.h"

namespace LayerID = Define::C_Layer::LayerID;
static constexpr std::string_view kPages[] = {"UIPass", "UIDailyMission", "UIWeeklyMission"};
enum GuideStep { kNoGuide = -1, kAtAward = 3, kAtPass = 4 };

Ref<UIMissionFramework> UIMissionFramework::Find() {
  return dynamic_cast<UIMissionFramework*>(LayerManager::FindPanel("UIMissionFramework").Get());
}

void UIMissionFramework::OnInit() {
  passEffect->SetActive(false);
  LabelPass->Show(Templates::Known(kPages[0]));
  for (int page = 0; page < 3; ++page)
    AddRedPoint(*(*labels_[page])->node, [page] { return WaitingOn(PointMissionID(page)); }, {88, 30});
}

void UIMissionFramework::OnOpen() {
  PickLabel(Data<UIMissionFrameworkData>()->type);
  Node* const daily = Data<UIMissionFrameworkData>()->showsLegend ? Page(PointMissionID::Daily) : nullptr;
  if (daily) daily->Get<UIDailyMission>()->ShowLegend();
}

// True while a reward is requested. In the new-player guide, also true until the reward's stars have landed.
bool UIMissionFramework::IsBusy() {
  const Ref<IMissionModel> model = GetModel<IMissionModel>();
  const bool isGuided = GetModel<IClientState>()->MissionGude() > kNoGuide;
  return model->MissionUIInNetDirty || (model->IsPlayAnim && isGuided);
}

void UIMissionFramework::OnListenButton() {
  CloseBtn->Click([this] {
    if (!IsBusy()) ClickCloseButton();
  });
  for (int page = 0; page < 3; ++page)
    (*labels_[page])->Click([this, page] {
      if (!IsBusy()) PickLabel(PointMissionID(page));
    });
}

void UIMissionFramework::CloseButton() {
  GetModel<IMissionModel>()->IsPlayingGuide = false;
  CloseSelf();
}

// Resets requests, animations and the guide, because the panel may close before they have ended.
void UIMissionFramework::OnClose() {
  const Ref<IMissionModel> model = GetModel<IMissionModel>();
  model->MissionUIInNetDirty = model->IsPlayAnim = false;
  GetModel<IClientState>()->MissionGude(kNoGuide);
}

void UIMissionFramework::PickLabel(PointMissionID page) {
  if (!Templates::Known(kPages[std::size_t(page)])) page = PointMissionID::Daily;
  GetSystem<ISoundSystem>()->PlaySound("common_choose");
  Ref<Node>& picked = pages_[std::size_t(page)];
  if (!picked) picked = mResLoader->Instantiate(kPages[std::size_t(page)], Pages.Get());
  for (std::size_t each = 0; each < pages_.size(); ++each) {
    const bool isPicked = each == std::size_t(page);
    if (pages_[each]) pages_[each]->SetActive(isPicked);
    ShowTabAs(*(*labels_[each])->node, isPicked);
  }
}

Node* UIMissionFramework::GetPassCollectBtn() const {
  const Node* const pass = Page(PointMissionID::None);
  return pass ? pass->FindDeep("collectButton") : nullptr;
}

// Runs on this panel and not on the page, so that the star still lands after a change of the page.
Task<> UIMissionFramework::FlyToPass(Ref<Node> star, float shownFor, bool isHeard) {
  const auto landed = std::make_shared<Promised<bool>>(*this);
  StartRoutine([](Ref<UIMissionFramework> self, Ref<Node> star, float shownFor, bool isHeard, auto landed) -> Task<> {
    co_await self->Fly(star, shownFor, isHeard);
    landed->Set(true);
  }(this, star, shownFor, isHeard, landed));
  co_await *landed;
}

Task<> UIMissionFramework::Fly(Ref<Node> star, float shownFor, bool isHeard) {
  constexpr float kFlightTime = 1, kGrowTime = 0.2F, kEndScale = 0.8F;
  star->SetParent(node);
  if (!LabelPass->node->ActiveSelf()) {
    co_await ScaleTo(*star, 0, kGrowTime)->Finished();
    if (star) star->Destroy();
    co_return;
  }
  ScaleTo(*star, 1.3F, kGrowTime);
  co_await Seconds(shownFor);
  if (isHeard) {
    GetSystem<ISoundSystem>()->PlaySound(Define::Mission::Audio::MissionLight);
    GetSystem<ISoundSystem>()->PlaySound(Define::Mission::Audio::MissionFly);
  }
  const auto landed = std::make_shared<Promised<bool>>(*this);
  AnimAPI::FlyAnimArc(*star, {.start = star->Position(), .end = LabelPass->node->Position(), .time = kFlightTime},
                      {.end = {kEndScale, kEndScale, 1}, .time = kFlightTime}, [landed] { landed->Set(true); });
  co_await *landed;
  if (star) star->Destroy();
  PlayPassEffect();
}

void UIMissionFramework::PlayPassEffect() {
  constexpr double kShineTime = 1;
  if (passEffect->ActiveSelf()) return;
  GetSystem<ISoundSystem>()->PlaySound(Define::Mission::Audio::MissionHIT);
  passEffect->SetActive(true);
  PunchScale(*LabelPass->node, {0.12F, 0.12F, 0}, 0.4F);
  After(kShineTime, [this] { passEffect->SetActive(false); });
}

// --- The guide through the pages ---

void UIMissionFramework::OnListenEvent() {
  Listen<UpdateDailyMissionInfoEvent>([this](const UpdateDailyMissionInfoEvent&) {
    const Ref<IClientState> state = GetModel<IClientState>();
    if (state->MissionGude() != kAtAward) return;
    state->MissionGude(kAtPass);
    PickLabel(PointMissionID::None);
    if (!LayerManager::OpenPanel(LayerID::UIMissionFrameGuide)) state->MissionGude(kNoGuide);
  });
  Listen<RspCollectPassAwardEndEvent>([this](const RspCollectPassAwardEndEvent&) {
    constexpr double kPause = 0.5;
    After(kPause, [this] {
      const Ref<IClientState> state = GetModel<IClientState>();
      if (state->MissionGude() != kAtPass) return;
      PickLabel(PointMissionID::Weekly);
      if (!LayerManager::OpenPanel(LayerID::UIMissionWeeklyGuide)) state->MissionGude(kNoGuide);
    });
  });
}
template const PanelClass& PanelOf<UIMissionFramework>();

// Announces a new season of the pass.
class UIMissionNotice : public PopBackView {
  Element<Button> BtnGo{*this, "BtnGo"}, BtnClose{*this, "BtnClose"};

  void OnListenButton() override {
    BtnClose->Click([this] { CloseSelf(); });
    BtnGo->Click([this] { NavigateTo([this] { GetSystem<IMissionSystem>()->OpenMission(PointMissionID::None); }); });
  }
};
template const PanelClass& PanelOf<UIMissionNotice>();
