#pragma once
// Numbers that are saved once for all players of the device: which offers and animations were already shown.

#include "api/service_locator.h"
#include "api/storage.h"

namespace DeviceNotes {

// Older versions saved these numbers for each player. The player's own number counts until the device has one.
inline int Get(std::string_view key) {
  const Ref<IStorageSystem> storage = System<IStorageSystem>();
  return storage->GetDataOr<int>(key, storage->GetDataByIdOr<int>(key));
}
inline void Set(std::string_view key, int number) { System<IStorageSystem>()->SetData(key, number); }

}  // namespace DeviceNotes
