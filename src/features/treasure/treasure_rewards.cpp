// How a chest has ended.

#include "api/goods.h"
#include "api/panel_ids.h"
#include "api/sound.h"
#include "api/user.h"
#include "features/treasure/treasure_data.h"
#include "features/treasure/treasure_system.h"
#include "features/treasure/treasure_views.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/ui_collect_coin.h"

// The balance holds the reward already: the flight shows how it came.
class TreasureReward : public SystemView {
  Element<Button> BtnCollect{*this, "BtnCollect"};
  Element<Image> chest{*this, "chest"};

 protected:
  msg::Sub<PlatEvent::Rsp_OpenCorTreasureChest> Answer() { return Data<TreasureRewardData>()->msg; }
  std::int64_t Coins() { return Answer()->keySellCoin + (Answer()->chestReward ? *Answer()->chestReward->coin : 0); }

  void OnInit() override { chest->SetSprite(TreasureViews::Chest(Data<TreasureRewardData>()->kind)); }

 private:
  void OnListenButton() override {
    BtnCollect->Click([this] {
      BtnCollect->SetInteractable(false);
      StartRoutine(Collect());
    });
  }
  Task<> Collect() {
    const Ref<IUserModel> user = GetModel<IUserModel>();
    co_await Fly(UICollectCoinType::Coin, user->Gold(), Coins());
    co_await Fly(UICollectCoinType::Diamond, user->Diamond(), Answer()->chestReward ? *Answer()->chestReward->gold : 0);
    CloseSelf();
    LayerManager::OpenPanel(Define::C_Layer::LayerID::UITreasureMain, UITreasureMainData{.isBack = true});
  }
  Task<> Fly(UICollectCoinType type, std::int64_t now, std::int64_t won) {
    if (won < 1) co_return;
    const auto landed = std::make_shared<Promised<bool>>(*this);
    ::Coins::ShowCoinFlyAnimation({.btn = BtnCollect,
                                   .parent = node,
                                   .startTrans = BtnCollect->node,
                                   .type = type,
                                   .startGold = now - won,
                                   .endGold = now},
                                  *node, [landed] { landed->Set(true); });
    co_await *landed;
  }
};

class UITreasureRewardSuc : public TreasureReward {
  Element<Text> lTip1{*this, "lTip1"}, lSold{*this, "lSold"};
  Element<Node> nAward{*this, "nAward"}, nTotalTip{*this, "nTotalTip"};
  Prototype<Node> pbItem{*this, "pbItem"};

  void OnInit() override {
    constexpr int kDigits = 9;
    TreasureReward::OnInit();
    GetSystem<ISoundSystem>()->PlaySound("Regular_collection");
    lTip1->SetText("YOU UNLOCKED YOUR " + std::string(TreasureViews::kKinds[Data<TreasureRewardData>()->kind]) +
                   " CHEST!");
    nTotalTip->SetActive(Answer()->keySellCoin > 0);
    lSold->SetText("+" + ::Coins::TransGoldValue(Answer()->keySellCoin, kDigits) + " for your other keys");
    for (const auto& goods : Answer()->cfg) {
      const Node& item = *pbItem.Make(nAward.Get());
      GetSystem<IGoodsSystem>()->ShowGoodsInfo(*goods, {.image = item.Find("Icon")->Get<Image>(),
                                                        .lCount = item.Find("Value")->Get<Text>(),
                                                        .imageScale = item.Find("Icon")->scale.x,
                                                        .type = UIGoodsDataType::Add});
    }
  }
};
template const PanelClass& PanelOf<UITreasureRewardSuc>();

class UITreasureRewardFail : public TreasureReward {
  Element<Text> ContentValue{*this, "ContentValue"};
  void OnInit() override {
    constexpr int kDigits = 9;
    TreasureReward::OnInit();
    ContentValue->SetText(::Coins::TransGoldValue(Coins(), kDigits));
  }
};
template const PanelClass& PanelOf<UITreasureRewardFail>();
