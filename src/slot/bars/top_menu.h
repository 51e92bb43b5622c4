#pragma once
// The menu of the top bar: back to the lobby, rules, settings, help and mail.

#include "api/base_classes.h"
#include "engine/animator.h"
#include "engine/element.h"

class UITop_Menu : public AbstractMonoController {
 public:
  void ShowMenu() { SetOpen(!isOpen_); }
  void HideMenu() {
    if (isOpen_) SetOpen(false);
  }
  void SetExitDisplay(bool canLeave);
  static bool IsBetweenTurns();  // true: no turn is in progress, so the player may leave
  bool CanLeave() const { return Exit->Interactable(); }

 protected:
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;

 private:
  Element<Animator> root{*this};
  Element<Button> CloseMenu{*this, "Close"}, Exit{*this, "Exit"}, Rule{*this, "Rule"}, Setting{*this, "Setting"},
      Service{*this, "Service"}, Email{*this, "Email"};
  Element<Node> list{*this, "list"}, disPlay{*this, "disPlay"}, noDisPlay{*this, "noDisPlay"};

  void SetOpen(bool open);
  Task<> ShowSelectAnim(bool open);

  bool isOpen_ = false;
};
