#pragma once
// Access to the game's systems and models from any function: System<IReportSystem>()->..., Model<IUserModel>()->...

#include "api/game_app.h"

template <class Part>
Ref<Part> Model() {
  return GameApp::Interface().GetModel<Part>();
}
template <class Part>
Ref<Part> System() {
  return GameApp::Interface().GetSystem<Part>();
}
