#pragma once
// A machine's tile in the lobby. A press enters or downloads the machine, or shows why the machine is locked.

#include "api/base_classes.h"
#include "api/lobby.h"
#include "engine/element.h"

// A machine's growing jackpot. There is one display, which moves from tile to tile.
class UILobbyJackpot : public AbstractMonoController {
 public:
  void InitJackpot(int playID);

 private:
  Element<Text> jpText{*this, "jpText"};
};

class UILobbyGameEntry : public AbstractMonoController {
 public:
  void InitGameEntry(const QHModelData::HallThemeCfg& data);
  int PlayId() const { return data_.playID; }
  bool IsOpen() const { return data_.state == 0 && data_.playID > 999; }
  bool IsXZ() const { return isXZ_; }  // true while the machine is downloaded after a press on this tile
  bool IsAwaited() const;              // true if the machine will open by itself once it is downloaded
  bool IsPassLocked() const;           // true if the machine needs a pass that the player doesn't own
  void SetJackpot(UILobbyJackpot& display);
  void EnterClick();  // same as a press on the tile
  void EnterGame();

 private:
  Element<Node> gameEntry{*this, "gameEntry"}, nHotNode{*this, "nHotNode"}, jackpotNode{*this, "jackpotNode"};
  Element<Node> nLabel1{*this, "nLabel1"}, nLabel3{*this, "nLabel3"}, nLabel4{*this, "nLabel4"},
      nLabel5{*this, "nLabel5"};
  Element<Text> spLabel1{*this, "spLabel1"};
  Element<Image> bg{*this, "bg"};
  Element<Button> BtnEntry{*this, "BtnEntry"}, PassLockBtn{*this, "PassLockBtn"}, BtnClear{*this, "BtnClear"};

  QHModelData::HallThemeCfg data_;
  std::string module_;  // the machine's key in the download system
  bool isNeedXZ_ = false, isXZ_ = false, isOnItsWay_ = false;
  Ref<Node> lockTip_;

  void OnListenButton() override;
  void OnListenEvent() override;
  void LoadThemeIcon();
  void ShowHotState();
  void CheckNewSlotsPass();
  void OpenPassBuy();
  void ReqEnterTable(int playID, int lounge);
  void StartXZTheme();
  void ShowLockTip(int level);
};
