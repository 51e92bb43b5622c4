#pragma once

#include "engine/camera.h"
#include "engine/log.h"

// Comes with each scene and says what its shining things reflect.
class ChangeGlobalSetting : public Component {
 public:
  std::string newReflectionMap;  // the texture's name

  void OnStart() override {
    if (newReflectionMap.empty()) return LogError("No new Reflection Map provided!");
    Reflections() = {ReflectionSource::Mode::Custom, newReflectionMap};
  }
  void CopyFrom(const Component& other) override {
    newReflectionMap = static_cast<const ChangeGlobalSetting&>(other).newReflectionMap;
  }
};
