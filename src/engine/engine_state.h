#pragma once
// Internal data of the engine, used only by its own files.

#include <atomic>

#include "engine/frame.h"
#include "engine/log.h"

// Thrown if code makes a node while the game is ending. LogException doesn't log this exception.
struct TooLate : std::logic_error {
  using std::logic_error::logic_error;
};

struct Engine::State {
  // All running components that override the same per-frame callback, in the order in which they started to run.
  class Calls {
   public:
    explicit Calls(Component::Hook hook) : hook_(hook) {}
    void Add(Component& component) {
      list_.push_back(&component);
      component.places_[hook_] = std::uint32_t(list_.size());
    }
    void Remove(Component& component) {
      if (std::uint32_t place = std::exchange(component.places_[hook_], 0)) {
        list_[place - 1] = nullptr;
        gaps_ = true;
      }
    }
    // Calls all components. A component that is added during this is first called in the next frame.
    template <class Call>
    void Run(const char* callback, Call call) {
      for (std::size_t i = 0, count = list_.size(); i < count;) i = RunFrom(i, count, callback, call);
      if (gaps_) Close();
    }
    Component* TakeFirst() {
      while (taken_ < list_.size())
        if (Component* first = list_[taken_++]) {
          Remove(*first);
          return first;
        }
      list_.clear();
      taken_ = 0;
      return nullptr;
    }

   private:
    // Calls components until one throws. Returns the index after the last one called.
    template <class Call>
    std::size_t RunFrom(std::size_t i, std::size_t count, const char* callback, Call call) {
      Component* component = nullptr;
      try {
        while (i < count)
          if ((component = list_[i++])) call(*component);
      } catch (...) {
        ReportCallback(*component, callback);
      }
      return i;
    }
    void Close() {
      std::size_t kept = 0;
      for (Component* component : list_)
        if (component) {
          list_[kept++] = component;
          component->places_[hook_] = std::uint32_t(kept);
        }
      list_.resize(kept);
      gaps_ = false;
    }
    Component::Hook hook_;
    std::vector<Component*> list_;
    std::size_t taken_ = 0;
    bool gaps_ = false;
  };

  static void ReportCallback(const Component& component, const char* callback) {
    LogException(std::current_exception(), std::string(callback) + " of " + component.node->name);
  }

  Calls calls[Component::kHooks] = {Calls(Component::kStart),     Calls(Component::kFixedFrame),
                                    Calls(Component::kFrame),     Calls(Component::kAnimate),
                                    Calls(Component::kLateFrame), Calls(Component::kBeforeDraw)};
  std::vector<std::function<void()>> steps[int(FrameStep::Count)];

  std::vector<Scene*> scenes;
  Scene* activeScene = nullptr;
  std::size_t nodes = 0;
  std::vector<Ref<Node>> doomed;
  std::vector<Object*> graves;

  bool inFrame = false, ending = false;
  double fixedRest = 0;

  void RunStep(FrameStep step);
  void EndDoomed();
};

// --- time.cpp ---
struct Clocks {
  double now = 0, realNow = 0;
  float delta = 0, realDelta = 0, scale = 1;
  long frame = 0;
  bool ending = false;  // true from the frame's end, when tasks that waited for it continue, until the next frame
  std::atomic<std::int64_t> wallStart = 0, wallNow = 0;

  void Start();
  void Advance(double seconds);
};
extern Clocks clocks;
void ResumeWaits();
void ResumeFrameEnd();
void AbandonWaits();

// --- timers.cpp ---
void RunTimers();
void EndTimers();

// --- tween.cpp ---
void AdvanceTweens();
void EndTweens();
