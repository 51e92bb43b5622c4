#pragma once
// The data with which the inbox's panels are opened.

#include "framework/ui_panel.h"
#include "protocol/Mail.msg.h"

struct UIEmailCollectData : UIPanelData {
  msg::Sub<basehall::Mail> Mail;
};

void OpenMail(const msg::Sub<basehall::Mail>& mail);
