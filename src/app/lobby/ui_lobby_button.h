#pragma once
// A feature's button: its icon and caption, a countdown, a lock, a red point. It fetches the feature's module.

#include "api/bases.h"
#include "api/lobby_button.h"
#include "engine/element.h"

namespace Define::C_UILobby {
enum class LobbyBtnTypeEnum;
}

class UILobbyButton : public AbstractMonoController {
 public:
  void InitItem(const LobbyButton& button, Define::C_UILobby::LobbyBtnTypeEnum type);
  void ChangeFlip();  // the icon looks the other way, where it has one

  // --- For what features add to theirs (LobbyButton::dress) ---
  Element<Node> spFull{*this, "spFull"}, Rank{*this, "Rank"}, up{*this, "Rank/up"}, down{*this, "Rank/down"};
  Element<Node> progress{*this, "progress"};
  Element<Image> fill{*this, "progress/fill"};
  Element<Text> FillText{*this, "progress/FillText"};

  void Name(const std::string& name) {
    lTip->SetText(name);
    lTip->Show(!name.empty());
  }
  void LoadIcon(const std::string& name);  // in place of the one that has its number for a name
  Image& OwnIcon();                        // for whoever has another picture
  void CheckLock();
  void ChangeState(bool locked, bool gray = true);
  // Until that time, in seconds. Below 1: there is nothing to count down.
  void CountDown(std::int64_t end, std::function<void()> finished);
  void ShowTime(const std::string& text);
  void Hide() { node->SetActive(false); }

 private:
  Element<Button> BtnItem{*this, "BtnItem"};
  Element<Image> spDi{*this, "spDi"}, spIcon{*this, "spIcon"};
  Element<Node> nHotNode{*this, "nHotNode"}, Lock{*this, "Lock"}, Time{*this, "Time"};
  Element<Text> lTip{*this, "lTip"}, TimeTxt{*this, "TimeTxt"};

  const LobbyButton* button_ = nullptr;
  bool hasOwnIcon_ = false;
  int failures_ = 0;  // of downloads, one after the other
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);

  void OnListenButton() override;
  void InitRedPoint();
  void CheckXZModule();
};
