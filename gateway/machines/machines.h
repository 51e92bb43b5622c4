#pragma once
// The machines that have what no other has, by the names of their files.

#include "gateway/slot_machine.h"

std::unique_ptr<SlotMachine> NewMachine(const std::string& name);
