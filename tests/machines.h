#pragma once
// Tests of all machines find them where the gateway does.

#include "engine/folders.h"
#include "gateway/slot_machine.h"

// Their numbers at the server: "1000".
inline std::vector<std::string> AllMachines() {
  std::vector<std::string> numbers;
  for (const std::string& file : SlotMachine::FilesIn(Folders::Content() + "/../gateway/machines"))
    numbers.push_back(std::to_string(SlotMachine::Load(file)->gameType));
  return numbers;
}
