#pragma once
// Kinds of connections to the gateway. An object is used for one connection only.

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/notice.h"

class BaseUDSocket {
 public:
  virtual ~BaseUDSocket() = default;

  Notice<> ConnectServer;     // published when the connection is open
  Notice<> ConnectError;      // published when connecting fails; a websocket also publishes it for a later failure
  Notice<> DisConnectServer;  // published when the connection is closed

  // Called on the connection's thread. Set them before Connect. When Close returns, a last call may still be running.
  std::function<void(std::string_view bytes)> NetDataRecv;
  std::function<void(std::size_t count)> NetDataSend;

  // Starts to connect. Returns false if the attempt can't even begin.
  virtual bool Connect(const std::string& ip, std::int32_t port) = 0;
  virtual void Close() = 0;                          // closes the connection after sending the queued bytes
  virtual bool SendMsg(std::string_view bytes) = 0;  // true if the bytes were queued for sending
  virtual bool GetIsConnected() const = 0;
};

struct NetStream;

// Despite its name, a connection by TCP, not UDP.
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
  std::shared_ptr<void> life_;  // expires when the connection is closed, so that late events are ignored
  bool _isConnect = false;
};

// A websocket connection. Each call of SendMsg sends one binary message.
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
