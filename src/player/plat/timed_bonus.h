#pragma once

bool IsTimedBonusDue();  // in the lobby
