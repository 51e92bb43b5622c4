#pragma once
// Panel data of the inbox.

#include "framework/ui_panel.h"
#include "protocol/Mail.msg.h"

struct UIEmailCollectData : UIPanelData {
  msg::Sub<basehall::Mail> Mail;
};

void OpenMail(const msg::Sub<basehall::Mail>& mail);
