#pragma once
// The transports under the link to the gateway. One object serves one connection. Main thread, but for the two
// functions that say otherwise.

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/notice.h"

class BaseUDSocket {
 public:
  virtual ~BaseUDSocket() = default;

  Notice<> ConnectServer;     // connected
  Notice<> ConnectError;      // the connect failed, or a websocket did later
  Notice<> DisConnectServer;  // disconnected

  // Set them before Connect. They are called on the thread that serves the connection, one call at a time; a last one
  // may still run when Close returns.
  std::function<void(std::string_view bytes)> NetDataRecv;
  std::function<void(std::size_t count)> NetDataSend;

  virtual bool Connect(const std::string& ip, std::int32_t port) = 0;  // false when starting failed
  virtual void Close() = 0;                                            // what was sent before still goes out
  virtual bool SendMsg(std::string_view bytes) = 0;                    // true when the connection took them over
  virtual bool GetIsConnected() const = 0;
};

struct NetStream;

// TCP.
class UDSocket : public BaseUDSocket {
 public:
  ~UDSocket() override;
  bool Connect(const std::string& ip, std::int32_t port) override;
  void Close() override;
  bool SendMsg(std::string_view bytes) override;
  bool GetIsConnected() const override { return _isConnect; }

 private:
  void OnConnect();
  void Forget();

  std::shared_ptr<NetStream> _socket;
  std::shared_ptr<void> life_;  // of the connection: events that come later do not count
  bool _isConnect = false;
};

// A websocket; every send is one binary message.
class UDWebSocket : public BaseUDSocket {
 public:
  ~UDWebSocket() override;
  bool Connect(const std::string& ip, std::int32_t port) override;
  void Close() override;
  bool SendMsg(std::string_view bytes) override;
  bool GetIsConnected() const override { return _isConnect; }

 private:
  void OnClosed(int code, const std::string& reason);
  void OnError(const std::string& reason);
  void DestorySocket();

  std::shared_ptr<NetStream> _socket;
  std::shared_ptr<void> life_;
  bool _isConnect = false;
};
