// Lead a player through his first rewards: each darkens all but the button that is next.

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
  int& GuideStep() { return GetModel<IClientState>()->MissionGude(); }

  Element<Node> mask_{*this, "GuideMask"}, root{*this, "root"};

  MissionGuide() { NeedStopSpin = false; }
  virtual Node* Target() = 0;  // none: there is nothing to lead to
  // A target has its place when its own panel has grown to its size.
  static constexpr double kGrows = 0.6;
  virtual double Waits() const { return 0; }

  void OnOpen() override {
    root->SetActive(false);
    After(Waits(), [this] {
      Node* const target = Target();
      if (!target) return GiveUp();
      Cut(*target);
      root->SetActive(true);
      PlaceWords(*target);
    });
  }
  virtual void PlaceWords(const Node& target) { GuideMask::PlaceBeside(*root, target); }
  virtual void Cut(Node& target) {
    constexpr float kInside = -30;
    mask_->GetOrAdd<GuideMask>()->CreateCircleMaskoffset(&target, kInside);
  }
  // What he gets there stays in the light: a hand points at the button instead.
  void PointAt(const Element<Node>& finger, Node& target, float edge) {
    const Rect button = target.WorldRect();
    mask_->GetOrAdd<GuideMask>()->CreateCircleMaskPos(&target, edge, 0, 0, {}, true);
    finger->SetPosition({button.Center().x, button.y + button.height / 4, 0});
    finger->SetActive(true);
  }
  void GiveUp() {
    GuideStep() = kNone;
    CloseSelf();
  }
};

}  // namespace

// To the first reward.
class UIMissionDailyGuide : public MissionGuide {
  double Waits() const override { return kGrows; }
  Element<Node> nFinger{*this, "nFinger"};

  Node* Target() override {
    const Ref<UIMissionFramework> frame = UIMissionFramework::Find();
    Node* const page = frame ? frame->Page(PointMissionID::Daily) : nullptr;
    auto* const daily = page ? page->Get<UIDailyMission>() : nullptr;
    return daily ? daily->FirstButton() : nullptr;
  }
  void Cut(Node& target) override { PointAt(nFinger, target, 5); }
  void OnListenEvent() override {
    Listen<ClsoeMissionDailyEvent>([this](const ClsoeMissionDailyEvent&) { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIMissionDailyGuide>();

// To taking it.
class UIMissionCollectGuide : public MissionGuide {
  double Waits() const override { return kGrows; }
  Element<Node> nFinger{*this, "nFinger"};

  Node* Target() override {
    const Ref<UIPanel> award = LayerManager::FindPanel("UIMissionAward");
    return award ? award->node->FindDeep("CollectBtn") : nullptr;
  }
  void Cut(Node& target) override { PointAt(nFinger, target, 35); }
  void OnListenEvent() override {
    Listen<ClsoeMissionAwardEvent>([this](const ClsoeMissionAwardEvent&) {
      GuideStep() = kAtAward;
      CloseSelf();
    });
  }
};
template const PanelClass& PanelOf<UIMissionCollectGuide>();

// To what its stars bring.
class UIMissionFrameGuide : public MissionGuide {
  Node* Target() override {
    const Ref<UIMissionFramework> frame = UIMissionFramework::Find();
    Node* const collect = frame ? frame->GetPassCollectBtn() : nullptr;
    const Ref<Button> button = collect && collect->Active() ? collect->Get<Button>() : nullptr;
    if (!button || !button->Interactable()) return nullptr;
    button->Click(*this, [this] { CloseSelf(); });
    return collect;
  }
  // To its left: above it are the gifts that it is about.
  void PlaceWords(const Node& target) override {
    const Rect light = target.WorldRect(), screen = node->WorldRect();
    root->SetPosition({(screen.x + light.x) / 2, light.Center().y, 0});
  }
};
template const PanelClass& PanelOf<UIMissionFrameGuide>();

// To the missions of the week. It is the last one.
class UIMissionWeeklyGuide : public MissionGuide {
  Element<Button> button_{*this, "Button"};

  Node* Target() override {
    const Ref<UIMissionFramework> frame = UIMissionFramework::Find();
    Node* const page = frame ? frame->Page(PointMissionID::Weekly) : nullptr;
    auto* const weekly = page ? page->Get<UIWeeklyMission>() : nullptr;
    return weekly ? &weekly->GuideTarget() : nullptr;
  }
  void Cut(Node& target) override {
    GetSystem<ISoundSystem>()->PlaySound("common_guide_pop");
    mask_->GetOrAdd<GuideMask>()->CreateRectangleMask(&target, 10);
    mask_->GetOrAdd<GuideMask>()->SetTargetNil();
  }
  void OnListenButton() override {
    button_->Click([this] { GiveUp(); });
  }
};
template const PanelClass& PanelOf<UIMissionWeeklyGuide>();

// To the missions themselves, inside a machine: to their tool, or to the tab of the column that holds it.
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

// For some days there is one mission more.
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
    btn_go->Click([this] { LeadTo([] { MissionSystem::Instance().OpenLegend(); }); });
  }
};
template const PanelClass& PanelOf<UIMissionLegendPop>();
