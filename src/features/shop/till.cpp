// A purchase, from the button to what the player sees of it. From the press on a price it is an order, until the
// phone's store has refused it, or the server says that it has handed over the goods: only that counts here. Then it is
// a purchase, and he is shown one after the other. With COLLECT he has seen it, which Receipts remembers. Whoever sold
// it is found by the product.

#include <numeric>

#include "api/activities.h"
#include "api/connection.h"
#include "api/level.h"
#include "api/moments.h"
#include "api/notify.h"
#include "api/panels/game.h"
#include "api/plat_net.h"
#include "api/purchase_scenes.h"
#include "api/scene.h"
#include "api/sdk_system.h"
#include "api/shop.h"
#include "api/treasure.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/time.h"
#include "features/shop/capsules/capsules.h"
#include "features/shop/panel_ids.h"
#include "features/shop/till.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "sdk/modules/gfw_shop_item.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/turns.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

static constexpr auto kMachine = "UIShopGashapon";  // of the capsules

void Till::OnInit() {
  AddShows();
  Moments::At(Moment::Stranger, *this, [this] {
    orders_.clear();
    isBuy_ = false;
  });
  Moments::At(Moment::Logout, *this, [this] { purchases_.clear(); });  // the server tells anew what he hasn't seen
  // Capsules that a lost line or a logout has cut off would multiply the next award, or keep it from him.
  Moments::At(Moment::Login, *this, [this] {
    const Ref<IShopModel> shop = GetModel<IShopModel>();
    shop->NotifyGachaChange() = false;
    shop->GachaPlayAwardAnim() = 0;
  });
  Listen<NetConnectEvent>([this](const NetConnectEvent& attempt) {
    receipts_.BeginLine();
    ExpectNews(attempt.ret);
  });
  Listen<RspGetUserStatsInfoEvent>([this](const RspGetUserStatsInfoEvent&) { receipts_.TakeAnswer(); });
  Listen<RspNotifyPayResultEvent>([this](const RspNotifyPayResultEvent& event) { Hear(event.msg); });
}

// Nothing is for sale from the press on a price until what it brought has been seen: what is offered meanwhile may be
// his by then.
bool Till::IsBuying() const { return IsShowing() || IsPaying(); }
bool Till::IsShowing() const {
  return std::ranges::any_of(purchases_, [](const Purchase& each) { return !each.shows.Done(); });
}
bool Till::IsPaying() const {
  return std::ranges::any_of(orders_, [](const Order& order) { return Time::RealNow() < order.until; });
}

// --- What is sold once ---

auto Till::OnceOf(const ProductInfo& product) const -> Once {
  const auto sold = once_.find(ItemSceneID(*product.scene));
  return sold == once_.end() ? Once() : sold->second(product);
}
std::string Till::WhyNot(const ProductInfo& product) {
  const Once once = OnceOf(product);
  if (once.isOver) return "This event has just ended";
  if (once.thing == 0) return {};
  if (once.isHis) return "You already have this";
  const bool isOnItsWay = std::ranges::any_of(orders_, [&](const Order& order) {
    const Product paid = order.isPaid ? GetSystem<IShopSystem>()->GetShopInfo(order.itemID) : nullptr;
    return paid && paid->scene == product.scene && OnceOf(*paid).thing == once.thing;
  });
  return isOnItsWay ? "You've already paid for this. You'll get it in a moment" : "";
}

// --- An order ---

void Till::BuyShopItem(const Product& product, const std::string& name, int zfSceneID) {
  Buy(product, name, GetDiffZFSceneId(zfSceneID)).Detach();
}

Task<> Till::Buy(Product product, std::string name, int scene) {
  constexpr double kDialogComes = 1.5;  // the phone's lies over the game, and may never answer
  constexpr int kOnItsWay = 5;          // frames: he may have paid for an earlier order this moment
  // What hasn't been told by now never will be, or he has seen it on another device.
  std::erase_if(orders_, [](const Order& order) { return order.isPaid && order.until < Time::RealNow(); });
  for (int frame = 0; frame < kOnItsWay && !orders_.empty() && !IsPaying(); ++frame) co_await NextFrame();
  if (const std::string why = WhyNot(*product); !why.empty()) {
    GetSystem<ISDKSystem>()->ShowToast(why);
    co_return GetNet<IPlatNet>()->ReqGetPlatInfo();
  }
  const bool isMore = product->scene == int(ItemSceneID::Gacha);  // of the pack that he is shown
  if (isMore ? IsPaying() : IsBuying()) {
    if ((IsShowing() && !isMore) || std::ranges::any_of(orders_, &Order::isPaid))
      GetSystem<ISDKSystem>()->ShowToast("One moment please");
    co_return;
  }
  orders_.push_back({.itemID = product->itemID, .until = Time::RealNow() + kDialogComes});
  const ::ItemInfo order{.id = product->itemID,
                         .count = 1,
                         .price = float(*product->price),
                         .name = name,
                         .scene_id = std::to_string(scene),
                         .sceneDetail = ""};
  BaseModule::Module<GFW_ShopItem>().GetShopItem(order, [this](bool success, const ::ItemInfo& item) {
    LogInfo(FormatText("zf result {0}, id {1}, price {2}, name {3}", success, item.id, item.price, item.name));
    HearPhone(success, item.id);
  });
}

static constexpr double kTold = 60;  // seconds in which the server says so

// Who presses a price while the phone still asks about another one is refused that, and only that.
void Till::HearPhone(bool isPaid, int itemID) {
  const auto answered = std::find_if(orders_.rbegin(), orders_.rend(), [&](const Order& order) {
    return !order.isPaid && (!isPaid || order.itemID == itemID);
  });
  if (answered == orders_.rend()) return;  // the server has told him already
  if (!isPaid) {
    orders_.erase(std::next(answered).base());
    return;
  }
  answered->isPaid = true;
  answered->until = Time::RealNow() + kTold;
  constexpr double kAtOnce = 0.5;  // the server may have told it already
  After(*this, kAtOnce, [this] {
    if (std::ranges::any_of(orders_, &Order::isPaid)) wait_.Begin();
  });
}

// What he has paid for he is told on the next line that lives, whenever that is.
void Till::ExpectNews(bool hasLine) {
  for (Order& order : orders_)
    if (order.isPaid && Time::RealNow() < order.until)
      order.until = hasLine ? Time::RealNow() + kTold : std::numeric_limits<double>::infinity();
}

void Till::EndOrder(int itemID) {
  wait_.End();
  std::erase_if(orders_, [itemID](const Order& order) { return order.itemID == itemID; });
}

int Till::GetDiffZFSceneId(int zfSceneID) {
  constexpr int kLobby = 200'000, kMachine = 300'000, kOwn = 100'000;
  return (GetSystem<ISceneSystem>()->IsInGame() ? kMachine : kLobby) + zfSceneID % kOwn;
}

// --- What the player sees of it ---

void Till::AddShows() {
  SellsOnce(ItemSceneID::Gacha, [](const ProductInfo& product) { return Once{.thing = *product.itemID}; });
  shows_[ItemSceneID::Shop] = [this](const Result& told) {
    ShowReward(told->rewardInfo, [this] { SendEvent<NotiffyShopAwardClose>(); });
  };
  // The chain of offers shows it itself, together with what it collects then.
  shows_[ItemSceneID::InfiShop] = [this](const Result& told) {
    GetModel<ICLevelModel>()->SaveResult() = told;
    SendEvent(CLevelInfiShopBEvent{told});
  };
}

// The server tells each on each new line until it hears that he has seen it.
void Till::Hear(const Result& told) {
  std::erase_if(purchases_, [](const Purchase& each) { return each.shows.Done(); });
  const std::string receipt = receipts_.Take(*told->info);
  const auto isIt = [&](const Purchase& each) { return std::ranges::count(*each.receipts, receipt) > 0; };
  if (Receipts::HasSeen(receipt) || std::ranges::any_of(purchases_, isIt)) return;
  const ItemSceneID scene = GetSystem<IShopSystem>()->JudgeItemSceneID(told->itemId);
  // Bingo's spins come in a message of their own then.
  if (!told->rewardInfo)
    told->rewardInfo = scene == ItemSceneID::BingoSpins ? msg::Sub<RewardInfo>(RewardInfo())
                                                        : GetSystem<INotifySystem>()->MergeAward({}, told->goods);
  EndOrder(told->itemId);
  if (scene == ItemSceneID::Gacha && BringToMachine(told, receipt)) return;
  const ReceiptList receipts = std::make_shared<std::vector<std::string>>(1, receipt);
  purchases_.push_back({receipts, ShowPurchase(told, receipts)});
}

// One purchase after the other, each to its end. A logout may come before that.
Task<> Till::ShowPurchase(Result told, ReceiptList receipts) {
  constexpr double kNewOffers = 0.5;  // seconds until the screens below know what is his now
  const ItemSceneID scene = GetSystem<IShopSystem>()->JudgeItemSceneID(told->itemId);
  // The server has just said so. By the time he is shown this one, it may have said so of the next.
  const bool hasOffer = scene == ItemSceneID::Shop && std::exchange(GetModel<IShopModel>()->NotifyGachaChange(), false);
  if (scene == ItemSceneID::Bank) co_await BreakPig(told->itemId);
  const Turn mine = co_await MyTurn(Comes::Purchase, *this);  // what else the purchase has brought comes after it
  isBuy_ = true;
  if (scene == ItemSceneID::Gacha)
    co_await Draw(told, {});
  else if (hasOffer && Capsules::Multiply(told->itemId))
    co_await OfferCapsules(told, receipts);
  else
    ShowAward(told);
  co_await SeeAward(*receipts);
  co_await RealSeconds(kNewOffers);
}

Task<> Till::BreakPig(int itemID) {
  constexpr double kBreaks = 3;  // seconds
  const Turn mine(Comes::Purchase, *this);
  GetNet<IPlatNet>()->ReqSaveInfo();
  SendEvent(PigPaidEvent{itemID});
  co_await RealSeconds(kBreaks);
}

// He has seen it as soon as he presses COLLECT, and not when a change of scenes closes it.
Task<> Till::SeeAward(std::vector<std::string> receipts) {
  const std::string place = GetSystem<ISceneSystem>()->GetCurSceneName();
  const Ref<UIPanel> award = LayerManager::FindPanel("UIAward");
  const auto data = award ? award->Info()->UIData.As<UIAwardData>() : nullptr;
  co_await Until([&] { return !award || award->Leaving() || data->isCollected; });
  if (place == GetSystem<ISceneSystem>()->GetCurSceneName())
    for (const std::string& receipt : receipts) receipts_.Saw(receipt);
  co_await Closed(award);
}

void Till::ShowAward(const Result& told) {
  const auto show = shows_.find(GetSystem<IShopSystem>()->JudgeItemSceneID(told->itemId));
  Guarded("the award of a purchase", [&] { show == shows_.end() ? ShowReward(told->rewardInfo) : show->second(told); });
}
void Till::ShowReward(const msg::Sub<RewardInfo>& reward, std::function<void()> then) {
  GetSystem<INotifySystem>()->GetAwardByReward(
      reward, [this, then] { GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Shop, then); });
}

// --- The capsule machine ---

// What he has bought he draws where the machine stands open. One that is offered with a pack is for that pack alone: he
// may have bought the same with an earlier one, and never drawn it. True: then it is shown with that pack.
bool Till::BringToMachine(const Result& told, const std::string& receipt) {
  const Ref<UIPanel> machine = LayerManager::FindPanel(kMachine);
  const auto offer = machine ? machine->Info()->UIData.As<UIShopGashaponData>() : nullptr;
  if (!offer || offer->msg) return false;
  if (const ReceiptList& pack = offer->pack) {
    if (GetModel<IShopModel>()->GachaID() != told->itemId || !Receipts::IsLater(receipt, pack->back())) return false;
    pack->push_back(receipt);
  }
  offer->msg = told;
  SendEvent<CapsulesPaidEvent>();
  return bool(offer->pack);
}

// Their award is also that of the pack, unless he says no. What was offered with an earlier one ends here.
Task<> Till::OfferCapsules(Result pack, ReceiptList receipts) {
  SendEvent<RspGachaCancleEvent>();
  const Ref<UIPanel> machine = LayerManager::OpenPanel(LayerID::UIShopGashapon, UIShopGashaponData{.pack = receipts});
  const auto offer = machine ? machine->Info()->UIData.As<UIShopGashaponData>() : nullptr;
  co_await Until([&] { return !machine || machine->Leaving() || offer->msg; });
  co_await Until(Turn::MayShowBought);
  if (!offer || !offer->msg) co_return ShowAward(pack);
  co_await Draw(offer->msg, pack);
}

// The award follows when he has seen what is in the balls, and nothing else is shown.
Task<> Till::Draw(Result capsules, Result pack) {
  if (!LayerManager::FindPanel(kMachine))
    LayerManager::OpenPanel(LayerID::UIShopGashapon, UIShopGashaponData{.msg = capsules});
  for (const char* const page : {kMachine, "UIGashaponEnd"}) co_await Closed(LayerManager::FindPanel(page));
  co_await Until(Turn::MayShowBought);
  const auto& balls = capsules->gachaMul;
  if (pack) GetModel<IShopModel>()->GachaPlayAwardAnim() = std::accumulate(balls.begin(), balls.end(), 0);
  ShowReward(Capsules::Award(*capsules, pack ? pack->rewardInfo : nullptr),
             [this] { SendEvent<NotiffyShopAwardClose>(); });
}
