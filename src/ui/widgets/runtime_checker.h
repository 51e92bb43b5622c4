#pragma once

#include "engine/node.h"

// Says for a while that something is under way: whoever goes on step by step waits meanwhile.
class RuntimeChecker : public Component {
 public:
  static Ref<RuntimeChecker> CreateInstance();  // ends with the scene

  void SetRunningTime(float time);  // begins anew
  bool IsRunning() const { return _isRunning; }
  void Update(float deltaTime);  // as if so many seconds had passed

  void OnWake() override;
  void OnFrame() override;

 private:
  bool _isRunning = false, unscaledTime = false;
  float _runningTime = 0, _currentTime = 0;
};
