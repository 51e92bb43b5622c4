#pragma once
// What the device keeps for each player and machine.

#include "api/storage.h"
#include "slot/config/local_cfg.h"

template <class T>
T AbstractSlotLocalCfg::GetDataById(const std::string& key, T otherwise) const {
  return GetSystem<IStorageSystem>()->GetDataByIdOr<T>(GetThemeKey(key), std::move(otherwise));
}
template <class T>
void AbstractSlotLocalCfg::SetDataById(const std::string& key, const T& value) const {
  GetSystem<IStorageSystem>()->SetDataById(GetThemeKey(key), value);
}
