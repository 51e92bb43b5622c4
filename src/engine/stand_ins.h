#pragma once
// Sets how pictures and screens are read from their files, and how stand-ins for missing resources are made.

void UseStandIns();
