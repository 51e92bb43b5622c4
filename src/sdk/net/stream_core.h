#pragma once
// What the streams share. It brings Asio along: only for the files that make streams.

#include <atomic>
#include <boost/asio.hpp>
#include <deque>
#include <thread>

#include "sdk/net/net_stream.h"

namespace asio = boost::asio;
using Failure = boost::system::error_code;

// Their loop has a type of its own here: for loops of any kind Asio's templates take half as long again to compile.
using Loop = asio::io_context::executor_type;
using TcpSocket = asio::basic_stream_socket<asio::ip::tcp, Loop>;
using TcpResolver = asio::ip::basic_resolver<asio::ip::tcp, Loop>;

struct NetThread::Core {
  asio::io_context io{1};
  asio::executor_work_guard<asio::io_context::executor_type> work = asio::make_work_guard(io);
  std::atomic<int> leaving = 0;  // connections that were closed and still have something to send
  std::thread thread;
};

// The order of writes, and an end that lets them out. Its functions run on the connection's thread unless said
// otherwise.
class QueuedStream : public NetStream, public std::enable_shared_from_this<QueuedStream> {
 public:
  explicit QueuedStream(NetThread& thread) : thread_(thread.core()), deadline_(thread_.io) {}
  void SetEvents(StreamEvents events) { events_ = std::move(events); }
  virtual void StartAccepted() = 0;

  bool Send(std::string_view bytes) override;  // any thread
  void Close() override;                       // any thread

 protected:
  virtual void Write(const std::string& bytes) = 0;  // then Written
  virtual void End() = 0;                            // in order, after the last write; then Finish
  virtual void Drop() = 0;                           // at once: pending operations fail

  void LimitConnecting();
  void Opened();
  void Written(Failure failure, std::size_t count);
  void Fail(Failure failure);
  void Finish();
  bool Closing() const { return state_ >= State::Closing; }

  // A call on a copy: the event may replace the events.
  template <class Call, class... Args>
  void Tell(Call event, Args&&... args) {
    if (!Closing() && event) event(std::forward<Args>(args)...);
  }
  template <class Self>
  std::shared_ptr<Self> Shared(Self*) {
    return std::static_pointer_cast<Self>(shared_from_this());
  }

  NetThread::Core& thread_;
  StreamEvents events_;

 private:
  void LimitState(double seconds);

  enum class State { Connecting, Open, Closing, Ended };
  State state_ = State::Connecting;
  asio::steady_timer deadline_;
  std::deque<std::string> queue_;
  std::atomic<std::size_t> unsent_ = 0;
  std::atomic<bool> closeAsked_ = false;
  std::shared_ptr<void> leaving_;
};

std::shared_ptr<QueuedStream> AcceptTcp(NetThread& thread, TcpSocket socket);
std::shared_ptr<QueuedStream> AcceptWebSocket(NetThread& thread, TcpSocket socket);
// Reads the files at once, and throws when they hold no certificate and key.
std::function<std::shared_ptr<QueuedStream>(NetThread&, TcpSocket)> SecureAcceptor(
    const NetListener::Certificate& certificate);
