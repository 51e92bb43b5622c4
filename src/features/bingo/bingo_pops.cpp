// The panels that open after a card's last spin: the offer of more spins, and the prize.

#include "api/activities.h"
#include "api/connection.h"
#include "api/game_app.h"
#include "api/goods_ids.h"
#include "api/payments.h"
#include "api/plat_net.h"
#include "api/report.h"
#include "api/shop.h"
#include "api/sound.h"
#include "base/texts.h"
#include "features/bingo/bingo_events.h"
#include "features/bingo/bingo_ladder.h"
#include "features/bingo/messages.h"
#include "features/bingo/panel_ids.h"
#include "features/bingo/razovo_system.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "rules/bingo.h"
#include "ui/coins/coins.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/pack_contents.h"
#include "ui/widgets/ui_collect_coin.h"
#include "ui/words.h"

using namespace PlatEvent;
using Define::C_Common::GoodsInfoType;
namespace LayerID = Define::C_Layer::LayerID;

static constexpr int kDigits = 9, kSpinGoods = 30013;

bool BringsSpins(const Rsp_CollectActiveAward& award) {
  return award.rewards &&
         std::ranges::any_of(award.rewards->rewardGoods, [](const auto& goods) { return goods->id == kSpinGoods; });
}

// Offers more spins. A purchase also raises the prizes for all lines, which the panel shows.
class UIRazovoPop : public SystemView {
  static constexpr int kProducts = 2;
  static constexpr const char* kName = "razovo";
  Element<Node> topInfo{*this, "topInfo"}, buyArea{*this, "buyArea"}, getAward{*this, "getAward"},
      bought{*this, "bg_buy"};
  Elements<Node> items_{*this, "item_{}", kProducts};
  Element<Text> coinTxt{*this, "coinTxt"}, awardTxt{*this, "awardTxt"}, plusPrice{*this, "plusPrice"};
  Element<Button> btn_close{*this, "btn_close"}, btn_end{*this, "btn_end"}, btn_continue{*this, "btn_continue"};
  Elements<Button> buy_{*this, "item_{}/btn_buy", kProducts};
  ButtonRequest buying_{*this, CACHE_BINGO_PAY_INDEX, {&btn_continue, &buy_[0], &buy_[1]}};

  IShopSystem::Product products_[kProducts];
  // Indexes in `products_`: the product that the player has chosen, and the one that was paid.
  int buyType_ = 0, paid_ = 0;
  bool isBought_ = false;

 public:
  UIRazovoPop() {
    NeedOpenAnim = true;
    NeedStopSpin = false;
  }

 private:
  std::int64_t Pool() { return Data<UIRazovoPopData>()->coin; }

  void OnInit() override {
    const BingoPrizes prizes = BingoPrizes::Of(Pool(), BingoPrizes::kNotBought);
    topInfo->GetOrAdd<BingoLadder>()->Show(prizes);
    topInfo->Get<BingoLadder>()->Reach(Data<UIRazovoPopData>()->lines);
    coinTxt->SetText(Coins::TransGoldValue(prizes.Top(), kDigits));
    // The top prize if the player buys the first pack of spins. Until a purchase, `paid_` is that pack's index, 0.
    awardTxt->SetText(Coins::TransGoldValue(BingoPrizes::Of(Pool(), paid_).Top(), kDigits));
    bought->SetActive(false);
    getAward->SetActive(false);
    if (Data<UIRazovoPopData>()->lines < 1) btn_end->SetCaption("END THE CARD");
    for (int i = 0; i < kProducts; ++i) {
      const bool isThere = prizes.cfg && std::size_t(i) < prizes.cfg->productCfg.size();
      if (isThere) ShowProduct(i, *prizes.cfg->productCfg[std::size_t(i)]);
      items_[i]->SetActive(bool(products_[i]));
    }
    btn_continue->Show(bool(products_[1]));
  }
  void ShowProduct(int place, const LevelRushProductCfg& cfg) {
    const auto product = products_[place] = GetSystem<IShopSystem>()->GetShopInfo(cfg.productID);
    if (!product) return;
    const std::string price = "$" + TextOf(*product->price);
    items_[place]->Find("btn_buy/price")->Get<Text>()->SetText(price);
    items_[place]->Find("num")->Get<Text>()->SetText("+" + TextOf(*cfg.bingoGive));
    for (const auto& goods : product->goods)
      if (goods->type == int(GoodsInfoType::Gold))
        items_[place]->Find("coins")->Get<Text>()->SetText("+ " + Coins::TransSymbolValue(goods->num, 3) + " COINS");
    if (place == 1) plusPrice->SetText(price);
  }

  // After a moment, shows how a purchase would raise the prizes.
  void OnOpen() override {
    constexpr double kPause = 0.5, kChangeTime = 0.5;
    GetSystem<ISoundSystem>()->PlaySound("razovo_buy");
    After(kPause, [] { GameApp::Interface().GetSystem<ISoundSystem>()->PlaySound("razovo_refresh"); });
    After(kPause + kChangeTime, [this] {
      if (buyArea->ActiveSelf()) ShowMore();
    });
  }
  void ShowMore() {
    const BingoPrizes now = BingoPrizes::Of(Pool(), BingoPrizes::kNotBought), more = BingoPrizes::Of(Pool(), paid_);
    topInfo->Get<BingoLadder>()->Raise(now, more);
    coinTxt->SetText(Coins::TransGoldValue(more.Top(), kDigits));
    bought->SetActive(true);
    PunchScale(*bought, {0.3F, 0.3F, 0}, 0.4F);
  }

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_end->Click([this] {
      if (isBought_) return;
      const UIRazovoEndPopData end{.coinPool = Pool(),
                                   .callBack = [] { GameApp::Interface().SendEvent(CloseBingoEvent{}); }};
      CloseSelf();
      LayerManager::OpenPanel(LayerID::UIRazovoEndPop, end);
    });
    btn_continue->Click([this] { Buy(1); });
    for (int i = 0; i < kProducts; ++i) {
      buy_[i]->Click([this, i] { Buy(i); });
      items_[i]->Find("btn_goods")->Get<Button>()->Click([this, i] { GoodsInfoClick(i); });
    }
  }
  // Before closing, asks whether to end the card. Shows the lower prizes that are paid if the player buys no spins.
  void CloseButton() override {
    buying_.End();
    const BingoPrizes now = BingoPrizes::Of(Pool(), BingoPrizes::kNotBought);
    topInfo->Get<BingoLadder>()->Raise(bought->ActiveSelf() ? BingoPrizes::Of(Pool(), paid_) : now, now);
    coinTxt->SetText(Coins::TransGoldValue(now.Top(), kDigits));
    bought->SetActive(false);
    buyArea->SetActive(false);
    getAward->SetActive(true);
    btn_close->Show(false);
  }

  // Tells the server for which card the player is buying spins. After the reply, the payment begins.
  void Buy(int type) {
    if (isBought_ || !buying_.Begin()) return;
    buyType_ = type;
    ReqCacheBingoPay(GetModel<RazovoModel>()->RazovoIndex);
  }
  void GoodsInfoClick(int type) {
    ShowPackContents(products_[type], kName, Define::C_Report::ZFSceneID::HallRazovo, false);
  }

  void OnListenEvent() override {
    // After a reconnect, loads the card again: it may have got the bought spins in the meantime.
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) {
      if (isBought_) return;
      CloseSelf();
      GetSystem<IRazovoSystem>()->GetRazovoInfo(GetModel<RazovoModel>()->RazovoIndex);
    });
    Listen<CacheBingoIndexEvent>([this](const CacheBingoIndexEvent&) {
      if (!buying_.End()) return;  // the player has pressed X since then
      GetSystem<IPayments>()->BuyShopItem(products_[buyType_], kName, Define::C_Report::ZFSceneID::HallRazovo);
    });
    Listen<RspNotifyPayResultEvent>([this](const RspNotifyPayResultEvent& event) {
      for (int i = 0; i < kProducts; ++i)
        if (products_[i] && products_[i]->itemID == *event.msg->itemId) paid_ = i;
    });
    Listen<CLevelAward2OpenOther>([this](const CLevelAward2OpenOther& event) {
      // Shows the spins that the player has bought. If this panel is closing, RazovoSystem shows them.
      if (Leaving() || !BringsSpins(*event.award)) return;
      isBought_ = true;
      event.call();
    });
    Listen<CLevelAwardEnd>([this](const CLevelAwardEnd&) {
      constexpr double kPause = 0.5;
      if (!isBought_) return;
      ShowMore();
      After(kPause, [this] {
        const auto cfg = BingoPrizes::Of(Pool(), paid_).cfg;
        CloseSelf();
        GetArchitecture().SendEvent(NotifyRazovoBuyEvent{.spinNum = *cfg->productCfg[std::size_t(paid_)]->bingoGive});
      });
    });
  }
};
template const PanelClass& PanelOf<UIRazovoPop>();

// Shows the card's prize, and collects it.
class UIRazovoEndPop : public SystemView {
  Element<Node> normal{*this, "pop_0"}, full{*this, "pop_1"};
  Element<Text> title{*this, "Title"}, lines{*this, "lines"}, coins{*this, "coins"};
  Element<Button> collect{*this, "btn_collect"};
  ButtonRequest prize_{*this, COLLECT_ACTIVE_REWARD};
  bool isPaid_ = false;  // true: the server has paid the prize, even if its reply came too late

 public:
  UIRazovoEndPop() {
    NeedOpenAnim = NeedCloseAnim = true;
    NeedStopSpin = false;
  }

 private:
  void OnInit() override {
    const auto card = GetModel<RazovoModel>()->RushRecv;
    const int won = card->bingoLine;
    const bool isFull = won == int(Bingo::kLines.size());
    normal->SetActive(!isFull);
    full->SetActive(isFull);
    lines->SetText(Words::Count(won, "LINE"));
    if (won < 1) title->SetText("CARD OVER"), collect->SetCaption("OK");
    const BingoPrizes prizes =
        BingoPrizes::Of(Data<UIRazovoEndPopData>()->coinPool, card->purchase > 0 ? 0 : BingoPrizes::kNotBought);
    coins->SetText(Coins::TransGoldValue(prizes.ForLines(won), kDigits));
  }

  void OnListenButton() override {
    collect->Click([this] { ClickCollect(); });
  }
  void ClickCollect() {
    if (isPaid_ || !prize_.Begin()) return;
    GetNet<IPlatNet>()->ReqCLevelAward(
        int(CLevel::NewLevelRush), -1, 0,
        msg::Serialize(LevelRushCollect{.colType = 1, .order = GetModel<RazovoModel>()->RazovoIndex}));
  }

  void OnListenEvent() override {
    Listen<CLevelAward2OpenOther>([this](const CLevelAward2OpenOther& event) {
      if (event.award->type != int(CLevel::NewLevelRush) || BringsSpins(*event.award)) return;
      if (std::exchange(isPaid_, true)) return;
      Fly(event.award->rewards ? std::int64_t(event.award->rewards->coin) : 0);
    });
  }
  // Shows how the paid coins fly to the balance. If `won` is 0, the prize was paid before, and no coins fly.
  void Fly(std::int64_t won) {
    if (won < 1) return CloseCard();
    Coins::ShowCoinFlyAnimation({.btn = collect, .parent = node, .startTrans = collect->node, .coins = won}, *node,
                                [self = Ref(this)] {
                                  if (self) self->CloseCard();
                                });
  }
  void CloseCard() {
    GetSystem<IRazovoSystem>()->RevertData();
    CloseSelf(std::exchange(Data<UIRazovoEndPopData>()->callBack, nullptr));
  }
};
template const PanelClass& PanelOf<UIRazovoEndPop>();
