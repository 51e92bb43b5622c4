#include "api/game_app.h"
#include "api/notify.h"
#include "api/panels/game.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/shop.h"
#include "api/user.h"
#include "exhibits.h"
#include "features/shop/shop_model.h"
#include "player/plat/plat_model.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "shelf.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/award/award_data.h"

namespace LayerID = Define::C_Layer::LayerID;

namespace {

constexpr int kProp = 1, kGold = 2, kDiamond = 6, kThing = 20;

const UIAwardItemData kCoins{.num = 1'250'000, .type = kGold}, kDiamonds{.num = 75, .type = kDiamond};
const UIAwardItemData kVip{.goodsID = 10001, .num = 300, .type = kThing};
const UIAwardItemData kThings[] = {
    {.goodsID = 10004, .num = 3, .type = kThing},  {.goodsID = 2, .num = 7200, .type = kProp, .subPropID = 5},
    {.goodsID = 5, .num = 259'200, .type = kProp}, {.goodsID = 41001, .num = 1, .type = kProp},
    {.goodsID = 40014, .num = 1, .type = kProp},   {.goodsID = 100001, .num = 1'000'000'000, .type = kProp},
    {.goodsID = 30007, .num = 12, .type = kProp},
};

std::vector<UIAwardItemData> List(std::initializer_list<UIAwardItemData> first, int things) {
  std::vector<UIAwardItemData> list(first);
  for (int i = 0; i < things; ++i) list.push_back(kThings[i % std::size(kThings)]);
  return list;
}

}  // namespace

void ShowAwards(Node& stage) {
  GameApp& game = GameApp::Interface();
  game.GetModel<IUserModel>()->Gold(5'000'000);
  game.GetModel<IUserModel>()->Diamond(100);
  PlatEvent::PlatCommonCfg cfg;
  for (const auto& [level, needs] : {std::pair{2, 1000}, {3, 5000}})
    cfg.vipCfg.push_back(PlatEvent::VipCfg{.level = level, .needExp = needs});
  PlatModel::Instance().PlatCfg() = std::move(cfg);
  PlatModel::Instance().UserInfo() =
      PlatEvent::UserCommonInfo{.userVipInfo = PlatEvent::UserVipInfo{.vipLv = 2, .vipExp = 1200}};
  Text* const ended = AddText(&stage, "Ended", {300, 60}, "0", 40);
  ended->node->anchoredPosition = {0, 600};
  Shelf shelf{stage};
  const auto add = [&](const char* name, std::vector<UIAwardItemData> list, int tenths = 0) {
    shelf.Add(name, [&game, ended, list, tenths] {
      ShopModel::Instance().GachaPlayAwardAnim(tenths);
      game.GetSystem<INotifySystem>()->ShowNormalAwardGet(list, [ended = Ref(ended)] {
        if (ended) ended->SetText(std::to_string(std::stoi(ended->GetText()) + 1));
      });
    });
  };
  add("Coins", {kCoins});
  add("Both", {kCoins, kDiamonds});
  add("Capsule", {kDiamonds, kCoins}, 15);
  add("CoinsAndThings", List({kCoins}, 3));
  add("Few", List({}, 3));
  add("Many", List({}, 24));
  add("Vip", {kVip});
  add("All", List({kCoins, kDiamonds, kVip}, 7));
  shelf.Add("OneThing", [] { LayerManager::OpenPanel(LayerID::UIAwardSingle); });
  shelf.Add("ExpiredProps", [] {
    UIAwardPropExprieData data;
    for (const int id : {1, 8}) data.propExpireInfos.push_back(PlatEvent::PropExpireInfo{.propID = id});
    LayerManager::OpenPanel(LayerID::UIAwardPropExprie, std::move(data));
  });
}
