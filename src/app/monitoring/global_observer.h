#pragma once

#include "api/base_classes.h"

// Notices when the device loses its network, and when the app goes to the background.
class GlobalObserver : public AbstractMonoController {
 public:
  enum AppEvent { Paused = 3, Resumed, NetworkLost, NetworkBack };
  bool GetIsUpd() const;  // true if a module is being downloaded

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
  std::int64_t _enterBGTime = 0;  // when the app last went to the background, in seconds of the server's time; 0: never
};
