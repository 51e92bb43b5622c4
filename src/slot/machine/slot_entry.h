#pragma once
// Base class at the root of a machine's scene. Returns the player to the table after a disconnect.

#include "api/base_classes.h"
#include "app/login/reconnect_series.h"

class AbstractSlotEntry : public AbstractMonoController {
 public:
  std::string proCfg;  // the machine's configuration, a JSON text

 protected:
  void OnListenEvent() override;
  virtual std::string BaseBgmName() const;
  virtual void DoReconnect();
  virtual void OnReconnectSuc(bool isGaming);
  virtual void OnReconnectFail();

 private:
  void ReEnter();
  void SitDownAgain();
  Task<> MakeSureOfTable();

  ReconnectSeries reconnect_;
  Ref<UIPanel> lossTip_;  // the message about a missing reply
  bool isGaming_ = false;
};
