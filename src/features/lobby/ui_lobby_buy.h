#pragma once

#include "api/base_classes.h"
#include "engine/element.h"

// The shop's button, in the bars of the lobby and of machines. It shows the current sale.
class UILobbyBuy : public AbstractMonoController {
 public:
  void SetBg(bool isLobby);  // chooses the layout for the lobby or for machines; default: machines

 private:
  Element<Button> BtnBuy{*this, "BtnBuy"};
  Element<Text> lTip{*this, "lTip"}, lMult{*this, "lMult"};
  Element<Node> nActivity{*this, "nActivity"}, nWheel{*this, "nWheel"}, nDouble{*this, "nDouble"},
      nChris{*this, "nChris"}, nCoupon{*this, "nCoupon"};
  bool isLobby_ = false, hasReq_ = false;

  Ref<Node> corner_;  // node with the red dot

  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void UpdateUI();
  void CheckActivities();
};
