#include "base/thread_pool.h"

#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/strand.hpp>
#include <boost/asio/thread_pool.hpp>

#include <openssl/crypto.h>

#include "engine/frame.h"

namespace asio = boost::asio;

namespace {

asio::thread_pool& Pool() {
  // Initialises OpenSSL before the pool, so that the pool's threads end before OpenSSL cleans up.
  [[maybe_unused]] static const int initialised = OPENSSL_init_crypto(OPENSSL_INIT_LOAD_CRYPTO_STRINGS, nullptr);
  static asio::thread_pool pool(2);
  return pool;
}

// Work that hasn't been reported to its caller yet. Main thread only. Never destroyed, because tasks may still wait for
// the work when the program ends.
std::vector<std::shared_ptr<PoolWork>>& running = *new std::vector<std::shared_ptr<PoolWork>>;

}  // namespace

std::shared_ptr<PoolWork> RunOnPool(std::function<void()> work) {
  running.push_back(std::make_shared<PoolWork>());
  asio::post(Pool(), [result = running.back().get(), work = std::move(work)]() mutable {
    try {
      work();
    } catch (...) {
      result->failure_ = std::current_exception();
    }
    work = nullptr;  // destroys the function and everything it captured before the caller gets the result
    Engine::Post([result] {
      const auto held = std::ranges::find(running, result, &std::shared_ptr<PoolWork>::get);
      const std::shared_ptr<PoolWork> self = std::move(*held);
      running.erase(held);
      self->Finish();
    });
  });
  return running.back();
}

class PoolTimer {
 public:
  explicit PoolTimer(std::chrono::milliseconds time) : timer(asio::make_strand(Pool()), time) {}
  asio::steady_timer timer;
  std::atomic<bool> cancelled = false;
};

std::shared_ptr<PoolTimer> RunOnPoolAfter(std::chrono::milliseconds time, std::function<void()> work) {
  auto timer = std::make_shared<PoolTimer>(time);
  timer->timer.async_wait([timer, work = std::move(work)](const boost::system::error_code& stopped) {
    if (!stopped && !timer->cancelled) Guarded("timer", work);
  });
  return timer;
}

void Cancel(const std::shared_ptr<PoolTimer>& timer) {
  if (!timer || timer->cancelled.exchange(true)) return;
  asio::post(timer->timer.get_executor(), [timer] { timer->timer.cancel(); });
}
