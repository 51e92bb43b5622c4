#include <gtest/gtest.h>

#include "protocol/AchieveSystem.msg.h"
#include "protocol/Mail.msg.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"

using namespace std::literals;

namespace {

std::string Bytes(std::string_view hex) {
  std::string bytes;
  for (std::size_t i = 0; i < hex.size(); ++i)
    if (hex[i] != ' ') bytes += static_cast<char>(std::stoi(std::string(hex.substr(i++, 2)), nullptr, 16));
  return bytes;
}

std::string Hex(std::string_view bytes) {
  std::string hex;
  for (const unsigned char c : bytes)
    hex += std::string(hex.empty() ? "" : " ") + "0123456789ABCDEF"[c >> 4] + "0123456789ABCDEF"[c & 15];
  return hex;
}

struct Case {
  const char* what;
  const msg::MessageType& type;
  const char* in;
  const char* out;  // null: these bytes must be refused
};

TEST(Codec, ParseAndSerialize) {
  const Case cases[] = {
      {"empty body", PlatEvent::Rsp_UserDataReady::kType, "", ""},
      {"required field missing", PlatEvent::Rsp_Exception::kType, "08 05", "08 05"},
      {"packed in, unpacked out", PlatEvent::PlatCommonCfg::kType, "52 03 01 02 03", "50 01 50 02 50 03"},
      {"both forms append, an empty run adds nothing", PlatEvent::PlatCommonCfg::kType, "50 01 52 00 52 01 02",
       "50 01 50 02"},
      {"the last value counts", Slot2::TPosition::kType, "08 01 08 02", "08 02"},
      {"a sub-message that comes twice is merged", Slot2::TPosValInfo::kType, "0A 02 08 01 0A 02 10 02",
       "0A 04 08 01 10 02"},
      {"unknown field written last", Slot2::TPosition::kType, "98 06 07 10 02 08 01", "08 01 10 02 98 06 07"},
      {"unknown fields grouped by number", PlatEvent::Req_GetPlatInfo::kType, "28 01 38 02 28 03", "28 01 28 03 38 02"},
      {"unknown values of one number grouped by kind", PlatEvent::Req_GetPlatInfo::kType, "2A 00 2D 01 00 00 00 28 01",
       "28 01 2D 01 00 00 00 2A 00"},
      {"known number, wrong wire type", Slot2::TPosition::kType, "0A 01 07 10 02", "10 02 0A 01 07"},
      {"unknown group", Slot2::TPosition::kType, "2B 08 01 2C 08 01", "08 01 2B 08 01 2C"},
      {"negative int32", Slot2::TPosition::kType, "08 FF FF FF FF FF FF FF FF FF 01",
       "08 FF FF FF FF FF FF FF FF FF 01"},
      {"an int32 takes the low 32 bits", Slot2::TPosition::kType, "08 81 80 80 80 10", "08 01"},
      {"ends inside a varint", Slot2::TPosition::kType, "08 80", nullptr},
      {"ends inside a sub-message", Slot2::TPosValInfo::kType, "0A 04 08 01", nullptr},
      {"field number 0", Slot2::TPosition::kType, "00 01", nullptr},
      {"varint over ten bytes", Slot2::TPosition::kType, "08 FF FF FF FF FF FF FF FF FF FF 01", nullptr},
      {"length of 2^32 + 2", Slot2::TPosValInfo::kType, "0A 82 80 80 80 10 08 01", nullptr},
      {"negative length", Slot2::TPosValInfo::kType, "0A FF FF FF FF FF FF FF FF FF 01", nullptr},
      {"end-group without its start", Slot2::TPosition::kType, "0C", nullptr},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.what);
    const msg::Any parsed = msg::Parse(c.type, Bytes(c.in));
    ASSERT_EQ(parsed.has(), c.out != nullptr);
    if (!parsed) continue;
    EXPECT_EQ(Hex(msg::Serialize(*parsed.get())), c.out);
  }
}

TEST(Codec, DepthAndPartsAreBounded) {
  // Messages of the schemas are never nested this deep. But unknown fields can be groups, which can be nested without
  // limit.
  const auto groups = [](int depth) { return std::string(depth, '\x2B') + std::string(depth, '\x2C'); };
  EXPECT_TRUE(msg::Parse<Slot2::TPosition>(groups(100)));
  EXPECT_FALSE(msg::Parse<Slot2::TPosition>(groups(101)));
  EXPECT_FALSE(msg::Parse<Slot2::TPosition>(std::string(1'000'000, '\x2B')));

  const auto emptyItems = [](char tag, int count) {
    std::string bytes;
    for (int i = 0; i < count; ++i) bytes += {tag, '\0'};
    return bytes;
  };
  EXPECT_TRUE(msg::Parse<Slot2::TWheelInfo>(emptyItems('\x0A', 20'000)));
  EXPECT_FALSE(msg::Parse<Slot2::TWheelInfo>(emptyItems('\x0A', 20'001)));
  EXPECT_FALSE(msg::Parse<PlatEvent::MissionInfo>(emptyItems('\x1A', 20'001)));  // texts count as parts, too
}

TEST(Message, FieldsReadTheirDefaultsAndKeepPresence) {
  PlatEvent::UserBaseInfo info;
  EXPECT_EQ(info.frame, -1);
  EXPECT_FALSE(info.frame.has());
  info.frame = -1;  // -1 is the default value, but setting it makes the field present, so it is written
  EXPECT_EQ(Hex(msg::Serialize(info)), "58 FF FF FF FF FF FF FF FF FF 01");
  EXPECT_TRUE(msg::Equal(info, PlatEvent::UserBaseInfo{}));
  info.frame.clear();
  EXPECT_EQ(info.frame, -1);
  EXPECT_EQ(msg::Serialize(info), "");

  basehall::Mail mail{.content = "", .sendUser = "me"};
  EXPECT_EQ(Hex(msg::Serialize(mail)), "0A 00 52 02 6D 65");
  const basehall::Mail other;
  mail.title = other.title;  // only the value is copied, so the title is now set, although other.title isn't
  EXPECT_TRUE(mail.title.has());
  EXPECT_EQ(mail.sendUser->size() + mail.content->size(), 2u);
  EXPECT_EQ((msg::Field<std::string, msg::Text{"zh_CN"}>()), "zh_CN");
}

static_assert(!std::copy_constructible<Slot2::Rsp_Spin> && std::movable<Slot2::Rsp_Spin>);

TEST(Message, SubMessagesAreSharedAndAbsentOnesReadAsNone) {
  Slot2::Rsp_Spin spin{
      .betCoin = 30000, .featureList = {1, 2}, .themeInfo = {{.ngWin = 5, .winPos = {{{.x = 1, .y = 2}}}}}};
  EXPECT_FALSE(spin.freeGame);
  EXPECT_THROW(spin.freeGame->freeSpins = 1, msg::AbsentMessage);
  EXPECT_THROW(spin.featureList[2] = 1, msg::AbsentItem);
  EXPECT_THROW(spin.themeInfo->winLines.back(), msg::AbsentItem);

  const msg::Sub<Slot2::TThemeInfo> held = spin.themeInfo;
  held->ngWin += 2;
  held->winPos[0]->x = 7;
  EXPECT_EQ(spin.themeInfo->ngWin, 7);
  EXPECT_EQ(
      msg::ToText(spin),
      R"({ "betCoin": "30000", "featureList": [ 1, 2 ], "themeInfo": { "ngWin": "7", "winPos": [ { "x": 7, "y": 2 } ] } })");

  const msg::Sub<Slot2::Rsp_Spin> copy = msg::Clone(spin);
  EXPECT_TRUE(msg::Equal(*copy, spin));
  held->ngWin = 9;
  EXPECT_EQ(copy->themeInfo->ngWin, 7);
  EXPECT_FALSE(msg::Equal(*copy, spin));

  spin.freeGame.ensure();  // an empty sub-message differs from a missing one
  copy->themeInfo->ngWin = 9;
  EXPECT_FALSE(msg::Equal(*copy, spin));
}

TEST(Message, MergeAppendsListsAndOverwritesValues) {
  Slot2::Rsp_Spin to{.betCoin = 1, .featureList = {1}, .themeInfo = {{.ngWin = 5, .winPos = {{{.x = 1}}}}}};
  // `to` and `from` have the same themeInfo object.
  const Slot2::Rsp_Spin from{.coin = 3, .featureList = {2, 3}, .themeInfo = to.themeInfo};
  msg::Merge(to, from);
  EXPECT_EQ(
      msg::ToText(to),
      R"({ "betCoin": "1", "coin": "3", "featureList": [ 1, 2, 3 ], "themeInfo": { "ngWin": "5", "winPos": [ { "x": 1 }, { "x": 1 } ] } })");
}

TEST(Message, MergingAMessageIntoItselfDoublesItsLists) {
  Slot2::Rsp_Spin spin{.betCoin = 1, .featureList = {1, 2}, .themeInfo = {{.winPos = {{{.x = 1}}}}}};
  msg::Merge(spin, spin);
  EXPECT_EQ(
      msg::ToText(spin),
      R"({ "betCoin": "1", "featureList": [ 1, 2, 1, 2 ], "themeInfo": { "winPos": [ { "x": 1 }, { "x": 1 } ] } })");
}

TEST(Message, EqualMessagesHaveTheSameHash) {
  struct Pair {
    const char* what;
    const msg::MessageType& type;
    const char *a, *b;
    bool equal;
  };
  const Pair pairs[] = {
      {"absent and set to its default", PlatEvent::UserBaseInfo::kType, "", "58 FF FF FF FF FF FF FF FF FF 01", true},
      {"absent and empty part", Slot2::TPosValInfo::kType, "", "0A 00", false},
      {"unknown fields in another order", Slot2::TPosition::kType, "28 01 38 02", "38 02 28 01", true},
      {"other unknown fields", Slot2::TPosition::kType, "28 01", "28 02", false},
      {"0.0 and -0.0", Slot2::Req_Spin::kType, "1D 00 00 00 00", "1D 00 00 00 80", false},
      {"the same NaN", Slot2::Req_Spin::kType, "1D 00 00 C0 7F", "1D 00 00 C0 7F", true},
  };
  for (const Pair& pair : pairs) {
    SCOPED_TRACE(pair.what);
    const msg::Any a = msg::Parse(pair.type, Bytes(pair.a)), b = msg::Parse(pair.type, Bytes(pair.b));
    EXPECT_EQ(msg::Equal(*a.get(), *b.get()), pair.equal);
    EXPECT_EQ(msg::Hash(*a.get()) == msg::Hash(*b.get()), pair.equal);
  }
}

TEST(Message, Text) {
  EXPECT_EQ(msg::ToText(PlatEvent::Rsp_Exception{.cmd = 20017, .code = 5}), R"({ "cmd": 20017, "code": 5 })");
  EXPECT_EQ(msg::ToText(PlatEvent::Rsp_Exception{}), "{ }");
  EXPECT_EQ(msg::ToText(Slot2::TMapInfo{.msgBytes = "\xFF\0a"s}), R"({ "msgBytes": "/wBh" })");
  EXPECT_EQ(msg::ToText(PlatEvent::Rsp_GetAward{.ret = PlatEvent::AWARD_REPEAT}), R"({ "ret": "AWARD_REPEAT" })");
  EXPECT_EQ(msg::ToText(PlatEvent::Rsp_GetAward{.ret = 77}), R"({ "ret": 77 })");
  EXPECT_EQ(msg::ToText(basehall::Mail{.title = "a\xFF\"\n\x01 é"}), "{ \"title\": \"a\uFFFD\\\"\\n\\u0001 é\" }");
  EXPECT_EQ(msg::ToText(Slot2::Req_Spin{.speed = std::numeric_limits<float>::infinity()}),
            R"({ "speed": "Infinity" })");
}

}  // namespace
