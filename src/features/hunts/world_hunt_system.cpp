#include "features/hunts/world_hunt_system.h"

#include "api/bets.h"
#include "api/client_state.h"
#include "api/downloads.h"
#include "api/game_app.h"
#include "api/lifecycle.h"
#include "api/login.h"
#include "api/panels/game.h"
#include "api/plat_net.h"
#include "api/plat_system.h"
#include "api/remote_config.h"
#include "api/scene.h"
#include "api/server_clock.h"
#include "api/storage.h"
#include "features/hunts/hunt_offers.h"
#include "features/hunts/hunt_panels.h"
#include "features/hunts/panel_ids.h"
#include "protocol/PlatData/hunts.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"

namespace LayerID = Define::C_Layer::LayerID;
using HuntOffers::Hunt;

static constexpr auto kSavedOpenings = "WorldHuntTimes";

void WorldHuntSystem::OnInit() {
  Lifecycle::Every(60, SecondOrder::WorldHunt, *this, [this] { CheckeReset(); });
  Lifecycle::At(LifecycleEvent::Day, *this, [this] {
    if (!LayerManager::FindPanel("UIWorldHuntMain")) GetNet<IPlatNet>()->ReqGetUserHuntInfo();
  });
  // If the server hasn't let the player into the hunt's machine in time, offers the free games again.
  Listen<NoTableEvent>([this](const NoTableEvent&) {
    const Ref<IWorldHuntModel> hunt = GetModel<IWorldHuntModel>();
    if (!hunt->InWorldHunt()) return;
    hunt->InWorldHunt(false);
    OfferGames().Detach();
  });
  Lifecycle::At(LifecycleEvent::PlayerChanged, *this, [this] {
    openings_.reset();
    // Clears the last player's data. Otherwise a player without a hunt would get the last player's free games.
    GetModel<IWorldHuntModel>()->TreaHuntInfo(nullptr);
    GetModel<IThreeDExtraBetModel>()->TakeRisingInfo(nullptr, nullptr);
    // The last player may have logged out inside the hunt's machine. The new player isn't in this machine.
    GetModel<IWorldHuntModel>()->CurBet = 0;
    GetModel<IWorldHuntModel>()->InWorldHunt(false);
  });
}

int WorldHuntSystem::BetIncrease(Hunt feature) { return HuntOffers::Percent(feature); }

void WorldHuntSystem::CheckeReset() {
  const auto hunt = GetSystem<IPlatSystem>()->GetCollectSys(int(Hunt::WorldHunt));
  if (GetSystem<IServerClock>()->GetServerTime() * 1000 >= hunt->endTime) GetNet<IPlatNet>()->ReqGetUserHuntInfo();
}

// --- Points ---

std::string WorldHuntSystem::Points() {
  constexpr int kDigits = 6;
  const auto info = GameApp::Interface().GetModel<IWorldHuntModel>()->TreaHuntInfo();
  return Coins::TransGoldByType(std::to_string(info ? *info->treaPoint : 0), EGoldShowType::NotScaleFloor, kDigits);
}
int WorldHuntSystem::Openings() {
  const auto cfg = HuntOffers::WorldCfg();
  const auto info = GameApp::Interface().GetModel<IWorldHuntModel>()->TreaHuntInfo();
  return cfg && info && cfg->openCost > 0 ? info->treaPoint / cfg->openCost : 0;
}

void WorldHuntSystem::AddHuntPoint(const msg::Sub<PlatEvent::Rsp_HuntPtAddNew>& msg) {
  const Ref<IWorldHuntModel> model = GetModel<IWorldHuntModel>();
  if (!model->TreaHuntInfo()) return;
  dynamic_cast<WorldHuntModel&>(*model).TakePoints(*msg);
  SaveToLocal();
}

void WorldHuntSystem::SaveToLocal() {
  using Kept = std::optional<WorldHuntLocalData>;
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  if (!openings_) openings_ = storage->GetDataByIdOr<Kept>(kSavedOpenings);
  if (!openings_) return ResetOpenings();
  const auto cfg = HuntOffers::WorldCfg();
  const int cost = cfg ? *cfg->openCost : 0;
  const int more = cost > 0 ? (GetModel<IWorldHuntModel>()->TreaHuntInfo()->treaPoint - openings_->point) / cost : 0;
  if (more < 1) return;
  openings_->point += cost * more;
  openings_->times += more;
  storage->SetDataById(kSavedOpenings, *openings_);
}

void WorldHuntSystem::ResetOpenings() {
  const auto info = GetModel<IWorldHuntModel>()->TreaHuntInfo();
  openings_ = WorldHuntLocalData{.point = info ? *info->treaPoint : 0};
  GetSystem<IStorageSystem>()->SetDataById(kSavedOpenings, *openings_);
}

// --- Pop-ups ---

bool WorldHuntSystem::ShowEnterThemeTip() { return HuntOffers::Show(Hunt::WorldHunt); }

bool WorldHuntSystem::ShowMainWhenFull() {
  const auto cfg = GetModel<IQHModel>()->GetWorldHuntShowCfg();
  if (!openings_ || !cfg.bDKShow || openings_->times < cfg.times) return false;
  if (!LayerManager::OpenPanel(LayerID::UIWorldHuntMain, UIWorldHuntMainData{.bEnterOpen = true})) return false;
  ResetOpenings();
  return true;
}

// --- The hunt's machine ---

Task<> WorldHuntSystem::OfferGames() {
  const QueuedPopUp mine = co_await WaitInPopUpQueue(PopUpPriority::PopUps, *this);
  if (mine.IsHis() && GetModel<IWorldHuntModel>()->HasAward())
    co_await Closed(LayerManager::OpenPanel(LayerID::UIWorldHuntMain));
}

void WorldHuntSystem::OpenHuntTheme(int playID) {
  const Ref<IWorldHuntModel> model = GetModel<IWorldHuntModel>();
  const int local = playID % 1000 + 10000, award = model->HasAward() ? *model->TreaHuntInfo()->awardIndex : 0;
  model->CurBet = GetSystem<IBetSystem>()->GetCurBet();
  const std::string image = "Loading_" + std::to_string(award) + "_" + std::to_string(local);
  const Ref<ISceneSystem> scenes = GetSystem<ISceneSystem>();
  scenes->SetFeatureLoadingImg(image);
  const auto enter = [playID] { GameApp::Interface().GetSystem<ISceneSystem>()->OpenFeatureTheme(playID); };
  if (!GetSystem<IXZSystem>()->CheckXZByType(std::to_string(local))) return enter();
  LayerManager::OpenPanel(LayerID::UILoadingFeatureTable,
                          UILoadingFeatureTableData{.sceneID = local, .imgUrl = image, .LoadFinishBack = enter});
}
