#include "../../null_parts.h"
#include "../../player/config_fixture.h"
#include "api/balance.h"
#include "api/notify.h"
#include "api/panels/game.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/shop.h"
#include "api/stamp.h"
#include "api/storage.h"
#include "api/user.h"
#include "coin_texts.h"
#include "features/shop/shop_model.h"
#include "framework/audio_kit.h"
#include "player/goods/goods_model.h"
#include "player/plat/plat_model.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/award/award_blocks.h"
#include "ui/widgets/award/award_data.h"
#include "ui/widgets/award/ui_award_item.h"

using namespace PlatEvent;

namespace {

constexpr int kProp = 1, kGold = 2, kDiamond = 6, kThing = 20, kVip = 10001;
UIAwardItemData Coins(std::int64_t num) { return {.num = num, .type = kGold}; }
UIAwardItemData Diamonds(std::int64_t num) { return {.num = num, .type = kDiamond}; }
UIAwardItemData Thing(int id = 10004) { return {.goodsID = id, .num = 1, .type = kThing}; }

struct Awards : ConfigFixture {
  Ref<IShopModel> shop = GameApp::Interface().GetModel<IShopModel>();
  Ref<IUserModel> user = GameApp::Interface().GetModel<IUserModel>();

  Awards() {
    user->Gold(5000);
    user->HideCoins(5000);
    user->Diamond(70);
    Hear<GoldChangeEvent>([](const GoldChangeEvent& e) { return "gold+" + std::to_string(e.NewGold - e.OldGold); });
    Hear<DiamondChangeEvent>([](const DiamondChangeEvent& e) {
      return "diamonds" + std::to_string(e.OldDiamond) + "-" + std::to_string(e.NewDiamond);
    });
  }
  Node& Show(std::vector<UIAwardItemData> list, std::string word = "done") {
    UIAwardData data{.allAwardMsg = std::move(list), .closeBack = [this, word] { story += word + " "; }};
    LayerManager::OpenPanel(LayerID::UIAward, std::move(data));
    Run(0.4);
    return Award();
  }
  static Node& Award() { return *LayerManager::FindPanel("UIAward")->node; }
  static bool Open() { return bool(LayerManager::FindPanel("UIAward")); }
  static void Collect(int presses = 1) {
    Button& button = *Award().FindDeep("BtnCollect")->Get<Button>();
    for (int i = 0; i < presses; ++i) button.FireClick();
  }
  static std::string Text(std::string_view path) { return Award().FindDeep(path)->GetBelow<::Text>()->GetText(); }
};

TEST_F(Awards, AddUpTheBalancesAndFlyThemOneAfterTheOther) {
  const std::vector<UIAwardItemData> list{Diamonds(20), Coins(100), Coins(200), Thing(), Coins(0), Coins(300)};
  Node& award = Show(list);
  EXPECT_EQ(Text("nGold"), CoinsOnScreen(600));
  EXPECT_EQ(Text("nDiamond"), "20");
  EXPECT_EQ(award.FindDeep("nAwardList")->ChildCount(), 1);
  EXPECT_EQ(TakeLog(), "diamonds50-50 ") << "they are still to come";
  user->Diamond(70);
  Run(0.1);
  EXPECT_EQ(TakeLog(), "diamonds70-70 diamonds50-50 ") << "also when the balance was only told once more";
  Collect();
  Run(1);
  EXPECT_EQ(TakeLog(), "gold+600 ");
  Run(2.4);
  EXPECT_EQ(TakeLog(), "") << "the diamonds follow when the coins are done";
  Run(0.3);
  EXPECT_EQ(TakeLog(), "diamonds50-70 ");
  Run(1.5);
  EXPECT_TRUE(Open());
  Run(0.3);
  EXPECT_EQ(TakeLog(), "done ");
  EXPECT_FALSE(Open());
}

TEST_F(Awards, EndOnceWhateverEndsThem) {
  struct Case {
    const char* what;
    std::vector<UIAwardItemData> list;
    std::function<void()> end;
    std::string_view story;
  };
  for (const Case& want : {Case{"nothing to fly", {Thing(), Thing(kVip)}, [] { Collect(2); }, "done "},
                           {"no list", {}, [] { Collect(); }, "done "},
                           {"closed", {Coins(1)}, [] { UIKit::CloseAllPanel(); }, "done gold+1 "},
                           {"closed in flight",
                            {Coins(1)},
                            [this] {
                              Collect();
                              Run(0.5);
                              UIKit::CloseAllPanel();
                            },
                            "done gold+1 "},
                           {"hidden in flight",
                            {Coins(1)},
                            [this] {
                              Collect();
                              Run(0.5);
                              LayerManager::HidePanel("UIAward");
                            },
                            "gold+1 done "}}) {
    user->RevealAllCoins();
    for (const UIAwardItemData& item : want.list) user->HideCoins(item.type == kGold ? item.num : 0);
    TakeLog();
    Show(want.list);
    want.end();
    Run(5);
    EXPECT_EQ(TakeLog(), want.story) << want.what;
    EXPECT_FALSE(Open()) << want.what;
  }
}

TEST_F(Awards, ThatComeTogetherAreShownOneAfterTheOther) {
  Show({Thing()}, "first");
  Show({Coins(7)}, "second");
  EXPECT_EQ(Award().FindDeep("nAwardList")->ChildCount(), 1) << "still the first one";
  Collect();
  Run(0.5);
  EXPECT_EQ(TakeLog(), "first ");
  EXPECT_EQ(Text("nGold"), CoinsOnScreen(7));
  Collect();
  Run(2.4);
  EXPECT_EQ(TakeLog(), "gold+7 ");
  EXPECT_TRUE(Open()) << "until its coins have flown";
  Run(1);
  EXPECT_EQ(TakeLog(), "second ");
  EXPECT_FALSE(Open());
}

class UISet : public SystemView {};

TEST_F(Awards, FollowThePageToWhichTheFirstOneLeads) {
  Ref<UISet> page;
  UIAwardData first{.allAwardMsg = {Thing()},
                    .closeBack = [&] { page = LayerManager::OpenPanel<UISet>(LayerID::UISet); }};
  LayerManager::OpenPanel(LayerID::UIAward, std::move(first));
  Show({Thing()}, "second");
  Collect();
  Run(2);
  EXPECT_TRUE(page);
  EXPECT_FALSE(Open());
  page->CloseSelf();
  Run(1);
  EXPECT_TRUE(Open());
}

TEST_F(Awards, AreLaidOutByWhatTheyHold) {
  struct Case {
    const char* what;
    std::vector<UIAwardItemData> list;
    float top, scale;
    std::optional<float> center, bottom;
    Vec2 cell;
  };
  const UIAwardItemData vip = Thing(kVip);
  constexpr Vec2 kSmallTile{110, 180}, kLargeTile{230, 270};
  for (const Case& want : {Case{"coins", {Coins(1)}, -65, 0.8f, {}, {}, kSmallTile},
                           {"all", {Coins(1), Diamonds(1), vip, Thing()}, 120, 0.6f, 65, -30, kSmallTile},
                           {"few tiles", {Thing(), Thing(), Thing()}, -42, 1, {}, 40, kLargeTile},
                           {"more tiles", std::vector(5, Thing()), -42, 1, {}, 40, kSmallTile},
                           {"VIP points", {vip}, -42, 1, 0, {}, kLargeTile}}) {
    Node& award = Show(want.list);
    const auto height = [&](const char* name) {
      Node* node = award.FindDeep(name);
      return node->ActiveSelf() ? std::optional(node->LocalPosition().y) : std::nullopt;
    };
    EXPECT_FLOAT_EQ(*height("nTop"), want.top) << want.what;
    EXPECT_EQ(award.FindDeep("nTop")->scale.x, want.scale) << want.what;
    EXPECT_EQ(height("nCenter"), want.center) << want.what;
    EXPECT_EQ(height("nBottom"), want.bottom) << want.what;
    EXPECT_EQ(award.FindDeep("nAwardList")->Get<GridLayout>()->cell, want.cell) << want.what;
    UIKit::CloseAllPanel();
    Run(0.02);
  }
}

TEST_F(Awards, OfTheCapsuleMachineAreMultiplied) {
  ShopModel::Instance().GachaPlayAwardAnim(15);
  Node& award = Show({Diamonds(2), Coins(1001)});
  Node& button = *award.FindDeep("BtnCollect");
  EXPECT_EQ(Text("mult"), "1.5X");
  EXPECT_EQ(Text("nGold"), CoinsOnScreen(1001)) << "the coins are, also behind diamonds";
  EXPECT_FALSE(button.Active());
  Run(3.3);
  EXPECT_EQ(Text("nGold"), CoinsOnScreen(1501));
  EXPECT_EQ(Text("nDiamond"), "2");
  EXPECT_TRUE(button.Active());
  TakeLog();
  Collect();
  Run(1);
  EXPECT_EQ(TakeLog(), "gold+1501 ");
  EXPECT_EQ(shop->GachaPlayAwardAnim(), -1);
}

TEST_F(Awards, LeadBackToACapsuleMachineThatHasChanged) {
  ShopModel::Instance().NotifyGachaChange(true);
  Show({Coins(10)});
  EXPECT_EQ(Text("BtnCollect"), "GET MORE!");
  Collect();
  Run(0.1);
  EXPECT_EQ(TakeLog(), "done ") << "without a flight";
}

// --- Parts of the award panel ---

TEST_F(Awards, EveryTileShowsWhatItIs) {
  Ship("GoodsConfig", R"({"ItemsCfg": [{"goodsType": 6, "goodsID": 20002, "icon": "berry", "desc": "Berry"},
                                       {"goodsType": 6, "goodsID": 40013, "icon": "thing"},
                                       {"goodsType": -3, "icon": "fast", "desc": "Fast"}]})");
  GameApp::Interface().RegisterModel<IGoodsModel>(new GoodsModel);
  auto* const tile = AddCanvas("screen")->Add<UIAwardItem>();
  struct Case {
    UIAwardItemData data;
    std::string_view sprite, count, desc;
  };
  for (const Case& want : {Case{Coins(1000), "award_icon1", "+1000", "COINS"},
                           {{.goodsID = 2, .num = 7200, .type = kProp, .subPropID = 5}, "goods_4_2_5", "+120", "Mins"},
                           {{.goodsID = 3, .num = 90, .type = kProp}, "goods_4_3", "+1", "Mins"},
                           {{.goodsID = 5, .num = 259'200, .type = kProp}, "goods_4_5_3", "", ""},
                           {{.goodsID = 8, .num = 4, .type = kProp}, "goods_4_8", "+1", ""},
                           {{.goodsID = 6, .num = 2, .type = kProp, .extInt = 33}, "33", "+2", ""},
                           {{.goodsID = 100001, .num = 2, .type = kProp}, "award_icon5", "+2", "Skip"},
                           {{.goodsID = 30007, .num = 2, .type = kProp}, "goods_6_30007", "+2", ""},
                           {{.goodsID = 100011, .num = 2, .type = kProp}, "goods_6_100011", "+2", ""},
                           {{.goodsID = 40013, .num = 1, .type = kProp}, "thing", "+1", ""},
                           {{.goodsID = 20002, .num = 9, .type = kProp}, "berry_0", "+9", "Berry"},
                           {{.num = 1, .type = -3}, "fast", "Fast", ""},
                           {{.goodsID = 40014, .num = 1, .type = kProp}, "frame_40014", "Frame", ""}}) {
    tile->UpdateItem(want.data);
    EXPECT_EQ(tile->node->FindDeep("spItem")->Get<Image>()->sprite->name, want.sprite);
    EXPECT_EQ(tile->node->FindDeep("lCount")->Get<::Text>()->GetText(), want.count) << want.sprite;
    EXPECT_EQ(tile->node->FindDeep("lDesc")->Get<::Text>()->GetText(), want.desc) << want.sprite;
  }
  const Ref<IStorageSystem> storage = GameApp::Interface().GetSystem<IStorageSystem>();
  EXPECT_EQ(storage->GetDataById<int>("NewFrame"), 1);
  EXPECT_EQ(storage->GetDataById<int>("NewHead"), 0);
  tile->UpdateScale(1.6f);
  const ::Text& count = *tile->node->FindDeep("lCount")->Get<::Text>();
  EXPECT_EQ(count.style.size, 50);
  EXPECT_FLOAT_EQ(count.node->anchoredPosition.y, -98.5f);
  EXPECT_FLOAT_EQ(tile->node->FindDeep("spItem")->scale.x, 0.35f * 1.6f);
}

TEST_F(Awards, VipPointsFillTheBarAcrossANewLevel) {
  const Ref<IPlatConfig> config = GameApp::Interface().GetModel<IPlatConfig>();
  PlatModel::Instance().PlatCfg().ensure().vipCfg = {
      VipCfg{.level = 0, .needExp = 0}, VipCfg{.level = 1, .needExp = 100}, VipCfg{.level = 2, .needExp = 1000},
      VipCfg{.level = 3, .needExp = 5000}};
  struct Case {
    int level, has, points;
    float before, between, after;
  };
  for (const Case& want : {Case{2, 1200, 300, 0.9f, 1, 0.24f},
                           {2, 1200, 100, 0.22f, 0.24f, 0.24f},
                           // The player gets VIP points for the first time.
                           {0, 50, 50, 0, 0.5f, 0.5f}}) {
    PlatModel::Instance().UserInfo() =
        UserCommonInfo{.userVipInfo = UserVipInfo{.vipLv = want.level, .vipExp = want.has}};
    auto* const block = AddCanvas("screen")->Add<UIAwardCenterVip>();
    block->UpdateItem({.num = want.points});
    const Image& bar = *block->node->FindDeep("progress")->Get<Image>();
    EXPECT_FLOAT_EQ(bar.fillAmount, want.before);
    Run(0.99);
    EXPECT_NEAR(bar.fillAmount, want.between, 0.01);
    Run(0.6);
    EXPECT_NEAR(bar.fillAmount, want.after, 1e-4);
  }
}

// --- Goods whose time has run out ---

struct ExpiredProps : PanelFixture {
  struct Stamps : NullStampSystem {
    std::string& story;
    explicit Stamps(std::string& story) : story(story) {}
    void AddMagiStamp(const msg::Sub<PropExpireInfo>& info) override { story += std::to_string(*info->propID) + " "; }
  };
  ExpiredProps() { GameApp::Interface().RegisterSystem<IStampSystem>(new Stamps(story)); }
  void Show(std::initializer_list<int> props, const char* word) {
    UIAwardPropExprieData data{.callback = [this, word] { story += word; }};
    for (const int id : props) data.propExpireInfos.push_back(PropExpireInfo{.propID = id});
    LayerManager::OpenPanel(LayerID::UIAwardPropExprie, std::move(data));
  }
  std::string Collect() {
    LayerManager::FindPanel("UIAwardPropExprie")->node->FindDeep("BtnCollect")->Get<Button>()->FireClick();
    return TakeLog();
  }
};

TEST_F(ExpiredProps, AreHandedOverOneByOne) {
  Show({1, 8, 3}, "done ");
  EXPECT_EQ(TakeLog(), "1 ");
  EXPECT_EQ(Collect(), "8 ");
  EXPECT_EQ(Collect(), "") << "no magic prop";
  EXPECT_EQ(Collect(), "done ");
  Run(0.02);
  Show({}, "empty ");
  EXPECT_EQ(Collect(), "empty ");
}

TEST_F(ExpiredProps, ThatComeLaterFollowAndNoneIsHandedOverTwice) {
  Show({1}, "first ");
  Show({8}, "second ");
  EXPECT_EQ(TakeLog(), "1 ");
  EXPECT_EQ(Collect(), "8 ");
  EXPECT_EQ(Collect(), "first second ");
}

}  // namespace
