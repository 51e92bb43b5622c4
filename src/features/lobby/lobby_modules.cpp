#include "api/lobby_modules.h"
#include "api/challenge.h"
#include "api/constants.h"
#include "api/downloads.h"
#include "api/level_model.h"
#include "api/mission.h"
#include "api/plat.h"
#include "api/quest.h"
#include "api/stamp.h"
#include "base/numbers.h"
#include "engine/log.h"
#include "features/lobby/lobby_system.h"
#include "protocol/PlatData/account.msg.h"

using namespace Define;
using enum C_UILobby::LobbyBtnIDEnum;

namespace {

constexpr int kLevelsAhead = 10;  // a feature's module is downloaded this many levels before the feature unlocks

std::string KeyOf(C_UILobby::LobbyBtnIDEnum id) { return std::to_string(int(id)); }

}  // namespace

const LobbySystem::Module* LobbySystem::GetModuleXZData(BtnID ID, int subType) {
  if (ID == NewSlots) {
    const int theme = GetSystem<INewSlotsPassSystem>()->GetNewSlotsThemeID();
    if (const auto* pass = C_Common::FindNewThemePass(theme))
      subType = NumberOr<int>(pass->subType);
    else
      LogInfo("资源错误，检查" + std::to_string(theme) + "通行证资源");
  }
  if (ID == Challenge_Merge) subType = GetSystem<IBLevelSystem>()->GetBLevelType();
  const auto modules = C_UILobby::ListXZData();
  const auto found = std::ranges::find_if(modules, [ID, subType = std::max(subType, 0)](const Module& module) {
    return module.type == ID && module.subType == subType;
  });
  return found == modules.end() ? nullptr : &*found;
}

bool LobbySystem::CheckExistModule(BtnID ID) {
  return std::ranges::count(C_UILobby::ListXZData(), ID, &Module::type) > 0;
}

bool LobbySystem::IsNeedXZDepModule(const Module& module) {
  const Ref<IXZSystem> downloads = GetSystem<IXZSystem>();
  if (std::ranges::any_of(module.depTypeLst, [&](BtnID id) { return downloads->CheckXZByType(KeyOf(id)); }))
    return true;
  if (module.type != Stamp) return false;
  const int season = GetModel<IStampModel>()->CurSeason();
  return downloads->CheckXZByType(std::to_string(GetSystem<IStampSystem>()->GetSeasonXZType(season)));
}

bool LobbySystem::IsNeedXZModule(BtnID ID, bool bCheckLv, int subType) {
  if (GetIsCloseEntry(ID)) return true;
  if (ID == Quest && GetSystem<IQuestSystem>()->CheckIsNew()) return false;
  const Module* module = GetModuleXZData(ID, subType);
  if (!module) return false;
  if (module->bIgnore) return true;
  const Ref<IPlatModel> plat = GetModel<IPlatModel>();
  const int level = plat->UserInfo() ? *plat->UserInfo()->level : 0;
  if (bCheckLv && level + kLevelsAhead < GetModel<ILevelModel>()->GetModuleLimitLv(ID)) return false;
  return GetSystem<IXZSystem>()->CheckXZByType(GetTransModuleXZType(*module)) || IsNeedXZDepModule(*module);
}

void LobbySystem::StartXZModule(BtnID ID, const UILobbyXZThemeData& data,
                                std::function<void(bool success, bool last)> callback, int subType) {
  const Module* module = GetModuleXZData(ID, subType);
  if (!module) return;
  const Ref<IXZSystem> downloads = GetSystem<IXZSystem>();
  for (const BtnID needed : module->depTypeLst)
    if (downloads->CheckXZByType(KeyOf(needed))) downloads->StartXZModuleInBack(KeyOf(needed));
  const std::string key = GetTransModuleXZType(*module);
  if (downloads->CheckXZByType(key)) downloads->StartXZModule(key, data, std::move(callback));
}

void LobbySystem::FetchInBack(const Module& module) {
  const Ref<IXZSystem> downloads = GetSystem<IXZSystem>();
  for (const BtnID needed : module.depTypeLst)
    if (downloads->CheckXZByType(KeyOf(needed))) downloads->StartXZModuleInBack(KeyOf(needed));
  // If the feature's module has several variants, downloads only the variant in use.
  const Module* inUse = GetModuleXZData(module.type, module.subType);
  if (!inUse) return;
  const std::string key = GetTransModuleXZType(*inUse);
  if (!downloads->CheckXZByType(key)) return;
  downloads->StartXZModuleInBack(key);
  const Ref<ILevelModel> levels = GetModel<ILevelModel>();
  if (levels->GetModuleLimitLv(module.type) == GetModel<IPlatModel>()->UserInfo()->level)
    downloads->ReportLevelUpUnFinish(key);
}

void LobbySystem::CheckXZAllModule() {
  const Ref<IPlatModel> plat = GetModel<IPlatModel>();
  if (!plat->UserInfo() || GetModel<IQHModel>()->GetShowTS()) return;
  for (const Module& module : C_UILobby::ListXZData())
    if (!module.bIgnore &&
        plat->UserInfo()->level + kLevelsAhead >= GetModel<ILevelModel>()->GetModuleLimitLv(module.type))
      FetchInBack(module);
}

void LobbySystem::CheckXZModuleLow() {
  constexpr int kMaxDownloads = 3;
  const Ref<IXZSystem> downloads = GetSystem<IXZSystem>();
  if (downloads->GetXZModuleNum() > kMaxDownloads) return;
  const int level = GetModel<ILevelModel>()->PerformLevel();
  for (const Module& module : C_UILobby::ListXZData()) {
    const std::string key = GetTransModuleXZType(module);
    if (module.bInLow && module.unLockLv <= level && downloads->CheckXZByType(key))
      return downloads->StartXZModuleInBack(key);
  }
}

void LobbySystem::CheckXZModule(std::vector<int>& ids) {
  std::erase_if(ids, [this](int id) { return IsNeedXZModule(BtnID(id), false, -1); });
}
void LobbySystem::CheckXZModule(QHModelData::HallButtonModuleCfg& cfg) {
  CheckXZModule(cfg.bottomLst);
  CheckXZModule(cfg.rightLst);
}
