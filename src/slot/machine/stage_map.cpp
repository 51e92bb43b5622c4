#include "slot/machine/stage_map.h"

#include "engine/ui/screen.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using DelayManager::WaitTimeAsync;

void StageMap::PlaySound(const std::string& name) const {
  if (!name.empty()) SlotSound::Instance().PlaySound(sounds_.machine + name);
}

// --- Opening and closing ---

void StageMap::OnListenButton() {
  BackButton->Click([this] { ClickCloseButton(); });
}

void StageMap::OnOpen() {
  const std::shared_ptr<StageMapData> data = Data<StageMapData>();
  if (data->arrived) OnClosed(data->arrived);
  if (std::exchange(isOpen_, true) && !data->advances) return HideSelf();
  Tweens::Kill(node);
  BackButton->Show(false);  // hidden until the map has slid into place
  ObjectAni->vertical = !data->advances;
  FitScreen();
  if (data->advances)
    StartRoutine(Advance(std::clamp(Next(), 0, Steps())));
  else
    StandAt(std::clamp(Reached(), 0, Steps()));
  PlaySound(sounds_.opens);
  ObjectAni->node->SetLocalPosition({0, node->Size().y});
  SlideTo(0)->OnComplete([this, canGoBack = !data->advances] { BackButton->Show(canGoBack); });
}

Tween* StageMap::SlideTo(float y) {
  Tweens::Kill(ObjectAni->node);
  return LocalMoveTo(*ObjectAni->node, {0, y}, pace.slides);
}

void StageMap::HideSelf() {
  PlaySound(sounds_.closes);
  if (pace.slides <= 0) return CloseSelf();  // fades out
  BackButton->Show(false);
  SlideTo(node->Size().y)->SetEase(Ease::InQuad)->OnComplete([this] { CloseSelf(); });
}

// --- Layout ---

// Enlarges the map on wide screens.
void StageMap::FitScreen() {
  constexpr float kDesignedShape = 720.F / 1560, kWidening = 0.4F;
  const Vec2 screen = ScreenSize();
  const float scale = 1 + std::max(0.F, screen.x / screen.y - kDesignedShape) / kWidening;
  MapNode->scale = {scale, scale, 1};
  Node& content = *ObjectAni->content;
  content.anchorMin = {0, 0}, content.anchorMax = {1, 0}, content.pivot = {0.5F, 0};
  content.SetHeight(MapNode->Size().y * scale);
}

Vec3 StageMap::FigureAt(int step) {
  // How high the figure stands above its step, and how far below the first step the figure starts.
  constexpr float kFigureHeight = 60, kStartDistance = 200;
  const Vec3 first = mapItems[std::max(step, 1) - 1]->LocalPosition();
  return first + Vec3(0, step < 1 ? -kStartDistance : kFigureHeight);
}

float StageMap::DrawnDown(int step) {
  constexpr float kFigureDistance = 520;  // height of the player's figure above the screen's lower edge
  return std::max(0.F, FigureAt(step).y - kFigureDistance);
}

// Returns the scrolling position at which this step and the next one are visible.
Vec2 StageMap::ContentAt(int step) {
  const float most = ObjectAni->content->Size().y - ObjectAni->node->Size().y;
  const float figure = FigureAt(step).y, scale = MapNode->scale.y;
  const float down = figure * scale - (figure - DrawnDown(step)) / scale;
  return {0, -std::min(most, down)};
}

void StageMap::ShowPart(const Node& step, std::string_view name, bool shown) {
  if (Node* const part = step.FindDeep(name)) part->SetActive(shown);
}
void StageMap::ShowStep(Node& step, int number, int reached) {
  ShowPart(step, "state0", number > reached);
  ShowPart(step, "state1", number <= reached);
}

void StageMap::ShowSteps(int reached) {
  for (int i = 0; i < Steps(); ++i) ShowStep(*mapItems[i], i + 1, reached);
}

void StageMap::Refresh() {
  Data<StageMapData>()->advances = false;
  ShowSteps(std::clamp(Reached(), 0, Steps()));
}

Task<> StageMap::ScrollTo(int step, float seconds) {
  AnchorMoveTo(*ObjectAni->content, ContentAt(step), seconds);
  co_await WaitTimeAsync(seconds);
}

void StageMap::StandAt(int step) {
  ShowSteps(step);
  user_node->SetLocalPosition(FigureAt(step));
  ObjectAni->Stop();
  ObjectAni->content->anchoredPosition = ContentAt(step);
}

// --- The figure moves on ---

Task<> StageMap::Shine(Node& step, float seconds) {
  spOpen->node->SetParent(&step, Keep::Local);
  spOpen->node->SetLocalPosition({});
  spOpen->Show(true);
  spOpen->Set(0, "play", false);
  co_await WaitTimeAsync(seconds);
  spOpen->Show(false);
}
Task<> StageMap::OpenStep(Node& step, int) {
  constexpr float kShineTime = 0.8F;
  return Shine(step, kShineTime);
}

Task<> StageMap::Advance(int step) {
  StandAt(std::max(step - 1, 0));
  co_await WaitTimeAsync(pace.pauseTime);
  if (step > 0) {
    PlaySound(sounds_.moves);
    JumpTo(*user_node, FigureAt(step), 100, 1, 0.5F);
  }
  GetArchitecture().SendEvent(MapStepEvent{});
  co_await WaitTimeAsync(pace.scrolls);
  if (step > 1) AnchorMoveTo(*ObjectAni->content, ContentAt(step), 0.5F);
  co_await WaitTimeAsync(pace.opens);
  if (step > 0) {
    co_await OpenStep(*mapItems[step - 1], step);
    FadeOver(*mapItems[step - 1]);
    ShowSteps(step);
  }
  // The game goes on, though the map is still open.
  NeedStopSpin = false;
  if (const auto data = Data<StageMapData>(); data->arrived) data->arrived();
}
