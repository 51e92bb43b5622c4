#include "sdk/net/frame_reader.h"

#include "base/debuger.h"
#include "engine/log.h"

namespace {

constexpr std::int32_t kMalformed = -2, kFailure = -3;

}  // namespace

void Arrivals::Append(std::deque<NetMsg>& to, std::deque<NetMsg>& from) {
  if (to.empty())
    to.swap(from);
  else
    std::ranges::move(from, std::back_inserter(to));
}

void FrameReader::OnRecvMessage(std::string_view bytes) {
  if (broken_) return;
  std::deque<NetMsg> messages;
  std::int32_t ret = 0;
  try {
    const bool continued = !_bufferRecv.empty();
    if (continued) bytes = _bufferRecv += bytes;
    const std::size_t before = bytes.size();
    ret = ParseMessage(bytes, messages);
    // Saves the unfinished message, unless the buffer already has exactly these bytes.
    if (!continued || bytes.size() != before) _bufferRecv = std::string(bytes);
  } catch (...) {
    LogException(std::current_exception(), "[SDK]:[TCP] -> ParseMessage");
    ret = kFailure;
  }
  const bool arrived = !messages.empty();
  EnqueueMessages(messages);
  if (ret == 0 && arrivals_->waiting > Arrivals::kMaxWaitingSize) {
    Debuger::LogError("[SDK]:[TCP] -> too many messages wait");
    ret = kMalformed;
  }
  broken_ = ret != 0;
  if (broken_ || arrived) report_(ret);
}

// Moves all complete messages from the front of `bytes` into `messages`. Returns 0, or an error that must close the
// connection.
std::int32_t FrameReader::ParseMessage(std::string_view& bytes, std::deque<NetMsg>& messages) {
  while (!bytes.empty()) {
    NetMsg message;
    const NetMsg::Cut cut = message.BytesToObject(_isConnSvr, bytes);
    if (cut != NetMsg::Cut::Whole) return cut == NetMsg::Cut::Malformed ? kMalformed : 0;
    if (message.msgHead.mOption & kOptionGzip) {
      auto content = UnZip(message.msgBody, kMaxInflatedSize);
      if (!content) return kMalformed;
      message.msgBody = std::move(*content);
    }
    messages.push_back(std::move(message));
  }
  return 0;
}

void FrameReader::EnqueueMessages(std::deque<NetMsg>& messages) {
  std::size_t weight = 0;
  for (const NetMsg& message : messages) {
    weight += Arrivals::Weight(message);
    if (message.msgHead.mType == MSG_TYPE_ERROR) Debuger::LogDebug("[SDK]:[TCPClient] -> push 收到消息 错误消息");
  }
  arrivals_->waiting += weight;
  std::lock_guard guard(arrivals_->lock);
  Arrivals::Append(arrivals_->messages, messages);
}
