#pragma once
// The link to the gateway: whole messages out and in over one transport, TCP or websocket. Main thread only; the bytes
// are cut into messages on the transport's thread and wait here until somebody takes them.

#include <atomic>
#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/notice.h"
#include "sdk/net/heart_beat.h"
#include "sdk/net/net_msg.h"

class BaseUDSocket;
struct Arrivals;

class TCPClient {
 public:
  struct MSGSIZE {
    static constexpr std::int32_t MAX_RECV_BUF_SIZE = NetMsg::MAX_LEN;
    static constexpr std::int32_t MAX_SEND_BUF_SIZE = 69852;
  };

  explicit TCPClient(std::unique_ptr<IHeartBeat> heart);
  ~TCPClient();  // closes from above

  Notice<bool> NetConnEvent;  // the result of a connect
  Notice<> NetDisEvent;       // the connection ended, and nobody here asked for it

  // --- The connection ---
  void Connect(const std::string& ip, std::int32_t port);
  bool IsConnected();
  // From above: the game wants it; what is buffered still goes out, and no event is raised. From below: it broke.
  // `ret` says why in the log: 0, -2 malformed, -3 failure while reading.
  void OnClose(bool isUp, std::int32_t ret);
  void Close(bool isUp) { OnClose(isUp, 0); }

  // --- Sending ---
  // The frame's length, or -1 when there is no transport or no room: then the message is dropped.
  std::int32_t SendMsg(std::int32_t cmdID, std::int32_t reqID, std::uint8_t option, std::string_view msg,
                       std::int32_t reserveId);
  std::int32_t SendMessage();  // hands over what is buffered; -1 while not connected

  // --- Received messages, oldest first. They outlive a close. ---
  std::optional<NetMsg> DequeueMessage();
  std::optional<NetMsg> getRecvPackByCmdId(std::int32_t cmdId);
  // Only one that may pass a pause by what its envelope carries.
  std::optional<NetMsg> getRecvPackByCmdIdDelayRemove(std::int32_t cmdId);           // lobby
  std::optional<NetMsg> getRecvPackByCmdIdDelayRemoveGameTable(std::int32_t cmdId);  // table
  const std::deque<NetMsg>& GetQueueGameMsg();
  std::int32_t GetQueueMsgLen() { return std::int32_t(GetQueueGameMsg().size()); }
  bool CheckHasCmdId(std::int32_t cmdId);
  void Clear();
  // Drops what waits, but for the link's own messages, the custom ids and, of `cmdId`, what may pass a pause.
  void ClearAndIgnore(std::int32_t cmdId);
  void ClearCloseCode();
  void SetCustomIgnoreCmd(std::vector<std::int32_t> ignoreCmdArray) { _customIgnoreArray = std::move(ignoreCmdArray); }
  const std::vector<std::int32_t>& GetCustomIgnoreCmd() const { return _customIgnoreArray; }

  // Incoming messages begin with a proxy head. Counts from the next connect on.
  bool isConnSvr = false;

 private:
  void AddScoket();
  void ClearSocket();
  BaseUDSocket& Socket();
  void OnConnectSuccess();
  void OnConnectError();
  void OnDisConnect() { OnClose(false, 0); }
  template <class Test>
  std::optional<NetMsg> TakeFirst(Test fits);
  template <class Test>
  std::vector<std::int32_t> Remove(Test doomed);

  std::unique_ptr<IHeartBeat> _heartBeat;
  std::shared_ptr<BaseUDSocket> _udsocket;
  int onConnect_ = 0, onConnectError_ = 0, onDisConnect_ = 0;
  bool isConning = false;  // connected, and not closed from below since
  std::string _bufferSend;
  std::deque<NetMsg> _queueGameMsg;
  std::vector<std::int32_t> _customIgnoreArray;
  std::shared_ptr<Arrivals> arrivals_;  // what the transport's thread has read
  struct Link {
    std::atomic<bool> reported = false;  // that messages came; the main thread has not heard it yet
  };
  std::shared_ptr<Link> link_;  // as long as the present connection counts
};
