#pragma once

#include "engine/camera.h"
#include "engine/log.h"

// Sets the texture that shiny objects reflect. Each scene loads this component.
class ChangeGlobalSetting : public Component {
 public:
  std::string newReflectionMap;  // name of the texture

  void OnStart() override {
    if (newReflectionMap.empty()) return LogError("No new Reflection Map provided!");
    Reflections() = {ReflectionSource::Mode::Custom, newReflectionMap};
  }
  void CopyFrom(const Component& other) override {
    newReflectionMap = static_cast<const ChangeGlobalSetting&>(other).newReflectionMap;
  }
};
