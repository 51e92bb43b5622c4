#pragma once
// The platform's answers and notices: rows that say what becomes of each. A feature brings its own (ui/feature.h); what
// they are made of stands in player/plat/plat_handlers.h.

#include <span>
#include <string_view>

struct PlatHandler {
  int cmdId;
  void (*handle)(std::string_view body);
  // The request is sent again after the next login when the connection is lost before its answer.
  bool isAskedAgain = false;
};
inline constexpr bool kAskedAgain = true;

// So many seconds an answer is waited for. A line that is silent has been cut by then, and the game logs in anew.
inline constexpr double kLatestAnswer = 25;

void AddAnswers(std::span<const PlatHandler> rows);
const PlatHandler* FindAnswer(int cmdId);  // none: nobody waits for it here
