#pragma once

// Adds the pictures of broken eggs and piggy banks: upper part, lower part and crack, such as "shelltop_gold".
void AddEggShells();
