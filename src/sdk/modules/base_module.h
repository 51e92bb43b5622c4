#pragma once
// The base class of modules. A module exchanges messages with the gateway and with the phone's native layer. Main
// thread only.
//
//   class MailNet : public BaseModule {
//     void RegisterNetProcess() override {
//       SystemDicProcess = {{basehall::CmdIDMailsListMsg, Handler(&MailNet::OnMailsList)}, ...};
//     }
//     void OnMailsList(std::string_view bytes) {
//       const auto mails = NetMsgDeserialize<basehall::Rsp_MailsListMsg>(bytes);
//
// To create a module, call MakeModule<MailNet>().

#include <any>
#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "base/log_manager.h"
#include "engine/object.h"
#include "protocol/message.h"
#include "startup/sdk/module_data_manager.h"
#include "startup/sdk/module_manager.h"

// An event that a module publishes. T is the type of the event's value:
//   static constexpr ModuleEvent<std::string> EVENT_LOGIN_PLATLOGIN{"EVENT_LOGIN_PLATLOGIN"};
template <class T>
struct ModuleEvent {
  std::string_view name;
};

class BaseModule : public Object, public IModule {
 public:
  ~BaseModule() override;

  void OnCreated() override;
  void OnInit() override {}
  void OnUpdateDataModel(const std::string&, const std::string&, bool) override {}
  void OnUpdateDataModelFinish(const std::string&, const std::string&, bool) override {}

  // --- Events ---
  // An event's full name begins with the name of the module's class, so all objects of the class publish the same
  // event.
  template <class T, class Call>
  int AddListenerEvent(const ModuleEvent<T>& event, Call call) {  // returns a handle for RemoveEvent
    return AddListenerEvent(GetEventName(event.name),
                            [call = std::move(call)](const std::any& value) { call(std::any_cast<const T&>(value)); });
  }
  int AddListenerEvent(const std::string& eventName, std::function<void(const std::any& value)> call);
  void RemoveEvent(int handle);
  void RemoveAllEvent();

  template <std::derived_from<IModule> T>
  static T& Module() {
    return ModuleManager::Instance().Module<T>();
  }

 protected:
  // --- Functions that a module may override ---
  virtual void RegisterNetProcess() {}
  // Called when the gateway refuses a command that this module handles.
  virtual void OnErrorMessage(std::int32_t cmdId, std::int32_t errorCode, const std::string& errorMsg) {
    (void)cmdId, (void)errorCode, (void)errorMsg;
  }
  virtual void OnPlatEventLoginBack(std::int32_t code, const std::string& data) { (void)code, (void)data; }
  virtual void OnPlatEventZfBack(std::int32_t code, const std::string& data) { (void)code, (void)data; }
  // Called for each notice of the native layer. `code` is a platActionID; `data` is JSON in most cases.
  virtual void OnPlatEventActionBack(std::int32_t code, const std::string& data) { (void)code, (void)data; }

  // --- The gateway ---
  // Handlers for messages, by SDK command (protocol/command_ids.h). `bytes` are valid only during the call. Exceptions
  // are logged.
  using NetSystemProcessDelegate = std::function<void(std::string_view bytes)>;
  std::unordered_map<std::int32_t, NetSystemProcessDelegate> SystemDicProcess;
  template <std::derived_from<BaseModule> T>
  NetSystemProcessDelegate Handler(void (T::*handler)(std::string_view bytes)) {
    return [this, handler](std::string_view bytes) { (static_cast<T*>(this)->*handler)(bytes); };
  }

  static void SendMsg(std::int32_t cmdId, const msg::Message& msg, std::int32_t sceneId = 0);
  static void SendMsg(std::int32_t cmdId, std::string_view msg, std::int32_t sceneId = 0);
  template <class T>
  static msg::Sub<T> NetMsgDeserialize(std::string_view bytes) {  // null if the bytes are malformed
    return msg::Parse<T>(bytes);
  }

  template <class T>
  void DispatchEvent(const ModuleEvent<T>& event, const std::type_identity_t<T>& value) const {
    DispatchEvent(GetEventName(event.name), value);
  }
  void DispatchEvent(const std::string& eventName, const std::any& value) const;

  ILog* Log = nullptr;  // a logger with the name of the module's class

 private:
  std::string GetEventName(std::string_view event) const;
  void OnNetMsgEvent(std::int32_t cmdId, std::string_view bytes, std::int32_t fromCmdId);
  void OnError(std::string_view bytes, std::int32_t cmdId);
  void OnPEventBack(const std::string& methonName, std::int32_t code, const std::string& data);

  std::vector<int> _cacheEventDic;
};

struct BaseModuleData : IModuleData, Object {};

// A module with data of type T. Each domain (domain_manager.h) has its own data object.
template <std::derived_from<BaseModuleData> T>
class BaseTModule : public BaseModule {
 public:
  T& DataModel() {
    if (!_data) {
      _data = ModuleDataManager::Instance().GetData<T>();
      _data->Active = true;
    }
    return *_data;
  }
  void OnUpdateDataModel(const std::string&, const std::string&, bool) override {
    if (_data) _data->Active = false;
    _data = nullptr;
  }

 private:
  std::shared_ptr<T> _data;
};
