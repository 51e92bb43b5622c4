// A purchase, from the button to what the player sees of it. From the press on a price it is an order, until the
// phone's store has refused it, or the server says that it has handed over the goods: only that counts here. Then it is
// a purchase, and he is shown one after the other. With COLLECT he has seen it, which Receipts remembers. Whoever sold
// it is found by the product.

#include "api/activities.h"
#include "api/panels/game.h"
#include "api/plat_net.h"
#include "api/purchase_scenes.h"
#include "api/scene.h"
#include "api/sdk_system.h"
#include "api/treasure.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/time.h"
#include "features/shop/capsules/capsules.h"
#include "features/shop/panel_ids.h"
#include "features/shop/shop_system.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "sdk/modules/gfw_shop_item.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/turns.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

static constexpr auto kMachine = "UIShopGashapon";  // of the capsules

// Nothing is for sale from the press on a price until what it brought has been seen: what is offered meanwhile may be
// his by then.
bool ShopSystem::IsBuying() const {
  return IsShowing() || std::ranges::any_of(orders_, [](const Order& order) { return Time::RealNow() < order.until; });
}
// At the capsule machine he can buy more for what he is shown.
bool ShopSystem::IsShowing() const {
  return !LayerManager::FindPanel(kMachine) &&
         std::ranges::any_of(purchases_, [](const Purchase& each) { return !each.shows.Done(); });
}

// --- What is sold once ---

auto ShopSystem::OnceOf(const ProductInfo& product) const -> Once {
  const auto sold = once_.find(ItemSceneID(*product.scene));
  return sold == once_.end() ? Once() : sold->second(product);
}
std::string ShopSystem::WhyNot(const ProductInfo& product) {
  const Once once = OnceOf(product);
  if (once.thing == 0) return {};
  if (once.isHis) return "You already have this";
  const bool isOnItsWay = std::ranges::any_of(orders_, [&](const Order& order) {
    const Product paid = order.isPaid ? GetShopInfo(order.itemID) : nullptr;
    return paid && paid->scene == product.scene && OnceOf(*paid).thing == once.thing;
  });
  return isOnItsWay ? "You've already paid for this. You'll get it in a moment" : "";
}

// --- An order ---

void ShopSystem::BuyShopItem(const Product& product, const std::string& name, int zfSceneID, Call closed,
                             bool diffInGame) {
  Buy(product, name, diffInGame ? GetDiffZFSceneId(zfSceneID) : zfSceneID, std::move(closed)).Detach();
}

Task<> ShopSystem::Buy(Product product, std::string name, int scene, Call closed) {
  constexpr double kDialogComes = 1.5;  // the phone's lies over the game, and may never answer
  constexpr int kOnItsWay = 5;          // frames: he may have paid for an earlier order this moment
  // What hasn't been told by now never will be, or he has seen it on another device.
  std::erase_if(orders_, [](const Order& order) { return order.isPaid && order.until < Time::RealNow(); });
  for (int frame = 0; frame < kOnItsWay && !orders_.empty() && !IsBuying(); ++frame) co_await NextFrame();
  if (const std::string why = WhyNot(*product); !why.empty()) {
    GetSystem<ISDKSystem>()->ShowToast(why);
    co_return GetNet<IPlatNet>()->ReqGetPlatInfo();
  }
  if (IsBuying()) {
    if (IsShowing() || std::ranges::any_of(orders_, &Order::isPaid))
      GetSystem<ISDKSystem>()->ShowToast("One moment please");
    co_return;
  }
  orders_.push_back({.itemID = product->itemID, .until = Time::RealNow() + kDialogComes, .closed = std::move(closed)});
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
void ShopSystem::HearPhone(bool isPaid, int itemID) {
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
void ShopSystem::ExpectNews(bool hasLine) {
  for (Order& order : orders_)
    if (order.isPaid && Time::RealNow() < order.until)
      order.until = hasLine ? Time::RealNow() + kTold : std::numeric_limits<double>::infinity();
}

auto ShopSystem::EndOrder(int itemID) -> Call {
  wait_.End();
  Call closed;
  for (Order& order : orders_)
    if (order.itemID == itemID) closed = std::move(order.closed);
  std::erase_if(orders_, [itemID](const Order& order) { return order.itemID == itemID; });
  return closed;
}

int ShopSystem::GetDiffZFSceneId(int zfSceneID) {
  constexpr int kLobby = 200'000, kMachine = 300'000, kOwn = 100'000;
  return (GetSystem<ISceneSystem>()->IsInGame() ? kMachine : kLobby) + zfSceneID % kOwn;
}

// --- What the player sees of it ---

void ShopSystem::AddShows() {
  SellsOnce(ItemSceneID::Gacha, [](const ProductInfo& product) { return Once{.thing = *product.itemID}; });
  shows_[ItemSceneID::Shop] = [this](const Result& told) {
    ShowReward(told, [this] { SendEvent<NotiffyShopAwardClose>(); });
  };
  // The chain of offers shows it itself, together with what it collects then.
  shows_[ItemSceneID::InfiShop] = [this](const Result& told) {
    GetModel<ICLevelModel>()->SaveResult() = told;
    SendEvent(CLevelInfiShopBEvent{told});
  };
}

// The server tells each on each new line until it hears that he has seen it.
void ShopSystem::Hear(const Result& told) {
  std::erase_if(purchases_, [](const Purchase& each) { return each.shows.Done(); });
  const std::string receipt = receipts_.Take(*told->info);
  if (Receipts::HasSeen(receipt) || std::ranges::count(purchases_, receipt, &Purchase::receipt) > 0) return;
  if (!told->rewardInfo) told->rewardInfo = GetSystem<INotifySystem>()->MergeAward({}, told->goods);
  purchases_.push_back({receipt, ShowPurchase(told, receipt, EndOrder(told->itemId))});
}

// A turn of a machine comes to its end first, unless a screen covers it, and so does what other awards lead to. A
// server may tell it before he is there.
static bool MayShow(ItemSceneID scene, bool isItsTurn) {
  const bool isThere = !GameApp::Interface().GetSystem<ISceneSystem>()->GetCurSceneName().empty();
  const bool isFree = scene != ItemSceneID::Gacha || !LayerManager::FindPanel(kMachine);
  const bool isOver = isItsTurn || (!Turn::IsOn(Comes::Award) && !Turn::IsOn(Comes::Stamps));
  return isThere && isFree && isOver && Turn::MayShowBought();
}
// The pack that offers it waits for him. But it may be offered by itself after a login, and packs be told again there.
static bool MayShowAtMachine() {
  return GameApp::Interface().GetModel<IShopModel>()->GachaLstAwardInfo() || !Turn::IsOn(Comes::Award);
}

// One purchase after the other, each to its end. A logout may come before that.
Task<> ShopSystem::ShowPurchase(Result told, std::string receipt, Call closed) {
  constexpr double kNewOffers = 0.5;  // seconds until the screens below know what is his now
  const ItemSceneID scene = JudgeItemSceneID(told->itemId);
  if (scene == ItemSceneID::Bank) co_await BreakPig(closed);
  if (BringToMachine(told)) {
    co_await Until(MayShowAtMachine);
  } else {
    const Task<Turn> turn = MyTurn(Comes::Award, *this);  // a new tier that it has brought stands behind it
    co_await Until([&] { return MayShow(scene, turn.Done()); });
  }
  const Turn mine(Comes::Award, *this);  // what else the purchase has brought comes after it
  co_await ShowJackpot(told, receipt + " jackpot");
  const std::string place = GetSystem<ISceneSystem>()->GetCurSceneName();
  isBuy_ = true;
  if (scene == ItemSceneID::Gacha)
    co_await ShowMachine(told);
  else if (scene == ItemSceneID::Shop && std::exchange(GetModel<IShopModel>()->NotifyGachaChange(), false) &&
           Capsules::Multiply(told->itemId))
    co_await OfferCapsules(told);
  else
    ShowAward(told);
  co_await SeeAward(receipt, place);
  co_await RealSeconds(kNewOffers);
}

Task<> ShopSystem::BreakPig(Call closed) {
  constexpr double kBreaks = 3;  // seconds
  const Turn mine(Comes::Award, *this);
  GetNet<IPlatNet>()->ReqSaveInfo();
  if (closed) closed();
  co_await RealSeconds(kBreaks);
}

// He may leave the game between the jackpot and what has won it: it has a receipt of its own.
Task<> ShopSystem::ShowJackpot(Result told, std::string receipt) {
  const msg::Sub<RewardInfo> won = RewardInfo();
  for (const auto& goods : told->goods)
    if (goods->id == kDaysJackpot) won->coin += *goods->num;
  if (won->coin == 0 || Receipts::HasSeen(receipt)) co_return;
  const auto all = GetSystem<INotifySystem>()->GetAwardByRewardData(won);
  LayerManager::OpenPanel(LayerID::UIAward, UIAwardData{.allAwardMsg = all, .title = "JACKPOT!"});
  co_await SeeAward(receipt, GetSystem<ISceneSystem>()->GetCurSceneName());
  co_await Until(Turn::MayShowBought);
}

// He has seen it as soon as he presses COLLECT, and not when a change of scenes closes it. It may follow another award
// that is still open.
Task<> ShopSystem::SeeAward(std::string receipt, std::string place) {
  const Ref<UIPanel> award = LayerManager::FindPanel("UIAward");
  const std::weak_ptr data = award ? award->Info()->UIData.As<UIAwardData>() : nullptr;
  co_await Until([&] { return data.expired() || data.lock()->isAsked; });
  if (place == GetSystem<ISceneSystem>()->GetCurSceneName()) receipts_.Saw(receipt);
  co_await Closed(LayerManager::FindPanel("UIAward"));
}

void ShopSystem::ShowAward(const Result& told) {
  const auto show = shows_.find(JudgeItemSceneID(told->itemId));
  Guarded("the award of a purchase", [&] { show == shows_.end() ? ShowReward(told) : show->second(told); });
}
void ShopSystem::ShowReward(const Result& told, Call then) {
  GetSystem<INotifySystem>()->GetAwardByReward(
      told->rewardInfo, [this, then] { GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Shop, then); });
}

// --- The capsule machine ---

// What he buys there is more of the pack that he is shown.
bool ShopSystem::BringToMachine(const Result& told) {
  constexpr int kNone = -1;
  int& buying = GetModel<IShopModel>()->GachaID();
  if (!LayerManager::FindPanel(kMachine) || buying != told->itemId) return false;
  buying = kNone;
  SendEvent(CapsulesPaidEvent{told});
  return true;
}

// Until he has left it, or has seen what is in the balls.
Task<> ShopSystem::ShowMachine(Result bought) {
  if (!LayerManager::FindPanel(kMachine))
    LayerManager::OpenPanel(LayerID::UIShopGashapon, UIShopGashaponData{.reLogin = bool(bought), .msg = bought});
  for (const char* const page : {kMachine, "UIGashaponEnd"}) co_await Closed(LayerManager::FindPanel(page));
}

// Their award is also that of the pack, unless he says no. What was offered with an earlier one ends here.
Task<> ShopSystem::OfferCapsules(Result pack) {
  const Ref<IShopModel> shop = GetModel<IShopModel>();
  SendEvent<RspGachaCancleEvent>();
  shop->GachaLstAwardInfo() = pack->rewardInfo;
  co_await ShowMachine({});
  shop->GachaLstAwardInfo() = nullptr;
  if (!std::exchange(shop->GachaPlayGetAward(), false)) ShowAward(pack);
}
