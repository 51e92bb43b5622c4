#pragma once

#include "api/bases.h"
#include "engine/element.h"

// The way to the shop, in the lobby's bar and in those of the machines. It tells which sale runs.
class UILobbyBuy : public AbstractMonoController {
 public:
  void SetBg(bool isLobby);  // without it, it is laid out for a machine

 private:
  Element<Button> BtnBuy{*this, "BtnBuy"};
  Element<Text> lTip{*this, "lTip"}, lMult{*this, "lMult"};
  Element<Node> nActivity{*this, "nActivity"}, nWheel{*this, "nWheel"}, nDouble{*this, "nDouble"},
      nChris{*this, "nChris"}, nCoupon{*this, "nCoupon"};
  bool isLobby_ = false, hasReq_ = false;

  Ref<Node> corner_;  // where its red dot is

  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void UpdateUI();
  void CheckActivities();
};
