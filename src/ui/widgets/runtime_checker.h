#pragma once

#include "engine/node.h"

// Counts down how long something still runs, so that other code can wait for the end.
class RuntimeChecker : public Component {
 public:
  static Ref<RuntimeChecker> CreateInstance();  // the instance is destroyed with the scene

  void SetRunningTime(float time);  // makes IsRunning return true for the next `time` seconds
  bool IsRunning() const { return _isRunning; }
  void Update(float deltaTime);  // subtracts `deltaTime` seconds from the remaining time

  void OnWake() override;
  void OnFrame() override;

 private:
  bool _isRunning = false, unscaledTime = false;
  float _runningTime = 0, _currentTime = 0;
};
