#include "player/red_point/daily_point.h"

#include "api/game_app.h"
#include "api/plat.h"
#include "api/red_point.h"
#include "api/sdk_system.h"
#include "api/storage.h"

void DailyPoint::Update(PointID point, std::string_view key) {
  const IArchitecture& game = GameApp::Interface();
  const std::int64_t now = game.GetSystem<ISDKSystem>()->GetServerTime();
  const auto seen = game.GetSystem<IStorageSystem>()->GetDataByIdOr<std::int64_t>(key);
  const bool isNew = seen < 1 || game.GetSystem<IPlatSystem>()->CheckIsDiffDay(seen, now, true);
  game.GetSystem<IRedPointSystem>()->ChangeNum(point, 0, 0, isNew, 0);
}

void DailyPoint::SeenByPlayer(PointID point, std::string_view key) {
  const IArchitecture& game = GameApp::Interface();
  game.GetSystem<IStorageSystem>()->SetDataById(key, game.GetSystem<ISDKSystem>()->GetServerTime());
  Update(point, key);
}
