#include "api/guide.h"
#include "api/social.h"
#include "api/sound.h"
#include "engine/skeleton.h"
#include "features/guide/guide_panels.h"
#include "slot/bars/bottom_bar.h"
#include "slot/events/board.h"
#include "slot/events/table.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/guide_mask.h"

namespace {

// Darkens everything but one control, which a character explains. Closes when the player has used it.
class GuidePointer : public SystemView {
 public:
  GuidePointer() { NeedStopSpin = false; }

 protected:
  Element<Skeleton> spPerson{*this, "spPerson"};
  Element<CanvasGroup> tipsGroup{*this, "tipsGroup"};
  Element<Node> nFinger{*this, "nFinger"};

  GuideMask& Mask() { return *node->GetOrAdd<GuideMask>(); }

  virtual Node* Control() = 0;  // returns the control to explain; null while the machine is being built
  virtual void CutHole(Node& control) = 0;

  void Explain(std::string sound) {
    constexpr float kEntryTime = 0.6f, kFadeTime = 0.7f, kLoopDelay = 2;
    tipsGroup->alpha = 0;
    tipsGroup->blocksRays = spPerson->rayTarget = false;  // so that a press goes through to the control
    PlaySpeech(std::move(sound));
    Point();
    spPerson->Set(0, "play", false);
    TapWith(*nFinger);
    Sequence(*this)
        ->AppendInterval(kEntryTime)
        ->Append(FadeTo(*tipsGroup, 1, kFadeTime))
        ->InsertCallback(kLoopDelay, [this] { spPerson->Set(0, "loop", true); });
  }
  void CallBack() {
    if (const auto callback = std::exchange(Data<UIGuideSpinData>()->callback, nullptr)) callback();
  }

 private:
  Ref<Node> control_;

  // If the player has left the machine and come back, the control is a new one. Points at that.
  void OnFrame() override {
    if (!control_) Point();
  }
  void Point() {
    control_ = Control();
    if (control_)
      CutHole(*control_);
    else
      Mask().CloseGuideMask();
  }
};

// A guide that closes when the player spins.
class GuideSpinPointer : public GuidePointer {
  void OnListenEvent() override {
    Listen<SpinStartEvent>([this](const SpinStartEvent&) {
      CallBack();
      CloseSelf();
    });
  }
};

}  // namespace

static Task<> PlayOnceLoaded(std::string sound) {
  co_await Until([] { return !LayerManager::IsShown("UILoadingTable"); });
  GameApp::Interface().GetSystem<ISoundSystem>()->PlaySound(sound);
}
void PlaySpeech(std::string sound) { PlayOnceLoaded(std::move(sound)).Detach(); }

void TapWith(Node& finger) {
  constexpr float kTapTime = 0.35F;
  constexpr Vec2 kTapWay{0, -22};  // from the fingertip towards the hand
  const Vec2 back = finger.ToParent().Apply(kTapWay) - finger.ToParent().Apply({});
  LocalMoveBy(finger, {back.x, back.y, 0}, kTapTime)->SetLoops(-1, Loop::Yoyo)->SetTarget(finger);
}

class UIGuideFirstSpin : public GuideSpinPointer {
  void OnInit() override { Explain("Newer_spin"); }
  Node* Control() override {
    const Ref<UIBottomNormalNode> bar = UIKit::GetPanel<UIBottomNormalNode>();
    return bar ? bar->ButtonSpin().node : nullptr;
  }
  void CutHole(Node& control) override {
    button_ = control.Get<ButtonSpin>();
    button_->SetAllowLongPress(false);
    Mask().CreateCircleMaskoffset(&control, -30);
  }
  void OnClose() override {
    if (button_) button_->SetAllowLongPress(true);
  }
  Ref<ButtonSpin> button_;
};
template const PanelClass& PanelOf<UIGuideFirstSpin>();

class UIGuideSecondSpin : public GuideSpinPointer {
  void OnInit() override {
    GetSystem<IChatSystem>()->ControlChatEnter(false);
    Explain("Newer_spin2");
  }
  Node* Control() override {
    const Ref<Button> reels = GetSystem<IGuideSystem>()->ButtonMask;
    return reels ? reels->node : nullptr;
  }
  void CutHole(Node& control) override { Mask().CreateRectangleMask(&control, 15); }
  void OnClose() override { GetSystem<IChatSystem>()->ControlChatEnter(true); }
};
template const PanelClass& PanelOf<UIGuideSecondSpin>();

class UIGuideSocial : public GuidePointer {
  void OnOpen() override { Explain("Newer_collect"); }
  Node* Control() override {
    const Ref<Button> social = GetSystem<IGuideSystem>()->ButtonSocial;
    return social ? social->node : nullptr;
  }
  void CutHole(Node& control) override { Mask().CreateEllipseMaskoffset(&control, 35); }
  void OnListenEvent() override {
    Listen<ClickSocialGuideEvent>([this](const ClickSocialGuideEvent&) {
      CloseSelf();
      CallBack();
    });
  }
};
template const PanelClass& PanelOf<UIGuideSocial>();
