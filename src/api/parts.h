#pragma once
// The game's parts, for functions that belong to none: System<IReportSystem>()->..., Model<IUserModel>()->...

#include "api/game_app.h"

template <class Part>
Ref<Part> Model() {
  return GameApp::Interface().GetModel<Part>();
}
template <class Part>
Ref<Part> System() {
  return GameApp::Interface().GetSystem<Part>();
}
