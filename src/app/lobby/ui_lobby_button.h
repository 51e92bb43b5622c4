#pragma once
// A feature's button in the lobby. It also downloads the feature's module.

#include "api/base_classes.h"
#include "api/lobby_button.h"
#include "engine/element.h"

namespace Define::C_UILobby {
enum class LobbyBtnTypeEnum;
}

class UILobbyButton : public AbstractMonoController {
 public:
  void InitItem(const LobbyButton& button, Define::C_UILobby::LobbyBtnTypeEnum type);
  void ChangeFlip();  // mirrors the icon if the button's ID is in ListLeftFlip

  // --- For features that change their own button in LobbyButton::decorate ---
  Element<Node> spFull{*this, "spFull"}, Rank{*this, "Rank"}, up{*this, "Rank/up"}, down{*this, "Rank/down"};
  Element<Node> progress{*this, "progress"};
  Element<Image> fill{*this, "progress/fill"};
  Element<Text> FillText{*this, "progress/FillText"};

  void Name(const std::string& name) {
    lTip->SetText(name);
    lTip->Show(!name.empty());
  }
  // Shows the picture `name` instead of the button's default icon, which is named after its ID.
  void LoadIcon(const std::string& name);
  Image& OwnIcon();  // returns the icon's image, for features that draw the icon themselves
  void CheckLock();
  void ChangeState(bool locked, bool gray = true);
  // Counts down to `end`, in Unix seconds; 0 or less: no countdown. `showLeft`: adds "left", as in "2 Days left".
  void CountDown(std::int64_t end, std::function<void()> finished, bool showLeft = true);
  void ShowTime(const std::string& text);
  void Hide() { node->SetActive(false); }
  void CheckXZModule();  // downloads the feature's module if it is missing

 private:
  Element<Button> BtnItem{*this, "BtnItem"};
  Element<Image> spDi{*this, "spDi"}, spIcon{*this, "spIcon"};
  Element<Node> nHotNode{*this, "nHotNode"}, Lock{*this, "Lock"}, Time{*this, "Time"};
  Element<Text> lTip{*this, "lTip"}, TimeTxt{*this, "TimeTxt"};

  const LobbyButton* button_ = nullptr;
  bool hasOwnIcon_ = false;
  int failures_ = 0;  // number of downloads that have failed since the last success
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);

  void OnListenButton() override;
  void InitRedPoint();
};
