#pragma once

#include "api/plat_net.h"
#include "framework/architecture.h"

// Sends the lobby's requests to the server, and passes its replies to their handlers.
class PlatNet : public AbstractNetEx, public IPlatNet {
 public:
  PlatNet();  // also starts to receive messages
  void ClearUnSendMsg() override { mapSendMsg.clear(), repeated_.clear(), awaited_.clear(); }
  void TryMapSendMsg() override;
  void Send(int cmdId, const msg::Message& request) override;
  bool IsAwaited(int cmdId) const override;

 private:
  void OnInit() override {}
  void Transmit(int cmdId, const std::string& request);
  void HandlePlatRes(int cmdId, std::string_view body);

  // Important requests that have no reply yet, in the order in which they were sent. After a reconnect, they are
  // repeated.
  struct Pending {
    int cmdId;
    std::string request;
    bool isMaybeLost = false;  // true: the connection broke after the request was sent
  };
  std::vector<Pending> mapSendMsg;
  std::vector<int> repeated_;      // commands of repeated requests that have no reply yet
  std::map<int, double> awaited_;  // commands without a reply, and the time from which on it counts as lost
};
