// Guides that lead new players to their first rewards. Each one darkens the screen except for the button to press next.

#include "api/activities.h"
#include "api/client_state.h"
#include "api/lobby_modules.h"
#include "api/mission.h"
#include "api/panels/features.h"
#include "api/server_clock.h"
#include "api/sound.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "api/theme_tools.h"
#include "features/missions/mission_events.h"
#include "features/missions/mission_system.h"
#include "features/missions/ui_daily_mission.h"
#include "features/missions/ui_mission_framework.h"
#include "features/missions/ui_weekly_mission.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/guide_mask.h"
#include "ui/widgets/time_left_update.h"

namespace {

class MissionGuide : public SystemView {
 protected:
  enum Step { kNone = -1, kAtAward = 3 };
  void SetGuideStep(int step) { GetModel<IClientState>()->MissionGude(step); }

  Element<Node> mask_{*this, "GuideMask"}, root{*this, "root"};

  MissionGuide() { NeedStopSpin = false; }
  virtual Node* Target() = 0;  // returns the button to press; if it returns null, the guide closes
  // Seconds until the target's panel has opened and the target is in its place.
  static constexpr double kOpenTime = 0.6;
  virtual double Delay() const { return 0; }

  void OnOpen() override {
    root->SetActive(false);
    After(Delay(), [this] {
      Node* const target = Target();
      if (!target) return GiveUp();
      CutOut(*target);
      root->SetActive(true);
      PlaceWords(*target);
    });
  }
  virtual void PlaceWords(const Node& target) { GuideMask::PlaceBeside(*root, target); }
  virtual void CutOut(Node& target) {
    constexpr float kInside = -30;
    mask_->GetOrAdd<GuideMask>()->CreateCircleMaskoffset(&target, kInside);
  }
  // Points at the button with a hand, which leaves the reward above the button visible.
  void PointAt(const Element<Node>& finger, Node& target, float edge) {
    const Rect button = target.WorldRect();
    mask_->GetOrAdd<GuideMask>()->CreateCircleMaskPos(&target, edge, 0, 0, {}, true);
    finger->SetPosition({button.Center().x, button.y + button.height / 4, 0});
    finger->SetActive(true);
  }
  void GiveUp() {
    SetGuideStep(kNone);
    CloseSelf();
  }
};

}  // namespace

// Points at the first mission, whose reward can be collected.
class UIMissionDailyGuide : public MissionGuide {
  double Delay() const override { return kOpenTime; }
  Element<Node> nFinger{*this, "nFinger"};

  Node* Target() override {
    const Ref<UIMissionFramework> frame = UIMissionFramework::Find();
    Node* const page = frame ? frame->Page(PointMissionID::Daily) : nullptr;
    auto* const daily = page ? page->Get<UIDailyMission>() : nullptr;
    return daily ? daily->FirstButton() : nullptr;
  }
  void CutOut(Node& target) override { PointAt(nFinger, target, 5); }
  void OnListenEvent() override {
    Listen<ClsoeMissionDailyEvent>([this](const ClsoeMissionDailyEvent&) { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIMissionDailyGuide>();

// Points at the button that collects the reward in the mission's dialog.
class UIMissionCollectGuide : public MissionGuide {
  double Delay() const override { return kOpenTime; }
  Element<Node> nFinger{*this, "nFinger"};

  Node* Target() override {
    const Ref<UIPanel> award = LayerManager::FindPanel("UIMissionAward");
    return award ? award->node->FindDeep("CollectBtn") : nullptr;
  }
  void CutOut(Node& target) override { PointAt(nFinger, target, 35); }
  void OnListenEvent() override {
    Listen<ClsoeMissionAwardEvent>([this](const ClsoeMissionAwardEvent&) {
      SetGuideStep(kAtAward);
      CloseSelf();
    });
  }
};
template const PanelClass& PanelOf<UIMissionCollectGuide>();

// Points at the button that collects the pass's gifts, after the mission's stars have raised the pass's level.
class UIMissionFrameGuide : public MissionGuide {
  Node* Target() override {
    const Ref<UIMissionFramework> frame = UIMissionFramework::Find();
    Node* const collect = frame ? frame->GetPassCollectBtn() : nullptr;
    const Ref<Button> button = collect && collect->Active() ? collect->Get<Button>() : nullptr;
    if (!button || !button->Interactable()) return nullptr;
    button->Click(*this, [this] { CloseSelf(); });
    return collect;
  }
  // Places the text on the left of the button, because the gifts are above the button.
  void PlaceWords(const Node& target) override {
    const Rect light = target.WorldRect(), screen = node->WorldRect();
    root->SetPosition({(screen.x + light.x) / 2, light.Center().y, 0});
  }
};
template const PanelClass& PanelOf<UIMissionFrameGuide>();

// Points at the weekly missions. This is the last guide.
class UIMissionWeeklyGuide : public MissionGuide {
  Element<Button> button_{*this, "Button"};

  Node* Target() override {
    const Ref<UIMissionFramework> frame = UIMissionFramework::Find();
    Node* const page = frame ? frame->Page(PointMissionID::Weekly) : nullptr;
    auto* const weekly = page ? page->Get<UIWeeklyMission>() : nullptr;
    return weekly ? &weekly->GuideTarget() : nullptr;
  }
  void CutOut(Node& target) override {
    GetSystem<ISoundSystem>()->PlaySound("common_guide_pop");
    mask_->GetOrAdd<GuideMask>()->CreateRectangleMask(&target, 10);
    mask_->GetOrAdd<GuideMask>()->SetTargetNil();
  }
  void OnListenButton() override {
    button_->Click([this] { GiveUp(); });
  }
};
template const PanelClass& PanelOf<UIMissionWeeklyGuide>();

// In a machine: points at the missions' button. While the column of buttons is closed, points at the column's tab.
class UIMissionEntryGuide : public MissionGuide {
  Node* Target() override {
    GetSystem<IThemeToolSystem>()->ControlScroll(false);
    Node* const target = GetSystem<IThemeToolSystem>()->GetItemByID(Define::C_UILobby::LobbyBtnIDEnum::Mission);
    const Ref<Button> button = target ? target->Get<Button>() : nullptr;
    if (!button) return nullptr;
    button->Click(*this, [this] { CloseSelf(); });
    return target;
  }
  void OnClose() override { GetSystem<IThemeToolSystem>()->ControlScroll(true); }
};
template const PanelClass& PanelOf<UIMissionEntryGuide>();

// Announces the days on which players get an additional, legendary mission.
class UIMissionLegendPop : public PopBackView {
  Element<Button> btn_go{*this, "btn_go"}, btn_close{*this, "btn_close"};
  Element<Text> time{*this, "time"};

 public:
  UIMissionLegendPop() { BNeedShowSound = true; }

 private:
  void OnInit() override {
    GetSystem<IStorageSystem>()->SetDataById(Define::S_UIThemeUser::MissionLegendPop,
                                             GetSystem<IServerClock>()->GetServerTime());
    time->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        GetSystem<ICLevelSystem>()->CLevelEndTime(CLevel::Legend) - 1,
        [this](const std::string& left, std::chrono::seconds) { time->SetText("Ends in " + left); },
        [this] { CloseSelf(); }, true);
  }
  void OnListenButton() override {
    btn_close->Click([this] { CloseSelf(); });
    btn_go->Click([this] { NavigateTo([] { MissionSystem::Instance().OpenLegend(); }); });
  }
};
template const PanelClass& PanelOf<UIMissionLegendPop>();
