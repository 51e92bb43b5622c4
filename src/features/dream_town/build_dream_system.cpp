#include "features/dream_town/build_dream_system.h"

#include "api/constants.h"
#include "api/game_app.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/lifecycle.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/panels/features.h"
#include "api/plat_net.h"
#include "api/pop_scene.h"
#include "api/rank.h"
#include "api/seasonal.h"
#include "api/server_clock.h"
#include "api/sign_in.h"
#include "api/storage.h"
#include "api/theme_tools.h"
#include "base/numbers.h"
#include "base/time_units.h"
#include "features/dream_town/build_dream_model.h"
#include "features/dream_town/messages.h"
#include "features/dream_town/town_events.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "ui/panels/layer_manager.h"

using Define::C_Common::RankType;
using Define::C_UILobby::LobbyBtnIDEnum;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

constexpr std::int64_t kMillis = 1000;
constexpr const char* kBundle = "modules_builddream_sprites_async_section1_season1_";

}  // namespace

BuildDreamSystem& BuildDreamSystem::Instance() {
  return dynamic_cast<BuildDreamSystem&>(*GameApp::Interface().GetSystem<IBuildDreamSystem>());
}

void BuildDreamSystem::OnInit() {
  Lifecycle::At(LifecycleEvent::PlayerChanged, *this, [] {
    BuildDreamModel& town = BuildDreamModel::Instance();
    town.UserDreamData() = nullptr;
    town.RankLst.clear();
    town.BoxTipGoodsId = 0;
  });
  Lifecycle::At(LifecycleEvent::Login, LoginOrder::DreamTown, *this, [this] { ReqGetDreamTownData(); });
  Listen<Rsp_OutBookBoxEvent>([this](const Rsp_OutBookBoxEvent& event) { TakeBox(*event.msg); });
  Listen<RspGetRankListEvent>([](const RspGetRankListEvent& event) {
    if (event.type == int(RankType::BuildDream) && event.msg)
      BuildDreamModel::Instance().RankLst = event.msg->rankInfoList;
  });
  // The player has new ranking points: requests the list again, as the places may have changed.
  Listen<RankCommonAddPointEvent>([this](const RankCommonAddPointEvent& event) {
    if (event.msg->rankType == int(RankType::BuildDream)) GetNet<IPlatNet>()->ReqGetRankList(RankType::BuildDream, 0);
  });
  ListenToAnswers();
}

// Saves the player's new data from each reply. If the town's screen is open, the screen does this after its animations.
void BuildDreamSystem::ListenToAnswers() {
  const auto take = [](const auto& event) {
    if (LayerManager::FindPanel("UIBuildDreamMain")) return;
    if (event.msg->userDreamTownData) BuildDreamModel::Instance().UserDreamData() = event.msg->userDreamTownData;
  };
  Listen<Rsp_OpenBookNormalBoxEvent>(take);
  Listen<Rsp_OpenBookWildBoxEvent>(take);
  Listen<Rsp_ColBookRanBoxRewardEvent>(take);
}

void BuildDreamSystem::ReqGetDreamTownData() { ::ReqGetDreamTownData(); }

bool BuildDreamSystem::HasPass() {
  return GetModel<IGoodsModel>()->CheckeExpireProp(int(Define::C_Common::PropId::LOUNGE_PASS), 0);
}

// Number of boxes that the player can open now.
int BuildDreamSystem::Waiting() {
  const BuildDreamModel& town = BuildDreamModel::Instance();
  if (!GetModel<BuildDreamModel>()->UserDreamData()) return 0;
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  int count = town.RandomBoxAt() / kMillis <= now;
  for (int box = BuildDreamModel::kFirstBox; box <= BuildDreamModel::kWildBox; ++box)
    count += GetModel<IGoodsModel>()->GetNormalPropNum(box);
  for (int book = 0; book < BuildDreamModel::kBooks; ++book)
    count += town.FreeBoxAt(book) > 0 && town.FreeBoxAt(book) / kMillis < now;
  return count;
}

void BuildDreamSystem::TakeBox(const PlatEvent::Rsp_OutBookBox& won) {
  if (won.box.empty() || !GetSystem<ILobbySystem>()->CheckBtnIDExist(LobbyBtnIDEnum::Club)) return;
  if (const auto box = GetSystem<IGoodsSystem>()->GetLocalItemsCfg(*won.box.front()))
    BuildDreamModel::Instance().BoxTipGoodsId = box->goodsID;
  SendEvent(PushThemeToolItemEvent{.pushType = LobbyBtnIDEnum::BuildDream});
}

void BuildDreamSystem::CheckSeanEnd(std::int64_t end) {
  if (end / kMillis < GetSystem<IServerClock>()->GetServerTime()) SendEvent(BuildDreamEndEvent{});
}

// --- Pictures ---

Ref<Node> BuildDreamSystem::GetSeasonPrefab(const std::string& assetName, ResLoader& resLoader, Node* parent) {
  if (GetSystem<ILobbySystem>()->IsNeedXZModule(LobbyBtnIDEnum::BuildDream, true, -1)) return nullptr;
  return resLoader.Instantiate(assetName, parent, std::string(kBundle) + "twon");
}

void BuildDreamSystem::ChangeCardSprite(Image& image, int cardID, ResLoader& resLoader, EnumDreamSeasonType type) {
  const char* const folder = type == EnumDreamSeasonType::Exhibition ? "exhibition"
                             : type == EnumDreamSeasonType::Map      ? "map"
                                                                     : "card";
  if (GetSystem<ILobbySystem>()->IsNeedXZModule(LobbyBtnIDEnum::BuildDream, true, -1)) return;
  if (const auto picture = resLoader.LoadSync<Sprite>(kBundle + std::string(folder), std::to_string(cardID)))
    image.SetSprite(picture);
}

// --- The invitation, shown once a day in the first week of a season ---

bool BuildDreamSystem::ShowPop(PopScene at) {
  if (at != PopScene::Login) return false;
  const std::int64_t start = BuildDreamModel::Instance().Cfg()->startTime / kMillis;
  if (GetSystem<IServerClock>()->GetServerTime() >= start + kWeekSeconds) return false;
  if (GetSystem<ILobbySystem>()->GetIsLock(LobbyBtnIDEnum::BuildDream) || Poped()) return false;
  return bool(LayerManager::OpenPanel(LayerID::UIBuildDreamPop));
}

bool BuildDreamSystem::Poped() {
  constexpr const char* kKey = "BuildDreamPop";
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  const auto last = storage->GetDataByIdOr<std::int64_t>(kKey);
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime() * kMillis;
  if (ISignedSystem::DiffDays(ISignedSystem::GetUnixDateTimeSeconds13(last),
                              ISignedSystem::GetUnixDateTimeSeconds13(now)) == 0)
    return true;
  storage->SetDataById(kKey, now);
  return false;
}
