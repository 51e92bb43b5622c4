#pragma once

// Registers the pictures of broken eggs and piggy banks, under names such as "shelltop_gold".
void AddEggShells();
