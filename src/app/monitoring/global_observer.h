#pragma once

#include "api/base_classes.h"

// Watches the device's network, and how long the app is in the background. During downloads of modules, both are added
// to the downloads' reports.
class GlobalObserver : public AbstractMonoController {
 public:
  enum AppEvent { Paused = 3, Resumed, NetworkLost, NetworkBack };
  bool GetIsUpd() const;  // a module is being downloaded

 private:
  void OnStart() override;
  Task<> Watch();
  void Check();
  void OnPause(bool paused);
  void CheckNetTip();
  void Forward(AppEvent moment);
  template <class Event>
  void Tell(const Event& event) {
    GetArchitecture().SendEvent(event);
  }

  std::vector<AppEvent> _arrReport;  // events that haven't been reported yet
  bool _isConnect = true;
  double _interTime = 5;
  std::int64_t _enterBGTime = 0;  // when the app last went to the background, in server seconds; 0: never
};
