#pragma once

#include "api/plat_net.h"
#include "framework/architecture.h"

// Sends the lobby's requests, and handles its messages.
class PlatNet : public AbstractNetEx, public IPlatNet {
 public:
  PlatNet();  // receives messages from now on
  void ClearUnSendMsg() override { mapSendMsg.clear(), repeated_.clear(); }
  void TryMapSendMsg() override;
  void Send(int cmdId, const msg::Message& request) override;

 private:
  void OnInit() override {}
  void HandlePlatRes(int cmdId, std::string_view body);

  // Requests without a reply that the player would miss, in the order in which they were sent. After a reconnect, they
  // are sent again.
  struct Pending {
    int cmdId;
    std::string request;
    bool isMaybeLost = false;  // the connection has changed since the request was sent
  };
  std::vector<Pending> mapSendMsg;
  std::vector<int> repeated_;  // commands of repeated requests that haven't been answered yet
};
