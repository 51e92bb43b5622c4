#pragma once
// Whether this is a release or a development build, and how the first canvas fits the screen.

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
  Ref<Component> compReporter;  // the log console; null in a release build

  static inline Ref<GameEnv> instance;
  GameEnvData mEnvCfg;
  bool isRelease() const { return mEnvCfg.isRelease; }
  // True if the store has installed the bundles together with the app, as an asset pack.
  bool isUseAAB() const { return _isUseAAB; }
  void ChangeEnv();  // applies isRelease: only test versions show the log console

  void OnWake() override;

 private:
  bool _isUseAAB = false;
};

// Fits the canvas of its node to a screen of 720 by 1560 in portrait format.
class AdaptCanvas : public Component {
 public:
  struct DesignResolutionH {
    static constexpr int width = 720, height = 1560;
    static constexpr float scale = 0.46153846f;
  };
  void SetResolution(int width, int height, float matchOnWidthOrHeight);
  Rect GetVisibleSize() const;
  // True if the screen's ratio of width to height is smaller than `width` / `height`.
  bool IsMoreHeight(float width, float height, bool bFixWidth = false) const;

  void OnStart() override;

 private:
  bool KeepsWidth() const;
};

// These functions make the consoles for developers. They return null if the console exists already, or this build has
// none.
namespace DebugManager {
Component* CreateConsole();
Component* CreateInspector();
void CreateAll();
}  // namespace DebugManager
