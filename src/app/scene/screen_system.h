#pragma once

#include "api/scene.h"
#include "engine/device.h"
#include "framework/architecture.h"

class ScreenSystem : public AbstractSystem, public IScreenSystem {
 public:
  void SetPortraitTheme(bool bPortrait) override { isPortraitTheme = bPortrait; }
  bool IsPortraitTheme() const { return isPortraitTheme; }
  bool GetIsPortrait() const override { return orientation == ScreenOrientation::Portrait; }
  void SetScreenOrientation(bool bPortrait) override;
  void ResetScreenOrientation() override;
  void ResumeScreenOrientation() override;

 private:
  void OnInit() override {}
  bool isPortraitTheme = false;
  ScreenOrientation orientation = ScreenOrientation::LandscapeLeft, preOrientation = ScreenOrientation::LandscapeLeft;
};

// On tall screens, fits the interface to the width; on other screens, to the height.
void FitPortrait();
