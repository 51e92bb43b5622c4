#pragma once
// Data saved on the device, for each player and machine.

#include "api/game_app.h"
#include "api/storage.h"

std::string KeyOfMachine(const std::string& key);  // adds the current machine's number to `key`

template <class T>
T LoadMachineData(const std::string& key, T otherwise = {}) {
  return GameApp::Interface().GetSystem<IStorageSystem>()->GetDataByIdOr<T>(KeyOfMachine(key), std::move(otherwise));
}
template <class T>
void SaveMachineData(const std::string& key, const T& value) {
  GameApp::Interface().GetSystem<IStorageSystem>()->SetDataById(KeyOfMachine(key), value);
}
