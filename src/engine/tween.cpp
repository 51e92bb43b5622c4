#include "engine/engine_state.h"

void AdvanceTweens() {}
void EndTweens() {}
