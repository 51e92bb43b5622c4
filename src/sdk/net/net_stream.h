#pragma once
// Connections as streams of bytes, TCP or websocket, and the thread that serves them.

#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

// Whatever it calls runs on its one thread, one call after the other.
class NetThread {
 public:
  NetThread();
  ~NetThread();
  void Post(std::function<void()> call);
  void After(double seconds, std::function<void()> call);
  void Stop();  // waits a moment for connections that still have something to send

  static NetThread& OfTheGame();

  struct Core;
  Core& core() { return *core_; }

 private:
  std::unique_ptr<Core> core_;
};

// All are called on the connection's thread. Leave out what does not matter.
struct StreamEvents {
  std::function<void()> opened;
  std::function<void(std::string_view bytes)> received;
  std::function<void(std::string_view text)> text;  // a websocket's text message
  std::function<void(std::size_t count)> sent;
  std::function<void(int code, const std::string& reason)> ended;   // by the other side, in order; TCP can send on
  std::function<void(int code, const std::string& reason)> failed;  // before or after it opened; nothing follows
};

// One connection. It may be used from any thread.
struct NetStream {
  static constexpr std::size_t kMostUnsent = 1 << 20;
  static constexpr std::size_t kReadSize = 100000;
  static constexpr double kClosingTime = 1;            // seconds for what was sent before a close
  static inline std::atomic<double> connectTime = 30;  // seconds; tests have no patience

  virtual ~NetStream() = default;
  // In order, each as one message of a websocket. False when the other side takes nothing and too much waits already.
  virtual bool Send(std::string_view bytes) = 0;
  // No event follows but for one that runs already. What was sent before still goes out.
  virtual void Close() = 0;
};

enum class Wire { Tcp, WebSocket, SecureWebSocket };

std::shared_ptr<NetStream> ConnectTcp(NetThread& thread, const std::string& host, int port, StreamEvents events);
// "ws://host:port/path" or "wss://...", which accepts only a server whose certificate the system trusts.
std::shared_ptr<NetStream> ConnectWebSocket(NetThread& thread, const std::string& address, StreamEvents events);

// Accepts connections on the loopback interface.
class NetListener {
 public:
  // Gives the events of a new connection, which may be kept. Called on the thread.
  using Accepting = std::function<StreamEvents(std::shared_ptr<NetStream> stream)>;
  struct Certificate {
    std::string chainFile, keyFile;  // PEM
  };
  // Port 0: any free one. Throws std::runtime_error when the port is taken.
  NetListener(NetThread& thread, Wire wire, int port, Accepting accepting, const Certificate& certificate = {});
  ~NetListener();
  int Port() const { return port_; }

 private:
  struct Core;
  std::shared_ptr<Core> core_;
  int port_ = 0;
};
