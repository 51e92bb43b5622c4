#include "app/scene/screen_system.h"

#include "api/sdk_system.h"
#include "framework/ui_root.h"

namespace {
constexpr int kShortSide = 720, kPortraitHeight = 1560, kLandscapeWidth = 1280;
}  // namespace

void FitPortrait() {
  UIRoot& root = UIRoot::Instance();
  // If the window is wider than high, the portrait interface fits the window's height.
  const Rect screen = root.node->LocalRect();
  const bool byWidth = screen.width <= screen.height && root.IsMoreHeight(kShortSide, kPortraitHeight, true);
  root.SetResolution(kShortSide, kPortraitHeight, byWidth ? 0 : 1);
}

void ScreenSystem::SetScreenOrientation(bool bPortrait) {
  preOrientation = orientation;
  orientation = bPortrait ? ScreenOrientation::Portrait : ScreenOrientation::LandscapeLeft;
  ResetScreenOrientation();
}

void ScreenSystem::ResumeScreenOrientation() {
  std::swap(orientation, preOrientation);
  ResetScreenOrientation();
}

void ScreenSystem::ResetScreenOrientation() {
  ScreenSettings().orientation = orientation;
  const Ref<ISDKSystem> sdk = GetSystem<ISDKSystem>();
  if (sdk->GetIsIos()) sdk->ChangeScreenOrientation(!GetIsPortrait());
  if (GetIsPortrait()) return FitPortrait();
  UIRoot& root = UIRoot::Instance();
  const bool byHeight = root.IsMoreHeight(kLandscapeWidth, kShortSide, false) && !sdk->GetIsIosIPad();
  root.SetResolution(kLandscapeWidth, kShortSide, byHeight ? 1 : 0);
}
