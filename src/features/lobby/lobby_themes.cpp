#include "api/level_model.h"
#include "api/lobby_areas.h"
#include "api/lobby_model.h"
#include "api/lobby_modules.h"
#include "api/plat.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "engine/log.h"
#include "engine/random.h"
#include "features/lobby/lobby_events.h"
#include "features/lobby/lobby_system.h"
#include "protocol/PlatData/account.msg.h"

using Define::C_UILobby::LobbyEntryAreaEnum;
using QHModelData::HallThemeCfg, QHModelData::HallThemeEntryCfg;

namespace {

constexpr int kComingSoon = int(Define::C_UILobby::LobbyEntryLabelEnum1::Coming);

// Reads the numbers in a machine's entry of the server's configuration, such as "1_35_1". Missing or invalid numbers
// are 0.
template <std::size_t count>
std::array<int, count> Numbers(const std::string& text) {
  std::array<int, count> numbers{};
  const auto parts = Split(text, '_');
  for (std::size_t i = 0; i < std::min(count, parts.size()); ++i) numbers[i] = NumberOr<int>(parts[i]);
  return numbers;
}

std::vector<HallThemeCfg> Row(const HallThemeEntryCfg& entry, const std::vector<std::string>& machines, bool big) {
  std::vector<HallThemeCfg> row;
  for (const std::string& machine : machines) {
    const auto [playID, social, state] = Numbers<3>(machine);
    row.push_back({.area = entry.area,
                   .playID = playID,
                   .bSocial = social == 1,
                   .unLockLv = entry.unLockLv,
                   .bBig = big,
                   .minPosBet = std::max(big ? entry.main_min : entry.sec_min, 1),
                   .state = state});
  }
  return row;
}

HallThemeEntryCfg ReadEntry(const QHModelData::ThemeEntryCfg& cfg) {
  constexpr std::size_t kSmallRow = 4;
  HallThemeEntryCfg entry{.area = cfg.area, .bHide = cfg.area == int(LobbyEntryAreaEnum::New_Normal)};
  std::tie(entry.main_min, entry.main_max, entry.new_min, entry.kuang, entry.unLockLv) =
      std::tuple_cat(Numbers<5>(cfg.mainLabel));
  std::tie(entry.sec_min, entry.sec_max) = std::tuple_cat(Numbers<2>(cfg.secLabel));
  entry.mainLst = Row(entry, cfg.mainLst, true);
  entry.secLst = Row(entry, cfg.secLst, false);
  // Fills a short row up with "coming soon" tiles.
  if (!entry.secLst.empty() && entry.secLst.size() < kSmallRow)
    entry.secLst.resize(kSmallRow, Row(entry, {"-1_0_2"}, false).front());
  return entry;
}

}  // namespace

std::vector<HallThemeEntryCfg> LobbySystem::GetHallThemeEntryCfg() {
  constexpr int kMaxBetCount = 35;
  hallThemeEntryCfgs_.clear();
  for (const auto& cfg : GetModel<IQHModel>()->GetThemeEntryInfo().ThemeEntryCfg)
    hallThemeEntryCfgs_.push_back(ReadEntry(cfg));
  hasReadEntries_ = true;
  const auto top = std::ranges::find(hallThemeEntryCfgs_, int(LobbyEntryAreaEnum::High_New), &HallThemeEntryCfg::area);
  const int most = top == hallThemeEntryCfgs_.end() ? kMaxBetCount : top->main_max;
  GetModel<ILobbyModel>()->MaxBetCount = most;
  const auto user = GetModel<IPlatModel>()->UserInfo();
  LogInfo(FormatText("GetHallThemeEntryCfg: main_max :{0},userInfo.betGear:{1},retCount:{2}", most,
                     user ? *user->betGear : 0, hallThemeEntryCfgs_.size()));
  return hallThemeEntryCfgs_;
}

// Returns the first machine for which `wanted` returns true; null: none. Searches only the areas from New_Theme to
// New_Normal.
const HallThemeCfg* LobbySystem::FindTheme(const std::function<bool(const HallThemeCfg&)>& wanted) {
  if (!hasReadEntries_) GetHallThemeEntryCfg();
  for (const HallThemeEntryCfg& entry : hallThemeEntryCfgs_) {
    if (entry.area < int(LobbyEntryAreaEnum::New_Theme) || entry.area > int(LobbyEntryAreaEnum::New_Normal)) continue;
    for (const auto* row : {&entry.mainLst, &entry.secLst})
      if (const auto found = std::ranges::find_if(*row, wanted); found != row->end()) return &*found;
  }
  return nullptr;
}

int LobbySystem::GetMinPosBet(int gameType) {
  const HallThemeCfg* theme = FindTheme([gameType](const HallThemeCfg& each) { return each.playID == gameType; });
  return theme ? theme->minPosBet : 1;
}
bool LobbySystem::GetThemeIsLock(int gameType) {
  const HallThemeCfg* theme = FindTheme([gameType](const HallThemeCfg& each) { return each.playID == gameType; });
  return theme && GetModel<ILevelModel>()->PerformLevel() < theme->unLockLv;
}
bool LobbySystem::CheckExistComingSoon() {
  return FindTheme([](const HallThemeCfg& each) { return each.state == kComingSoon; });
}

void LobbySystem::EnterToTheme(int playID) { SendEvent(EnterThemeEvent{playID}); }
void LobbySystem::JumpToTheme(int playID) { SendEvent(JumpThemeEvent{playID}); }

// --- The jackpot display, which moves from tile to tile ---

void LobbySystem::SetShowJackpotList(std::vector<int> playIDs) {
  const int count = int(playIDs.size());
  for (int i = 0; i + 1 < count; ++i) std::swap(playIDs[i], playIDs[Random::Int(i, count)]);
  GetModel<ILobbyModel>()->VisibleOnScreenId(std::move(playIDs));
}

int LobbySystem::GetNextShowJackpot() {
  const Ref<ILobbyModel> lobby = GetModel<ILobbyModel>();
  const auto& machines = lobby->VisibleOnScreenId();
  if (machines.empty()) return -1;
  const int next = lobby->LastVisibleOnScreenId();
  lobby->LastVisibleOnScreenId(next + 1);
  return machines.at(next);
}

bool LobbySystem::IsShowThemeChange(int nowFirstId, int nowLastId) {
  const Ref<ILobbyModel> lobby = GetModel<ILobbyModel>();
  const bool hasChanged = nowFirstId != lobby->ScreenVisibleFirstId || nowLastId != lobby->ScreenVisibleLastId;
  lobby->ScreenVisibleFirstId = nowFirstId;
  lobby->ScreenVisibleLastId = nowLastId;
  return hasChanged;
}
