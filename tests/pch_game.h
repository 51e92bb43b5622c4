#pragma once
// The precompiled header of tests that play the whole game.

#include "game_fixture.h"
#include "pch.h"
#include "screens.h"
