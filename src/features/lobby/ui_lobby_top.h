#pragma once

#include "api/base_classes.h"
#include "engine/element.h"

class UILobbyTop : public AbstractMonoController {
 public:
  void UpdateUI();

 private:
  Element<Node> nUserHead{*this, "nUserHead"}, nBuy{*this, "nBuy"}, TipNode{*this, "TipNode"},
      nDouble{*this, "nDouble"};
  Element<Image> spCountry{*this, "spCountry"}, LvProgress{*this, "LvProgress"}, VipIcon{*this, "VipIcon"};
  Element<Text> lValue{*this, "lValue"}, GlodValue{*this, "GlodValue"}, DiomondValue{*this, "DiomondValue"},
      VipValue{*this, "VipValue"}, Lvl{*this, "Lvl"};
  Element<Button> AvtBtn{*this, "AvtBtn"}, LvBtn{*this, "LvBtn"}, btn_gold{*this, "btn_gold"},
      btn_diamon{*this, "btn_diamon"}, btn_vip{*this, "btn_vip"}, BtnSet{*this, "BtnSet"}, BtnMail{*this, "BtnMail"},
      BtnTreaSure{*this, "BtnTreaSure"};

  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void ShowCountry();
  void ShowVip();
  void UpdateLevelProgress(float part);  // `part`: progress to the next level, from 0 to 1
  void UpdateLevelProgressSprite();
  void ShowTip();  // opens the tip about the next level
  void UpdateTreasureState();
  void ShowGetKeyTip();

  Ref<Tween> swinging_;  // animation of the treasure button
};
