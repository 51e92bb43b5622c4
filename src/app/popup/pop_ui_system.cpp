#include "app/popup/pop_ui_system.h"

#include "api/gifts.h"
#include "api/level.h"
#include "api/level_model.h"
#include "api/lifecycle.h"
#include "api/lobby_panels.h"
#include "api/mission.h"
#include "api/panels/features.h"
#include "api/panels/game.h"
#include "api/panels/sales.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/player_flags.h"
#include "api/pop_scene.h"
#include "api/scene.h"
#include "api/shop.h"
#include "api/sign_in.h"
#include "api/slot.h"
#include "api/table.h"
#include "api/user.h"
#include "app/popup/first_gift_rules.h"
#include "engine/log.h"
#include "engine/time.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/machine_pass.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "ui/delay_manager.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"

namespace LayerID = Define::C_Layer::LayerID;
using Define::C_Common::ClientStatusType;

void PopUISystem::OnInit() {
  Listen<GetFGiftEvent>([this](const GetFGiftEvent& event) {
    GetModel<IShopModel>()->FirstGiftDollar(event.msg);
    LogInfo("破冰礼包" + (event.msg ? msg::ToText(*event.msg) : ""));
    const PopScene waiting = std::exchange(popScene, PopScene::None);
    if (waiting != PopScene::None) ShowInQueue(waiting).Detach();
  });
  Listen<RspOutNewThemeCardEvent>([this](const RspOutNewThemeCardEvent& event) {
    if (event.rsp && event.rsp->status <= 2) ShowCard(event.rsp).Detach();
  });
  Lifecycle::At(LifecycleEvent::Day, *this, [] { PopSceneManager::Instance().ResetData(); });
  Lifecycle::At(LifecycleEvent::Login, *this, [this] {  // drops pop-ups that were still waiting at the last logout
    ++visit_;
    popScene = PopScene::None;
    queued_.clear();
  });
}

// Shows a new piece of the machine's jigsaw, once the reels have stopped.
Task<> PopUISystem::ShowCard(msg::Sub<PlatEvent::Rsp_OutNewThemeCard> card) {
  const int themeId = GetModel<ITableModel>()->GetCurThemeId();
  const QueuedPopUp mine = co_await WaitInPopUpQueue(PopUpPriority::PopUps, *this);
  if (!mine.IsHis()) co_return;
  co_await Closed(LayerManager::OpenPanel(LayerID::UISawPuzzle, UISawPuzzleData{.themeID = themeId, .rsp = card}));
}

void PopUISystem::PopSceneUI(PopScene scene) {
  if (scene == PopScene::SpinFinish)
    // doesn't wait in the pop-up queue, because the caller has waited already
    PopSceneManager::Instance().PopSceneUI(scene, true);
  else if (scene == PopScene::EnterTheme)
    // Opens the pop-ups at once. The machine starts only when they are closed.
    return Show(scene, QueuedPopUp(PopUpPriority::PopUps, *this)).Detach();
  else if (scene == PopScene::CloseShop && QueuedPopUp::MayOpenAtOnce())
    Show(scene, QueuedPopUp(PopUpPriority::PopUps, *this)).Detach();
  else if (scene == PopScene::Bankruptcy)
    // Joins the pop-up queue now, so that automatic spins wait for the pop-ups.
    wasInGame_ = true, ShowInQueue(scene).Detach();
  else
    popScene = scene, wasInGame_ = GetSystem<ISceneSystem>()->IsInGame();
  GetNet<IPlatNet>()->ReqFristGift();
}

// True if no panel covers the store, and all purchases have been shown.
static bool IsStoreSeen() {
  const Ref<UIPanel> store = LayerManager::FindPanel("UILobbyShop");
  return !QueuedPopUp::IsOn() && QueuedPopUp::MayShowPurchase() && !IsCovered(store ? store->node : nullptr);
}

// Waits in the pop-up queue, then shows the pop-ups, unless the player has entered or left a machine meanwhile.
Task<> PopUISystem::ShowInQueue(PopScene scene) {
  const Ref<ISceneSystem> scenes = GetSystem<ISceneSystem>();
  const int visit = visit_;
  if (scene == PopScene::ShopPayBack) {
    co_await Until(IsStoreSeen);
    if (visit == visit_) co_await Show(scene, QueuedPopUp(PopUpPriority::PopUps, *this));
    co_return;
  }
  if (!queued_.insert(scene).second) co_return;
  const bool wasInGame = wasInGame_;
  QueuedPopUp mine = co_await WaitInPopUpQueue(PopUpPriority::PopUps, *this);
  if (visit != visit_) co_return;
  queued_.erase(scene);
  if (scenes->IsInGame() == wasInGame) co_await Show(scene, std::move(mine));
}

Task<> PopUISystem::Show(PopScene scene, [[maybe_unused]] QueuedPopUp mine) {
  PopSceneManager& series = PopSceneManager::Instance();
  series.PopSceneUI(scene, true);
  co_await Until([&series, scene] { return series.CheckPopSceneFinish(scene); });
}

// --- The offer for the first purchase ---

int PopUISystem::IceAb() const {
  const auto storeInfo = GetModel<IPlatConfig>()->Section<PlatEvent::StoreInfo>();
  return storeInfo ? *storeInfo->iceAb : 0;
}

bool PopUISystem::JudgeFirstGift(PopScene scene) {
  const Ref<IPlatModel> plat = GetModel<IPlatModel>();
  const Ref<ISignedSystem> days = GetSystem<ISignedSystem>();
  const auto user = plat->UserInfo();
  const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
  const auto first = GetModel<IShopModel>()->FirstGiftDollar();
  if (!user || !cfg || !first) return false;
  const auto offer = OfferFirstGift(scene, {.level = user->level,
                                            .popLevel = GetModel<ILevelModel>()->PerformPopLevel(),
                                            .breakIceLv = cfg->breakIceLv,
                                            .iceAb = IceAb(),
                                            .pur = first->pur,
                                            .dollar = first->dollar,
                                            .openStore = first->openStore != 0,
                                            .createDays = days->CreateDays(),
                                            .gold = GetModel<IUserModel>()->Gold(),
                                            .lastBet = GetModel<ISlotGameModel>()->LastBet,
                                            .isFirstLoginToday = [&] { return days->IsFirstLoginToday(true); }});
  if (!offer) return false;
  if (offer->needsOpenStore) GetNet<IPlatNet>()->ReqSetOpenStore();
  const auto show = [this, scene, offer = *offer] { ShowFirstGift(offer.variant, offer.zfSceneID, scene, false); };
  if (!offer->late) {
    show();
    return true;
  }
  const Ref<UIPanel> loading = LayerManager::OpenPanel(LayerID::UILoading);
  DelayManager::WaitTime(1, [loading, show] {
    if (loading) loading->Hide();
    show();
  });
  return true;
}

void PopUISystem::ShowFirstGift(int id, int zfSceneID, PopScene scene, bool bTestForceAb) {
  if (IceAb() != 0 || bTestForceAb)
    LayerManager::OpenPanel(LayerID::UIFirstGift2,
                            UIFirstGift2Data{.id = id + 3, .zfSceneID = zfSceneID, .popScene = scene});
  else
    LayerManager::OpenPanel(LayerID::UIFirstGift, UIFirstGiftData{.id = id, .popScene = scene});
}
