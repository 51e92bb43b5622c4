#pragma once
// Events that the SDK's modules publish and listen to, by name. Main thread only.

#include <any>
#include <functional>
#include <string>
#include <vector>

#include "base/singleton.h"
#include "base/slot_map.h"

class EventManager : public TBaseSingleton<EventManager> {
 public:
  using Callback = std::function<void(const std::any& param)>;

  int AddListenerEvent(const std::string& eventName, Callback cb);  // returns the handle for RemoveEvent: 1, 2, 3 ...
  // Calls the event's listeners in the order in which they were added.
  void DispatchEvent(const std::string& eventName, const std::any& param = {});
  void RemoveEvent(int handle);

 private:
  friend TSingleton;
  EventManager() = default;

  struct MessageEvent {
    int handle;
    Callback e;
  };
  SlotMap<std::string, std::vector<MessageEvent>> _eventDic;
  int _handle = 0;
};
