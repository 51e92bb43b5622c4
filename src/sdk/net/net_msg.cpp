#include "sdk/net/net_msg.h"

#include <zlib.h>

#include <bit>

#include "base/debuger.h"
#include "base/texts.h"
#include "engine/time.h"
#include "sdk/net/link_host.h"

namespace {

template <class T>
void Put(char*& at, T value) {
  for (int shift = 8 * int(sizeof(T)); shift > 0;) *at++ = char(std::make_unsigned_t<T>(value) >> (shift -= 8));
}

template <class T>
void Take(const char*& at, T& value) {
  std::make_unsigned_t<T> bits = 0;
  for (std::size_t i = 0; i < sizeof(T); ++i) bits = decltype(bits)(std::uint64_t(bits) << 8 | std::uint8_t(*at++));
  value = T(bits);
}

// Calls `each` for every field of a message's head, in the order in which the fields are sent.
void Walk(auto& head, auto&& each) requires requires { head.mReserve; } {
  each(head.mLen), each(head.mType), each(head.mOption), each(head.mReserve), each(head.mCmd), each(head.mSeq);
}
void Walk(auto& head, auto&& each) requires requires { head.serverid; } {
  each(head.mLen), each(head.mType), each(head.mOption), each(head.type), each(head.serverid), each(head.mCmd);
  each(head.mSeq);
}

void Encode(const auto& head, char* at) {
  Walk(head, [&](auto value) { Put(at, value); });
}

bool Decode(auto& head, std::string_view bytes) {
  if (bytes.size() < std::size_t(head.protoLen)) return false;
  Walk(head, [at = bytes.data()](auto& value) mutable { Take(at, value); });
  return true;
}

}  // namespace

void MsgHead::encodeHead(std::span<char, protoLen> bytes) const { Encode(*this, bytes.data()); }

bool MsgHead::decodeHead(std::string_view bytes) {
  if (!Decode(*this, bytes)) return false;
  if (mLen >= 0) return true;
  Debuger::LogError(FormatText("len={0},mType={1},mOption={2},mReserve={3},mCmd={4},mSeq={5}", mLen, mType, mOption,
                               mReserve, mCmd, mSeq));
  return false;
}

void ProxyMsg::encodeHead(std::span<char, protoLen> bytes) const { Encode(*this, bytes.data()); }
bool ProxyMsg::decodeHead(std::string_view bytes) { return Decode(*this, bytes); }

std::string NetMsg::ObjectToBytes() const {
  std::string bytes;
  bytes.reserve(PROXYMSG_HEAD_LEN + MSG_HEADER_LEN + msgBody.size());
  char head[MsgHead::protoLen];
  if (msgProxy) {
    msgProxy->encodeHead(head);
    bytes.append(head, sizeof head);
  }
  msgHead.encodeHead(head);
  bytes.append(head, sizeof head);
  return bytes += msgBody;
}

NetMsg::Cut NetMsg::BytesToObject(bool isConnSvr, std::string_view& bytes) {
  std::string_view rest = bytes;
  if (isConnSvr) {
    if (rest.size() < PROXYMSG_HEAD_LEN + MSG_HEADER_LEN) return Cut::Incomplete;
    msgProxy.emplace().decodeHead(rest);
    if (msgProxy->mLen < 0 || msgProxy->mLen > MAX_LEN + PROXYMSG_HEAD_LEN) return Cut::Malformed;
    if (rest.size() < std::size_t(msgProxy->mLen)) return Cut::Incomplete;
    rest.remove_prefix(PROXYMSG_HEAD_LEN);
  }
  if (rest.size() < MSG_HEADER_LEN) {
    Debuger::LogDebug("[SDK]:[NetMsg] -> error msg len < 16");
    return Cut::Incomplete;
  }
  if (!msgHead.decodeHead(rest)) {
    Debuger::LogDebug("[SDK]:[NetMsg] -> error head can not decode");
    return Cut::Malformed;
  }
  if (msgHead.mLen < MSG_HEADER_LEN) {
    Debuger::LogDebug("[SDK]:[NetMsg] -> error body len < 0");
    return Cut::Malformed;
  }
  if (msgHead.mLen > MAX_LEN) return Cut::Malformed;
  if (rest.size() < std::size_t(msgHead.mLen)) return Cut::Incomplete;
  msgBody = std::string(rest.substr(MSG_HEADER_LEN, std::size_t(msgHead.mLen - MSG_HEADER_LEN)));
  msgTime = Time::WallMillis() / 1000;
  rest.remove_prefix(std::size_t(msgHead.mLen));
  bytes = rest;
  return Cut::Whole;
}

std::int32_t GetRoute(std::int32_t scene) {
  return std::int32_t(std::uint32_t(scene % 256) | std::uint32_t(linkHost.gameId()) << 8);
}

std::optional<std::string> UnZip(std::string_view source, std::size_t atMost) {
  z_stream stream{};
  constexpr int kGzipOnly = 16;
  if (inflateInit2(&stream, kGzipOnly + MAX_WBITS) != Z_OK) throw std::bad_alloc();
  std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, inflateEnd);

  std::string content;
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(source.data()));
  stream.avail_in = uInt(source.size());
  for (int result = Z_OK; result != Z_STREAM_END;) {
    // Allows one byte more than `atMost`. If that byte is used, the content is too large.
    const std::size_t done = content.size(), room = std::min(std::max(done, source.size() * 4 + 64), atMost + 1 - done);
    if (room == 0) return {};
    content.resize(done + room);
    stream.next_out = reinterpret_cast<Bytef*>(content.data() + done);
    stream.avail_out = uInt(room);
    result = inflate(&stream, Z_NO_FLUSH);
    content.resize(done + room - stream.avail_out);
    if (result != Z_OK && result != Z_STREAM_END) {
      Debuger::LogError("[SDK]:[TCP] -> unzip error : " +
                        std::string(stream.msg ? stream.msg : "the stream ends too early"));
      break;
    }
  }
  if (content.size() > atMost) return {};
  return content;
}
