// The guide to the dream town. It has three steps, and opens at the player's first visit.

#include "api/sound.h"
#include "features/dream_town/build_dream_model.h"
#include "features/dream_town/build_dream_system.h"
#include "features/dream_town/dream_panels.h"
#include "features/dream_town/messages.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/guide_mask.h"

namespace {

// One step of the guide. It darkens the screen except for the explained part.
class DreamGuide : public SystemView {
  static constexpr float kDefaultTime = 8;
  Element<Node> mask_{*this, "GuideMask"}, tipsGroup{*this, "tipsGroup"};
  Element<Image> line{*this, "line"};
  Element<Button> BtnGuide{*this, "BtnGuide"};
  const int step_;
  const char* const part_;  // name of the element to explain, on the town's screen
  const float time_;
  bool closed_ = false;

 protected:
  DreamGuide(int step, const char* part, float time = kDefaultTime) : step_(step), part_(part), time_(time) {
    NeedStopSpin = false;
  }
  static Node* PartOfTown(const char* name) {
    const Ref<UIPanel> town = LayerManager::FindPanel("UIBuildDreamMain");
    return town ? FindElement(*town->node, name) : nullptr;
  }
  void SaveStep(int needReward) const {
    BuildDreamModel::Instance().GuideBit(step_);
    ReqSetDreamTownGuide(step_, needReward);
  }
  void GoOn() {
    const auto next = Data<UIBuildDreamGuideData>()->callBack;
    CloseSelf();
    if (next) next();
  }
  virtual void End() {
    SaveStep(0);
    GoOn();
  }

 private:
  void OnListenButton() override {
    BtnGuide->Click([this] { EndOnce(); });
  }
  void OnListenEvent() override {
    Listen<BuildDreamEndEvent>([this](const BuildDreamEndEvent&) { CloseSelf(); });
  }
  void OnOpen() override {
    Node* const target = PartOfTown(part_);
    GetSystem<ISoundSystem>()->PlaySound("common_guide_pop");
    mask_->GetOrAdd<GuideMask>()->CreateRectangleMask(target, 0);
    if (target) GuideMask::PlaceBeside(*tipsGroup, *target);
    FillTo(*line, 0, kDefaultTime)->SetEase(Ease::Linear);
    After(time_, [this] { EndOnce(); });
  }
  void EndOnce() {
    if (!std::exchange(closed_, true)) End();
  }
};

}  // namespace

struct UIBuildDreamGuide1 : DreamGuide {
  UIBuildDreamGuide1() : DreamGuide(1, "dreamBuild") {}
};
template const PanelClass& PanelOf<UIBuildDreamGuide1>();

// Gives the player a first box, which then flies to its place at the bottom of the screen.
class UIBuildDreamGuide2 : public DreamGuide {
  static constexpr float kBoxShowTime = 6;
  Element<Image> spIcon{*this, "spIcon"};

 public:
  UIBuildDreamGuide2() : DreamGuide(2, "buildBox", kBoxShowTime) {}

 private:
  void End() override { StartRoutine(GiveBox()); }
  Task<> GiveBox() {
    constexpr float kFlightTime = 0.6F, kEndScale = 0.38F;
    constexpr double kLandTime = 0.1, kShowTime = 0.5;
    if (const Node* const target = PartOfTown("buildBox/box_1")) {
      ScaleTo(*spIcon->node, kEndScale, kFlightTime);
      co_await MoveTo(*spIcon->node, target->Position(), kFlightTime)->Finished();
    }
    co_await Seconds(kLandTime);
    SaveStep(1);
    spIcon->Show(false);
    co_await Seconds(kShowTime);
    GoOn();
  }
};
template const PanelClass& PanelOf<UIBuildDreamGuide2>();

class UIBuildDreamGuide3 : public DreamGuide {
  Element<Image> spIcon{*this, "spIcon"};

 public:
  UIBuildDreamGuide3() : DreamGuide(3, "top") {}

 private:
  void OnInit() override {
    BuildDreamSystem::Instance().ChangeCardSprite(*spIcon, 1, *mResLoader, EnumDreamSeasonType::Exhibition);
  }
};
template const PanelClass& PanelOf<UIBuildDreamGuide3>();
