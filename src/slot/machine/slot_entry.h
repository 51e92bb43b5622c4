#pragma once
// The root of a machine's scene: puts the machine's parts into the container, keeps the player at his table when the
// connection is lost, and takes all out again at the end.

#include "api/bases.h"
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
  Ref<UIPanel> lossTip_;  // of a spin that has had no answer; it goes when the connection is back
  bool isGaming_ = false;
};
