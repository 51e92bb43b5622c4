#pragma once
// The game's connection to the gateway: GameSDK::Net(). Sending the login connects it; it never reconnects by itself.
// Main thread only.

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/shared_notice.h"
#include "engine/task.h"
#include "protocol/message.h"
#include "sdk/net/conn_server.h"
#include "sdk/net/tcp_client.h"
#include "startup/sdk/single_collocation.h"

class NetWork : public BaseSingleCollocation<NetWork> {
 public:
  // --- Sending. Messages are queued while connecting, and dropped, with a log line, while disconnected. ---
  void SendMsg(std::int32_t cmdId, std::string_view msg, std::int32_t sceneId);
  void SendMsg(std::int32_t cmdId, const msg::Message& msg, std::int32_t sceneId);

  // --- The connection ---
  void Close();
  bool GetCurConnectStatue() const { return _isConnSvr; }
  bool IsClosed() const { return !_isConnSvr && !IsWaitConnect; }  // neither connected nor connecting
  Notice<bool> connectEvent;                                       // the result of each connect
  Notice<> disConnectEventBefore, disConnectEvent;                 // each disconnect, in this order

  // --- Receiving ---
  // Published for each message: its command, its body (valid only during the call), 0, and the time of its arrival. For
  // a refused request, the command is 0, and the third value is the request's command.
  static inline SharedNotice<std::int32_t, std::string_view, std::int32_t, std::int64_t> netMsgEvent;

  // Pauses the delivery of messages, except for commands that are let through. The result of a connect ends the pause.
  void Pause();
  void Resume();
  bool GetPauseState() const { return _isRun; }  // false while paused
  void RegIngorePauseCmdId(std::int32_t cmdId);
  void UnRegIngorePauseCmdId();  // no command is let through any more

  // --- Messages that have arrived, but aren't delivered yet ---
  // ClearAndIgnore drops them. It keeps the connection's own messages, the commands set by SetCustomIgnoreCmd, and the
  // lobby's messages that may pass a pause.
  void ClearAndIgnore();
  void Clear();
  void ClearCloseCode();
  bool CheckHasCmdId(std::int32_t cmdId);
  void SetCustomIgnoreCmd(std::vector<std::int32_t> ignoreCmdArray);  // commands that ClearAndIgnore keeps
  std::vector<std::int32_t> GetCustomIgnoreCmd() const;
  const std::deque<NetMsg>* GetQueueGameMsg();  // none: never connected yet

  // Set the connection's state without closing it: CloseDataPack as after a disconnect, Reset as before the first
  // connect.
  void CloseDataPack() { _isRun = IsWaitConnect = _isConnSvr = false; }
  void Reset();

 private:
  friend TSingleton;
  NetWork() : BaseSingleCollocation(CollocationType::area) {}
  void OnDispose() override;

  using ConnectBack = std::function<void(bool ret)>;
  void ConnectServer(ConnectBack cb);
  void OnConnectServer(bool ret);
  TCPClient& TCP();

  bool MaySend(std::int32_t cmdId) const;
  void SendOrConnect(std::int32_t cmdId, std::string_view msg, std::int32_t sceneId);
  void Send(std::int32_t cmdId, std::string_view msg, std::int32_t sceneId);
  Task<> SendCacheNetMsg();

  void OnUpdate();
  void DataPack();
  void OnDataBackIgnorePause();
  std::optional<NetMsg> TakeIgnored(std::int32_t cmdId);
  void Deliver(const NetMsg& message, const char* errorLog);

  bool _isRun = true, _isConnSvr = false, IsWaitConnect = false;
  std::unique_ptr<TCPClient> _tcp;
  int onUpdate_ = 0;
  std::unique_ptr<IConnServer> _connServer;
  ConnectBack _connserverBack;
  struct _NetMsg {
    std::int32_t cmdId;
    std::string msg;
    std::int32_t senceID;
  };
  std::deque<_NetMsg> cacheNetMsg;  // queued while connecting
  std::optional<Task<>> sending_;   // sends the queue
  std::vector<std::int32_t> _arrIgnorePauseCmdId;
  std::size_t _curIgnoreIdx = 0;
};
