#pragma once

#include "engine/camera.h"

// Shows a 3D effect in front of the interface, by adding the effect's cameras to the main camera.
class AutoRefCamera : public Component {
 public:
  void SetCamera(bool add);
  void SetAutoClose(float seconds);  // destroys the node after that time

  void OnWake() override;
  void OnDestroy() override { SetCamera(false); }

 private:
  std::vector<Ref<Camera>> _cameraList;
};
