#include "features/treasure/treasure_system.h"

#include "api/base_classes.h"
#include "api/lifecycle.h"
#include "api/notify.h"
#include "api/payments.h"
#include "api/plat_system.h"
#include "api/pop_scene.h"
#include "api/purchase_scenes.h"
#include "api/server_clock.h"
#include "api/storage.h"
#include "base/time_units.h"
#include "engine/time.h"
#include "features/treasure/messages.h"
#include "features/treasure/panel_ids.h"
#include "features/treasure/treasure_data.h"
#include "features/treasure/treasure_views.h"
#include "framework/res_loader.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/treasure.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"

namespace LayerID = Define::C_Layer::LayerID;
using namespace TreasureKeys;

TreasureModel& Treasures() { return dynamic_cast<TreasureModel&>(*GameApp::Interface().GetModel<ITreasureModel>()); }

// --- Data from the server ---

void TreasureModel::UpdateTreasureStatus(const msg::Sub<PlatEvent::UserTreasureChestInfo>& status) {
  if (info_) info_->userStatus = status;
}

bool TreasureModel::IsShow() const { return info_ && info_->isLock == 1 && info_->cfg && info_->cfg->pluginOpen == 1; }

std::vector<int> TreasureModel::Keys(int kind) const {
  std::vector<int> keys;
  if (!info_ || !info_->userStatus) return keys;
  for (const auto& day : info_->userStatus->keyDayStatus)
    if (std::size_t(kind) < day->keyTypeStatus.size() && keys.size() < kDays)
      keys.push_back(day->keyTypeStatus[std::size_t(kind)]);
  return keys;
}

int TreasureModel::ChestStatus(int kind) const {
  const bool isKnown = info_ && info_->userStatus && std::size_t(kind) < info_->userStatus->chestStatus.size();
  return isKnown ? info_->userStatus->chestStatus[std::size_t(kind)] : int(kFailed);
}

bool TreasureModel::CheckIsExistOpenBox() {
  for (int kind = 0; isoping() && IsShow() && kind < kKinds; ++kind)
    if (ChestStatus(kind) == kClosed && Untried(kind) > 0) return true;
  return false;
}

int TreasureModel::Today() const {
  return info_ && info_->cfg
             ? DayAt(GameApp::Interface().GetSystem<IServerClock>()->GetServerMillTime(), info_->cfg->startTime)
             : 0;
}
bool TreasureModel::IsOver() const {
  return !info_ || !info_->cfg ||
         GameApp::Interface().GetSystem<IServerClock>()->GetServerMillTime() >= info_->cfg->endTime;
}

msg::Sub<PlatEvent::ProductInfo> TreasureModel::KeyPack(int kind) const {
  if (!info_ || !info_->userStatus || std::size_t(kind) >= info_->userStatus->productInfo.size()) return {};
  const auto& offer = info_->userStatus->productInfo[std::size_t(kind)];
  return offer->needShow == 1 ? offer->productInfo : nullptr;
}

// --- Keys ---

// Name under which the time of a win is saved, until the key that was won has been shown. The kind of key follows the
// name.
static const std::string kWonAt = "TreasureKeyWonAt";

void TreasureSystem::OnInit() {
  Lifecycle::At(LifecycleEvent::PlayerChanged, *this, [] {
    Treasures().MarkTipKeySeen();
    Treasures().TreasureInfo(nullptr);
  });
  Listen<RspTreasureOutCorKeyEvent>([this](const RspTreasureOutCorKeyEvent& event) {
    GetSystem<IStorageSystem>()->SetDataById(kWonAt + std::to_string(event.keyType),
                                             GetSystem<IServerClock>()->GetServerTime());
  });
  Lifecycle::At(LifecycleEvent::Platform, PlatformOrder::Treasure, *this, ReqGetTreasureUserInfo);
  Lifecycle::At(LifecycleEvent::Login, LoginOrder::Platform, *this, [this] {
    GetSystem<IPayments>()->ShowPurchasesOf(ItemSceneID::TreasureGift,
                                            [this](const auto& result) { ShowKeyPack(result); });
    GetSystem<IPayments>()->RegisterOneTimeProducts(
        ItemSceneID::TreasureGift, [](const PlatEvent::ProductInfo& product) {
          bool isOffered = false;
          for (int kind = 0; kind < kKinds; ++kind)
            if (const auto pack = Treasures().KeyPack(kind)) isOffered |= pack->itemID == product.itemID;
          return IPayments::OneTimeProduct{
              .thing = *product.itemID, .isHis = !isOffered, .isOver = !Treasures().isoping()};
        });
  });
}

// Shows a key that was won today, and explains the first key of each kind. Always calls `callback`.
void TreasureSystem::PlayGetKeyAnim(EnumTreasureKey kind, const std::function<void()>& callback) {
  const auto goOn = [callback] {
    if (callback) callback();
  };
  if (!Treasures().IsShow()) return goOn();
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  const std::string key = kWonAt + std::to_string(int(kind));
  const auto wonAt = storage->GetDataByIdOr<std::int64_t>(key);
  storage->DeleteDataById(key);
  if (GetSystem<IPlatSystem>()->CheckIsDiffDay(wonAt, GetSystem<IServerClock>()->GetServerTime(), true)) return goOn();
  // If two keys arrive at the same time, shows only the first one.
  if (std::exchange(isShowing_, true)) return goOn();
  ShowKey(kind, goOn).Detach();
}

// Shows a key that was just won. Waits until an award is closed, because the award would cover the key.
Task<> TreasureSystem::ShowKey(EnumTreasureKey kind, std::function<void()> goOn) {
  // Makes other pop-ups wait until the key has been shown.
  const QueuedPopUp mine(PopUpPriority::Award, *this);
  co_await NextFrame();
  co_await Until([] { return !LayerManager::FindPanel("UIAward") && !QueuedPopUp::IsOn(PopUpPriority::Stamps); });
  co_await Closed(LayerManager::OpenPanel(LayerID::UITreasureState, TreasureKindData{.kind = int(kind)}));
  co_await Closed(ExplainKey(kind));
  isShowing_ = false;
  goOn();
}

Ref<UIPanel> TreasureSystem::ExplainKey(EnumTreasureKey kind) {
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  const std::string seen = "TreasureFirstGet_" + std::to_string(int(kind));
  if (storage->GetDataByIdOr<int>(seen) == 1) return {};
  const Ref<UIPanel> page = LayerManager::OpenPanel(LayerID::UITreasureFirstGet, TreasureKindData{.kind = int(kind)});
  if (page) storage->SetDataById(seen, 1);  // the page is null if the player has logged out
  return page;
}
namespace {

bool CanCome(int kind) {
  const std::vector<int> keys = Treasures().Keys(kind);
  const auto today = std::size_t(Treasures().Today());
  return today < keys.size() && keys[today] == kNone && Treasures().ChestStatus(kind) == kClosed;
}

// Part of a badge that announces a key. Removes the badge when that key arrives.
class KeyToCome : public AbstractMonoController {
 public:
  int kind = 0;

 private:
  void OnListenEvent() override {
    Listen<RspTreasureOutCorKeyEvent>([this](const RspTreasureOutCorKeyEvent& event) {
      if (event.keyType == kind) node->DestroyLater();
    });
    // If the notice about the key was lost, removes the badge when the state of all keys arrives.
    Listen<RspGetTreasureUserInfoEvent>([this](const RspGetTreasureUserInfoEvent&) {
      if (!CanCome(kind)) node->DestroyLater();
    });
  }
};

}  // namespace

// Adds a badge to a button that gives the player a treasure key, such as a buy button. Returns null if no badge is
// needed.
Node* TreasureSystem::CreateTreasureAddEntry(Node& parent, EnumTreasureKey kind, Vec3 position, float scale) {
  const bool isSign = kind == EnumTreasureKey::Sign;
  const bool isKnown = !Treasures().Keys(int(kind)).empty();
  if (!Treasures().IsShow() || !isKnown || (!isSign && !CanCome(int(kind)))) return nullptr;
  const Ref<Node> badge =
      ResLoader::Allocate(parent)->Instantiate(isSign ? "UITreasureAddSign" : "UITreasureAddShop", &parent);
  if (!badge) return nullptr;
  if (!isSign) badge->Add<KeyToCome>()->kind = int(kind);
  badge->Find("Key")->Get<Image>()->SetSprite(TreasureViews::Key(int(kind)));
  badge->SetLocalPosition(position);
  badge->scale = {scale, scale, 1};
  return badge.Get();
}

void TreasureSystem::ShowKeyPack(const msg::Sub<PlatEvent::Rsp_NotifyPayResult>& result) {
  if (const Ref<UIPanel> offer = LayerManager::FindPanel("UITreasureGift")) offer->CloseSelf();
  ReqGetTreasureUserInfo();
  GetSystem<INotifySystem>()->GetAwardByReward(result->rewardInfo, [this] {
    PlayGetKeyAnim(EnumTreasureKey::Shop, [] {
      // Opens the page with the keys just bought. Not needed if the player is already at a chest (UITreasureOpen).
      if (Treasures().isoping() && !LayerManager::FindPanel("UITreasureOpen"))
        LayerManager::OpenPanel(LayerID::UITreasureMain, UITreasureMainData{.isBack = true, .isDone = true});
    });
  });
}

// --- The day on which the chests open ---

bool TreasureSystem::ShowOpenDay(PopScene at) {
  if (at != PopScene::Login && at != PopScene::BackToLobby) return false;
  constexpr auto kSeen = "TreasureOpenDay";
  constexpr std::int64_t kTwoDays = 2 * kDaySeconds;
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  if (!Treasures().isoping() || !Treasures().IsShow() ||
      std::abs(now - storage->GetDataByIdOr<std::int64_t>(kSeen)) <= kTwoDays ||
      !LayerManager::OpenPanel(LayerID::UITreasureOpenDay))
    return false;
  storage->SetDataById(kSeen, now);
  return true;
}
