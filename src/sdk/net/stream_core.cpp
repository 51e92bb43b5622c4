#include "sdk/net/stream_core.h"

#include <openssl/ssl.h>

#include "engine/log.h"

using namespace std::chrono_literals;

namespace {

std::chrono::steady_clock::duration Span(double seconds) {
  return std::chrono::duration_cast<std::chrono::steady_clock::duration>(std::chrono::duration<double>(seconds));
}

}  // namespace

NetThread::NetThread() : core_(std::make_unique<Core>()) {
  core_->thread = std::thread([core = core_.get()] {
    while (!core->io.stopped()) try {
        core->io.run();
      } catch (...) {
        LogException(std::current_exception(), "network thread");
      }
  });
}

NetThread::~NetThread() { Stop(); }

void NetThread::Post(std::function<void()> call) { asio::post(core_->io, std::move(call)); }

void NetThread::After(double seconds, std::function<void()> call) {
  Post([this, seconds, call = std::move(call)]() mutable {
    auto timer = std::make_shared<asio::steady_timer>(core_->io, Span(seconds));
    timer->async_wait([timer, call = std::move(call)](Failure failure) {
      if (!failure) call();
    });
  });
}

void NetThread::Stop() {
  if (!core_->thread.joinable()) return;
  const auto limit = std::chrono::steady_clock::now() + Span(NetStream::kClosingTime);
  while (core_->leaving > 0 && std::chrono::steady_clock::now() < limit) std::this_thread::sleep_for(1ms);
  core_->io.stop();
  core_->thread.join();
}

NetThread& NetThread::ForTheGame() {
  // OpenSSL must be initialised before the thread starts. Then it is also cleaned up after the thread has ended.
  [[maybe_unused]] static const int initialised = OPENSSL_init_ssl(0, nullptr);
  // The thread ends with the program. The object is never destroyed, because some connections need it even later.
  static NetThread& thread = *new NetThread;
  static const std::shared_ptr<void> end(nullptr, [](void*) { thread.Stop(); });
  return thread;
}

bool QueuedStream::Send(std::string_view bytes) {
  if (unsent_ > kMaxUnsentSize) return false;
  unsent_ += bytes.size();
  asio::post(thread_.io, [self = shared_from_this(), copy = std::string(bytes)]() mutable {
    if (self->Closing()) return;
    self->queue_.push_back(std::move(copy));
    if (self->state_ == State::Open && self->queue_.size() == 1) self->Write(self->queue_.front());
  });
  return true;
}

void QueuedStream::Close() {
  if (closeAsked_.exchange(true)) return;
  ++thread_.leaving;
  std::shared_ptr<void> leaving(nullptr, [&thread = thread_](void*) { --thread.leaving; });
  asio::post(thread_.io, [self = shared_from_this(), leaving = std::move(leaving)] {
    self->events_ = {};
    if (self->state_ != State::Open) return self->Finish();
    self->leaving_ = leaving;
    self->state_ = State::Closing;
    self->LimitState(kClosingTime);
    if (self->queue_.empty()) self->End();
  });
}

void QueuedStream::LimitConnecting() { LimitState(connectTime); }

void QueuedStream::LimitState(double seconds) {
  deadline_.expires_after(Span(seconds));
  deadline_.async_wait([self = shared_from_this(), state = state_](Failure failure) {
    if (!failure && self->state_ == state) self->Fail(asio::error::timed_out);
  });
}

void QueuedStream::Opened() {
  if (state_ != State::Connecting) return;
  state_ = State::Open;
  deadline_.cancel();
  Tell(events_.opened);
  if (!queue_.empty()) Write(queue_.front());
}

void QueuedStream::Written(Failure failure, std::size_t count) {
  if (failure) return Fail(failure);
  unsent_ -= count;
  queue_.pop_front();
  Tell(events_.sent, count);
  if (!queue_.empty())
    Write(queue_.front());
  else if (state_ == State::Closing)
    End();
}

void QueuedStream::Fail(Failure failure) {
  const auto failed = Closing() ? nullptr : events_.failed;
  Finish();
  if (failed) failed(failure.value(), failure.message());
}

void QueuedStream::Finish() {
  if (state_ == State::Ended) return;
  state_ = State::Ended;
  events_ = {};
  leaving_ = nullptr;
  deadline_.cancel();
  Drop();
}
