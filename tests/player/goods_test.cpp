#include "player/goods/goods_model.h"

#include "api/goods_ids.h"
#include "config_fixture.h"
#include "engine/ui.h"
#include "player/config/country_model.h"
#include "player/goods/goods_system.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/lounge.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatData/timed_props.msg.h"

using namespace PlatEvent;

namespace {

struct Goods : ConfigFixture {
  GoodsModel& model = *new GoodsModel;
  Ref<IGoodsSystem> system = GameApp::Interface().GetSystem<IGoodsSystem>();
  Goods() {
    Ship("GoodsConfig", R"({"ItemsCfg": [{"goodsType": 4, "goodsID": 7, "icon": "first"},
      {"goodsType": 4, "goodsID": 7, "icon": "again"}, {"goodsType": 4, "goodsID": 12, "subPropID": 1, "icon": "other"}]})");
    GameApp::Interface().RegisterModel<IGoodsModel>(&model);
  }
  template <class T>
  static msg::Sub<PropInfo> Prop(int kind, const T& prop) {
    return PropInfo{.propType = kind, .data = msg::Serialize(prop)};
  }
};

TEST_F(Goods, RowsAreFoundByTypeAndId) {
  EXPECT_EQ(model.GetLocalItemsCfg(4, 7, 0)->icon, "first");
  EXPECT_EQ(model.GetLocalItemsCfg(4, 12, 1)->icon, "head_12") << "built-in pictures replace configured ones";
  EXPECT_EQ(model.GetLocalItemsCfg(4, 99999, 0)->icon, "first") << "the type's first row stands in";
  EXPECT_FALSE(model.GetLocalItemsCfg(77, 1, 0));
  EXPECT_EQ(model.GetAllHeadList().size(), 23u + 17u);
}

TEST_F(Goods, ChangesFollowTheWholeState) {
  std::vector<msg::Sub<PropInfo>> all;
  for (int i = 0; i < 18; ++i)
    all.push_back(Prop(1, StampProp{.stampSeason = 1, .stampID = 100 + i, .arrPos = 17 - i, .totalNum = i % 2}));
  all.push_back(Prop(3, ExpireProp{.propID = 6, .subPropID = 2, .expireTime = 1, .totalNum = 1}));
  all.push_back(Prop(4, IslandStampProp{.stampID = 302, .totalNum = 5}));
  all.push_back(Prop(9, NormalProp{}));
  system->UpdateAllPropInfo(0, all);
  EXPECT_EQ(model.GetUserStampCount(1), 9);
  EXPECT_EQ(model.GetSeasonStampList(1)[0]->stampID, 117);
  EXPECT_EQ(model.GetUserStampBookCount(1, 1, nullptr), 4);
  EXPECT_EQ(model.GetUserShinyStampCount(1), 1) << "every ninth in the server's order";
  const auto island = model.GetIslandStampFullList(3);
  EXPECT_EQ(island.size(), 12u);
  EXPECT_EQ(island[1]->totalNum, 5);
  EXPECT_EQ(system->GetExpirePropCount(6, false), 1);
  EXPECT_EQ(system->GetExpirePropCount(6, true), 0) << "ran out long ago";

  system->UpdateAllPropInfo(2, {Prop(4, IslandStampProp{.stampID = 302, .totalNum = 9})});
  EXPECT_EQ(model.GetQuestCardNum(302), 5) << "an unknown kind of notice changes nothing";
  system->UpdateAllPropInfo(
      1, {Prop(4, IslandStampProp{.stampID = 302, .totalNum = 6}), Prop(2, NormalProp{.propID = 3, .totalNum = 8}),
          Prop(3, ExpireProp{.propID = 6, .subPropID = 2, .totalNum = 0, .incrNum = -1})});
  EXPECT_EQ(model.GetQuestCardNum(302), 6);
  EXPECT_EQ(model.GetNormalPropNum(3), 8);
  EXPECT_FALSE(model.GetExpireProp(6, 2)) << "used up";
}

TEST_F(Goods, TheInventoryFollowsEachChange) {
  system->UpdateAllPropInfo(0, {Prop(1, StampProp{.stampSeason = 1, .stampID = 5, .arrPos = 1, .totalNum = 1}),
                                Prop(1, StampProp{.stampSeason = 2, .stampID = 5, .arrPos = 1, .totalNum = 1}),
                                Prop(2, NormalProp{.propID = 3, .totalNum = 8}),
                                Prop(3, ExpireProp{.propID = 2, .subPropID = 0, .expireTime = 50, .totalNum = 1}),
                                Prop(3, ExpireProp{.propID = 2, .subPropID = 5, .expireTime = 100, .totalNum = 1}),
                                Prop(4, IslandStampProp{.stampID = 302, .totalNum = 5})});
  system->UpdateAllPropInfo(1, {Prop(1, StampProp{.stampSeason = 2, .stampID = 5, .arrPos = 4, .totalNum = 3}),
                                Prop(2, NormalProp{.propID = 3, .totalNum = 6}),
                                Prop(3, ExpireProp{.propID = 2, .subPropID = 5, .expireTime = 900, .totalNum = 2})});
  EXPECT_EQ(*model.GetUserStampInfo(1, 5)->totalNum, 1);
  EXPECT_EQ(*model.GetUserStampInfo(2, 5)->totalNum, 3);
  EXPECT_EQ(model.GetUserStampNum(2, 4), 3) << "it has got another place";
  EXPECT_EQ(model.GetNormalPropNum(3), 6);
  EXPECT_EQ(*model.GetExpireProp(2, 5)->expireTime, 900) << "its time was extended";
  EXPECT_EQ(*model.GetExpireProp(2, 5)->totalNum, 2);
  EXPECT_EQ(*model.GetExpireProp(2, 0)->expireTime, 50);
  EXPECT_EQ(model.ExpirePropList().size(), 2u);
  system->UpdateAllPropInfo(0, {Prop(2, NormalProp{.propID = 7, .totalNum = 1})});
  EXPECT_EQ(model.GetNormalPropNum(3), 0) << "a new state takes the old one's place";
  EXPECT_FALSE(model.GetExpireProp(2, 5));
  EXPECT_EQ(model.GetQuestCardNum(302), 0);
}

TEST_F(Goods, AreShownWithTheirPictureAndCount) {
  const auto row = [](int type, int id, const char* icon, int showType = 0) {
    return LocalItemsCfg{.goodsType = type, .goodsID = id, .icon = icon, .desc = " left", .showType = showType};
  };
  using namespace Define::C_Common;
  model.HandleItemsCfg({row(1, 0, "coins"), row(2, 0, "gems"), row(3, 2, "pack"), row(4, 2, "more_points"),
                        row(4, 6, "coupon"), row(4, 8, "stamp"), row(4, 71, "frame", 1), row(4, 72, "month", 3),
                        row(6, 20001, "token"), row(6, 30002, "chest")});
  const auto prop = [](int id, int seconds, int worth = 0) {
    return msg::Serialize(PropExpireCfg{.propID = id, .time = seconds, .extInt = worth});
  };
  const struct {
    GoodsCfg goods;
    UIGoodsDataType before;
    bool withWords;
    const char *count, *picture;
  } cases[] = {
      {{.type = 1, .num = 1'500}, UIGoodsDataType::Add, false, "1.5M", "coins"},
      {{.type = 2, .num = 30}, UIGoodsDataType::Add, false, "+30", "gems"},
      {{.type = 2, .num = 30}, UIGoodsDataType::Mul, true, "x30 left", "gems"},
      {{.type = 2, .num = 1}, UIGoodsDataType::Sign, false, "x1", "gems"},
      {{.type = 2, .num = 2}, UIGoodsDataType::Sign, false, "2", "gems"},
      {{.type = 3, .num = 3, .param = msg::Serialize(StampPackage{.type = 2, .star = 4})},
       UIGoodsDataType::Normal,
       false,
       "3",
       "pack"},
      {{.type = 4, .num = 1, .param = prop(2, 3600)}, UIGoodsDataType::Mul, true, "+60Mins", "more_points"},
      {{.type = 4, .num = 2, .param = prop(6, 60, 35)}, UIGoodsDataType::Mul, true, "x2", "35"},
      {{.type = 4, .num = 2, .param = prop(8, 60)}, UIGoodsDataType::Add, true, "+2", "stamp"},
      {{.type = 4, .num = 1, .param = prop(71, 60)}, UIGoodsDataType::Add, true, "+1 left", "frame"},
      {{.type = 4, .num = 1, .param = prop(72, 30 * 86400)}, UIGoodsDataType::Normal, false, "1", "month30"},
      {{.type = 6, .num = 7, .param = msg::Serialize(Pro_GoodsInfo{.id = 30002})},
       UIGoodsDataType::Mul,
       false,
       "x7",
       "chest"},
      {{.type = 30002, .num = 9}, UIGoodsDataType::Normal, false, "9", "chest"},
  };
  Node* const canvas = AddCanvas("screen");
  for (const auto& each : cases) {
    Image* const image = AddImage(canvas, "icon", {50, 50});
    Text* const count = AddText(canvas, "count", {50, 50}, "");
    system->ShowGoodsInfo(
        each.goods,
        {.image = image, .lCount = count, .bShowDesc = each.withWords, .imageScale = 0.5F, .type = each.before});
    EXPECT_EQ(count->GetText(), each.count) << each.picture;
    const std::string shown = image->sprite ? image->sprite->name : "";
    EXPECT_EQ(shown.substr(shown.rfind('/') + 1), each.picture);
    EXPECT_EQ(image->node->scale.x, 0.5F);
  }
}

TEST_F(Goods, UnknownCountriesCountAsTheDefault) {
  CountryModel countries;
  countries.HandleLocalCountryCfg({{.key = "US", .name = "United States"},
                                   {.key = "GB", .name = "Great Britain"},
                                   {.key = "GB_2", .name = "Wales"},
                                   {.key = "CN", .name = "China"},
                                   {.key = "GB", .name = "twice"}});
  struct Case {
    const char *key, *icon, *name;
  } cases[] = {{"GB", "GB", "Great Britain"}, {"GB_2", "GB", "Wales"},       {"GB_9", "GB", "Great Britain"},
               {"FR", "US", "United States"}, {"CN", "US", "United States"}, {"", "US", "United States"}};
  for (const Case& country : cases) {
    EXPECT_EQ(countries.GetCountryIcon(country.key), country.icon) << country.key;
    EXPECT_EQ(countries.GetCountryLocation(country.key), country.name) << country.key;
  }
  EXPECT_EQ(countries.GetAllCountry()[1].key, "GB") << "by name, without variants";
  EXPECT_EQ(countries.GetAllCountry().size(), 3u);
}

}  // namespace
