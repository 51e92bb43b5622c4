#pragma once

#include "engine/camera.h"

// Draws what its cameras show over the interface, for as long as it lives.
class AutoRefCamera : public Component {
 public:
  void SetCamera(bool add);
  void SetAutoClose(float seconds);  // then it ends by itself

  void OnWake() override;
  void OnDestroy() override { SetCamera(false); }

 private:
  std::vector<Ref<Camera>> _cameraList;
};
