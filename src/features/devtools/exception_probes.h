#pragma once
// Errors of all kinds on purpose, to see how the log and the crash reports take them.

#include <stdexcept>
#include <string>

// What fails by itself here fails as it does anywhere in the game; kinds that C++ lacks only carry their name.
class ProbeFailure : public std::runtime_error {
 public:
  ProbeFailure(const std::string& kind, std::string message)
      : std::runtime_error(kind + ": " + message), kind(kind), message(std::move(message)) {}
  std::string kind, message;
};

namespace TestException {

inline constexpr int kProbes = 30;
void TrigException(int selGridInt);  // from 0; any other number is out of memory. Each ends in the log
void throwException(const std::exception_ptr& e);

}  // namespace TestException
