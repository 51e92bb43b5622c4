#include "ui/popup/daily_sale.h"

#include "api/game_app.h"
#include "api/server_clock.h"
#include "api/sign_in.h"
#include "api/storage.h"
#include "ui/panels/layer_manager.h"

bool ShowDailySale(CLevel sale, std::string_view dayOf, int panel) {
  const IArchitecture& game = GameApp::Interface();
  const Ref<IStorageSystem> storage = game.GetSystem<IStorageSystem>();
  const Ref<ICLevelSystem> activities = game.GetSystem<ICLevelSystem>();
  const std::int64_t now = game.GetSystem<IServerClock>()->GetServerTime();
  const auto date = ISignedSystem::GetUnixDateTimeSeconds10;
  const bool isNewDay = ISignedSystem::DiffDays(date(storage->GetDataByIdOr<std::int64_t>(dayOf)), date(now)) >= 1;
  if (!isNewDay || !activities->IsActiveOpen(sale) || now >= activities->CLevelEndTime(sale)) return false;
  storage->SetDataById(dayOf, now);
  return bool(LayerManager::OpenPanel(panel));
}
