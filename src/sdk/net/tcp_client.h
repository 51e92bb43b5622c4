#pragma once
// Sends and receives messages over a connection, which is TCP or a websocket. Main thread only.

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
  ~TCPClient();  // sends the remaining messages and closes the connection

  Notice<bool> NetConnEvent;  // published after each attempt to connect; the argument is whether it succeeded
  Notice<> NetDisEvent;       // published when the connection breaks, but not when the game closes it

  // --- The connection ---
  void Connect(const std::string& ip, std::int32_t port);
  bool IsConnected();
  // Closes the connection. `ret`: an error code for the log; 0: no error. `isUp`:
  // - true: the game wants this; queued bytes are sent first
  // - false: the connection broke; publishes NetDisEvent
  void OnClose(bool isUp, std::int32_t ret);
  void Close(bool isUp) { OnClose(isUp, 0); }

  // --- Sending ---
  // Returns the length of the whole message. Returns -1, and drops the message, if there is no connection or its buffer
  // is full.
  std::int32_t SendMsg(std::int32_t cmdID, std::int32_t reqID, std::uint8_t option, std::string_view msg,
                       std::int32_t reserveId);
  std::int32_t SendMessage();  // sends the bytes in the buffer; -1: there is no connection

  // --- Received messages, the oldest first. They aren't lost when the connection is closed. ---
  std::optional<NetMsg> DequeueMessage();
  std::optional<NetMsg> getRecvPackByCmdId(std::int32_t cmdId);
  // Some messages are delivered even during a pause. These functions remove and return the first such message with this
  // command.
  std::optional<NetMsg> getRecvPackByCmdIdDelayRemove(std::int32_t cmdId);           // for messages about the lobby
  std::optional<NetMsg> getRecvPackByCmdIdDelayRemoveGameTable(std::int32_t cmdId);  // for messages about the table
  const std::deque<NetMsg>& GetQueueGameMsg();
  std::int32_t GetQueueMsgLen() { return std::int32_t(GetQueueGameMsg().size()); }
  bool CheckHasCmdId(std::int32_t cmdId);
  void Clear();
  // Deletes all received messages, except:
  // - messages about the connection itself
  // - commands set by SetCustomIgnoreCmd
  // - messages of `cmdId` that are delivered even while the network is paused
  void ClearAndIgnore(std::int32_t cmdId);
  void ClearCloseCode();
  void SetCustomIgnoreCmd(std::vector<std::int32_t> ignoreCmdArray) { _customIgnoreArray = std::move(ignoreCmdArray); }
  const std::vector<std::int32_t>& GetCustomIgnoreCmd() const { return _customIgnoreArray; }

  // True if the gateway is behind a proxy, so that received messages have a second head. A change takes effect with the
  // next connect.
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
  // True from a successful connect until the connection breaks or the next connect begins.
  bool isConning = false;
  std::string _bufferSend;
  std::deque<NetMsg> _queueGameMsg;
  std::vector<std::int32_t> _customIgnoreArray;
  std::shared_ptr<Arrivals> arrivals_;  // messages that the transport's thread has received
  struct Link {
    // True if the main thread has been notified already, and will soon take the new messages.
    std::atomic<bool> reported = false;
  };
  // Reset when the connection is closed. From then on, callbacks of the transport's thread do nothing.
  std::shared_ptr<Link> link_;
};
