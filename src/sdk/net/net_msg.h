#pragma once
// A message as it is sent: a head of 16 bytes (big-endian), then a body. If the gateway is behind a proxy, a second
// head comes before them.

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

enum MsgType : std::uint8_t { MSG_TYPE_REQ = 1, MSG_TYPE_RSP = 2, MSG_TYPE_ERROR = 3 };

// Bits of MsgHead::mOption.
constexpr std::uint8_t kOptionPlain = 2;
constexpr std::uint8_t kOptionGzip = 4;

struct MsgHead {
  static constexpr std::int32_t protoLen = 16;

  std::int32_t mLen = 0;  // length of head and body, in bytes
  std::uint8_t mType = 0;
  std::int16_t mReserve = 0;
  std::int32_t mCmd = 0;
  std::int32_t mSeq = 0;
  std::uint8_t mOption = 0;

  void encodeHead(std::span<char, protoLen> bytes) const;
  bool decodeHead(std::string_view bytes);  // false if there are too few bytes, or mLen is negative
};

struct ProxyMsg {
  static constexpr std::int32_t protoLen = 16;

  std::int32_t mLen = 0;  // length of the whole message in bytes: this head, MsgHead and the body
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
  static constexpr std::int32_t MAX_LEN = 524288;  // maximum length of a whole message, in bytes

  std::optional<ProxyMsg> msgProxy;
  MsgHead msgHead;
  std::string msgBody;       // decompressed already if the message comes from FrameReader
  std::int64_t msgTime = 0;  // when the message was received or made, in Unix seconds

  // The whole message as bytes. The lengths in the heads must be set before.
  std::string ObjectToBytes() const;

  enum class Cut { Whole, Incomplete, Malformed };
  // Removes one message from the front of `bytes`, if it has arrived completely. Doesn't decompress the body.
  Cut BytesToObject(bool isConnSvr, std::string_view& bytes);
};

// Tells the gateway where a message belongs. The lowest 8 bits are the machine's ID (`scene`), the higher ones the
// game's.
std::int32_t GetRoute(std::int32_t scene);

// Unpacks gzip data. If the data is damaged, returns the part before the error. Returns none if the content is larger
// than `atMost` bytes.
std::optional<std::string> UnZip(std::string_view source, std::size_t atMost);
