// Tests finding messages and fields by their names, and parsing messages that are sent as bytes inside others.
#include <gmock/gmock.h>
#include <google/protobuf/descriptor.h>

#include "protocol/CommonDefine.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/SDK_LoadAllGameCfg.msg.h"
#include "protocol/Social3.msg.h"
#include "protocol/ThemeCommon.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/descriptors.h"
#include "protocol/payloads.h"
#include "protocol/property.h"

namespace {

using TableTypes = std::vector<msg::Sub<vexosdk::TableTypeCfg>>;

TEST(Names, FieldsAreWalkedAndFoundByName) {
  const vexosdk::Ans_GetGameCfg answer{.gameID = 7, .ttList = {{{.typeID = 101}}, {{.typeID = 102}}}};
  std::vector<std::string_view> names;
  for (const msg::Property& section : msg::Properties(answer)) names.push_back(section.name());
  EXPECT_THAT(names, testing::IsSupersetOf({"gameID", "serverID", "ttList"}));

  const auto tables = msg::FindProperty(answer, "ttList");
  ASSERT_TRUE(tables);
  EXPECT_EQ(tables->as<TableTypes>().at(1)->typeID, 102);
  EXPECT_EQ(msg::FindProperty(answer, "gameID")->as<std::int32_t>(), 7);
  EXPECT_EQ(msg::FindProperty(answer, "serverID")->as<std::int32_t>(), 0);
  EXPECT_FALSE(msg::FindProperty(answer, "TTLIST"));

  EXPECT_THROW(tables->as<std::int32_t>(), std::bad_cast);
  EXPECT_THROW(tables->as<std::vector<msg::Sub<vexosdk::TableNeedGoods>>>(), std::bad_cast);
  EXPECT_THROW(msg::FindProperty(answer, "gameID")->as<std::int64_t>(), std::bad_cast);
}

TEST(Names, PlaysAreFoundByTheirClassNames) {
  const msg::MessageType* type = FindPlay("slot2.TPlaySocial3");
  ASSERT_NE(type, nullptr);
  const msg::Any play = msg::Parse(*type, msg::Serialize(Slot2::TPlaySocial3{.finalPlayer = 4}));
  EXPECT_EQ(play.as<Slot2::TPlaySocial3>()->finalPlayer, 4);
  EXPECT_FALSE(play.as<Slot2::TLuckyPlay>());
  EXPECT_EQ(FindPlay("Slot2.TPlaySocial3"), nullptr);
  EXPECT_EQ(FindPlay("slot2.TPlaySocial5"), nullptr);
}

TEST(Names, AnInventoryEntryIsReadByItsKind) {
  const std::string coupon = msg::Serialize(PlatEvent::ExpireProp{.propID = 6, .extInt = 25});
  const msg::Any prop = ReadProp({.propType = 3, .data = coupon});
  ASSERT_TRUE(prop.as<PlatEvent::ExpireProp>());
  EXPECT_EQ(prop.as<PlatEvent::ExpireProp>()->extInt, 25);
  EXPECT_FALSE(ReadProp({.propType = 5, .data = coupon}));
  EXPECT_FALSE(ReadProp({.propType = 3, .data = "\x08"}));
}

TEST(Names, DescriptorsAreMadeOnRequest) {
  const auto& spin = msg::DescriptorOf(Slot2::Req_Spin::kType);
  EXPECT_EQ(spin.full_name(), "Slot2.Req_Spin");
  EXPECT_EQ(spin.index(), 2);
  EXPECT_EQ(spin.file(), &msg::DescriptorOf(Slot2::ThemeCommonReflection));
  EXPECT_EQ(spin.file()->dependency(0), &msg::DescriptorOf(Slot2::CommonDefineReflection));
}

TEST(Names, AMessageIsMadeFromText) {
  const msg::MessageType* type = msg::FindType("Slot2.Rsp_Spin");
  ASSERT_EQ(type, &Slot2::Rsp_Spin::kType);
  const auto spin = msg::FromText(*type, "betCoin: 30000 themeInfo { ngWin: 5 }").as<Slot2::Rsp_Spin>();
  EXPECT_EQ(spin->betCoin + spin->themeInfo->ngWin, 30005);
  EXPECT_EQ(msg::FindType("Slot2.Rsp_Spins"), nullptr);
  try {
    msg::FromText(*type, "betCoin: 30000\n bet: 1");
    FAIL();
  } catch (const std::invalid_argument& error) {
    EXPECT_THAT(error.what(), testing::HasSubstr("Slot2.Rsp_Spin: 2:5"));
  }
}

// Names of enumerators and of packages have two spellings, which must mean the same.
static_assert(slot2::FeatureFreeGame == Slot2::FEATURE_FREE_GAME);
static_assert(platEvent::UserRedisV2Info == PlatEvent::USER_REDIS_V2_INFO);

}  // namespace
