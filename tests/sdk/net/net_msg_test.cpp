#include "sdk/net/net_msg.h"

#include <gtest/gtest.h>

#include "sdk/net/link_host.h"

using namespace std::string_literals;

namespace {

std::string Frame(std::int32_t length, std::size_t bodyBytes) {
  NetMsg message;
  message.msgHead = {.mLen = length, .mType = 2, .mCmd = 105};
  message.msgBody = std::string(bodyBytes, 'b');
  return message.ObjectToBytes();
}

std::string Proxied(std::int32_t length, const std::string& frame) {
  NetMsg message;
  message.msgProxy = {.mLen = length, .type = 7, .serverid = 0x01020304};
  return message.ObjectToBytes().substr(0, 16) + frame;
}

}  // namespace

TEST(NetMsg, TravelsInItsExactBytes) {
  linkHost.gameId = [] { return 1; };
  NetMsg beat;
  beat.msgHead = {.mLen = 18, .mType = 1, .mReserve = 300, .mCmd = 105, .mSeq = GetRoute(300), .mOption = 2};
  beat.msgBody = "\x08\x00"s;
  const std::string bytes = "\0\0\0\x12\x01\x02\x01\x2C\0\0\0\x69\0\0\x01\x2C\x08\0"s;
  EXPECT_EQ(beat.ObjectToBytes(), bytes);

  NetMsg read;
  std::string_view rest = bytes;
  ASSERT_EQ(read.BytesToObject(false, rest), NetMsg::Cut::Whole);
  EXPECT_TRUE(rest.empty());
  EXPECT_EQ(read.ObjectToBytes(), bytes);

  beat.msgProxy = {.mLen = 34, .mType = 1, .mOption = 2, .type = 3, .serverid = 0x04050607, .mCmd = 8, .mSeq = 9};
  EXPECT_EQ(beat.ObjectToBytes(), "\0\0\0\x22\x01\x02\x03\x04\x05\x06\x07\x08\0\0\0\x09"s + bytes);
}

TEST(NetMsg, IsCutOnlyWhenItIsWhole) {
  using enum NetMsg::Cut;
  const struct {
    const char* what;
    bool proxied;
    std::string bytes;
    NetMsg::Cut cut;
    std::size_t left = 0;
  } cases[] = {
      {"nothing but a head", false, Frame(16, 0), Whole},
      {"more behind it", false, Frame(20, 4) + "next", Whole, 4},
      {"half a head", false, Frame(16, 0).substr(0, 15), Incomplete},
      {"a byte short", false, Frame(20, 3), Incomplete},
      {"shorter than its head", false, Frame(15, 0), Malformed},
      {"no length", false, Frame(0, 0), Malformed},
      {"a negative length", false, Frame(-1, 0), Malformed},
      {"the longest", false, Frame(524288, 0), Incomplete},
      {"too long", false, Frame(524289, 0), Malformed},
      {"proxied", true, Proxied(36, Frame(20, 4)) + "next", Whole, 4},
      {"proxied, a byte short", true, Proxied(36, Frame(20, 3)), Incomplete},
      {"proxied, longer than the proxy says", true, Proxied(32, Frame(20, 3)), Incomplete},
      {"proxied, with a negative length", true, Proxied(-1, Frame(20, 4)), Malformed},
      {"proxied, too long", true, Proxied(524305, Frame(20, 4)), Malformed},
  };
  for (const auto& one : cases) {
    std::string_view rest = one.bytes;
    EXPECT_EQ(NetMsg().BytesToObject(one.proxied, rest), one.cut) << one.what;
    EXPECT_EQ(rest.size(), one.cut == Whole ? one.left : one.bytes.size()) << one.what;
  }
}
