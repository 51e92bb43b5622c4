#pragma once
// For tests that play all machines. Finds the machines in the gateway's folder.

#include "engine/folders.h"
#include "gateway/play/slot_machine.h"

// Returns the numbers of all machines in the lobby, such as "1000".
inline std::vector<std::string> AllMachines() {
  std::vector<std::string> numbers;
  for (const std::string& file : SlotMachine::FilesIn(Folders::Content() + "/../gateway/machines"))
    if (const auto machine = SlotMachine::Load(file); !machine->isPrize)
      numbers.push_back(std::to_string(machine->gameType));
  return numbers;
}
