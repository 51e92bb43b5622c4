#pragma once

#include "api/plat_net.h"
#include "framework/architecture.h"

// The channel of the lobby's messages.
class PlatNet : public AbstractNetEx, public IPlatNet {
 public:
  PlatNet();  // hears the platform from now on
  void ClearUnSendMsg() override { mapSendMsg.clear(), repeated_.clear(); }
  void TryMapSendMsg() override;
  void Send(int cmdId, const msg::Message& request) override;

 private:
  void OnInit() override {}
  void HandlePlatRes(int cmdId, std::string_view body);

  // Requests whose answer the player would miss, in the order in which they were sent.
  struct Pending {
    int cmdId;
    std::string request;
    bool perhapsLost = false;  // the connection has changed since
  };
  std::vector<Pending> mapSendMsg;
  std::vector<int> repeated_;  // those that were sent again, until they are answered
};
