#pragma once
// The game's one connection to the gateway: GameSDK::Net(). It begins when the login is sent, and nothing brings it
// back by itself. Main thread only.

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
  // --- Sending. What cannot be sent is dropped, with a log line; while a connect is under way, it waits for that. ---
  void SendMsg(std::int32_t cmdId, std::string_view msg, std::int32_t sceneId);
  void SendMsg(std::int32_t cmdId, const msg::Message& msg, std::int32_t sceneId);

  // --- The connection ---
  void Close();
  bool GetCurConnectStatue() const { return _isConnSvr; }
  bool IsClosed() const { return !_isConnSvr && !IsWaitConnect; }  // and no connect is under way
  Notice<bool> connectEvent;                                       // the result of each connect
  Notice<> disConnectEventBefore, disConnectEvent;                 // each close, in this order

  // --- Receiving ---
  // Every message: its command, its body, and the time at which it came. When the gateway refuses a request, the
  // command is 0, and the third value is the request's. The bytes are only there during the call.
  static inline SharedNotice<std::int32_t, std::string_view, std::int32_t, std::int64_t> netMsgEvent;

  // While paused, messages wait, but for those of the commands that are let through. The result of a connect ends a
  // pause.
  void Pause();
  void Resume();
  bool GetPauseState() const { return _isRun; }  // false while paused
  void RegIngorePauseCmdId(std::int32_t cmdId);
  void UnRegIngorePauseCmdId();  // all

  // Messages that have come and wait.
  void ClearAndIgnore();  // drops them, but for the link's own and the lobby's that may pass a pause
  void Clear();
  void ClearCloseCode();
  bool CheckHasCmdId(std::int32_t cmdId);
  void SetCustomIgnoreCmd(std::vector<std::int32_t> ignoreCmdArray);  // ClearAndIgnore leaves them
  std::vector<std::int32_t> GetCustomIgnoreCmd() const;
  const std::deque<NetMsg>* GetQueueGameMsg();  // none before the first connect

  // The flags alone: as after a close, and as before a connect.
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
  std::deque<_NetMsg> cacheNetMsg;  // wait for a connect
  std::optional<Task<>> sending_;   // sends them
  std::vector<std::int32_t> _arrIgnorePauseCmdId;
  std::size_t _curIgnoreIdx = 0;
};
