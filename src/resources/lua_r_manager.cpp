#include "resources/lua_r_manager.h"

#include "base/debuger.h"
#include "engine/time.h"
#include "resources/ab_fsm.h"
#include "resources/ab_platform.h"
#include "startup/base_vexo_game_plat.h"

Task<> LuaRManager::SearchUp(std::int32_t gameId) {
  using State = ABFSM::ABUpdateState;
  Debuger::LogDebug("[SDK]:[LuaRManager] -> xz check");
  ABFSM::Instance().SetStatue(State::checkSearchUpCfg);
  ABFSM::Instance().SetStatue(State::withoutSearchUp);
  ABPlatform::Instance().Initialize(gameId, BaseVexoGamePlat::GetInstance().GameVersion, "");
  ABFSM::Instance().SetStatue(State::check);
  co_await Gx().Initialize();
  co_await FrameEnd();
}
