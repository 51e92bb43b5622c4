#include "ui/widgets/effect3d/auto_ref_camera.h"

#include "engine/tween.h"
#include "framework/ui_root.h"

void AutoRefCamera::OnWake() {
  for (Camera* camera : node->GetAllBelow<Camera>(Inactive::Include)) _cameraList.push_back(camera);
  SetCamera(true);
}

void AutoRefCamera::SetCamera(bool add) {
  if (_cameraList.empty()) return;
  UIRoot& root = UIRoot::Instance();
  Camera* const main = root.MainCamera();
  if (!main) return;
  auto& stack = main->stack;
  std::erase_if(stack, [this](const Ref<Camera>& camera) {
    return !camera || std::ranges::find(_cameraList, camera) != _cameraList.end();
  });
  if (!add) return;
  // Draws the effect over the interface, but below the elements that are always on top.
  const auto interface = std::ranges::find(stack, root.UICamera);
  auto place = interface == stack.end() ? stack.begin() : interface + 1;
  for (const Ref<Camera>& camera : _cameraList) {
    if (!camera) continue;
    camera->role = Camera::Role::Overlay;
    place = stack.insert(place, camera);
  }
}

void AutoRefCamera::SetAutoClose(float seconds) {
  Sequence(*node)->AppendInterval(seconds)->AppendCallback([ending = Ref<Node>(node)] {
    if (ending) ending->Destroy();
  });
}
