#include "app/popup/pop_scene_manager.h"
PopSceneManager& PopSceneManager::Instance() { static PopSceneManager m; return m; }
bool PopSceneManager::CheckPopSceneFinish(PopScene) const { return true; }
void PopSceneManager::PopSceneUI(PopScene, bool) {}
