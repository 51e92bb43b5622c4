#pragma once
// What the game asks the platform about invitations, and what becomes of its answers.

#include "api/answers.h"

void ReqPropClientWindow(int type);
void ReqLimitLinkAward(const std::string& linkId);

std::span<const PlatHandler> InvitesAnswers();
