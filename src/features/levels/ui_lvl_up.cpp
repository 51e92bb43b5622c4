#include <cmath>

#include "api/level.h"
#include "api/slot.h"
#include "api/sound.h"
#include "api/vip_model.h"
#include "base/texts.h"
#include "player/plat/level_bonus.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/ui_collect_coin.h"

// Shows a new level if it brings more than coins: a higher multiplier of rewards, or higher bets.
class UILvlUp : public SystemView {
  Element<Node> Info{*this, "Info"}, infoBet{*this, "infoBet"}, GoldImg{*this, "GoldImg"}, nVip{*this, "nVip"};
  Element<Text> PreLv{*this, "PreLv"}, CurLv{*this, "CurLv"}, PreBet{*this, "PreBet"}, CurBet{*this, "CurBet"},
      Lvl{*this, "Lvl"}, GoldWin{*this, "GoldWin"}, VipWin{*this, "VipWin"};
  Element<Button> Btn{*this, "Btn"};
  std::int64_t coins_ = 0;
  bool isCollected_ = false;

 public:
  UILvlUp() { NeedOpenAnim = BNeedShowSound = true; }

 private:
  void OnInit() override {
    constexpr int kCoins = 2, kThing = 20, kVipPoints = 10001, kRewardDigits = 9, kBetDigits = 13;
    const auto data = Data<UILvlUpData>();
    Lvl->SetText(TextOf(*data->lvl->pointLvl));
    Info->SetActive(data->lastMult < data->curMult);
    PreLv->SetText("x" + TextOf(data->lastMult));
    CurLv->SetText("x" + TextOf(data->curMult));
    std::int64_t points = 0;
    for (const auto& goods : data->lvl->rewardGoods) {
      if (goods->type == kCoins) coins_ = goods->num;
      if (goods->type == kThing && goods->id == kVipPoints) points = goods->num;
    }
    GoldWin->SetText(Coins::TransGoldValue(coins_, kRewardDigits));
    VipWin->SetText("+" + TextOf(points) + " VIP points");
    nVip->SetActive(points > 0 && !GetModel<IVipModel>()->IsNewVip());

    auto& maxBets = GetModel<ISlotGameModel>()->LevelUpChangeMaxBetCache;
    infoBet->SetActive(!maxBets.empty() && !data->bMultChange);
    if (maxBets.empty()) return;
    PreBet->SetText(Coins::TransGoldValue(maxBets.front().first, kBetDigits));
    CurBet->SetText(Coins::TransGoldValue(maxBets.front().second, kBetDigits));
    maxBets.erase(maxBets.begin());
  }
  void OnOpen() override { GetSystem<ISoundSystem>()->PauseMusic(); }
  void OnListenButton() override {
    Btn->Click([this] { Collect(); });
  }

  void Collect() {
    if (std::exchange(isCollected_, true)) return;
    const auto data = Data<UILvlUpData>();
    if (coins_ < 1 || !data->goldShowTrans) return CloseSelf();
    Coins::ShowCoinFlyAnimation(
        {.btn = Btn,
         .parent = node,
         .startTrans = GoldImg.Get(),
         .endPos = data->goldShowTrans->Position(),
         .goldPos = data->goldShowTrans->Position(),
         .coins = coins_,
         .time = 0.5F},
        *node,
        [self = Ref(this)] {
          if (self) self->CloseSelf();
        },
        false);
  }
  // The callback lets the level bar show the next level. It is called in OnClose(), as this panel can close in several
  // ways.
  void OnClose() override {
    GetSystem<ISoundSystem>()->ResumeMusic();
    if (const auto call = std::exchange(Data<UILvlUpData>()->callback, nullptr)) call();
  }
};
template const PanelClass& PanelOf<UILvlUp>();

// Explains the multiplier of rewards: the parts from the level and from the VIP tier, and the total.
class UILvlInfo : public SystemView {
  Element<Text> TotalMult{*this, "TotalMult"}, NormalMult{*this, "NormalMult"}, VipMult{*this, "VipMult"};
  Element<Button> Mask{*this, "Mask"};

 public:
  UILvlInfo() { NeedOpenAnim = BNeedShowSound = true; }

 private:
  void OnInit() override {
    const LevelBonus bonus = LevelBonus::Own();
    NormalMult->SetText("x" + TextOf(bonus.ofLevel));
    VipMult->SetText("x" + TextOf(bonus.ofTier));
    TotalMult->SetText("x" + bonus.Total());
  }
  void OnListenButton() override {
    Mask->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UILvlInfo>();
