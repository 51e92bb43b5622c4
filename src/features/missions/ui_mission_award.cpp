// The dialog with the reward of a mission or of a chest.

#include "api/client_state.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/level.h"
#include "api/mission.h"
#include "api/notify.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "engine/frame.h"
#include "engine/ui/layout.h"
#include "features/missions/mission_events.h"
#include "features/missions/mission_panels.h"
#include "features/missions/mission_system.h"
#include "features/missions/panel_ids.h"
#include "protocol/Mission.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/pending_diamonds.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/fit_picture.h"
#include "ui/widgets/ui_collect_coin.h"

using namespace PlatEvent;
using namespace Define::C_Common;
using msg::Sub;

class UIMissionAward : public SystemView {
  Element<Node> Award{*this, "Award"};
  Element<Text> Title{*this, "Title"};
  Prototype<Node> itemPrefab{*this, "itemPrefab"};
  Element<Button> CollectBtn{*this, "CollectBtn"};
  std::int64_t coins_ = 0, diamonds_ = 0;
  Ref<Node> coinIcon_, diamondIcon_;

 public:
  UIMissionAward() { BNeedShowSound = true; }

 private:
  void OnInit() override {
    const auto reward = Data<UIMissionAwardData>()->msg;
    if (!reward) return;
    Title->SetText(Data<UIMissionAwardData>()->title);
    const auto& more = reward->rewardInfo;
    coins_ = reward->coin + (more ? *more->coin : 0);
    diamonds_ = more ? *more->gold : 0;
    PendingDiamonds::On(*node, diamonds_);
    for (const auto& prop : more ? more->propInfo : std::vector<Sub<PropExpireInfo>>())
      AddRow(*GetSystem<IGoodsSystem>()->PropExpireInfoToPropExpireCfg(*prop));
    const auto iconOf = [](const Text& value) { return value.node->Parent()->Find("Icon"); };
    if (coins_ > 0) coinIcon_ = iconOf(AddRow({.type = GoodsCfgType::GOLD, .num = coins_}));
    if (diamonds_ > 0) diamondIcon_ = iconOf(AddRow({.type = GoodsCfgType::DIAMOND, .num = diamonds_}));
    if (reward->missionPoint > 0) AddRow({.type = GoodsCfgType::MissionPoint, .num = *reward->missionPoint});
    if (!more) return;
    for (const auto& goods : more->rewardGoods) {
      Text& value = AddRow({.type = GoodsCfgType::ShiWu, .num = *goods->num, .param = msg::Serialize(*goods)});
      if (goods->id == GoodsID::MissionTreasure) value.SetText(std::to_string(*goods->num) + " GOLD KEY");
    }
    if (more->stamp) AddPack(*more->stamp);
    GetArchitecture().SendEvent<UpdateDoubleEvent>();
  }

  Text& AddRow(const GoodsCfg& goods) {
    constexpr int kDigits = 14;
    const Node& row = *itemPrefab.Make(Award.Get());
    Image& icon = *row.Find("Icon")->Get<Image>();
    Text& value = *row.Find("Value")->Get<Text>();
    const bool isPoints = goods.type == GoodsCfgType::MissionPoint;
    row.Find("Point")->SetActive(isPoints);
    icon.Show(!isPoints);
    if (isPoints) return value.SetText(std::to_string(*goods.num) + " CHEST POINTS"), value;
    const float place = icon.node->Size().y;
    GetSystem<IGoodsSystem>()->ShowGoodsInfo(goods, {.image = Ref(&icon), .lCount = Ref(&value)});
    FitPicture(icon, place, 1);
    if (goods.type == GoodsCfgType::GOLD) value.SetText(Coins::TransGoldValue(goods.num, kDigits));
    return value;
  }
  void AddPack(const StampPackage& pack) {
    constexpr const char* kPacks[] = {"1 COMMON STAMP", "1 ROYAL STAMP", "1 DREAM STAMP"};
    Text& value = AddRow({.type = GoodsCfgType::STAMP, .num = 1, .param = msg::Serialize(pack)});
    if (const auto kind = std::size_t(*pack.type); kind < std::size(kPacks)) value.SetText(kPacks[kind]);
  }
  void AddRow(const PropExpireCfg& prop) {
    const PropId kind{*prop.propID};
    const std::string length =
        FixedText(double(*prop.time) / kHourSeconds, prop.time % kHourSeconds == 0 ? 0 : 1) + "H";
    const std::string words = kind == PropId::DOUBLE_EXP      ? length + " DOUBLE XP"
                              : kind == PropId::DOUBLE_COIN   ? length + " LEVEL BURST"
                              : kind == PropId::MYSTIC_STAMPS ? "MYSTIC STAMP"
                                                              : "";
    if (words.empty()) return;
    // Each mystic stamp has its own `subPropID`, but all mystic stamps share the icon of `subPropID` 0.
    const PropExpireCfg look{
        .propID = *prop.propID, .time = *prop.time, .subPropID = kind == PropId::MYSTIC_STAMPS ? 0 : *prop.subPropID};
    AddRow({.type = GoodsCfgType::Prop, .num = *prop.time, .param = msg::Serialize(look)}).SetText(words);
  }

  void OnOpen() override {
    // Shrinks the rows if they don't fit between the title and the button.
    const float fit = std::min(1.F, Award->Size().y / PreferredSize(*Award).y);
    Award->scale = {fit, fit, 1};
    constexpr int kLeadsToReward = 2;
    constexpr float kPopTime = 0.3F;
    const auto daily = GetModel<IMissionModel>()->DailyMission();
    // On days with doubled rewards, the button pops up. Legendary missions have no `coin`, and are never doubled.
    if (daily && daily->doulbeSt == 1 && Data<UIMissionAwardData>()->msg->coin > 0) {
      CollectBtn->node->scale = {0, 0, 1};
      ScaleTo(*CollectBtn->node, 1, kPopTime)->SetEase(Ease::OutBack);
    }
    if (GetModel<IClientState>()->MissionGude() != kLeadsToReward) return;
    After(0, [] {
      if (!LayerManager::OpenPanel(Define::C_Layer::LayerID::UIMissionCollectGuide))
        GameApp::Interface().GetModel<IClientState>()->MissionGude(-1);
    });
  }

  void OnListenButton() override {
    CollectBtn->Click([this] {
      CollectBtn->SetInteractable(false);
      StartRoutine(Collect());
    });
  }
  // Lets the coins and diamonds fly to the balance, to which the server has already added them.
  Task<> Collect() {
    const auto data = Data<UIMissionAwardData>();
    if (data->showsStamps && data->msg && data->msg->rewardInfo && data->msg->rewardInfo->stamp) {
      co_await MissionSystem::Instance().ShowStamps(data->msg->rewardInfo);
      constexpr double kPause = 0.4;
      co_await Seconds(kPause);
    }
    GetArchitecture().SendEvent<ClsoeMissionAwardEvent>();
    co_await FlyToBalance({.btn = CollectBtn, .parent = node, .startTrans = coinIcon_, .coins = coins_}, *node);
    co_await FlyToBalance({.btn = CollectBtn,
                           .parent = node,
                           .startTrans = diamondIcon_,
                           .type = UICollectCoinType::Diamond,
                           .coins = diamonds_},
                          *node);
    CloseSelf();
  }
};
template const PanelClass& PanelOf<UIMissionAward>();
