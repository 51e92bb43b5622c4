#include "sdk/net/tcp_client.h"

#include "base/debuger.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "protocol/command_ids.h"
#include "sdk/net/frame_reader.h"
#include "sdk/net/link_host.h"
#include "sdk/net/sockets.h"

using Debuger::LogDebug;

namespace {

// ClearAndIgnore() doesn't delete messages with these commands. They are about the connection itself, or report a
// failed login or a disconnect.
constexpr std::int32_t kCloseCode = -99999;
constexpr std::int32_t kNeverDropped[] = {vexosdk::CMD_ID_LOGIN, vexosdk::CMD_ID_ALIVE, 137, -99998, kCloseCode};

bool MayPass(const std::function<bool(std::int32_t, std::string_view)>& check, const NetMsg& message) {
  return check && check(message.msgHead.mCmd, message.msgBody);
}

}  // namespace

TCPClient::TCPClient(std::unique_ptr<IHeartBeat> heart)
    : _heartBeat(std::move(heart)), arrivals_(std::make_shared<Arrivals>()) {
  _heartBeat->RegistTCP(this);
}

TCPClient::~TCPClient() {
  _heartBeat = nullptr;
  OnClose(true, 0);
}

// ---- The connection ----

BaseUDSocket& TCPClient::Socket() {
  if (!_udsocket) {
    if (linkHost.makeSocket)
      _udsocket = linkHost.makeSocket();
    else if (linkHost.socketType() == 1)
      _udsocket = std::make_shared<UDSocket>();
    else
      _udsocket = std::make_shared<UDWebSocket>();
  }
  return *_udsocket;
}

bool TCPClient::IsConnected() { return Socket().GetIsConnected(); }

void TCPClient::Connect(const std::string& ip, std::int32_t port) {
  LogDebug("[SDK]:[TCP] -> server : " + ip + " : " + std::to_string(port));
  AddScoket();
  const auto socket = _udsocket;
  if (!socket->Connect(ip, port)) OnConnectError();
}

void TCPClient::AddScoket() {
  OnClose(true, 0);
  isConning = false;
  BaseUDSocket& socket = Socket();
  onConnect_ = socket.ConnectServer.Add([this] { OnConnectSuccess(); });
  onConnectError_ = socket.ConnectError.Add([this] { OnConnectError(); });
  onDisConnect_ = socket.DisConnectServer.Add([this] { OnDisConnect(); });

  // Callbacks from the transport's thread do nothing once `link_` has expired. This happens when the connection is
  // closed.
  link_ = std::make_shared<Link>();
  auto report = [this, link = std::weak_ptr(link_)](std::int32_t ret) {
    const auto alive = link.lock();
    if (!alive || (ret == 0 && alive->reported.exchange(true))) return;
    Engine::Post([this, link, ret] {
      const auto alive = link.lock();
      if (!alive) return;
      alive->reported = false;
      if (ret == 0)
        _heartBeat->OnRecvAlive();
      else
        OnClose(false, ret);
    });
  };
  auto reader = std::make_shared<FrameReader>(arrivals_, isConnSvr, std::move(report));
  socket.NetDataRecv = [reader](std::string_view bytes) { reader->OnRecvMessage(bytes); };
}

void TCPClient::ClearSocket() {
  const auto socket = std::exchange(_udsocket, nullptr);
  link_ = nullptr;
  socket->ConnectServer.Remove(onConnect_);
  socket->ConnectError.Remove(onConnectError_);
  socket->DisConnectServer.Remove(onDisConnect_);
  socket->Close();
}

void TCPClient::OnConnectSuccess() {
  isConning = true;
  _heartBeat->SetVisible(true);
  NetConnEvent(true);
}

void TCPClient::OnConnectError() { NetConnEvent(false); }

void TCPClient::OnClose(bool isUp, std::int32_t ret) {
  LogDebug(FormatText("[SDK]:[TCPClient] ->  close socket ,code = {0},isUp = {1}", ret, isUp));
  if (_udsocket) {
    if (isUp && isConning) SendMessage();
    ClearSocket();
    _bufferSend.clear();
  }
  if (_heartBeat) _heartBeat->SetVisible(false);
  if (!isUp && std::exchange(isConning, false)) NetDisEvent();
}

// ---- Sending ----

std::int32_t TCPClient::SendMsg(std::int32_t cmdID, std::int32_t reqID, std::uint8_t option, std::string_view msg,
                                std::int32_t reserveId) {
  const std::size_t length = MsgHead::protoLen + msg.size();
  if (!_udsocket || _bufferSend.size() + length > MSGSIZE::MAX_SEND_BUF_SIZE) return -1;
  const MsgHead head{.mLen = std::int32_t(length),
                     .mType = MSG_TYPE_REQ,
                     .mReserve = std::int16_t(reserveId),
                     .mCmd = cmdID,
                     .mSeq = reqID,
                     .mOption = option};
  char bytes[MsgHead::protoLen];
  head.encodeHead(bytes);
  _bufferSend.append(bytes, sizeof bytes).append(msg);
  SendMessage();
  return head.mLen;
}

std::int32_t TCPClient::SendMessage() {
  if (!_udsocket || !_udsocket->GetIsConnected()) return -1;
  // If the connection can't take the bytes now, they stay in the buffer for the next call.
  if (!_bufferSend.empty() && (_udsocket->SendMsg(_bufferSend) || !_udsocket->GetIsConnected())) _bufferSend.clear();
  return 1;
}

// ---- Received messages ----

const std::deque<NetMsg>& TCPClient::GetQueueGameMsg() {
  std::deque<NetMsg> arrived;
  {
    std::lock_guard guard(arrivals_->lock);
    arrived.swap(arrivals_->messages);
  }
  Arrivals::Append(_queueGameMsg, arrived);
  return _queueGameMsg;
}

template <class Test>
std::optional<NetMsg> TCPClient::TakeFirst(Test fits) {
  GetQueueGameMsg();
  const auto found = std::ranges::find_if(_queueGameMsg, fits);
  if (found == _queueGameMsg.end()) return {};
  arrivals_->waiting -= Arrivals::Weight(*found);
  std::optional message = std::move(*found);
  _queueGameMsg.erase(found);
  return message;
}

std::optional<NetMsg> TCPClient::DequeueMessage() {
  if (_queueGameMsg.empty()) GetQueueGameMsg();
  if (_queueGameMsg.empty()) return {};
  arrivals_->waiting -= Arrivals::Weight(_queueGameMsg.front());
  std::optional message = std::move(_queueGameMsg.front());
  _queueGameMsg.pop_front();
  return message;
}

std::optional<NetMsg> TCPClient::getRecvPackByCmdId(std::int32_t cmdId) {
  return TakeFirst([&](const NetMsg& message) { return cmdId != 0 && message.msgHead.mCmd == cmdId; });
}

std::optional<NetMsg> TCPClient::getRecvPackByCmdIdDelayRemove(std::int32_t cmdId) {
  return TakeFirst([&](const NetMsg& message) {
    return cmdId != 0 && message.msgHead.mCmd == cmdId && MayPass(linkHost.checkGamePrivateTopId, message);
  });
}

std::optional<NetMsg> TCPClient::getRecvPackByCmdIdDelayRemoveGameTable(std::int32_t cmdId) {
  return TakeFirst([&](const NetMsg& message) {
    return cmdId != 0 && message.msgHead.mCmd == cmdId && MayPass(linkHost.checkGameTopId, message);
  });
}

bool TCPClient::CheckHasCmdId(std::int32_t cmdId) {
  return std::ranges::any_of(GetQueueGameMsg(), [&](const NetMsg& m) { return m.msgHead.mCmd == cmdId; });
}

// Removes the messages for which `doomed` returns true, starting with the newest. Returns their commands.
template <class Test>
std::vector<std::int32_t> TCPClient::Remove(Test doomed) {
  GetQueueGameMsg();
  std::vector<std::int32_t> removed;
  for (std::size_t i = _queueGameMsg.size(); i-- > 0;) {
    if (!doomed(_queueGameMsg[i])) continue;
    removed.push_back(_queueGameMsg[i].msgHead.mCmd);
    arrivals_->waiting -= Arrivals::Weight(_queueGameMsg[i]);
    _queueGameMsg.erase(_queueGameMsg.begin() + std::ptrdiff_t(i));
  }
  return removed;
}

void TCPClient::Clear() {
  Remove([](const NetMsg&) { return true; });
}

void TCPClient::ClearAndIgnore(std::int32_t cmdId) {
  constexpr const char* kAbout = "[SDK]:[TCP] -> network -> clearAndIgnore ";
  LogDebug(kAbout + std::to_string(GetQueueMsgLen()));
  const auto removed = Remove([&](const NetMsg& message) {
    const std::int32_t command = message.msgHead.mCmd;
    const bool stays = command == cmdId ? MayPass(linkHost.checkGamePrivateTopId, message)
                                        : command != 0 && (std::ranges::count(kNeverDropped, command) != 0 ||
                                                           std::ranges::count(_customIgnoreArray, command) != 0);
    if (stays) LogDebug(kAbout + ("忽略清理 " + std::to_string(command)));
    return !stays;
  });
  std::string commands;
  for (const std::int32_t command : removed) commands += std::to_string(command) + ',';
  LogDebug(kAbout + std::to_string(_queueGameMsg.size()) + " ,clearCmdId = " + commands);
}

void TCPClient::ClearCloseCode() {
  Remove([](const NetMsg& message) {
    const bool doomed = message.msgHead.mCmd == kCloseCode;
    if (doomed) LogDebug("[SDK]:[TCP] -> network -> delete net message error : NetMsg");
    return doomed;
  });
}
