#pragma once

#include "engine/camera.h"

// Draws the pictures of its cameras over the interface, until this component is destroyed.
class AutoRefCamera : public Component {
 public:
  void SetCamera(bool add);
  void SetAutoClose(float seconds);  // destroys the node after that time

  void OnWake() override;
  void OnDestroy() override { SetCamera(false); }

 private:
  std::vector<Ref<Camera>> _cameraList;
};
