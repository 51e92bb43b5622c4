#pragma once
// Requests to the server about invitations, and the handlers of its replies.

#include <span>

struct PlatHandler;

void ReqPropClientWindow(int type);
void ReqLimitLinkAward(const std::string& linkId);

std::span<const PlatHandler> InvitesAnswers();
