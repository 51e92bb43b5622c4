#pragma once

void AddEggShells();  // the pictures of a struck egg: "shelltop_gold", "shelllow_gold", "crack_gold", and in grey
