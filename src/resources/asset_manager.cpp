#include "resources/asset_manager.h"

#include "engine/time.h"

IAssetManager& AssetManager::Of(Id gameId) {
  for (const Id id : {gameId, default_})
    if (const auto found = assetMgrs.find(id); found != assetMgrs.end()) return *found->second;
  return none_;
}

Task<> AssetManager::ChechUpdate(Id gameId) {
  co_await Of(gameId).SearchUp(gameId);
  co_await FrameEnd();
}
