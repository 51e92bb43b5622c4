#pragma once
// Calls a listener when the gateway refuses a request.

#include "sdk/modules/base_module.h"

using ErrorListener = std::function<void(std::int32_t errorCode, const std::string& errorMsg)>;

struct GFW_ErrorMsgData : BaseModuleData {
  std::unordered_map<std::int32_t, ErrorListener> cahceListener;
};

class GFW_ErrorMsg : public BaseTModule<GFW_ErrorMsgData> {
 public:
  // Calls `action` each time that the gateway refuses this command. A new listener replaces the command's previous one.
  void AddListenerErrorMsg(std::int32_t cmdId, ErrorListener action);
  void RemoveListenerErrorMsg(std::int32_t cmdId) { DataModel().cahceListener.erase(cmdId); }

 private:
  void RegisterNetProcess() override;
  void OnError(std::string_view bytes);
};
