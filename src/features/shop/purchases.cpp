// A purchase, from the button to what the player sees of it. The phone's store takes the money, the server hands over
// the goods and says so: only that counts here. Whoever sold it is found by the product.

#include "api/activities.h"
#include "api/panels/game.h"
#include "api/plat_net.h"
#include "api/purchase_scenes.h"
#include "api/scene.h"
#include "api/sdk_system.h"
#include "api/storage.h"
#include "api/treasure.h"
#include "base/texts.h"
#include "engine/log.h"
#include "engine/time.h"
#include "features/shop/capsules/capsules.h"
#include "features/shop/panel_ids.h"
#include "features/shop/shop_system.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "rules/receipts.h"
#include "sdk/modules/gfw_shop_item.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/turns.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

// Nothing is for sale from the press on a price until what it brought has been seen: what is offered meanwhile may be
// his by then.
bool ShopSystem::IsBuying() const {
  return IsShowing() || std::ranges::any_of(orders_, [](const Order& order) { return Time::RealNow() < order.until; });
}
bool ShopSystem::IsShowing() const {
  return std::ranges::any_of(results_, [](const auto& result) { return !result.expired(); });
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
  answered->until = std::numeric_limits<double>::infinity();
  constexpr double kAtOnce = 0.5;  // the server may have told it already
  After(*this, kAtOnce, [this] {
    if (std::ranges::any_of(orders_, &Order::isPaid)) wait_.Begin();
  });
}

// After a lost link the server tells again what he has not seen.
void ShopSystem::ExpectNews() {
  constexpr double kTold = 60;
  for (Order& order : orders_)
    if (order.isPaid) order.until = Time::RealNow() + kTold;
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
  shows_[ItemSceneID::Shop] = [this](const Result& result) { ShowPack(result); };
  // The chain of offers shows it itself, together with what it collects then.
  shows_[ItemSceneID::InfiShop] = [this](const Result& result) {
    GetModel<ICLevelModel>()->SaveResult() = result;
    SendEvent(CLevelInfiShopBEvent{result});
  };
}

static std::string ReceiptOf(const Rsp_NotifyPayResult& result) {
  return result.info->starts_with(kReceipt) ? *result.info : "";
}
// He may leave the game between the jackpot and what has won it: this is the receipt of both.
static constexpr auto kSeenJackpot = "SeenJackpot";

// The server tells each purchase on each new line until it hears that he has seen it. It strikes out what it has told
// first on this one.
void ShopSystem::TellSeen() {
  constexpr int kHimself = 1;
  while (!told_.empty() && seen_.contains(told_.front())) {
    told_.erase(told_.begin());
    GetNet<IPlatNet>()->RsqGetUserStatsInfo(kHimself);
  }
}
void ShopSystem::Saw(const Rsp_NotifyPayResult& result) {
  if (offered_ && ReceiptOf(*offered_) == ReceiptOf(result)) offered_ = nullptr;
  seen_.insert(ReceiptOf(result));
  GetSystem<IStorageSystem>()->DeleteDataById(kSeenJackpot);
  TellSeen();
}

// He may end the game at an award that lies open still, or before he has collected his own. A change of scenes closes
// it unseen.
Task<> ShopSystem::SawAfter(Ref<UIPanel> award, Result result) {
  constexpr double kComes = 0.5;
  const int login = logins_;
  co_await Closed(award);
  const std::string scene = GetSystem<ISceneSystem>()->GetCurSceneName();
  co_await RealSeconds(kComes);
  if (!co_await Turn::ShowsBought()) co_return;
  co_await Closed(LayerManager::FindPanel("UIAward"));
  if (login == logins_ && scene == GetSystem<ISceneSystem>()->GetCurSceneName()) Saw(*result);
}

Task<> ShopSystem::ShowJackpot(const Rsp_NotifyPayResult& result) {
  const int login = logins_;
  const msg::Sub<RewardInfo> won = RewardInfo();
  for (const auto& goods : result.goods)
    if (goods->id == kDaysJackpot) won->coin += *goods->num;
  if (won->coin == 0 ||
      GetSystem<IStorageSystem>()->GetDataByIdOr<std::string>(kSeenJackpot, "none") == ReceiptOf(result))
    co_return;
  const auto all = GetSystem<INotifySystem>()->GetAwardByRewardData(won);
  co_await Closed(LayerManager::OpenPanel(LayerID::UIAward, UIAwardData{.allAwardMsg = all, .title = "JACKPOT!"}));
  if (co_await Turn::ShowsBought() && login == logins_)
    GetSystem<IStorageSystem>()->SetDataById(kSeenJackpot, ReceiptOf(result));
}

Task<> ShopSystem::ShowResult(Result result) {
  constexpr double kNewOffers = 0.5;  // seconds until the screens below know what is his now
  const int login = logins_;
  const std::string receipt = ReceiptOf(*result);
  if (!receipt.empty()) std::erase(told_, receipt);
  told_.push_back(receipt);
  if (!receipt.empty() && seen_.contains(receipt)) co_return TellSeen();
  if (IsKnown(*result)) co_return;
  const Call closed = EndOrder(result->itemId);
  const ItemSceneID scene = JudgeItemSceneID(result->itemId);
  const auto told = std::make_shared<const Result>(msg::Clone(*result));
  results_.push_back(told);

  std::optional<Turn> mine;  // what else the purchase has brought comes after it
  if (scene == ItemSceneID::Bank) {
    mine.emplace(Comes::Award, *this);
    co_await BreakPig(closed);
  }
  // Capsules that he has paid for as he left their offer would open below his pack.
  if (scene == ItemSceneID::Gacha && !LayerManager::FindPanel("UIShopGashapon")) {
    mine = co_await MyTurn(Comes::Award, *this);
    if (!mine->IsHis()) co_return;  // who is told at his next login
  }
  // A turn of a machine comes to its end first, unless a screen covers it.
  if (!Turn::MayShowBought()) mine.reset();
  if (!co_await Turn::ShowsBought() || login != logins_) co_return;  // who is told at his next login
  if (!mine) mine.emplace(Comes::Award, *this);
  co_await ShowJackpot(*result);
  if (!co_await Turn::ShowsBought() || login != logins_) co_return;
  // What is in a pack comes after the offer to multiply it, and what is in capsules once they are drawn: he may leave
  // the game before that.
  const bool isOffered =
      scene == ItemSceneID::Shop && GetModel<IShopModel>()->NotifyGachaChange() && Capsules::Product();
  if (isOffered) offered_ = *told;
  if (!isOffered && scene != ItemSceneID::Gacha) SawAfter(LayerManager::FindPanel("UIAward"), result).Detach();
  isBuy_ = true;
  const auto show = shows_.find(scene);
  show == shows_.end() ? ShowOther(result) : show->second(result);
  if (scene == ItemSceneID::Gacha)
    for (const char* const panel : {"UIShopGashapon", "UIGashaponEnd"}) co_await Closed(LayerManager::FindPanel(panel));
  do {
    co_await Closed(LayerManager::FindPanel("UIAward"));
    co_await RealSeconds(kNewOffers);
  } while (LayerManager::FindPanel("UIAward"));
}

// He sees it already, or it is the pack that he may multiply now.
bool ShopSystem::IsKnown(const Rsp_NotifyPayResult& told) {
  const std::string receipt = ReceiptOf(told);
  if (receipt.empty()) return false;  // two equal packs look the same
  const auto isIt = [&receipt](const Rsp_NotifyPayResult& other) { return ReceiptOf(other) == receipt; };
  std::erase_if(results_, [](const auto& result) { return result.expired(); });
  return (offered_ && isIt(*offered_)) ||
         std::ranges::any_of(results_, [&](const auto& result) { return isIt(**result.lock()); });
}

void ShopSystem::ShowReward(const Result& result, Call then) {
  const auto reward = result->rewardInfo ? result->rewardInfo : msg::Sub<RewardInfo>(RewardInfo());
  GetSystem<INotifySystem>()->GetAwardByReward(
      reward, [this, then] { GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Shop, then); }, true);
}

// A pack may have brought a turn of the capsule machine, which shows its award in its own way.
void ShopSystem::ShowPack(const Result& result) {
  const Ref<IShopModel> shop = GetModel<IShopModel>();
  const auto closed = [this] { SendEvent<NotiffyShopAwardClose>(); };
  const bool isOffered = std::exchange(shop->NotifyGachaChange(), false) && Capsules::Product();
  if (!isOffered) return ShowReward(result, closed);
  shop->GachaLstAwardInfo() = result->rewardInfo;
  const auto afterwards = [this, result, closed] {
    GetModel<IShopModel>()->GachaLstAwardInfo() = nullptr;  // he sees it now
    if (std::exchange(GetModel<IShopModel>()->GachaPlayGetAward(), false)) {
      Saw(*result);
      return GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Shop, closed);
    }
    ShowReward(result, closed);
    SawAfter({}, result).Detach();
  };
  OfferCapsules(result, afterwards).Detach();
}
// An award that is still shown would lie over the offer.
Task<> ShopSystem::OfferCapsules(Result result, Call afterwards) {
  co_await Closed(LayerManager::FindPanel("UIAward"));
  LayerManager::OpenPanel(LayerID::UIShopGashapon,
                          UIShopGashaponData{.callback = std::move(afterwards), .msg = result});
}

Task<> ShopSystem::BreakPig(Call closed) {
  constexpr double kBreaks = 3;  // seconds
  GetNet<IPlatNet>()->ReqSaveInfo();
  if (closed) closed();
  co_await RealSeconds(kBreaks);
}

void ShopSystem::ShowOther(const Result& result) {
  constexpr int kNone = -1;
  if (JudgeItemSceneID(result->itemId) != ItemSceneID::Gacha) return ShowReward(result);
  GetModel<IShopModel>()->GachaID() = kNone;
  // He may have left their offer, or the game, before they were paid. His pack he has seen since.
  if (!LayerManager::FindPanel("UIShopGashapon"))
    LayerManager::OpenPanel(LayerID::UIShopGashapon, UIShopGashaponData{.reLogin = true, .isBuy = true, .msg = result});
}
