#include "api/answers.h"

static std::map<int, const PlatHandler*>& Answers() {
  static std::map<int, const PlatHandler*> answers;
  return answers;
}

void AddAnswers(std::span<const PlatHandler> rows) {
  for (const PlatHandler& row : rows) Answers().insert_or_assign(row.cmdId, &row);
}

const PlatHandler* FindAnswer(int cmdId) {
  const auto found = Answers().find(cmdId);
  return found == Answers().end() ? nullptr : found->second;
}
