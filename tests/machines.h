#pragma once
// All machines, read from the gateway's folder, for tests that play each of them.

#include "engine/folders.h"
#include "gateway/play/slot_machine.h"

// Returns the machines' numbers at the server: "1000". Leaves out machines that are the prize of a feature, whose tests
// play them.
inline std::vector<std::string> AllMachines() {
  std::vector<std::string> numbers;
  for (const std::string& file : SlotMachine::FilesIn(Folders::Content() + "/../gateway/machines"))
    if (const auto machine = SlotMachine::Load(file); !machine->isPrize)
      numbers.push_back(std::to_string(machine->gameType));
  return numbers;
}
