#include "features/devtools/exception_probes.h"

#include <array>
#include <cstdio>
#include <fstream>
#include <limits>
#include <vector>

#include "base/texts.h"
#include "engine/log.h"

namespace {

using Probe = void (*)();

void Say(const std::string& line) { std::puts(line.c_str()); }

// Runs `probe`, and throws its message again under another name (`kind`).
template <Probe probe>
void Wrap(const char* kind, const std::string& prefix) {
  try {
    probe();
  } catch (const ProbeFailure& failure) {
    throw ProbeFailure(kind, prefix + failure.message);
  }
}

void DivideByZero() {
  Say("There is divide by zero exception");
  throw ProbeFailure("DivideByZeroException", "Attempted to divide by zero.");
}
void NullArgument() {
  Say("There is null argument exception");
  throw ProbeFailure("ArgumentNullException", "Value cannot be null.");
}
void Argument() { Wrap<NullArgument>("ArgumentException", "ArgumentException,"); }
void Format() { throw ProbeFailure("FormatException", "\"The cost is {0:Q2}.\" has no such number format: Q2"); }

// Throws a test error: a class member that doesn't exist.
[[noreturn]] void Missing(const char* kind, const char* tried, const char* member) {
  const std::string message = std::string("ExceptionProbe.") + member + " not found.";
  Say(std::string("Unable to ") + tried + ": " + message);
  throw ProbeFailure(kind, message);
}
void MissingMember() { Missing("MissingFieldException", "access the AnotherField field", "AnotherField"); }
void MissingMethod() { Missing("MissingMethodException", "call the DoSomething method", "DoSomething"); }
void MissingField() { Missing("MissingFieldException", "access the AField field", "AField"); }

void IndexOutOfRange() {
  const std::vector<std::string> names = {"array"};
  Say(names.at(4));
}
void ArrayTypeMismatch() {
  std::array<std::string, 3> animals = {"Dog", "Cat", "Fish"};
  animals[2] = "Mouse";
  for (const std::string& animal : animals) Say(animal);
}

void OpenNothing(const char* seen) {
  if (std::ifstream("none.txt")) return;
  Say(seen);
  throw ProbeFailure("FileNotFoundException", "Could not find file \"none.txt\".");
}
void InputOutput() { OpenNothing("IO"); }
void FileNotFound() { OpenNothing("Not found"); }

void PopulateNames(std::vector<std::string>* names) {
  if (!names) throw ProbeFailure("NullReferenceException", "There is no list of names.");
  for (const char* name : {"Anna", "Ben", "Clara", "David", "Emma", "Felix", "Greta"}) names->emplace_back(name);
}
void InvalidCast() {
  Say("Cannot convert a Boolean to a Char.");
  throw ProbeFailure("InvalidCastException", "Invalid cast from 'Boolean' to 'Char'.");
}
// Changes a list while iterating over it.
void InvalidOperation() {
  std::vector<int> numbers = {1, 2, 3, 4, 5};
  const std::size_t count = numbers.size();
  for (std::size_t i = 0; i < count; ++i) {
    if (numbers.size() != count) throw ProbeFailure("InvalidOperationException", "The list was changed meanwhile.");
    const int square = numbers[i] * numbers[i];
    Say(FormatText("{0}^{1}", numbers[i], square));
    Say(FormatText("Adding {0} to the collection...\n", square));
    numbers.push_back(square);
  }
}
void Overflow() {
  constexpr std::int32_t kValue = 780'000'000;
  std::int32_t product = 0;
  if (!__builtin_mul_overflow(kValue, kValue, &product)) return Say(FormatText("{0} ^ 3 = {1}", kValue, product));
  char line[80];
  std::snprintf(line, sizeof line, "Exception: %.8E > %.6E.", double(kValue) * kValue,
                double(std::numeric_limits<std::int32_t>::max()));
  Say(line);
  throw ProbeFailure("OverflowException", "Arithmetic operation resulted in an overflow.");
}
// Reports failures that would end the game, without causing them.
void OutOfMemory() { Say("There is OOM exception"), throw std::bad_alloc(); }
void StackOverflow() {
  Say("There is StackOverflow exception");
  throw ProbeFailure("StackOverflowException", "The game would have ended.");
}

constexpr Probe kAllProbes[TestException::kProbes] = {
    [] { Wrap<DivideByZero>("Exception", "Exception, "); },
    [] { Wrap<DivideByZero>("SystemException", "SystemException,"); },
    Argument,
    Argument,
    Format,
    [] {},
    [] { Wrap<MissingMember>("MemberAccessException", "MemberAccessException,"); },
    [] { Wrap<MissingField>("FieldAccessException", "FieldAccessException,"); },
    [] { Wrap<MissingMethod>("MethodAccessException", "MethodAccessException,"); },
    MissingMember,
    MissingMethod,
    MissingField,
    IndexOutOfRange,
    ArrayTypeMismatch,
    [] { throw ProbeFailure("RankException", "This is RankException"); },
    InputOutput,
    [] { Wrap<InputOutput>("DirectoryNotFoundException", "DirectoryNotFoundException, "); },
    FileNotFound,
    [] { Wrap<InputOutput>("EndOfStreamException", "EndOfStreamException, "); },
    [] { Wrap<InputOutput>("FileLoadException", "FileLoadException, "); },
    [] { Wrap<InputOutput>("PathTooLongException", "PathTooLongException, "); },
    [] { Wrap<DivideByZero>("ArithmeticException", "ArithmeticException,"); },
    [] { Wrap<DivideByZero>("NotFiniteNumberException", "NotFiniteNumberException,"); },
    DivideByZero,
    OutOfMemory,
    [] { PopulateNames(nullptr); },
    InvalidCast,
    InvalidOperation,
    Overflow,
    StackOverflow,
};

}  // namespace

void TestException::TrigException(int selGridInt) {
  LogInfo(FormatText("Trigge Exception: {0}", selGridInt));
  try {
    if (selGridInt >= 0 && selGridInt < kProbes) return kAllProbes[selGridInt]();
    throwException(std::make_exception_ptr(ProbeFailure("OutOfMemoryException", "Fatal error, out of memory")));
  } catch (...) {
    LogException(std::current_exception(), "exception probe");
  }
}

void TestException::throwException(const std::exception_ptr& e) {
  if (!e) return;
  try {
    std::rethrow_exception(e);
  } catch (const std::exception& failure) {
    LogInfo(FormatText("Throw exception: {0}", failure.what()));
    throw;
  }
}
