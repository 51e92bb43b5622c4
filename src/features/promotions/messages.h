#pragma once
// Requests to the server about the timed activities, and the handlers of its replies.

#include <span>

struct PlatHandler;

void ReqRefreshCActive();

std::span<const PlatHandler> PromotionsAnswers();
