#pragma once
// A message as it is sent: a head of 16 bytes (big-endian) and a body. In proxy mode, a second head comes first.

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

  std::int32_t mLen = 0;  // bytes of head and body
  std::uint8_t mType = 0;
  std::int16_t mReserve = 0;
  std::int32_t mCmd = 0;
  std::int32_t mSeq = 0;
  std::uint8_t mOption = 0;

  void encodeHead(std::span<char, protoLen> bytes) const;
  bool decodeHead(std::string_view bytes);  // false: too few bytes, or a negative mLen
};

struct ProxyMsg {
  static constexpr std::int32_t protoLen = 16;

  std::int32_t mLen = 0;  // bytes of both heads and the body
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
  static constexpr std::int32_t MAX_LEN = 524288;  // longest frame allowed, in bytes

  std::optional<ProxyMsg> msgProxy;
  MsgHead msgHead;
  std::string msgBody;       // decompressed in messages from FrameReader
  std::int64_t msgTime = 0;  // time at which the message was received or built, in Unix seconds

  // The frame's bytes. The lengths in the heads must be set already.
  std::string ObjectToBytes() const;

  enum class Cut { Whole, Incomplete, Malformed };
  // Removes one frame from the front of `bytes`, if a whole one is there. Doesn't decompress the body.
  Cut BytesToObject(bool isConnSvr, std::string_view& bytes);
};

// A message's route: the scene's low byte, with the current game's ID in the bits above.
std::int32_t GetRoute(std::int32_t scene);

// Unpacks a gzip stream, up to the first error, which is logged. None: it would exceed `atMost` bytes.
std::optional<std::string> UnZip(std::string_view source, std::size_t atMost);
