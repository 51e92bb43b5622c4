#pragma once
// What the game asks the platform about invitations, and what becomes of its answers.

#include <span>

struct PlatHandler;

void ReqPropClientWindow(int type);
void ReqLimitLinkAward(const std::string& linkId);

std::span<const PlatHandler> InvitesAnswers();
