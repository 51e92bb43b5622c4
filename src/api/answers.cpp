#include "api/answers.h"

#include "engine/log.h"

static std::map<int, const PlatHandler*>& Answers() {
  static std::map<int, const PlatHandler*> answers;
  return answers;
}

void AddPlatHandlers(std::span<const PlatHandler> rows) {
  for (const PlatHandler& row : rows) {
    const PlatHandler*& known = Answers()[row.cmdId];
    if (known && known != &row) LogError("two features answer to the command " + std::to_string(row.cmdId));
    known = &row;
  }
}

const PlatHandler* FindPlatHandler(int cmdId) {
  const auto found = Answers().find(cmdId);
  return found == Answers().end() ? nullptr : found->second;
}
