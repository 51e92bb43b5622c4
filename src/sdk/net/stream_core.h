#pragma once
// Common code of TCP and websocket connections. Include it only in files that make connections: it includes Asio, which
// compiles slowly.

#include <atomic>
#include <boost/asio.hpp>
#include <deque>
#include <thread>

#include "sdk/net/net_stream.h"

namespace asio = boost::asio;
using Failure = boost::system::error_code;

// An event loop of a fixed type. Asio's default accepts any type of event loop, but takes 50 % longer to compile.
using Loop = asio::io_context::executor_type;
using TcpSocket = asio::basic_stream_socket<asio::ip::tcp, Loop>;
using TcpResolver = asio::ip::basic_resolver<asio::ip::tcp, Loop>;

struct NetThread::Core {
  asio::io_context io{1};
  asio::executor_work_guard<asio::io_context::executor_type> work = asio::make_work_guard(io);
  std::atomic<int> leaving = 0;  // number of closed connections that still have unsent bytes
  std::thread thread;
};

// A connection that queues the bytes to send, and closes after the last ones. Functions run on the connection's thread,
// unless marked otherwise.
class QueuedStream : public NetStream, public std::enable_shared_from_this<QueuedStream> {
 public:
  explicit QueuedStream(NetThread& thread) : thread_(thread.core()), deadline_(thread_.io) {}
  void SetEvents(StreamEvents events) { events_ = std::move(events); }
  virtual void StartAccepted() = 0;

  bool Send(std::string_view bytes) override;  // callable from any thread
  void Close() override;                       // callable from any thread

 protected:
  virtual void Write(const std::string& bytes) = 0;  // sends the bytes, then calls Written
  virtual void End() = 0;   // closes the connection properly after the last write, then calls Finish
  virtual void Drop() = 0;  // closes the connection at once, so that pending operations fail

  void LimitConnecting();
  void Opened();
  void Written(Failure failure, std::size_t count);
  void Fail(Failure failure);
  void Finish();
  bool Closing() const { return state_ >= State::Closing; }

  // Calls `event`, unless the connection is closing. `event` is a copy, because the callback may replace `events_`.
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
// Makes a function that accepts TLS connections. Reads the certificate's files at once, and throws if they are invalid.
std::function<std::shared_ptr<QueuedStream>(NetThread&, TcpSocket)> SecureAcceptor(
    const NetListener::Certificate& certificate);
