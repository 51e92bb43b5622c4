#pragma once
// The kind of build, and how the first canvas fits the screen.

#include <string>
#include <string_view>

#include "base/reflection/members.h"
#include "engine/assets.h"
#include "engine/ui/canvas.h"

struct GameEnvData {
  bool isRelease = true, isAAB = false;
  template <class T>
  using Members = MemberTable<&T::isRelease, &T::isAAB>;
};

class GameEnv : public Component {
 public:
  AssetRef<TextAsset> proCfg;
  Ref<Component> compReporter;  // the log console, only in development builds

  static inline Ref<GameEnv> instance;
  GameEnvData mEnvCfg;
  bool isRelease() const { return mEnvCfg.isRelease; }
  bool isUseAAB() const { return _isUseAAB; }  // true: bundles come from the store's install-time packs
  void ChangeEnv();                            // shows or hides the log console, after a change of isRelease

  void OnWake() override;

 private:
  bool _isUseAAB = false;
};

// Fits its canvas to an upright screen of 720 by 1560.
class AdaptCanvas : public Component {
 public:
  struct DesignResolutionH {
    static constexpr int width = 720, height = 1560;
    static constexpr float scale = 0.46153846f;
  };
  void SetResolution(int width, int height, float matchOnWidthOrHeight);
  Rect GetVisibleSize() const;
  // True if the screen is taller than a design of these proportions.
  bool IsMoreHeight(float width, float height, bool bFixWidth = false) const;

  void OnStart() override;

 private:
  bool KeepsWidth() const;
};

// Create the consoles for developers. Return null if the console exists already, or isn't shipped.
namespace DebugManager {
Component* CreateConsole();
Component* CreateInspector();
void CreateAll();
}  // namespace DebugManager
