#pragma once

bool IsTimedBonusDue();  // a timed bonus of the lobby can be collected
