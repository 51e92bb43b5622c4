#pragma once
// One machine of the lobby. A tap enters it, fetches it, or says what it still needs.

#include "api/bases.h"
#include "api/lobby.h"
#include "engine/element.h"

// Shows how the jackpot of one machine climbs. There is one for all tiles.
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
  bool IsXZ() const { return isXZ_; }  // it is being fetched from here
  bool IsAwaited() const;              // he waits for that: it will open by itself
  bool IsPassLocked() const;           // only those who have its pass can enter it
  void SetJackpot(UILobbyJackpot& display);
  void EnterClick();  // as a tap does
  void EnterGame();

 private:
  Element<Node> gameEntry{*this, "gameEntry"}, nHotNode{*this, "nHotNode"}, jackpotNode{*this, "jackpotNode"};
  Element<Node> nLabel1{*this, "nLabel1"}, nLabel3{*this, "nLabel3"}, nLabel4{*this, "nLabel4"},
      nLabel5{*this, "nLabel5"};
  Element<Text> spLabel1{*this, "spLabel1"};
  Element<Image> bg{*this, "bg"};
  Element<Button> BtnEntry{*this, "BtnEntry"}, PassLockBtn{*this, "PassLockBtn"}, BtnClear{*this, "BtnClear"};

  QHModelData::HallThemeCfg data_;
  std::string module_;  // by this text the downloads know it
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
