#pragma once
// The player's picks so far, saved on the device: after an interruption, the pick goes on with the same items.

#include <string>
#include <vector>

#include "api/game_app.h"
#include "api/storage.h"
#include "base/json/json_text.h"

struct JackpotChooseData {
  std::vector<int> clickPos, clickType;  // the chosen items, and what each of them showed, in order
  template <class T>
  using Members = MemberTable<&T::clickPos, &T::clickType>;
};

namespace Picked {

std::string Key();  // key under which the current machine's picks are saved on the device

// Returns the saved picks. A machine can save a type `T` of its own instead of JackpotChooseData.
template <class T = JackpotChooseData>
T Load() {
  return GameApp::Interface().GetSystem<IStorageSystem>()->GetDataByIdOr<T>(Key());
}
template <class T = JackpotChooseData>
void JackpotData(const std::function<void(T&)>& change) {
  T data = Load<T>();
  change(data);
  GameApp::Interface().GetSystem<IStorageSystem>()->SetDataById(Key(), data);
}
template <class T = JackpotChooseData>
void ClearJackpotData() {
  GameApp::Interface().GetSystem<IStorageSystem>()->SetDataById(Key(), T{});
}

}  // namespace Picked
