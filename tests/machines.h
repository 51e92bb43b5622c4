#pragma once
// Tests of all machines find them where the gateway does.

#include "engine/folders.h"
#include "gateway/play/slot_machine.h"

// Their numbers at the server: "1000". Those that are a feature's prize are played by its tests.
inline std::vector<std::string> AllMachines() {
  std::vector<std::string> numbers;
  for (const std::string& file : SlotMachine::FilesIn(Folders::Content() + "/../gateway/machines"))
    if (const auto machine = SlotMachine::Load(file); !machine->isPrize)
      numbers.push_back(std::to_string(machine->gameType));
  return numbers;
}
