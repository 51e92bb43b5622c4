#pragma once

bool IsTimedBonusDue();  // true if the player can collect one of the lobby's timed bonuses now
