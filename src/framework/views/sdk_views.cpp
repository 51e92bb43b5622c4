#include "framework/views/sdk_views.h"

void SceneViewBehaviour::OnDestroy() {
  for (const auto& [handle, eventName] : std::exchange(_eventCache, {})) EventManager::Instance().RemoveEvent(handle);
}

int SceneViewBehaviour::AddListenerEvent(const std::string& eventName, EventManager::Callback callback) {
  const int handle = EventManager::Instance().AddListenerEvent(eventName, std::move(callback));
  _eventCache[handle] = eventName;
  return handle;
}

void SceneViewBehaviour::RemoveEvent(int handle) {
  _eventCache.erase(handle);
  EventManager::Instance().RemoveEvent(handle);
}

void UIViewBahaviour::OnWake() {
  UIButtonManager::Instance().AddListenerByRoot(*this, *node);
  OnCreate();
}

Task<> UIViewBahaviour::Show() {
  SetVisibility(true);
  co_await Enter();
}

Task<> UIViewBahaviour::Hide() {
  if (Visibility()) co_await Leave();
  if (!Destroyed()) SetVisibility(false);
}

Task<> UIViewBahaviour::Dismiss() {
  co_await Hide();
  if (!Destroyed()) node->DestroyLater();
}

Task<AssetRef<Template>> UIManager::Locate(UISetting setting) {
  AssetRef<Template> found;
  if (setting.ABName.empty()) {
    found = ResourcesManager::Instance().Load(setting.Name);
  } else {
    const auto answer = std::make_shared<Promised<ResourcesManager::Asset>>(Go());
    ResourcesManager::Instance().LoadAssetPrefab(
        setting.ABName, setting.Name, [answer](const ResourcesManager::Asset& asset) { answer->Set(asset); });
    found = std::dynamic_pointer_cast<const Template>(co_await *answer);
  }
  if (!found) throw std::runtime_error("no view " + setting.ABName + "/" + setting.Name);
  co_return found;
}
