#pragma once
// Causes errors of all kinds on purpose ("probes"), to test the log and the crash reports.

#include <stdexcept>
#include <string>

// Imitates an error for which C++ has no exception, such as a division by zero. `kind`: the error's name in the log.
class ProbeFailure : public std::runtime_error {
 public:
  ProbeFailure(const std::string& kind, std::string message)
      : std::runtime_error(kind + ": " + message), kind(kind), message(std::move(message)) {}
  std::string kind, message;
};

namespace TestException {

inline constexpr int kProbes = 30;
// Throws one of the test exceptions, 0 to 29, and logs it. Any other number throws an exception that says "out of
// memory".
void TrigException(int selGridInt);
void throwException(const std::exception_ptr& e);

}  // namespace TestException
