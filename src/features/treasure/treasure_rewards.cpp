// The last panel of a chest: the chest's reward, or some coins if none of the player's keys was the right one.

#include "api/goods.h"
#include "api/notify.h"
#include "api/user.h"
#include "features/treasure/panel_ids.h"
#include "features/treasure/treasure_data.h"
#include "features/treasure/treasure_system.h"
#include "features/treasure/treasure_views.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/treasure.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/pending_diamonds.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/ui_collect_coin.h"

namespace LayerID = Define::C_Layer::LayerID;

// Base class of panels that let a reward fly to the balance. The server has already paid the reward.
class TreasureReward : public SystemView {
  Element<Button> BtnCollect{*this, "BtnCollect"}, BtnClose{*this, "BtnClose"};

 protected:
  Element<Image> chest{*this, "chest"};
  msg::Sub<PlatEvent::Rsp_OpenCorTreasureChest> Answer() { return Data<TreasureRewardData>()->msg; }
  std::int64_t Diamonds() { return Answer()->chestReward ? *Answer()->chestReward->gold : 0; }
  std::int64_t Coins() { return Answer()->keySellCoin + (Answer()->chestReward ? *Answer()->chestReward->coin : 0); }

  void OnInit() override { chest->SetSprite(TreasureViews::Chest(Data<TreasureRewardData>()->kind)); }

 private:
  static constexpr int kStampsOfASpin = 1;
  bool isCollected_ = false;
  void OnClose() override {
    UnseenRewards::MarkSeen(TreasureViews::kRewardTitle,
                            GetSystem<INotifySystem>()->MergeReward(
                                Answer()->chestReward, PlatEvent::RewardInfo{.coin = *Answer()->keySellCoin}));
  }
  void OnListenButton() override {
    BtnCollect->Click([this] {
      if (!std::exchange(isCollected_, true)) StartRoutine(Collect());
    });
    BtnClose->Click([this] { ClickCloseButton(); });
  }
  // Adds the coins to the balance without an animation, and then shows new stamps.
  void CloseButton() override {
    if (isCollected_) return;
    GetModel<IUserModel>()->RevealCoins(Coins());
    const auto reward = Answer()->chestReward;
    CloseSelf();
    GetSystem<INotifySystem>()->ShowStampCollectAward(reward, {}, kStampsOfASpin);
  }
  Task<> Collect() {
    co_await Fly(UICollectCoinType::Coin, Coins());
    co_await Fly(UICollectCoinType::Diamond, Diamonds());
    const auto reward = Answer()->chestReward;
    CloseSelf();
    if (!reward || !reward->stamp) co_return BackToMain();
    GetSystem<INotifySystem>()->ShowStampCollectAward(reward, BackToMain, kStampsOfASpin);
  }
  static void BackToMain() { LayerManager::OpenPanel(LayerID::UITreasureMain, UITreasureMainData{.isBack = true}); }
  Task<> Fly(UICollectCoinType type, std::int64_t won) {
    constexpr float kPause = 0.2F;
    if (won < 1) co_return;
    co_await FlyToBalance(
        {.btn = BtnCollect, .parent = node, .startTrans = BtnCollect->node, .type = type, .coins = won}, *node);
    co_await Seconds(kPause);
  }
};

class UITreasureRewardSuc : public TreasureReward {
  Element<Text> lTip1{*this, "lTip1"}, lTotalWin{*this, "lTotalWin"};
  Element<Node> nAward{*this, "nAward"}, nTotalTip{*this, "nTotalTip"};
  Prototype<Node> pbItem{*this, "pbItem"};

  void OnInit() override {
    constexpr int kDigits = 9, kKeyDigits = 3;
    chest->SetSprite(TreasureViews::OpenChest(Data<TreasureRewardData>()->kind));
    PendingDiamonds::On(*node, Diamonds());
    lTip1->SetText("YOU UNLOCKED YOUR " + std::string(TreasureViews::kKinds[Data<TreasureRewardData>()->kind]) +
                   " CHEST!");
    nTotalTip->SetActive(Answer()->keySellCoin > 0);
    lTotalWin->SetText("TOTAL=" + ::Coins::TransGoldValue(Coins(), kDigits));
    if (Answer()->keySellCoin > 0) {
      const Node& keys = *pbItem.Make(nAward.Get());
      keys.Find("nTip")->SetActive(true);
      keys.Find("Value")->Get<Text>()->SetText(::Coins::TransSymbolValue(Answer()->keySellCoin, kKeyDigits));
    }
    auto content = Answer()->cfg;
    std::ranges::stable_sort(content, {}, [](const auto& goods) { return *goods->type; });
    for (const auto& goods : content) {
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
    constexpr int kDigits = 3;
    TreasureReward::OnInit();
    ContentValue->SetText(::Coins::TransSymbolValue(Coins(), kDigits));
  }
};
template const PanelClass& PanelOf<UITreasureRewardFail>();
