#include "base/main_thread.h"

#include "base/debuger.h"
#include "engine/time.h"

namespace Common {
namespace {

constexpr int kCallsPerFrame = 5;

struct Queue {
  // Locked while queued calls run. Recursive, because a queued call may queue another one.
  std::recursive_mutex threadLock;
  std::deque<ThreadFunc> qThreadFunc;
  const std::int64_t _start = Time::WallMillis();
};

// The queue is never destroyed, because other threads may still use it while the program ends.
Queue& TheQueue() {
  static Queue* const queue = new Queue();
  return *queue;
}

}  // namespace

void RunOnMainThread(ThreadFunc f) {
  Queue& queue = TheQueue();
  std::lock_guard lock(queue.threadLock);
  queue.qThreadFunc.push_back(std::move(f));
}

void ChildThreadCall(ThreadFunc f) { RunOnMainThread(std::move(f)); }
void OnUpdate() { SendMessageByMainThread(); }

void SendMessageByMainThread() {
  Queue& queue = TheQueue();
  std::lock_guard lock(queue.threadLock);
  for (int i = 0; i < kCallsPerFrame && !queue.qThreadFunc.empty(); ++i) {
    const ThreadFunc f = std::move(queue.qThreadFunc.front());
    queue.qThreadFunc.pop_front();
    if (f) f();
  }
}

void SafeCall(const SafeFunc& f, const SafeFunc& fError) {
  if (!f) return;
  std::string why = "unknown failure";
  try {
    f();
    return;
  } catch (const std::exception& failure) {
    why = failure.what();
  } catch (...) {
  }
  Debuger::LogError("--检测到异常抛出--" + why);
  if (fError) fError();
}

std::int32_t Tick() { return std::int32_t(Time::WallMillis() - TheQueue()._start); }

std::string GetFunctionName(std::string_view con, std::source_location caller) {
  // The compiler's name for the caller is, for example, "int (anonymous namespace)::Reel::Stop(bool)".
  std::string name = ReplaceAll(caller.function_name(), "(anonymous namespace)::", "");
  name.resize(std::min(name.find('('), name.size()));
  name.erase(0, name.rfind(' ') + 1);
  return ReplaceAll(name, "::", ".") + "------>>" + std::string(con);
}

}  // namespace Common
