#pragma once

#include "api/bases.h"

// Watches whether the device reaches the network, and how long the app was away. While modules are being fetched, their
// reports hear of it.
class GlobalObserver : public AbstractMonoController {
 public:
  enum Moment { Paused = 3, Resumed, NetworkLost, NetworkBack };
  bool GetIsUpd() const;  // a module is being fetched

 private:
  void OnStart() override;
  Task<> Watch();
  void Check();
  void OnPause(bool paused);
  void CheckNetTip();
  void Forward(Moment moment);
  template <class Event>
  void Tell(const Event& event) {
    GetArchitecture().SendEvent(event);
  }

  std::vector<Moment> _arrReport;  // moments that wait to be reported
  bool _isConnect = true;
  double _interTime = 5;
  std::int64_t _enterBGTime = 0;  // server seconds; 0: it was never away
};
