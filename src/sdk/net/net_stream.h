#pragma once
// Connections that transport bytes, by TCP or websocket, and the thread on which they run.

#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

// A thread for network connections. It runs all their callbacks, one at a time.
class NetThread {
 public:
  NetThread();
  ~NetThread();
  void Post(std::function<void()> call);
  void After(double seconds, std::function<void()> call);
  void Stop();  // stops the thread, after at most one second in which closed connections send their last bytes

  static NetThread& ForTheGame();

  struct Core;
  Core& core() { return *core_; }

 private:
  std::unique_ptr<Core> core_;
};

// Callbacks of a connection. They are called on its network thread. Unused ones may stay empty.
struct StreamEvents {
  std::function<void()> opened;
  std::function<void(std::string_view bytes)> received;
  std::function<void(std::string_view text)> text;  // called for a websocket's text messages
  std::function<void(std::size_t count)> sent;
  // The other side has closed the connection. Over TCP, this side can still send.
  std::function<void(int code, const std::string& reason)> ended;
  // The connection failed, before or after `opened`. No other callback follows.
  std::function<void(int code, const std::string& reason)> failed;
};

// A connection. All threads may call its functions.
struct NetStream {
  static constexpr std::size_t kMaxUnsentSize = 1 << 20;
  static constexpr std::size_t kReadSize = 100000;
  static constexpr double kClosingTime = 1;  // after Close, seconds in which the queued bytes can still be sent
  static inline std::atomic<double> connectTime = 30;  // time limit for connecting, in seconds; tests set a shorter one

  virtual ~NetStream() = default;
  // Queues the bytes for sending. Returns false, and queues nothing, if more than kMaxUnsentSize bytes are still
  // unsent.
  virtual bool Send(std::string_view bytes) = 0;
  // Closes the connection as soon as the queued bytes are sent. No callback is called any more, but one may still be
  // running.
  virtual void Close() = 0;
};

enum class Wire { Tcp, WebSocket, SecureWebSocket };

std::shared_ptr<NetStream> ConnectTcp(NetThread& thread, const std::string& host, int port, StreamEvents events);
// `address` is "ws://host:port/path", or "wss://..." for a connection with TLS. With TLS, connecting fails if the
// system doesn't trust the server's certificate.
std::shared_ptr<NetStream> ConnectWebSocket(NetThread& thread, const std::string& address, StreamEvents events);

// Accepts connections from programs on the same device.
class NetListener {
 public:
  // Called on the network thread for each new connection. Must return the callbacks for this connection. May store
  // `stream`, to send and close.
  using Accepting = std::function<StreamEvents(std::shared_ptr<NetStream> stream)>;
  struct Certificate {
    std::string chainFile, keyFile;  // paths of the files, in PEM format
  };
  // Listens on `port`; 0: on any free port. Throws std::runtime_error if the port is in use.
  NetListener(NetThread& thread, Wire wire, int port, Accepting accepting, const Certificate& certificate = {});
  ~NetListener();
  int Port() const { return port_; }

 private:
  struct Core;
  std::shared_ptr<Core> core_;
  int port_ = 0;
};
