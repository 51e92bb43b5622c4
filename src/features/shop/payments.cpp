// Handles purchases, from the press on a price to the award:
// 1. A press on a price creates an order.
// 2. The phone's store takes the payment, or refuses the order.
// 3. The server reports that the player has received the goods. Only this turns the order into a purchase.
// 4. The award is shown. When the player presses COLLECT, `Receipts` saves that the purchase has been seen.

#include <numeric>

#include "api/activities.h"
#include "api/connection.h"
#include "api/free_games.h"
#include "api/game_app.h"
#include "api/level.h"
#include "api/lifecycle.h"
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
#include "features/shop/payments.h"
#include "features/shop/shop_events.h"
#include "features/shop/shop_model.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "sdk/modules/gfw_shop_item.h"
#include "slot/board/slot_game.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

static constexpr auto kMachine = "UIShopGashapon";  // the capsule machine

void Payments::OnInit() {
  AddShows();
  Lifecycle::At(LifecycleEvent::PlayerChanged, *this, [this] {
    orders_.clear();
    isBuy_ = false;
  });
  Lifecycle::At(LifecycleEvent::Logout, *this,
                // After the next login, the server reports unseen purchases again.
                [this] { purchases_.clear(); });
  // Resets flags that stay set if a logout interrupts the draw of capsules. They would change the next award.
  Lifecycle::At(LifecycleEvent::Login, *this, [] {
    ShopModel::Instance().NotifyGachaChange(false);
    ShopModel::Instance().GachaPlayAwardAnim(0);
  });
  Listen<NetConnectEvent>([this](const NetConnectEvent& attempt) {
    receipts_.OnConnect();
    ExtendOrders(attempt.ret);
  });
  Listen<RspGetUserStatsInfoEvent>([this](const RspGetUserStatsInfoEvent&) { receipts_.OnConfirmed(); });
  Listen<RspNotifyPayResultEvent>([this](const RspNotifyPayResultEvent& event) { TakePurchase(event.msg); });
}

// True from the press on a price until the player has collected the award.
bool Payments::IsBuying() const { return IsShowing() || IsPaying(); }
bool Payments::IsShowing() const {
  return std::ranges::any_of(purchases_, [](const Purchase& each) { return !each.shows.Done(); });
}
bool Payments::IsPaying() const {
  return std::ranges::any_of(orders_, [](const Order& order) { return Time::RealNow() < order.until; });
}

// --- Products that are sold once ---

auto Payments::OnceOf(const ProductInfo& product) const -> OneTimeProduct {
  const auto sold = once_.find(ItemSceneID(*product.scene));
  return sold == once_.end() ? OneTimeProduct() : sold->second(product);
}
std::string Payments::RefusalReason(const ProductInfo& product) {
  const OneTimeProduct once = OnceOf(product);
  if (once.isOver) return "This event has just ended";
  if (once.thing == 0) return {};
  if (once.isHis) return "You already have this";
  const bool isOnItsWay = std::ranges::any_of(orders_, [&](const Order& order) {
    const Product paid = order.isPaid ? GetSystem<IShopSystem>()->GetShopInfo(order.itemID) : nullptr;
    return paid && paid->scene == product.scene && OnceOf(*paid).thing == once.thing;
  });
  return isOnItsWay ? "You've already paid for this. You'll get it in a moment" : "";
}

// --- Orders ---

void Payments::BuyShopItem(const Product& product, const std::string& name, int zfSceneID) {
  Buy(product, name, GetDiffZFSceneId(zfSceneID)).Detach();
}

Task<> Payments::Buy(Product product, std::string name, int scene) {
  // Seconds for which an order blocks other orders, while the phone's payment dialog opens. The phone may never reply.
  constexpr double kDialogTime = 1.5;
  constexpr int kMaxFrames = 5;  // frames to wait for an earlier order, which may be paid at this very moment
  // Old paid orders no longer block new ones. The player still gets the goods when the server reports the purchase.
  std::erase_if(orders_, [](const Order& order) { return order.isPaid && order.until < Time::RealNow(); });
  for (int frame = 0; frame < kMaxFrames && !orders_.empty() && !IsPaying(); ++frame) co_await NextFrame();
  if (const std::string why = RefusalReason(*product); !why.empty()) {
    GetSystem<ISDKSystem>()->ShowToast(why);
    co_return GetNet<IPlatNet>()->ReqGetPlatInfo();
  }
  // Most goods can't be bought while the last pack's award is pending. Capsules can, as they multiply that award.
  const bool isCapsule = product->scene == int(ItemSceneID::Gacha);
  if (isCapsule ? IsPaying() : IsBuying()) {
    if ((IsShowing() && !isCapsule) || std::ranges::any_of(orders_, &Order::isPaid))
      GetSystem<ISDKSystem>()->ShowToast("One moment please");
    co_return;
  }
  orders_.push_back({.itemID = product->itemID, .until = Time::RealNow() + kDialogTime});
  const ::ItemInfo order{.id = product->itemID,
                         .count = 1,
                         .price = float(*product->price),
                         .name = name,
                         .scene_id = std::to_string(scene),
                         .sceneDetail = ""};
  BaseModule::Module<GFW_ShopItem>().GetShopItem(order, [this](bool success, const ::ItemInfo& item) {
    LogInfo(FormatText("zf result {0}, id {1}, price {2}, name {3}", success, item.id, item.price, item.name));
    TakePhoneReply(success, item.id);
  });
}

static constexpr double kReportTime = 60;  // seconds for the server to report a paid order

// Takes the phone's reply: marks the order as paid, or removes the latest unpaid order.
void Payments::TakePhoneReply(bool isPaid, int itemID) {
  const auto answered = std::find_if(orders_.rbegin(), orders_.rend(), [&](const Order& order) {
    return !order.isPaid && (!isPaid || order.itemID == itemID);
  });
  if (answered == orders_.rend()) return;  // the server's report arrived first, and has removed the order
  if (!isPaid) {
    orders_.erase(std::next(answered).base());
    return;
  }
  answered->isPaid = true;
  answered->until = Time::RealNow() + kReportTime;
  constexpr double kPause = 0.5;  // seconds until "Please wait" appears; the server's report mostly arrives earlier
  After(*this, kPause, [this] {
    if (std::ranges::any_of(orders_, &Order::isPaid)) wait_.Begin();
  });
}

// Gives the server more time to report paid orders. Without a connection, there is no limit.
void Payments::ExtendOrders(bool hasLine) {
  for (Order& order : orders_)
    if (order.isPaid && Time::RealNow() < order.until)
      order.until = hasLine ? Time::RealNow() + kReportTime : std::numeric_limits<double>::infinity();
}

void Payments::EndOrder(int itemID) {
  wait_.End();
  std::erase_if(orders_, [itemID](const Order& order) { return order.itemID == itemID; });
}

int Payments::GetDiffZFSceneId(int zfSceneID) {
  constexpr int kLobby = 200'000, kMachine = 300'000, kOwn = 100'000;
  return (GetSystem<ISceneSystem>()->IsInGame() ? kMachine : kLobby) + zfSceneID % kOwn;
}

// --- Showing purchases ---

void Payments::AddShows() {
  RegisterOneTimeProducts(ItemSceneID::Gacha,
                          [](const ProductInfo& product) { return OneTimeProduct{.thing = *product.itemID}; });
  shows_[ItemSceneID::Shop] = [this](const Result& report) {
    ShowReward(report->rewardInfo, [this] { SendEvent<NotiffyShopAwardClose>(); });
  };
  // The chain of offers shows its purchases on its own page, together with the free gifts that follow each purchase.
  shows_[ItemSceneID::InfiShop] = [this](const Result& report) {
    GetModel<ICLevelModel>()->SaveResult(report);
    SendEvent(CLevelInfiShopBEvent{report});
  };
}

// Takes the server's report of a purchase. The server repeats the report after each reconnect until the game has
// confirmed the purchase.
void Payments::TakePurchase(const Result& report) {
  std::erase_if(purchases_, [](const Purchase& each) { return each.shows.Done(); });
  const std::string receipt = receipts_.ReceiptOf(*report->info);
  const auto isIt = [&](const Purchase& each) { return std::ranges::count(*each.receipts, receipt) > 0; };
  if (Receipts::HasSeen(receipt) || std::ranges::any_of(purchases_, isIt)) return;
  const ItemSceneID scene = GetSystem<IShopSystem>()->JudgeItemSceneID(report->itemId);
  // If the report has no reward, makes one from the purchase's goods. For bingo spins, another message shows the
  // reward.
  if (!report->rewardInfo)
    report->rewardInfo = scene == ItemSceneID::BingoSpins ? msg::Sub<RewardInfo>(RewardInfo())
                                                          : GetSystem<INotifySystem>()->MergeAward({}, report->goods);
  EndOrder(report->itemId);
  if (scene == ItemSceneID::Gacha && BringToMachine(report, receipt)) return;
  const ReceiptList receipts = std::make_shared<std::vector<std::string>>(1, receipt);
  purchases_.push_back({receipts, ShowPurchase(report, receipts)});
}

// Shows a purchase once all earlier purchases have been shown. Ends when the player has seen the award, or at a logout.
Task<> Payments::ShowPurchase(Result report, ReceiptList receipts) {
  // Seconds for open pages to update their offers, before the next purchase is shown.
  constexpr double kNewOffers = 0.5;
  const ItemSceneID scene = GetSystem<IShopSystem>()->JudgeItemSceneID(report->itemId);
  // Reads the flag now, not when this purchase is shown: by then, the next purchase may have set the flag again.
  const bool hasOffer = scene == ItemSceneID::Shop && GetModel<IShopModel>()->NotifyGachaChange();
  if (hasOffer) ShopModel::Instance().NotifyGachaChange(false);
  if (scene == ItemSceneID::Bank) co_await BreakPig(report->itemId);
  const QueuedPopUp mine =
      // Pop-ups that the purchase causes, such as a new VIP tier, open after its award.
      co_await WaitInPopUpQueue(PopUpPriority::Purchase, *this);
  isBuy_ = true;
  if (scene == ItemSceneID::Gacha)
    co_await Draw(report, {});
  else if (hasOffer && Capsules::Multiply(report->itemId))
    co_await OfferCapsules(report, receipts);
  else
    ShowAward(report);
  co_await SeeAward(*receipts);
  co_await RealSeconds(kNewOffers);
}

Task<> Payments::BreakPig(int itemID) {
  constexpr double kBreakTime = 3;  // seconds for the animation of the breaking pig
  const QueuedPopUp mine(PopUpPriority::Purchase, *this);
  GetNet<IPlatNet>()->ReqSaveInfo();
  SendEvent(PigPaidEvent{itemID});
  co_await RealSeconds(kBreakTime);
}

// Marks the purchase as seen when the player presses COLLECT. If a change of scenes closes the award, the purchase
// stays unseen.
Task<> Payments::SeeAward(std::vector<std::string> receipts) {
  const std::string place = GetSystem<ISceneSystem>()->GetCurSceneName();
  const Ref<UIPanel> award = LayerManager::FindPanel("UIAward");
  const auto data = award ? award->Info()->UIData.As<UIAwardData>() : nullptr;
  co_await Until([&] { return !award || award->Leaving() || data->isCollected; });
  if (place == GetSystem<ISceneSystem>()->GetCurSceneName())
    for (const std::string& receipt : receipts) receipts_.MarkSeen(receipt);
  co_await Closed(award);
}

void Payments::ShowAward(const Result& report) {
  const auto show = shows_.find(GetSystem<IShopSystem>()->JudgeItemSceneID(report->itemId));
  Guarded("the award of a purchase",
          [&] { show == shows_.end() ? ShowReward(report->rewardInfo) : show->second(report); });
}
void Payments::ShowReward(const msg::Sub<RewardInfo>& reward, std::function<void()> then) {
  GetSystem<INotifySystem>()->GetAwardByReward(
      reward, [this, then] { GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Shop, then); });
}

// --- The capsule machine ---

// True if an award can open now. Free spins don't go on while a purchase is shown, so it can open between two of them.
static bool HasRoom() {
  if (QueuedPopUp::MayShowPurchase()) return true;
  const GameApp& game = GameApp::Interface();
  const bool isAmidSpins =
      game.GetSystem<IFreeGameSystem>()->InFreeSpin() || game.GetSystem<IReSpinGameSystem>()->InEpicSpin();
  return isAmidSpins && SlotGame::instance && SlotGame::instance->Spinable() &&
         !QueuedPopUp::IsOn(PopUpPriority::Award) && !QueuedPopUp::IsOn(PopUpPriority::Stamps);
}

// Hands paid capsules to the open capsule machine. Returns true if their award is shown together with the award of the
// last pack, so that the caller needn't show it.
bool Payments::BringToMachine(const Result& report, const std::string& receipt) {
  const Ref<UIPanel> machine = LayerManager::FindPanel(kMachine);
  const auto offer = machine ? machine->Info()->UIData.As<UIShopGashaponData>() : nullptr;
  if (!offer || offer->msg) return false;
  if (const ReceiptList& pack = offer->pack) {
    if (ShopModel::Instance().GachaID != report->itemId || !Receipts::IsLater(receipt, pack->back())) return false;
    pack->push_back(receipt);
  }
  offer->msg = report;
  SendEvent<CapsulesPaidEvent>();
  return bool(offer->pack);
}

// After the purchase of a pack, offers capsules that multiply its coins. Then shows the award.
Task<> Payments::OfferCapsules(Result pack, ReceiptList receipts) {
  SendEvent<RspGachaCancleEvent>();
  const Ref<UIPanel> machine = LayerManager::OpenPanel(LayerID::UIShopGashapon, UIShopGashaponData{.pack = receipts});
  const auto offer = machine ? machine->Info()->UIData.As<UIShopGashaponData>() : nullptr;
  co_await Until([&] { return !machine || machine->Leaving() || offer->msg; });
  co_await Until(HasRoom);
  if (!offer || !offer->msg) co_return ShowAward(pack);
  co_await Draw(offer->msg, pack);
}

// Opens the capsule machine for the draw, and afterwards the award.
Task<> Payments::Draw(Result capsules, Result pack) {
  if (!LayerManager::FindPanel(kMachine))
    LayerManager::OpenPanel(LayerID::UIShopGashapon, UIShopGashaponData{.msg = capsules});
  for (const char* const page : {kMachine, "UIGashaponEnd"}) co_await Closed(LayerManager::FindPanel(page));
  co_await Until(HasRoom);
  const auto& balls = capsules->gachaMul;
  if (pack) ShopModel::Instance().GachaPlayAwardAnim(std::accumulate(balls.begin(), balls.end(), 0));
  ShowReward(Capsules::Award(*capsules, pack ? pack->rewardInfo : nullptr),
             [this] { SendEvent<NotiffyShopAwardClose>(); });
}
