#pragma once
// Reports the player's first actions, until the SDK has started.

#include <functional>
#include <set>
#include <string>

#include "engine/assets.h"
#include "engine/node.h"
#include "engine/web.h"

class SlotReport : public Component {
 public:
  struct ReportData {
    const char* Name;
    int Step;
  };
  struct UserAction {
    static constexpr ReportData EnterFirstScene{"EnterFirstScene", 1};
    static constexpr ReportData NeedHot{"NeedHot", 2};
    static constexpr ReportData FinishHot{"FinishHot", 3};
    static constexpr ReportData EnterLoginScene{"EnterLoginScene", 4};
  };

  AssetRef<TextAsset> gameCfg;

  static SlotReport* Instance() { return _instance.Get(); }  // null once the SDK has started
  // Reports an action of the player; does nothing if it was reported before.
  void ReportUserActionNotInit(const ReportData& cfg);
  void SendCustomEvent(const std::string& module, const std::string& eventName, int step);

  void OnWake() override;
  void OnStart() override { ReportUserActionNotInit(UserAction::EnterFirstScene); }

 private:
  static inline Ref<SlotReport> _instance;
  std::string _gameName;
  std::set<std::string, std::less<>> mAction;  // actions that have been reported already
};

class AotReport : public Component {
 public:
  static AotReport* GetInstance() { return _instance.Get(); }
  void SendNotInitCustomEvent(const std::string& module, const std::string& curEvent, int step,
                              const std::string& gameName);

  struct ReportWebData {
    bool isSuccess = false;
    std::string msg;    // the reply, or the error's text
    std::string param;  // fields of the request, as JSON
  };
  using ReportWebCallBack = std::function<void(const ReportWebData&)>;
  // Sends `param` as the fields of a form.
  static Task<> HttpRequest(std::string url, WebFields param, ReportWebCallBack webCallBack);

  void OnWake() override;

 private:
  static inline Ref<AotReport> _instance;
};
