#include "startup/sdk/event_manager.h"

#include "engine/frame.h"
#include "engine/log.h"

int EventManager::AddListenerEvent(const std::string& eventName, Callback cb) {
  if (!cb) LogInfo("cb======null==================" + eventName);
  _eventDic.Add(eventName, {});
  _eventDic.Find(eventName)->push_back({++_handle, std::move(cb)});
  return _handle;
}

void EventManager::DispatchEvent(const std::string& eventName, const std::any& param) {
  const auto* listeners = _eventDic.Find(eventName);
  if (!listeners) return;
  // Goes through the list by index, because a listener may add or remove others.
  for (std::size_t i = 0; i < listeners->size(); ++i)
    if (const Callback call = (*listeners)[i].e) Guarded("event listener", [&] { call(param); });
}

void EventManager::RemoveEvent(int handle) {
  for (auto& [name, listeners] : _eventDic)
    if (std::erase_if(listeners, [&](const MessageEvent& listener) { return listener.handle == handle; })) return;
}
