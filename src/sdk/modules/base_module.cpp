#include "sdk/modules/base_module.h"

#include "base/debuger.h"
#include "base/main_thread.h"
#include "base/type_name.h"
#include "base/util.h"
#include "protocol/SDK_Normal.msg.h"
#include "sdk/net/net_work.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/event_manager.h"
#include "startup/sdk/game_sdk.h"

BaseModule::~BaseModule() { RemoveAllEvent(); }

void BaseModule::OnCreated() {
  Log = &LogManager::Instance().GetLogger(typeid(*this));
  Log->SetLevel(Debuger::LogLevel());
  GameSDK::GamePlat().gamePlatEvent.Add(
      *this, [this](const std::string& methonName, std::int32_t code, const std::string& data) {
        OnPEventBack(methonName, code, data);
      });
  NetWork::netMsgEvent.Add(*this, [this](std::int32_t cmdId, std::string_view bytes, std::int32_t fromCmdId,
                                         std::int64_t) { OnNetMsgEvent(cmdId, bytes, fromCmdId); });
  RegisterNetProcess();
}

// ---- The gateway ----

void BaseModule::SendMsg(std::int32_t cmdId, const msg::Message& msg, std::int32_t sceneId) {
  GameSDK::Net().SendMsg(cmdId, msg, sceneId);
}
void BaseModule::SendMsg(std::int32_t cmdId, std::string_view msg, std::int32_t sceneId) {
  GameSDK::Net().SendMsg(cmdId, msg, sceneId);
}

void BaseModule::OnNetMsgEvent(std::int32_t cmdId, std::string_view bytes, std::int32_t fromCmdId) {
  if (const auto entry = SystemDicProcess.find(cmdId); entry != SystemDicProcess.end()) {
    if (!entry->second) return;
    Common::SafeCall([&] {
      if (fromCmdId == 0)
        entry->second(bytes);
      else
        entry->second(SDK::Util::IntToBytes(fromCmdId).append(bytes));
    });
  } else if (fromCmdId != 0 && SystemDicProcess.contains(fromCmdId)) {
    Common::SafeCall([&] { OnError(bytes, fromCmdId); });
  }
}

void BaseModule::OnError(std::string_view bytes, std::int32_t cmdId) {
  const auto error = NetMsgDeserialize<vexosdk::ErrorMes>(bytes);
  if (!error) return;
  Log->LogDebug(FormatText("errormsg -> error code : {0},errormsg : {1},cmdid = {2}", *error->errorCode,
                           *error->errorMsg, cmdId));
  OnErrorMessage(cmdId, error->errorCode, error->errorMsg);
}

// ---- The native layer ----

void BaseModule::OnPEventBack(const std::string& methonName, std::int32_t code, const std::string& data) {
  if (methonName == "action")
    OnPlatEventActionBack(code, data);
  else if (methonName == "login")
    OnPlatEventLoginBack(code, data);
  else if (methonName == "pay")
    OnPlatEventZfBack(code, data);
  else
    Log->LogDebugFormat("[SDK]:[BaseModuel] -> 不支持的平台方法 {0}", {methonName});
}

// ---- Events ----

std::string BaseModule::GetEventName(std::string_view event) const {
  return (ShortTypeName(typeid(*this)) + "_").append(event);
}

int BaseModule::AddListenerEvent(const std::string& eventName, std::function<void(const std::any&)> call) {
  Log->LogDebug("[SDK]:[BaseModule] -> add event " + eventName);
  return _cacheEventDic.emplace_back(EventManager::Instance().AddListenerEvent(eventName, std::move(call)));
}

void BaseModule::DispatchEvent(const std::string& eventName, const std::any& value) const {
  Log->LogDebug("[SDK]:[BaseModule] -> dispatch event " + eventName);
  EventManager::Instance().DispatchEvent(eventName, value);
}

void BaseModule::RemoveEvent(int handle) {
  std::erase(_cacheEventDic, handle);
  EventManager::Instance().RemoveEvent(handle);
}

void BaseModule::RemoveAllEvent() {
  for (const int handle : std::exchange(_cacheEventDic, {})) EventManager::Instance().RemoveEvent(handle);
}
