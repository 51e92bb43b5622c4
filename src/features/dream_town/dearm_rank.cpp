#include "features/dream_town/dearm_rank.h"

void DearmRank::UpDataUI(bool) {}
void DearmRank::UnLockRank() {}
void DearmRank::UpdateRankInfo() {}
