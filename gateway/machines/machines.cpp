#include "gateway/machines/machines.h"

#include "gateway/machines/piggy_machine.h"

namespace {

template <class Machine>
std::unique_ptr<SlotMachine> Make() {
  return std::make_unique<Machine>();
}

// One row each.
struct Row {
  const char* name;
  std::unique_ptr<SlotMachine> (*make)();
};
constexpr Row kMachines[] = {{"theme10001", Make<PiggyMachine>}};

}  // namespace

std::unique_ptr<SlotMachine> NewMachine(const std::string& name) {
  const auto* const own = std::ranges::find(kMachines, name, &Row::name);
  return own == std::end(kMachines) ? std::make_unique<SlotMachine>() : own->make();
}
