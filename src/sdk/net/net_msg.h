#pragma once
// One message on the wire: a head of 16 bytes (big-endian) and a body. In proxy mode a second head stands before it.

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

enum MsgType : std::uint8_t { MSG_TYPE_REQ = 1, MSG_TYPE_RSP = 2, MSG_TYPE_ERROR = 3 };

// Bits of mOption.
constexpr std::uint8_t kOptionPlain = 2;
constexpr std::uint8_t kOptionGzip = 4;

struct MsgHead {
  static constexpr std::int32_t protoLen = 16;

  std::int32_t mLen = 0;  // of head and body
  std::uint8_t mType = 0;
  std::int16_t mReserve = 0;
  std::int32_t mCmd = 0;
  std::int32_t mSeq = 0;
  std::uint8_t mOption = 0;

  void encodeHead(std::span<char, protoLen> bytes) const;
  bool decodeHead(std::string_view bytes);  // false when it is too short or mLen is negative
};

struct ProxyMsg {
  static constexpr std::int32_t protoLen = 16;

  std::int32_t mLen = 0;  // of both heads and the body
  std::uint8_t mType = 0;
  std::uint8_t mOption = 0;
  std::uint8_t type = 0;
  std::int32_t serverid = 0;
  std::uint8_t mCmd = 0;
  std::int32_t mSeq = 0;

  void encodeHead(std::span<char, protoLen> bytes) const;
  bool decodeHead(std::string_view bytes);
};

struct NetMsg {
  static constexpr std::int32_t PROXYMSG_HEAD_LEN = ProxyMsg::protoLen;
  static constexpr std::int32_t MSG_HEADER_LEN = MsgHead::protoLen;
  static constexpr std::int32_t MAX_LEN = 524288;  // no frame may announce more

  std::optional<ProxyMsg> msgProxy;
  MsgHead msgHead;
  std::string msgBody;       // inflated, when it came compressed
  std::int64_t msgTime = 0;  // Unix seconds at which it was received or built

  // The frame as it is sent. The heads' lengths are taken as they stand.
  std::string ObjectToBytes() const;

  enum class Cut { Whole, Incomplete, Malformed };
  // Takes one frame off the front of `bytes`, which are left alone when it is not whole. The body stays as it came.
  Cut BytesToObject(bool isConnSvr, std::string_view& bytes);
};

// The scene's low byte, and above it the game that is on.
std::int32_t GetRoute(std::int32_t scene);

// The content of a gzip stream, up to the first error, which is logged. None when it would exceed `atMost` bytes.
std::optional<std::string> UnZip(std::string_view source, std::size_t atMost);
