#include "sdk/net/sockets.h"

#include "base/debuger.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "sdk/net/link_host.h"
#include "sdk/net/net_stream.h"

namespace {

// Makes a callback that runs `call` on the main thread. Does nothing if `life` has expired by then.
template <class Call>
auto OnMain(std::weak_ptr<void> life, Call call) {
  return [life = std::move(life), call = std::move(call)](auto... args) {
    Engine::Post([life, call, args...] {
      if (!life.expired()) call(args...);
    });
  };
}

}  // namespace

// ---- TCP ----

UDSocket::~UDSocket() { Forget(); }

void UDSocket::Forget() {
  if (_socket) _socket->Close();
  _socket = nullptr;
  life_ = nullptr;
}

bool UDSocket::Connect(const std::string& ip, std::int32_t port) {
  if (ip.empty()) {
    Debuger::LogWarning("[SDK]:[UDSocket] -> warning : ip is null");
    return false;
  }
  const std::string server = "[SDK]:[UDSocket] -> conn server " + ip + ':' + std::to_string(port) + ' ';
  life_ = std::make_shared<char>();
  StreamEvents events;
  events.opened = OnMain(life_, [this, server] {
    Debuger::Log(server + "True");
    OnConnect();
  });
  events.received = NetDataRecv;
  events.sent = NetDataSend;
  // The other side has closed the connection. This is only logged, because the next message or heartbeat will fail
  // anyway.
  events.ended = [](int, const std::string&) { Debuger::Log("[SDK]:[UDSocket] -> 接收数据正常退出"); };
  events.failed = OnMain(life_, [this, server](int code, const std::string& reason) {
    if (_isConnect) {
      Debuger::LogError("[SDK]:[UDSocket] -> recv msg error : " + reason);
      return Close();
    }
    Debuger::LogError(FormatText("[SDK]:[UDSocket] -> connect call back is error : {0},{1}", code, reason));
    Debuger::Log(server + "False");
    Forget();
    ConnectError();
  });
  _socket = ConnectTcp(NetThread::ForTheGame(), ip, port, std::move(events));
  return true;
}

void UDSocket::OnConnect() {
  _isConnect = true;
  if (ConnectServer.Empty()) Debuger::Log("[SDK]:[UDSocket] -> ConnectedServer is null !");
  ConnectServer();
}

bool UDSocket::SendMsg(std::string_view bytes) {
  if (bytes.empty()) return false;
  if (_isConnect) return _socket->Send(bytes);
  Debuger::LogError("[SDK]:[UDSocket] -> not connecting srv!");
  Close();
  return false;
}

void UDSocket::Close() {
  if (!_socket) {
    Debuger::LogWarning("[SDK]:[UDSocket] -> close socket fail,socket is null");
    return;
  }
  Forget();
  if (std::exchange(_isConnect, false))
    DisConnectServer();
  else
    Debuger::Log("[SDK]:[UDSocket] -> 已经在断开状态");
}

// ---- Websocket ----

UDWebSocket::~UDWebSocket() { DestorySocket(); }

bool UDWebSocket::Connect(const std::string& ip, std::int32_t port) {
  if (ip.empty()) {
    Debuger::LogWarning("[SDK]:[UDWebSocket] -> warning : ip is null");
    return false;
  }
  if (_socket) {
    Debuger::LogWarning("[SDK]:[UDWebSocket] -> warning : socket -> close last WebSocket");
    Close();
  }
  std::string address = ip;
  if (port != 0) address += ':' + std::to_string(port);
  if (!address.starts_with("wss://") && !address.starts_with("ws://"))
    address = (linkHost.socketType() == 2 ? "ws://" : "wss://") + address;
  Debuger::Log("[SDK]:[UDWebSocket] -> start connserver: " + address);

  life_ = std::make_shared<char>();
  StreamEvents events;
  events.opened = OnMain(life_, [this, address] {
    Debuger::Log("[SDK]:[UDWebSocket] -> connect address : " + address);
    _isConnect = true;
    if (ConnectServer.Empty()) Debuger::Log("[SDK]:[UDWebSocket] ->  没有监听socket成功 消息!");
    ConnectServer();
  });
  events.received = [receive = NetDataRecv, first = true](std::string_view bytes) mutable {
    if (std::exchange(first, false)) Debuger::Log("[SDK]:[UDWebSocket] -> socket -> recv msg");
    if (bytes.empty()) Debuger::Log("[SDK]:[UDWebSocket] -> 接收数据正常退出");
    if (!bytes.empty() && receive) receive(bytes);
  };
  events.text = [](std::string_view text) {
    Debuger::Log("[SDK]:[UDWebSocket] -> 接收到 text 消息" + std::string(text));
  };
  events.sent = NetDataSend;
  events.ended = OnMain(life_, [this](int code, const std::string& reason) { OnClosed(code, reason); });
  events.failed = OnMain(life_, [this](int, const std::string& reason) { OnError(reason); });
  _socket = ConnectWebSocket(NetThread::ForTheGame(), address, std::move(events));
  return true;
}

void UDWebSocket::OnClosed(int code, const std::string& reason) {
  Debuger::Log(FormatText("[SDK]:[UDWebSocket] -> connect Close : StatusCode: {0}, Reason: {1}", code, reason));
  DestorySocket();
  if (DisConnectServer.Empty()) Debuger::Log("[SDK]:[UDWebSocket] ->  没有监听socket关闭连接");
  DisConnectServer();
}

void UDWebSocket::OnError(const std::string& reason) {
  Debuger::LogError("[SDK]:[UDWebSocket] -> connect error : " + reason);
  _isConnect = false;
  if (ConnectError.Empty()) Debuger::Log("[SDK]:[UDWebSocket] -> socket -> 没有监听socket错误");
  const std::weak_ptr<void> life = life_;
  ConnectError();
  constexpr int kAbnormalClosure = 1006;
  if (!life.expired()) OnClosed(kAbnormalClosure, "");
}

bool UDWebSocket::SendMsg(std::string_view bytes) {
  if (bytes.empty()) return false;
  if (_isConnect) return _socket->Send(bytes);
  Debuger::LogError("[SDK]:[UDWebSocket] -> not connecting srv!");
  Close();
  return false;
}

void UDWebSocket::Close() {
  if (!_socket) {
    Debuger::LogWarning("[SDK]:[UDWebSocket] -> close socket fail,socket is null");
    return;
  }
  Debuger::Log("[SDK]:[UDWebSocket] -> 已经在断开状态");
  DestorySocket();
}

void UDWebSocket::DestorySocket() {
  _isConnect = false;
  if (_socket) _socket->Close();
  _socket = nullptr;
  life_ = nullptr;
}
