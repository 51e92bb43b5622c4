#include "startup/game_env.h"

#include "base/json/json.h"
#include "base/secrets.h"
#include "base/texts.h"
#include "engine/device.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "startup/debug_views.h"

void GameEnv::OnWake() {
  instance = this;
  const std::string text = proCfg ? proCfg->text : "";
  LogInfo("mEnvCfg" + MaskSecrets(text));
  mEnvCfg = Tavo::Core::Json::Deserialize<GameEnvData>(text);
  _isUseAAB = true;
  LogInfo(
      FormatText("mEnvCfg: isRelease:{0}, isAAB:{1},mEnvCfg.isAAB:{2}", mEnvCfg.isRelease, _isUseAAB, mEnvCfg.isAAB));
  ChangeEnv();
}

void GameEnv::ChangeEnv() {
  LogInfo("mEnvCfg:" + TextOf(mEnvCfg.isRelease));
  if (!mEnvCfg.isRelease && !compReporter) compReporter = DebugManager::CreateConsole();
  if (compReporter) compReporter->SetEnabled(!mEnvCfg.isRelease);
}

void AdaptCanvas::OnStart() {
  if (!node->Get<CanvasScaler>()) return;
  ScreenSettings().orientation = ScreenOrientation::Portrait;
  SetResolution(DesignResolutionH::width, DesignResolutionH::height, 1);
}

void AdaptCanvas::SetResolution(int width, int height, float matchOnWidthOrHeight) {
  if (auto* scaler = node->Get<CanvasScaler>())
    scaler->SetReference({float(width), float(height)}, matchOnWidthOrHeight);
}

bool AdaptCanvas::KeepsWidth() const {
  const auto* scaler = node->Get<CanvasScaler>();
  return scaler && scaler->Match() == 0;
}

Rect AdaptCanvas::GetVisibleSize() const {
  const Rect rect = node->LocalRect();
  if (!KeepsWidth() || rect.width <= rect.height) return rect;
  return {rect.y, rect.x, rect.height, rect.width};
}

bool AdaptCanvas::IsMoreHeight(float width, float height, bool bFixWidth) const {
  const Rect visible = GetVisibleSize();
  const bool isLandscape = (KeepsWidth() || bFixWidth) && visible.width > visible.height;
  const float screen = isLandscape ? visible.height / visible.width : visible.width / visible.height;
  return double(width / height - screen) > 0.01;
}

namespace DebugManager {
namespace {

template <class View>
Component* CreateOnce(const char* name) {
  static bool created = false;
  if (std::exchange(created, true)) return nullptr;
  const auto screen = Resources::Load<Template>(name);
  if (!screen) return nullptr;
  Node* const made = screen->Instantiate(nullptr);
  made->KeepAcrossScenes();
  return made->GetOrAdd<View>();
}

}  // namespace

Component* CreateConsole() { return CreateOnce<IngameDebugConsole>("IngameDebugConsole"); }
Component* CreateInspector() { return CreateOnce<RuntimeDebugInspector>("RuntimeDebugInspector"); }
void CreateAll() {
  CreateConsole();
  CreateInspector();
}

}  // namespace DebugManager
