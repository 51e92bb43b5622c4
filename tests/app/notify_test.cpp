#include "api/notify.h"

#include "../null_parts.h"
#include "../ui/panel_fixture.h"
#include "api/panels/features.h"
#include "api/panels/game.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/stamp.h"
#include "player/plat/plat_model.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/road.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "ui/panels/system_view.h"

using namespace PlatEvent;

// The test's panels have the names of real ones. The unnamed namespace prevents a conflict.
namespace {

class UIAward : public SystemView {
 public:
  static inline std::shared_ptr<UIAwardData> shown;
  void OnOpen() override { shown = Data<::UIAwardData>(); }
};
class UIStampCollectAward : public SystemView {
 public:
  static inline std::shared_ptr<UIStampCollectAwardData> shown;
  void OnOpen() override { shown = Data<UIStampCollectAwardData>(); }
};
static constexpr PanelRow kPanels[] = {{LayerID::UIAward, PanelOf<UIAward>},
                                       {LayerID::UIStampCollectAward, PanelOf<UIStampCollectAward>}};

struct Stamps : NullStampSystem {
  int CheckTypeStampNum(const std::vector<msg::Sub<StampInfo>>& stamps, int, int type) override {
    return type == 0 ? int(stamps.size()) : 0;
  }
};

struct Rewards : PanelFixture {
  Ref<INotifySystem> notify = GameApp::Interface().GetSystem<INotifySystem>();
  Rewards() {
    SetPanelClasses(kPanels);
    const Ref<IPlatModel> plat = GameApp::Interface().GetModel<IPlatModel>();
    PlatModel::Instance().UserInfo() = UserCommonInfo{.level = 10};
    PlatModel::Instance().PlatCfg().ensure().roadCfg = {UserNoviceRoadCfg{.pluginID = 6, .needLv = 10}};
    GameApp::Interface().RegisterSystem<IStampSystem>(new Stamps);
  }
  static msg::Sub<StampPackage> Pack(int stars = 1, int type = 1) {
    StampPackage pack;
    pack.stampList.push_back(StampInfo{.season = 1, .stampID = 5});
    pack.star = stars;
    pack.type = type;
    return pack;
  }
  static msg::Sub<PropExpireInfo> Prop(int id, int time) { return PropExpireInfo{.propID = id, .time = time}; }
  std::function<void()> Done() {
    return [this] { story += "done "; };
  }
};

TEST_F(Rewards, AreShownBeforeTheirStamps) {
  RewardInfo reward{.coin = 500, .stamp = Pack()};
  reward.propInfo = {Prop(6, 60), Prop(2, 60), Prop(6, 60), Prop(2, 90), Prop(6, 60)};
  notify->GetAwardByReward(std::move(reward), Done());
  ASSERT_EQ(Open(), "UIAward ");
  const auto& items = UIAward::shown->allAwardMsg;
  ASSERT_EQ(items.size(), 4u);
  EXPECT_EQ(items[0].num, 500);
  EXPECT_EQ(items[1].goodsID, 10004);
  EXPECT_EQ(items[2].num, 3) << "coupons are counted";
  EXPECT_EQ(items[3].num, 150) << "time is added up";
  UIAward::shown->closeBack();
  EXPECT_EQ(UIStampCollectAward::shown->stampPackage->star, 1);
  EXPECT_EQ(TakeLog(), "");
  UIStampCollectAward::shown->callback();
  EXPECT_EQ(TakeLog(), "done ");
}

TEST_F(Rewards, OfStampsOnlySkipTheAward) {
  RewardInfo reward{.stamp = Pack()};
  reward.propInfo = {Prop(2, 60)};
  notify->GetAwardByReward(std::move(reward), Done());
  EXPECT_EQ(Open(), "UIStampCollectAward ");
  notify->GetAwardByReward(nullptr, Done());
  notify->ShowNormalAwardGet(std::vector<UIAwardItemData>{}, Done());
  EXPECT_EQ(TakeLog(), "done ") << "nothing to show";
}

TEST_F(Rewards, AreMergedByTheirIds) {
  const auto reward = [](std::vector<int> goods, std::int64_t coin) {
    RewardInfo info{.coin = coin, .stamp = Pack()};
    for (const int id : goods) info.rewardGoods.push_back(Pro_GoodsInfo{.id = id, .type = 20, .num = id});
    info.propInfo = {Prop(2, 60)};
    return info;
  };
  const auto merged = notify->MergeReward(reward({5, 7}, 10), reward({7, 9}, 5));
  EXPECT_EQ(merged->coin, 15);
  ASSERT_EQ(merged->rewardGoods.size(), 3u);
  EXPECT_EQ(merged->rewardGoods[1]->num, 14);
  EXPECT_EQ(merged->propInfo[0]->time, 120);
  ASSERT_EQ(merged->stamp->stampList.size(), 1u);
  EXPECT_EQ(merged->stamp->stampList[0]->num, 2) << "both have brought it";

  INotifySystem::GoodsCfgs packs;
  for (const auto& pack : {Pack(3), Pack(2), Pack(3), Pack(3)})
    packs.push_back(GoodsCfg{.type = 3, .num = 2, .param = msg::Serialize(*pack)});
  notify->MergeSameStampPack(packs);
  ASSERT_EQ(packs.size(), 2u);
  EXPECT_EQ(packs[0]->num, 3);
}

}  // namespace
