#include "sdk/net/net_work.h"

#include "base/debuger.h"
#include "base/main_thread.h"
#include "base/util.h"
#include "engine/time.h"
#include "protocol/command_ids.h"
#include "sdk/modules/gfw_report.h"
#include "sdk/net/conn_server.h"
#include "sdk/net/link_host.h"
#include "sdk/net/proto_helper.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/game_sdk.h"

using Debuger::LogDebug;
using Debuger::LogDebugFormat;

namespace {

constexpr double kQueueInterval = 0.05;  // seconds between two messages of the queue
// Login commands. They are left out when the queue is sent after a reconnect, because each connection has its own
// login.
constexpr std::int32_t kSkippedInQueue[] = {vexosdk::CMD_ID_LOGIN, 137};

// Calls the event's listeners in a later frame.
template <class Event, class... Args>
void PublishLater(const Event& event, Args... args) {
  if (!event.Empty()) Common::RunOnMainThread([&event, args...] { event(args...); });
}

}  // namespace

// ---- Sending ----

void NetWork::SendMsg(std::int32_t cmdId, const msg::Message& msg, std::int32_t sceneId) {
  SendMsg(cmdId, ProtoHelper::Serialize(msg), sceneId);
}

void NetWork::SendMsg(std::int32_t cmdId, std::string_view msg, std::int32_t sceneId) {
  if (!MaySend(cmdId)) return;
  if (!IsWaitConnect) return SendOrConnect(cmdId, msg, sceneId);
  cacheNetMsg.push_back({cmdId, std::string(msg), sceneId});
  LogDebugFormat("[SDK]:[Network] -> cache cmd = {0}", {cmdId});
}

bool NetWork::MaySend(std::int32_t cmdId) const {
  BaseGamePlat& plat = GameSDK::GamePlat();
  if (plat.GameId() == 0)
    LogDebugFormat("[SDK]:[Network] -> gameid == 0 ,丢弃cmdid = {0}", {cmdId});
  else if (!plat.HasLogin())
    LogDebugFormat("[SDK]:[Network] -> 未平台登录  ,丢弃cmdid = {0}", {cmdId});
  else
    return true;
  return false;
}

void NetWork::SendOrConnect(std::int32_t cmdId, std::string_view msg, std::int32_t sceneId) {
  if (_tcp && _tcp->IsConnected()) return Send(cmdId, msg, sceneId);
  if (cmdId != vexosdk::CMD_ID_LOGIN) return LogDebugFormat("[SDK]:[Network] -> 未连接成功  ,丢弃cmdid = {0}", {cmdId});
  ConnectServer([this, cmdId, login = std::string(msg), sceneId](bool ret) {
    if (ret)
      Send(cmdId, login, sceneId);
    else
      Debuger::LogWarning("[SDK]:[Net work] -> send msg faild,conn is disconnect");
  });
}

void NetWork::Send(std::int32_t cmdId, std::string_view msg, std::int32_t sceneId) {
  LogDebugFormat("[SDK]:[Network] -> send msg,cmdId = {0},{1}", {cmdId, msg.size()});
  if (_tcp->SendMsg(cmdId, GetRoute(sceneId), kOptionPlain, msg, sceneId) < 0)
    Debuger::LogWarningFormat("[SDK]:[Network] -> no room to send, cmdId = {0}", {cmdId});
}

// Sends the queued messages with pauses, so that they don't all reach the gateway at once.
Task<> NetWork::SendCacheNetMsg() {
  while (!cacheNetMsg.empty() && !IsWaitConnect) {
    const _NetMsg next = std::move(cacheNetMsg.front());
    cacheNetMsg.pop_front();
    if (std::ranges::count(kSkippedInQueue, next.cmdId) != 0) continue;
    LogDebugFormat("[SDK]:[Network] -> connect CacheNetMsg : {0}", {next.cmdId});
    if (MaySend(next.cmdId)) SendOrConnect(next.cmdId, next.msg, next.senceID);
    if (_isConnSvr) co_await RealSeconds(kQueueInterval);
  }
  LogDebug("[SDK]:[Network] -> CacheNetMsg Clear ");
}

// ---- The connection ----

TCPClient& NetWork::TCP() {
  if (_tcp) return *_tcp;
  auto& onUpdate = VexoSDK::Instance().onUpdate;
  onUpdate_ = onUpdate.Add([this](float) { OnUpdate(); });
  // This listener comes second, so that the heartbeat already knows the messages of this frame.
  [[maybe_unused]] static const int beats = onUpdate.Add([](float seconds) { linkHost.onUpdate(seconds); });
  _tcp = std::make_unique<TCPClient>(std::make_unique<HeartBeat>());
  _tcp->NetConnEvent.Add([this](bool ret) { OnConnectServer(ret); });
  _tcp->NetDisEvent.Add([this] { Close(); });
  return *_tcp;
}

void NetWork::ConnectServer(ConnectBack cb) {
  _connserverBack = std::move(cb);
  IsWaitConnect = true;
  if (TCP().IsConnected()) return OnConnectServer(true);

  if (!_connServer) _connServer = std::make_unique<ConnServer>();
  _connServer->GetIP([this](const ServerShard& server) {
    if (!IsWaitConnect) return;  // the connection was closed while the address was requested
    const bool found = !server.serverip.empty();
    BaseModule::Module<GFW_Report>().SendLoginStep(SDK_LOGIN_STEP::get_conn_ret,
                                                   {found ? 0 : -1, SDK::Timer::GetTimeStamp(true)});
    if (found)
      TCP().Connect(server.serverip, server.serverport);
    else
      OnConnectServer(false);
  });
}

void NetWork::OnConnectServer(bool ret) {
  LogDebugFormat("[SDK]:[Network] -> connect result : {0}", {ret});
  _isRun = true;
  IsWaitConnect = false;
  _isConnSvr = ret;
  sending_ = SendCacheNetMsg();
  if (const ConnectBack back = std::exchange(_connserverBack, nullptr)) back(ret);
  PublishLater(connectEvent, ret);
}

void NetWork::Close() {
  CloseDataPack();
  if (_tcp) _tcp->Close(true);
  LogDebug("[SDK]:[Network] -> server disconnect");
  PublishLater(disConnectEventBefore);
  PublishLater(disConnectEvent);
}

void NetWork::Reset() {
  IsWaitConnect = _isConnSvr = false;
  _isRun = true;
}

void NetWork::OnDispose() {
  CloseDataPack();
  _connServer = nullptr;
  _connserverBack = nullptr;
  sending_.reset();
  cacheNetMsg.clear();
  if (!_tcp) return;
  VexoSDK::Instance().onUpdate.Remove(onUpdate_);
  _tcp = nullptr;
}

// ---- Receiving ----

void NetWork::Pause() {
  LogDebug("[SDK]:[Network] -> pause");
  _isRun = false;
}

void NetWork::Resume() {
  LogDebug("[SDK]:[Network] -> resume");
  _isRun = true;
}

void NetWork::RegIngorePauseCmdId(std::int32_t cmdId) {
  if (std::ranges::count(_arrIgnorePauseCmdId, cmdId) == 0) _arrIgnorePauseCmdId.push_back(cmdId);
}

void NetWork::UnRegIngorePauseCmdId() {
  _arrIgnorePauseCmdId.clear();
  _curIgnoreIdx = 0;
}

void NetWork::OnUpdate() {
  DataPack();
  OnDataBackIgnorePause();
}

// Delivers all received messages. Checks the connection before each one, because a listener may close or pause it.
void NetWork::DataPack() {
  while (_isRun && _tcp) {
    const auto message = _tcp->DequeueMessage();
    if (!message) return;
    Deliver(*message, "[SDK]:[TCPClient] -> 发送错误消息");
  }
}

// Delivers the messages that are allowed during a pause.
void NetWork::OnDataBackIgnorePause() {
  while (_tcp && !_arrIgnorePauseCmdId.empty()) {
    const auto message = TakeIgnored(_arrIgnorePauseCmdId[_curIgnoreIdx]);
    _curIgnoreIdx = (_curIgnoreIdx + 1) % _arrIgnorePauseCmdId.size();
    if (!message) return;
    Deliver(*message, "[SDK]:[TCPClient] -> OnDataBackIgnorePause 发送错误消息");
  }
}

std::optional<NetMsg> NetWork::TakeIgnored(std::int32_t cmdId) {
  if (cmdId == vexosdk::CMD_ID_PRIVATE) return _tcp->getRecvPackByCmdIdDelayRemove(cmdId);
  if (cmdId == vexosdk::CMD_ID_GAME_MESSAGE) return _tcp->getRecvPackByCmdIdDelayRemoveGameTable(cmdId);
  return _tcp->getRecvPackByCmdId(cmdId);
}

void NetWork::Deliver(const NetMsg& message, const char* errorLog) {
  std::int32_t cmdId = message.msgHead.mCmd, fromCmdId = 0;
  if (message.msgHead.mType == MSG_TYPE_ERROR) {
    LogDebug(errorLog);
    Debuger::LogFormat("[SDK]:[Network] -> onerror ,cmdId : {0}", {cmdId});
    fromCmdId = std::exchange(cmdId, vexosdk::CMD_ID_ERROR_MSG);
  }
  LogDebugFormat("[SDK]:[Network] -> recv cmdId :{0}", {cmdId});
  if (Active()) netMsgEvent(cmdId, message.msgBody, fromCmdId, message.msgTime);
}

void NetWork::ClearAndIgnore() {
  if (_tcp) _tcp->ClearAndIgnore(vexosdk::CMD_ID_PRIVATE);
}
void NetWork::Clear() {
  if (_tcp) _tcp->Clear();
}
void NetWork::ClearCloseCode() {
  if (_tcp) _tcp->ClearCloseCode();
}
bool NetWork::CheckHasCmdId(std::int32_t cmdId) { return _tcp && _tcp->CheckHasCmdId(cmdId); }
void NetWork::SetCustomIgnoreCmd(std::vector<std::int32_t> ignoreCmdArray) {
  if (_tcp) _tcp->SetCustomIgnoreCmd(std::move(ignoreCmdArray));
}
std::vector<std::int32_t> NetWork::GetCustomIgnoreCmd() const {
  return _tcp ? _tcp->GetCustomIgnoreCmd() : std::vector<std::int32_t>();
}
const std::deque<NetMsg>* NetWork::GetQueueGameMsg() { return _tcp ? &_tcp->GetQueueGameMsg() : nullptr; }
