// Cases that some compilers get wrong: arguments of an awaited call, a condition that waits, and a member
// coroutine's object handed to its promise.
#include <coroutine>
#include <memory>
#include <utility>

struct Host {
  int pins = 0;
};

template <class T>
struct Task {
  struct promise_type {
    T value{};
    std::coroutine_handle<> next;
    Host* host = nullptr;
    promise_type() = default;
    template <class... A>
    explicit promise_type(Host& self, A&&...) : host(&self) {
      ++self.pins;
    }
    ~promise_type() {
      if (host) --host->pins;
    }
    Task get_return_object() { return {std::coroutine_handle<promise_type>::from_promise(*this)}; }
    std::suspend_never initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_value(T v) { value = std::move(v); }
    void unhandled_exception() { std::terminate(); }
  };
  std::coroutine_handle<promise_type> frame;
  Task(std::coroutine_handle<promise_type> f) : frame(f) {}
  Task(Task&& o) noexcept : frame(std::exchange(o.frame, {})) {}
  ~Task() {
    if (frame) frame.destroy();
  }
  bool await_ready() { return frame.done(); }
  void await_suspend(std::coroutine_handle<>) {}
  T await_resume() { return std::move(frame.promise().value); }
};

int alive = 0;
struct Counted {
  Counted() { ++alive; }
  Counted(const Counted&) { ++alive; }
  ~Counted() { --alive; }
};

template <class F>
Task<bool> Ask(F call) {
  co_return call() != nullptr;
}

struct Panel : Host {
  Task<int> Pinned(int by) { co_return pins * 10 + by; }
  Task<int> Story(std::shared_ptr<Counted> held) {
    Counted own;
    if (co_await Ask([held, own] { return held; })) co_return co_await Pinned(2);
    co_return 0;
  }
};

int main() {
  Panel panel;
  {
    auto task = panel.Story(std::make_shared<Counted>());
    if (task.frame.promise().value != 22) return 1;
  }
  return alive == 0 && panel.pins == 0 ? 0 : 2;
}
