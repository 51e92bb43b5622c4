#include "player/red_point/daily_point.h"

#include "api/game_app.h"
#include "api/plat_system.h"
#include "api/sdk_system.h"
#include "api/storage.h"

bool DailyPoint::IsNew(std::string_view key) {
  const IArchitecture& game = GameApp::Interface();
  const std::int64_t now = game.GetSystem<ISDKSystem>()->GetServerTime();
  const auto seen = game.GetSystem<IStorageSystem>()->GetDataByIdOr<std::int64_t>(key);
  return seen < 1 || game.GetSystem<IPlatSystem>()->CheckIsDiffDay(seen, now, true);
}

void DailyPoint::SeenByPlayer(std::string_view key) {
  const IArchitecture& game = GameApp::Interface();
  game.GetSystem<IStorageSystem>()->SetDataById(key, game.GetSystem<ISDKSystem>()->GetServerTime());
}
