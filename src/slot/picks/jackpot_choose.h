#pragma once
// What the player has picked at the machine so far. It is kept on the device, so that a pick which was interrupted
// shows the same items when it goes on.

#include <string>
#include <vector>

#include "api/game_app.h"
#include "api/storage.h"
#include "base/json/json_text.h"

struct JackpotChooseData {
  std::vector<int> clickPos, clickType;  // of each pick, in their order
  template <class T>
  using Members = MemberTable<&T::clickPos, &T::clickType>;
};

namespace Picked {

std::string Key();  // of the machine that is open

// Machines may keep records of their own kind there.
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
