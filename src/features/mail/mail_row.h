#pragma once

#include "api/base_classes.h"
#include "engine/element.h"
#include "protocol/Mail.msg.h"
#include "protocol/command_ids.h"
#include "ui/panels/button_request.h"

// A row of the inbox's list, for a mail or for one of the player's bingo cards.
class NormalEmail : public AbstractMonoController {
 public:
  void Show(const msg::Sub<basehall::Mail>& mail);
  const basehall::Mail& Shown() const { return *mail_; }
  std::function<void()> closeInbox;

 private:
  void OnListenButton() override;
  void Open();
  void PlayBingo();
  void ShowBingo();
  void ShowNormal();
  void CountDown(Text& label);

  Element<Node> nNormal{*this, "nNormal"}, nRazovo{*this, "nRazovo"}, unReadUnGift{*this, "unReadUnGift"},
      unReadGift{*this, "unReadGift"}, readUnGift{*this, "readUnGift"}, readGift{*this, "readGift"};
  Element<Text> textUp{*this, "textUp"}, lLeftTime{*this, "lLeftTime"}, textAward{*this, "textAward"},
      lLeftRazovo{*this, "lLeftRazovo"};
  Element<Button> check{*this, "check"}, del{*this, "delete"}, collect{*this, "collect"}, BtnPlay{*this, "BtnPlay"},
      click{*this, "click"};
  msg::Sub<basehall::Mail> mail_;
  ButtonRequest reading_{*this, basehall::CmdIDMailReadMsg, {&check, &click}};
};
