#pragma once
// Cuts what a connection receives into messages, on the thread that receives.

#include <atomic>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <string>

#include "sdk/net/net_msg.h"

// Messages on their way from the receiving thread to the main thread.
struct Arrivals {
  // More than this would only wait if the gateway floods us.
  static constexpr std::size_t kMostWaiting = 64 << 20;
  static std::size_t Weight(const NetMsg& message) { return sizeof(NetMsg) + message.msgBody.size(); }

  // Puts all of `from` behind `to`; moves none of them when `to` is empty.
  static void Append(std::deque<NetMsg>& to, std::deque<NetMsg>& from);

  std::mutex lock;
  std::deque<NetMsg> messages;
  std::atomic<std::size_t> waiting = 0;  // the weight of all that were received and not taken, here or further on
};

class FrameReader {
 public:
  static constexpr std::size_t kMostInflated = 8 << 20;

  // `report` is called on the receiving thread: with 0 when messages arrived, else with the code for closing. Then
  // nothing more is read.
  FrameReader(std::shared_ptr<Arrivals> arrivals, bool isConnSvr, std::function<void(std::int32_t ret)> report)
      : arrivals_(std::move(arrivals)), _isConnSvr(isConnSvr), report_(std::move(report)) {}
  void OnRecvMessage(std::string_view bytes);

 private:
  std::int32_t ParseMessage(std::string_view& bytes, std::deque<NetMsg>& messages);
  void EnqueueMessages(std::deque<NetMsg>& messages);

  const std::shared_ptr<Arrivals> arrivals_;
  const bool _isConnSvr;
  const std::function<void(std::int32_t)> report_;
  std::string _bufferRecv;  // a message that is not whole yet
  bool broken_ = false;
};
