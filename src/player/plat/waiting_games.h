#pragma once
// What the player has left unfinished in his machines, as the server says at the login and with each turn. The lobby
// marks it.

#include <vector>

#include "api/slot_kinds.h"

namespace WaitingGames {

E_FEATURE_GAME In(int playID);  // FeatureNone: nothing waits there
void Keep(int playID, const std::vector<int>& features);

}  // namespace WaitingGames
