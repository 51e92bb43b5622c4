#pragma once
// The root of a machine's scene: puts the machine's parts into the container, keeps the player at his table when the
// connection is lost, and takes all out again at the end.

#include "api/bases.h"
#include "app/login/reconnect_series.h"
#include "slot/config/local_cfg.h"
#include "slot/net/slot_game_net.h"

class AbstractSlotEntry : public AbstractMonoController {
 public:
  std::string proCfg;  // the machine's configuration, a JSON text

 protected:
  void OnListenEvent() override;
  virtual std::string BaseBgmName() const;
  virtual void DoReconnect();
  virtual void OnReconnectSuc(bool isGaming);
  virtual void OnReconnectFail();

  // The machine's net, from now on the current one.
  template <class Face, class Net>
  void RegisterNet() {
    auto* const net = new Net;
    GetArchitecture().template RegisterNet<Face>(net);
    SlotGameNet::Instance = net;
    ISlotGameNet::instance = Ref<ISlotGameNet>(net, *net);
  }

 private:
  void ReEnter();
  void SitDownAgain();
  Task<> MakeSureOfTable();

  ReconnectSeries reconnect_;
  bool isGaming_ = false;
};
