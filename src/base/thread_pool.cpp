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
  // OpenSSL is cleaned up when the program ends; what comes first here ends last, after the threads that use it.
  [[maybe_unused]] static const int initialised = OPENSSL_init_crypto(0, nullptr);
  static asio::thread_pool pool(2);
  return pool;
}

}  // namespace

std::shared_ptr<PoolWork> RunOnPool(std::function<void()> work) {
  auto result = std::make_shared<PoolWork>();
  asio::post(Pool(), [result, work = std::move(work)]() mutable {
    try {
      work();
    } catch (...) {
      result->failure_ = std::current_exception();
    }
    work = nullptr;
    Engine::Post([result = std::move(result)] { result->Finish(); });
  });
  return result;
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
