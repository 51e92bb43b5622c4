#pragma once
// Headers for tests that play the whole game. They are precompiled.

#include "game_fixture.h"
#include "pch.h"
#include "screens.h"
