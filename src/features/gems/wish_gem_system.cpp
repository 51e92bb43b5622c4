#include "features/gems/wish_gem_system.h"

#include <cmath>

#include "api/client_state.h"
#include "api/connection.h"
#include "api/game_app.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/player_flags.h"
#include "api/server_clock.h"
#include "base/texts.h"
#include "features/gems/gem_events.h"
#include "features/gems/gem_panels.h"
#include "features/gems/messages.h"
#include "features/gems/panel_ids.h"
#include "player/config/sprite_atlas_manager.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/gems.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/release_manager.h"
#include "ui/words.h"

using Define::C_Common::ClientStatusType;
using Define::C_UILobby::LobbyBtnIDEnum;
namespace LayerID = Define::C_Layer::LayerID;
using WishGems::State;

WishGemSystem& WishGemSystem::Instance() {
  return dynamic_cast<WishGemSystem&>(*GameApp::Interface().GetSystem<IWishGemSystem>());
}
WishGemModel& WishGemModel::Instance() {
  return static_cast<WishGemModel&>(*GameApp::Interface().GetModel<IWishGemModel>());
}
static WishGemModel& Model() { return WishGemModel::Instance(); }

// Stores the gems in each of the server's replies, and then sends an event to the panels.
void WishGemSystem::OnInit() {
  Listen<Rsp_OutWinBoxEvent>([this](const Rsp_OutWinBoxEvent& event) {
    Model().offered = event.msg->winBoxData;
    const auto user = GetModel<IPlatModel>()->UserInfo();
    if (!user) return;
    if (!user->userWinBoxInfo) user->userWinBoxInfo = PlatEvent::UserWinBoxInfo{};
    user->userWinBoxInfo->leftBoxData = event.msg->winBoxData;
  });
  Listen<Rsp_UnlockWinBoxEvent>([this](const Rsp_UnlockWinBoxEvent& event) {
    start_.End();
    Store(event.msg->userWinBoxInfo);
  });
  Listen<RspAcceptPassWinBoxEvent>([this](const RspAcceptPassWinBoxEvent& event) { Store(event.msg->userWinBoxInfo); });
  Listen<Rsp_OpenWinBoxEvent>([this](const Rsp_OpenWinBoxEvent& event) {
    open_.End();
    Store(event.msg->userWinBoxInfo);
    LayerManager::OpenPanel(LayerID::UIWishGemGetAward,
                            UIWishGemGetAwardData{.level = event.msg->boxLevel, .reward = event.msg->rewardInfo});
  });
}

void WishGemSystem::Store(const msg::Sub<PlatEvent::UserWinBoxInfo>& gems) {
  if (const auto user = GetModel<IPlatModel>()->UserInfo()) user->userWinBoxInfo = gems;
  SendEvent(WinBoxInfoChangeEvent{});
}
int WishGemSystem::ReadyCount() {
  return int(std::ranges::count(OwnGems(), State::Ready, [this](const WishGem& gem) { return StateOf(*gem); }));
}

// --- When gems are shown ---

int WishGemSystem::Level() {
  const auto cfg = Cfg();
  return cfg ? *cfg->lockLv : -1;
}
msg::Sub<PlatEvent::WinBoxCfg> WishGemSystem::Cfg() {
  return GameApp::Interface().GetModel<IPlatConfig>()->Section<PlatEvent::WinBoxCfg>();
}
bool WishGemSystem::CheckShow() {
  const auto cfg = Cfg();
  const Ref<ILobbySystem> lobby = GetSystem<ILobbySystem>();
  return cfg && cfg->lockTime.size() >= WishGems::kLevels && cfg->initGemsLock.size() >= WishGems::kLevels &&
         !lobby->GetIsLock(LobbyBtnIDEnum::WishGem) && !lobby->IsNeedXZModule(LobbyBtnIDEnum::WishGem, true);
}
void WishGemSystem::ShowThemeEntry() {
  if (CheckShow() && !LayerManager::FindPanel("UIThemeWishTool")) OpenWishTool();
}
void WishGemSystem::DKWishGemMain() { LayerManager::OpenPanel(LayerID::UIWishGem); }

// Offers a gem that was won. On entering a machine, offers the last gem again if the player hasn't accepted or refused
// it.
bool WishGemSystem::ShowWonBox(bool isEntering) {
  const auto winBoxInfo = GetModel<IPlatModel>()->Section<PlatEvent::UserWinBoxInfo>();
  if (isEntering) Model().offered = winBoxInfo ? winBoxInfo->leftBoxData : nullptr;
  return Model().offered && CheckShow() && LayerManager::OpenPanel(LayerID::UIWishGemGet);
}

// --- Gems ---

std::int64_t WishGemSystem::Now() const { return GetSystem<IServerClock>()->GetServerMillTime(); }
WishGem WishGemSystem::Offered() const { return Model().offered; }
bool WishGemSystem::HasChoice() {
  const auto cfg = Cfg();
  return !cfg || cfg->winBoxAb != 0;
}
bool WishGemSystem::ExplainsChoice() {
  const auto cfg = Cfg();
  return cfg && cfg->winBoxAb == 1;
}
void WishGemSystem::DropOffer() { Model().offered = nullptr; }

std::vector<WishGem> WishGemSystem::OwnGems() const {
  const auto winBoxInfo = GetModel<IPlatModel>()->Section<PlatEvent::UserWinBoxInfo>();
  if (!winBoxInfo) return {};
  std::vector<WishGem> gems = winBoxInfo->winBoxData;
  gems.resize(std::min(gems.size(), std::size_t(WishGems::kPlaces)));
  return gems;
}
State WishGemSystem::StateOf(const PlatEvent::WinBoxData& gem) const { return WishGems::StateOf(gem.endTime, Now()); }
bool WishGemSystem::IsAnyOpening() const {
  return std::ranges::any_of(OwnGems(), [this](const WishGem& gem) { return StateOf(*gem) == State::Opening; });
}

bool WishGemSystem::IsFull() const { return OwnGems().size() >= std::size_t(WishGems::kPlaces); }

static std::size_t IndexOf(int level) { return std::size_t(std::clamp(level, 1, WishGems::kLevels) - 1); }

int WishGemSystem::GetDiamondsNum(const PlatEvent::WinBoxData& gem) const {
  const auto cfg = Cfg();
  const std::size_t level = IndexOf(gem.boxLevel);
  if (!cfg || level >= cfg->initGemsLock.size() || level >= cfg->lockTime.size()) return 0;
  return WishGems::PriceOf(cfg->initGemsLock[level], cfg->lockTime[level], cfg->descTime * cfg->descNum, gem.endTime,
                           Now());
}
std::string WishGemSystem::LockTime(int level) const {
  const auto cfg = Cfg();
  return cfg && IndexOf(level) < cfg->lockTime.size() ? FormatTimePrecise(cfg->lockTime[IndexOf(level)] / 1000) : "";
}

std::string WishGemSystem::TimeLeft(const PlatEvent::WinBoxData& gem) const {
  return Words::RemainingTime(std::chrono::seconds(std::max<std::int64_t>(0, (gem.endTime - Now()) / 1000)));
}

std::string WishGemSystem::FormatTimePrecise(std::int64_t seconds) {
  constexpr int kMinMinutesAsHours = 120;
  const std::int64_t minutes = seconds < 1 ? 0 : (seconds - 1) / 60 + 1;
  return minutes >= kMinMinutesAsHours ? FormatText("{0} HOURS", minutes / 60) : FormatText("{0} MINUTES", minutes);
}
AssetRef<Sprite> WishGemSystem::Picture(int level) {
  return SpriteAtlasManager::Instance().GetSprite("UIWishGem", "gem_" + std::to_string(IndexOf(level)));
}

AssetRef<Sprite> WishGemSystem::RewardPicture(int level) {
  constexpr const char* kPictures[] = {"coin", "coin", "diamond", "stamp_book"};
  return ReleaseManager::Instance().LoadSync<Sprite>(kPictures[IndexOf(level)]);
}

void WishGemSystem::UnlockGem(const WishGem& gem) {
  // After the first gem, a press opens the gems' page, where the next guide follows.
  using enum ClientStatusType;
  if (HasSeenGuide(WishGemGetGuide) && HasSeenGuide(WishGemThemeGuide) && !HasSeenGuide(WishGemMainGuide) &&
      !LayerManager::FindPanel("UIWishGem"))
    return DKWishGemMain();
  if (IsRequesting()) return;
  const State state = StateOf(*gem);
  if (state == State::Ready || (state == State::Opening && gem->openType == 1)) {
    open_.Begin();
    ReqOpenWinBox(gem->createTime, gem->boxLevel, 0, 0, 0);
  } else if (state == State::Locked && !IsAnyOpening()) {
    start_.Begin();
    ReqUnlockWinBox(gem->createTime, gem->boxLevel);
  } else {
    LayerManager::OpenPanel(LayerID::UIWishGemUnlock, UIWishGemUnlockData{.gem = gem});
  }
}
void WishGemSystem::OpenNow(const WishGem& gem, int diamonds) {
  constexpr int kForDiamonds = 1;
  ReqOpenWinBox(gem->createTime, gem->boxLevel, kForDiamonds, diamonds, Now());
}

// --- Guides ---

bool WishGemSystem::HasSeenGuide(ClientStatusType step) const {
  return GetModel<IClientState>()->GetClientStatus(step);
}
void WishGemSystem::MarkGuideSeen(ClientStatusType step) { GetNet<IPlatNet>()->ReqOperClientStatus(step); }
