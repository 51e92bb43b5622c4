#pragma once
// Transports for the connection to the gateway. One object serves one connection. Main thread only, except for
// NetDataRecv and NetDataSend.

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/notice.h"

class BaseUDSocket {
 public:
  virtual ~BaseUDSocket() = default;

  Notice<> ConnectServer;     // connected
  Notice<> ConnectError;      // connecting failed, or a websocket failed later
  Notice<> DisConnectServer;  // disconnected

  // Callbacks on the connection's thread, one call at a time. Set them before Connect. One call may still be running
  // when Close returns.
  std::function<void(std::string_view bytes)> NetDataRecv;
  std::function<void(std::size_t count)> NetDataSend;

  virtual bool Connect(const std::string& ip, std::int32_t port) = 0;  // false: it can't even try to connect
  virtual void Close() = 0;                                            // sends the queued bytes first
  virtual bool SendMsg(std::string_view bytes) = 0;                    // true: the bytes are queued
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
  std::shared_ptr<void> life_;  // expires with the connection, so that its late events are ignored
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
