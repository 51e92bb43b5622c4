#pragma once
// Splits received bytes into messages. This happens on the thread that receives them.

#include <atomic>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <string>

#include "sdk/net/net_msg.h"

// Received messages that the receiving thread passes on to the main thread.
struct Arrivals {
  // Limit for messages that the main thread hasn't handled yet, in bytes. Only a flood of messages exceeds it.
  static constexpr std::size_t kMaxWaitingSize = 64 << 20;
  static std::size_t Weight(const NetMsg& message) { return sizeof(NetMsg) + message.msgBody.size(); }

  // Moves all messages of `from` to the end of `to`. If `to` is empty, the two lists are swapped, which is faster.
  static void Append(std::deque<NetMsg>& to, std::deque<NetMsg>& from);

  std::mutex lock;
  std::deque<NetMsg> messages;
  std::atomic<std::size_t> waiting = 0;  // total Weight of all messages that aren't handled yet, here and in TCPClient
};

class FrameReader {
 public:
  static constexpr std::size_t kMaxInflatedSize = 8 << 20;

  // `report` is called on the receiving thread. `ret`: 0 if messages have arrived, else the error for which the
  // connection must be closed.
  FrameReader(std::shared_ptr<Arrivals> arrivals, bool isConnSvr, std::function<void(std::int32_t ret)> report)
      : arrivals_(std::move(arrivals)), _isConnSvr(isConnSvr), report_(std::move(report)) {}
  void OnRecvMessage(std::string_view bytes);

 private:
  std::int32_t ParseMessage(std::string_view& bytes, std::deque<NetMsg>& messages);
  void EnqueueMessages(std::deque<NetMsg>& messages);

  const std::shared_ptr<Arrivals> arrivals_;
  const bool _isConnSvr;
  const std::function<void(std::int32_t)> report_;
  std::string _bufferRecv;  // received bytes of a message that isn't complete yet
  bool broken_ = false;
};
