#pragma once
// Machines with rules of their own. Each has a machine.cpp in its folder here, which ends with
//
//   namespace Theme10001 {
//   std::unique_ptr<SlotMachine> Rules() { return std::make_unique<PiggyMachine>(); }
//   }

#include "gateway/play/slot_machine.h"

std::unique_ptr<SlotMachine> NewMachine(const std::string& name);  // `name`: the machine's folder, such as "theme10001"
