#include "engine/frame.h"

#include <condition_variable>

#include "engine/engine_state.h"

namespace {

Engine* current = nullptr;

// Function calls that other threads have posted for the main thread. This is never destroyed, because threads may post
// at any time.
struct Posts {
  std::mutex lock;
  std::condition_variable arrived;
  std::vector<std::function<void()>> calls;
  bool open = false;
};
Posts& posts = *new Posts;

void RunPosts() {
  std::vector<std::function<void()>> calls;
  {
    std::lock_guard guard(posts.lock);
    if (posts.calls.empty()) return;
    calls.swap(posts.calls);
  }
  for (auto& call : calls) Guarded("posted call", std::exchange(call, nullptr));
}

}  // namespace

bool Guarded(const char* where, const std::function<void()>& call) {
  try {
    call();
    return true;
  } catch (...) {
    LogException(std::current_exception(), where);
    return false;
  }
}

Engine::Engine() : state_(std::make_unique<State>()) {
  if (current) throw std::logic_error("there is an engine already");
  static std::uint64_t count = 0;
  current = this;
  number_ = ++count;
  clocks.Start();
  Object::onFailure = [](std::exception_ptr failure) { LogException(failure, "task"); };
  Object::Bury(&state_->graves);
  Scene::Create("kept");
  Scene::SetActive(Scene::Create("main"));
  std::lock_guard guard(posts.lock);
  posts.open = true;
}

Engine::~Engine() {
  state_->RunStep(FrameStep::Quit);
  while (state_->scenes.size() > 1) state_->scenes.back()->Destroy();
  state_->ending = true;
  state_->scenes.front()->Destroy();
  EndTimers();
  EndTweens();
  AbandonWaits();
  {
    std::lock_guard guard(posts.lock);
    posts.open = false;
  }
  std::exchange(posts.calls, {}).clear();
  Object::FreeBuried(state_->graves);
  Object::Bury(nullptr);
  current = nullptr;
}

Engine& Engine::Current() {
  if (!current) throw std::logic_error("there is no engine");
  return *current;
}

bool Engine::Exists() { return current; }

std::size_t Engine::NodeCount() const { return state_->nodes; }

void Engine::At(FrameStep step, std::function<void()> call) { state_->steps[int(step)].push_back(std::move(call)); }

void Engine::State::RunStep(FrameStep step) {
  auto& calls = steps[int(step)];
  for (std::size_t i = 0; i < calls.size(); ++i) Guarded("frame step", calls[i]);
}

void Engine::State::EndDoomed() {
  for (std::size_t i = 0; i < doomed.size(); ++i)  // by index, since destroying a node may add further ones
    if (Node* node = doomed[i].Get()) node->Destroy();
  doomed.clear();
}

void Engine::RunFrame(double seconds) {
  State& state = *state_;
  if (std::exchange(state.inFrame, true)) throw std::logic_error("a frame cannot run within a frame");
  auto& calls = state.calls;

  clocks.Advance(seconds > 0 ? seconds : 0);
  RunPosts();
  state.RunStep(FrameStep::Input);
  state.EndDoomed();  // a page that a press has closed must not hear the server's replies in this frame

  while (Component* component = calls[Component::kStart].TakeFirst()) {
    component->started_ = true;
    component->JoinFrames();
    try {
      component->OnStart();
    } catch (...) {
      State::ReportCallback(*component, "OnStart");
    }
  }
  state.fixedRest += clocks.delta;
  for (; state.fixedRest >= Time::kFixedStep - Clock::kExact; state.fixedRest -= Time::kFixedStep)
    calls[Component::kFixedFrame].Run("OnFixedFrame", [](Component& component) { component.OnFixedFrame(); });
  calls[Component::kFrame].Run("OnFrame", [](Component& component) { component.OnFrame(); });

  RunTimers();
  ResumeWaits();
  AdvanceTweens();
  calls[Component::kAnimate].Run("OnAnimate", [](Component& component) { component.OnAnimate(); });
  state.RunStep(FrameStep::Animation);
  calls[Component::kLateFrame].Run("OnLateFrame", [](Component& component) { component.OnLateFrame(); });
  state.EndDoomed();

  state.RunStep(FrameStep::Layout);
  calls[Component::kBeforeDraw].Run("OnBeforeDraw", [](Component& component) { component.OnBeforeDraw(); });
  state.RunStep(FrameStep::Picture);
  ResumeFrameEnd();

  Object::FreeBuried(state.graves);
  state.inFrame = false;
}

void Engine::RunFor(double seconds, double frame) {
  const auto whole = std::int64_t(seconds / frame + Clock::kExact);
  for (std::int64_t i = 0; i < whole; ++i) RunFrame(frame);
  if (const double rest = seconds - double(whole) * frame; rest > Clock::kExact) RunFrame(rest);
}

void Engine::Post(std::function<void()> call) {
  {
    std::lock_guard guard(posts.lock);
    if (!posts.open) return;
    posts.calls.push_back(std::move(call));
  }
  posts.arrived.notify_all();
}

void Engine::RunPosted(double atMostSeconds) {
  {
    std::unique_lock guard(posts.lock);
    posts.arrived.wait_for(guard, std::chrono::duration<double>(atMostSeconds), [] { return !posts.calls.empty(); });
  }
  RunPosts();
}
