#pragma once
// Connections as streams of bytes, TCP or websocket, and the thread that serves them.

#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

// A network thread: runs all callbacks of its connections, one at a time.
class NetThread {
 public:
  NetThread();
  ~NetThread();
  void Post(std::function<void()> call);
  void After(double seconds, std::function<void()> call);
  void Stop();  // first waits a second at most for unsent bytes of closed connections

  static NetThread& ForTheGame();

  struct Core;
  Core& core() { return *core_; }

 private:
  std::unique_ptr<Core> core_;
};

// Callbacks of a connection, called on its thread. Each may be empty.
struct StreamEvents {
  std::function<void()> opened;
  std::function<void(std::string_view bytes)> received;
  std::function<void(std::string_view text)> text;  // a websocket's text message
  std::function<void(std::size_t count)> sent;
  std::function<void(int code, const std::string& reason)> ended;  // closed by the other side; TCP can still send
  // Comes before or after `opened`; no callback follows.
  std::function<void(int code, const std::string& reason)> failed;
};

// A connection. All threads may use it.
struct NetStream {
  static constexpr std::size_t kMaxUnsentSize = 1 << 20;
  static constexpr std::size_t kReadSize = 100000;
  static constexpr double kClosingTime = 1;            // seconds for sending the rest after Close
  static inline std::atomic<double> connectTime = 30;  // limit in seconds; shorter in tests

  virtual ~NetStream() = default;
  // Queues the bytes; a websocket sends them as one message. False: more than kMaxUnsentSize bytes are still unsent.
  virtual bool Send(std::string_view bytes) = 0;
  // Closes after the queued bytes are sent. No callback follows, except one that is already running.
  virtual void Close() = 0;
};

enum class Wire { Tcp, WebSocket, SecureWebSocket };

std::shared_ptr<NetStream> ConnectTcp(NetThread& thread, const std::string& host, int port, StreamEvents events);
// `address`: "ws://host:port/path", or "wss://...", for which the system must trust the server's certificate.
std::shared_ptr<NetStream> ConnectWebSocket(NetThread& thread, const std::string& address, StreamEvents events);

// Accepts connections on the loopback interface.
class NetListener {
 public:
  // Called on the network thread for each new connection. Returns the callbacks for it. `stream` may be stored.
  using Accepting = std::function<StreamEvents(std::shared_ptr<NetStream> stream)>;
  struct Certificate {
    std::string chainFile, keyFile;  // PEM
  };
  // `port` 0: any free one. Throws std::runtime_error if the port is in use.
  NetListener(NetThread& thread, Wire wire, int port, Accepting accepting, const Certificate& certificate = {});
  ~NetListener();
  int Port() const { return port_; }

 private:
  struct Core;
  std::shared_ptr<Core> core_;
  int port_ = 0;
};
