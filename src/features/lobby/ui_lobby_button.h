#pragma once
// A feature's button: its icon and caption, a countdown, a lock, a red point. It fetches the feature's module.

#include "api/bases.h"
#include "api/lobby.h"
#include "engine/element.h"

class UILobbyButton : public AbstractMonoController {
 public:
  using BtnID = Define::C_UILobby::LobbyBtnIDEnum;
  void InitItem(std::shared_ptr<LobbyButtonModule> module, Define::C_UILobby::LobbyBtnTypeEnum type);
  void ChangeFlip();  // the icon looks the other way, where it has one

 private:
  Element<Button> BtnItem{*this, "BtnItem"};
  Element<Image> spDi{*this, "spDi"}, spIcon{*this, "spIcon"};
  Element<Node> nHotNode{*this, "nHotNode"}, spFull{*this, "spFull"}, Lock{*this, "Lock"};
  Element<Text> lTip{*this, "lTip"}, TimeTxt{*this, "TimeTxt"};
  Element<Node> Time{*this, "Time"}, Rank{*this, "Rank"}, up{*this, "Rank/up"}, down{*this, "Rank/down"};
  Element<Node> progress{*this, "progress"};
  Element<Image> fill{*this, "progress/fill"};
  Element<Text> FillText{*this, "progress/FillText"};

  std::shared_ptr<LobbyButtonModule> data_;
  int failures_ = 0;  // of downloads, one after the other
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);

  void OnListenButton() override;
  void ListenForEntry();

  void LoadIcon();
  void LoadIcon(const std::string& name);
  void InitTexts();
  void InitRedPoint();
  void InitLock();
  void CheckLock(BtnID id);
  void ChangeState(bool locked, bool gray = true);
  void CheckRankChange();
  void InitLounge();

  // Until that time, in seconds. Below 1: there is nothing to count down.
  void CountDown(std::int64_t end, bool showLeft, std::function<void()> finished);
  void InitTime();
  void InitQuestTime();
  void AskForNextDream(std::int64_t end);

  void CheckXZModule();
};
