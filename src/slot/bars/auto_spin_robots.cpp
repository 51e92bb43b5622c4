#include "slot/bars/auto_spin_robots.h"

#include "api/gifts.h"
#include "engine/tween.h"
#include "slot/events/auto_play.h"
#include "slot/events/bars.h"

namespace {

struct Motion {
  const char* animation;
  int intState = 0;  // new value of the animator's "IntState"; 0: unchanged
};
constexpr int kLeavingState = 1, kReturnState = 11;
constexpr Motion kEntryMotions[] = {
    {"Left_sleep"}, {"Left_idle"}, {"Left_start", kLeavingState}, {"Left_auto"}, {"Left_back", kReturnState}};
constexpr Motion kStopMotions[] = {
    {"auto_stop_start", kLeavingState}, {"auto_stop_loop"}, {"auto_stop_end", kReturnState}};

void Play(const Motion& motion, Skeleton& robot, Animator& animator, bool isLoop) {
  if (motion.intState != 0) animator.SetInteger("IntState", motion.intState);
  robot.Set(0, motion.animation, isLoop);
}

}  // namespace

void UIThemeAutoSpinEntry::OnInit() {
  AbstractMonoController::OnInit();
  // An empty controller: without one, the stand-in motion for the return state would make the robot disappear.
  animator->SetController(std::make_shared<AnimatorController>());
}

void UIThemeAutoSpinEntry::ChangeAutoSpinState(RobotAnimState state, bool isLoop) {
  Play(kEntryMotions[int(state)], *robot, *animator, isLoop);
}

void UIThemeAutoSpinStop::ChangeAutoSpinState(RobotAnimState state, bool isLoop) {
  Play(kStopMotions[int(state)], *robot, *animator, isLoop);
}

void UIThemeAutoSpinStop::OnListenEvent() {
  Listen<AutoSpinTimesEvent>([this](const AutoSpinTimesEvent& event) { ChangeLeftTime(event.iTimes); });
}

void UIThemeAutoSpinStop::ChangeLeftTime(int iTimes) {
  const float size = iTimes < 10 ? 0.8F : iTimes < 100 ? 0.6F : 0.5F;
  lLeftTime->SetText(std::to_string(iTimes));
  lLeftTime->node->scale = {size, size, 1};
  if (iTimes == 0) lLeftTime->Show(false);
}

void UIThemeAutoSpinStop::ControlTimesState(bool bUnLimit) {
  spUnLimit->SetActive(bUnLimit);
  lLeftTime->Show(!bUnLimit);
}

void UIThemeAutoSpinEnter::OnListenButton() {
  BtnAutoSpin->Click([this] { GetSystem<IGiftSystem>()->OpenUIThemeAutoSpin(); });
  BtnStop->Click([this] { SendCommand<AutoSpinCommnad>(false); });
}

void UIThemeAutoSpinEnter::OnListenEvent() {
  Listen<AutoSpinEvent>([this](const AutoSpinEvent& event) { BtnStop->Show(event.bAutoSpin); });
  Listen<AutoSpinChangeEvent>([this](const AutoSpinChangeEvent& event) { BtnStop->Show(event.IsStart); });
  Listen<TopBottomMoveDisappearEvent>([this](const TopBottomMoveDisappearEvent& event) {
    constexpr Vec2 kAway{-1000, -720};
    AnchorMoveTo(*node, event.Disappear ? kAway : Vec2{}, event.DisappearTime)->SetEase(event.Motion());
  });
}
