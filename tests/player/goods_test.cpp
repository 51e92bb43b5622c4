#include "player/goods/goods_model.h"

#include "config_fixture.h"
#include "player/config/country_model.h"
#include "player/goods/goods_system.h"
#include "protocol/PlatData/lounge.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/stamps.msg.h"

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
