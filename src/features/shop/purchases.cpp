// A purchase, from the button to what the player sees of it. The phone's store takes the money, the server hands over
// the goods and says so: only that counts here. Whoever sold it is found by the product.

#include "api/panel_ids.h"
#include "api/plat.h"
#include "api/scene.h"
#include "api/slot.h"
#include "api/theme_features.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "features/shop/capsules/capsules.h"
#include "features/shop/shop_system.h"
#include "protocol/PlatData.msg.h"
#include "sdk/modules/gfw_shop_item.h"
#include "ui/delay_manager.h"
#include "ui/panels/layer_manager.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

void ShopSystem::BuyShopItem(const Product& product, const std::string& name, int zfSceneID, Call closed,
                             bool diffInGame) {
  closed_ = std::move(closed);
  const int scene = diffInGame ? GetDiffZFSceneId(zfSceneID) : zfSceneID;
  const ::ItemInfo order{.id = product->itemID,
                         .count = 1,
                         .price = float(*product->price),
                         .name = name,
                         .scene_id = std::to_string(scene),
                         .sceneDetail = ""};
  BaseModule::Module<GFW_ShopItem>().GetShopItem(order, [](bool success, const ::ItemInfo& item) {
    LogInfo(FormatText("zf result {0}, id {1}, price {2}, name {3}", success, item.id, item.price, item.name));
  });
}

int ShopSystem::GetDiffZFSceneId(int zfSceneID) {
  constexpr int kLobby = 200'000, kMachine = 300'000, kOwn = 100'000;
  return (GetSystem<ISceneSystem>()->IsInGame() ? kMachine : kLobby) + zfSceneID % kOwn;
}

// --- What the player sees of it ---

void ShopSystem::AddShows() {
  shows_[ItemSceneID::Shop] = [this](const Result& result) { ShowPack(result); };
  shows_[ItemSceneID::Bank] = [this](const Result& result) { ShowPiggy(result); };
  for (const ItemSceneID scene : {ItemSceneID::FGift, ItemSceneID::SpeedGift, ItemSceneID::FirstPayGift})
    shows_[scene] = [this](const Result& result) { ShowReward(result); };
  // The chain of offers shows it itself, together with what it collects then.
  shows_[ItemSceneID::InfiShop] = [this](const Result& result) {
    GetModel<ICLevelModel>()->SaveResult() = result;
    SendEvent(CLevelInfiShopBEvent{result});
  };
}

void ShopSystem::ShowResult(const Result& result) {
  constexpr int kHimself = 1;
  constexpr double kLookAgain = 0.5;
  // A turn of a machine comes to its end first: its win is shown before anything is added to the balance.
  if (GetSystem<ISceneSystem>()->IsInGame() && GetModel<ISlotGameModel>()->IsInTurn())
    return void(::After(*this, kLookAgain, [this, result] { ShowResult(result); }));
  GetNet<IPlatNet>()->RsqGetUserStatsInfo(kHimself);
  isBuy_ = true;
  const auto show = shows_.find(JudgeItemSceneID(result->itemId));
  show == shows_.end() ? ShowOther(result) : show->second(result);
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
    if (std::exchange(GetModel<IShopModel>()->GachaPlayGetAward(), false))
      GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Shop, closed);
    else
      ShowReward(result, closed);
  };
  LayerManager::OpenPanel(LayerID::UIShopGashapon, UIShopGashaponData{.callback = afterwards, .msg = result});
}

// The pig breaks first.
void ShopSystem::ShowPiggy(const Result& result) {
  constexpr float kBreaks = 3;  // seconds
  if (const Call closed = closed_) closed();
  DelayManager::WaitTime(kBreaks, [this, result] { ShowReward(result); });
  GetNet<IPlatNet>()->ReqSaveInfo();
}

void ShopSystem::ShowOther(const Result& result) {
  constexpr int kNone = -1;
  int& capsule = GetModel<IShopModel>()->GachaID();
  if (capsule != result->itemId) return ShowReward(result);
  capsule = kNone;
  if (LayerManager::FindPanel("UIShopGashapon")) return;
  const auto afterwards = [this] { GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Shop, {}); };
  LayerManager::OpenPanel(LayerID::UIShopGashapon,
                          UIShopGashaponData{.callback = afterwards, .isBuy = true, .msg = result});
}
