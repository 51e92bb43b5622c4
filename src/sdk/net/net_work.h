#pragma once
// The game's connection to the gateway: GameSDK::Net(). It connects when the login is sent. It never reconnects by
// itself. Main thread only.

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
  // --- Sending ---
  // While the game is connecting, messages are queued. While it is disconnected, messages are dropped, which is logged.
  void SendMsg(std::int32_t cmdId, std::string_view msg, std::int32_t sceneId);
  void SendMsg(std::int32_t cmdId, const msg::Message& msg, std::int32_t sceneId);

  // --- The connection ---
  void Close();
  bool GetCurConnectStatue() const { return _isConnSvr; }
  bool IsClosed() const { return !_isConnSvr && !IsWaitConnect; }  // neither connected nor connecting
  Notice<bool> connectEvent;  // published after each attempt to connect; the argument is whether it succeeded
  // published after each disconnect: first disConnectEventBefore, then disConnectEvent
  Notice<> disConnectEventBefore, disConnectEvent;

  // --- Receiving ---
  // Published for each message. The arguments are:
  //   1. the command; 0 if the gateway has refused a request
  //   2. the body, which is valid only during the call
  //   3. the command of the refused request; else 0
  //   4. the time of arrival
  static inline SharedNotice<std::int32_t, std::string_view, std::int32_t, std::int64_t> netMsgEvent;

  // Pauses the delivery of messages, except for commands passed to RegIngorePauseCmdId. Connecting again ends the
  // pause.
  void Pause();
  void Resume();
  // Despite its name: true while messages are delivered, false during a pause.
  bool GetPauseState() const { return _isRun; }
  void RegIngorePauseCmdId(std::int32_t cmdId);
  void UnRegIngorePauseCmdId();  // from now on, a pause stops all commands

  // --- Messages that have arrived, but aren't delivered yet ---
  // ClearAndIgnore deletes these messages, except:
  // - messages about the connection itself
  // - commands set by SetCustomIgnoreCmd
  // - the lobby's messages that are delivered even during a pause
  void ClearAndIgnore();
  void Clear();
  void ClearCloseCode();
  bool CheckHasCmdId(std::int32_t cmdId);
  // Sets commands whose messages ClearAndIgnore doesn't delete.
  void SetCustomIgnoreCmd(std::vector<std::int32_t> ignoreCmdArray);
  std::vector<std::int32_t> GetCustomIgnoreCmd() const;
  const std::deque<NetMsg>* GetQueueGameMsg();  // null if the game has never connected

  // These functions change only the flags, not the connection itself:
  // - CloseDataPack: as after a disconnect
  // - Reset: as before the first connect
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
  std::deque<_NetMsg> cacheNetMsg;  // messages to send after connecting
  std::optional<Task<>> sending_;   // the running task that sends the queued messages
  std::vector<std::int32_t> _arrIgnorePauseCmdId;
  std::size_t _curIgnoreIdx = 0;
};
