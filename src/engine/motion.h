#pragma once
// What a motion looks like for which the art gives no clip: the last word of its name that says so tells its family.

#include <string_view>

#include "engine/node.h"

enum class MotionFamily { Still, In, Out, Idle, Turn, Win, Hit, Break, Fly };

// "Effect_SuperBet_End", "wheel_win_3", "play2"; a state that only has a number, like "IntState 11": from 10 on it
// leads out, 0 is at rest.
MotionFamily FamilyOf(std::string_view name);

// `seconds` since it began, `part` of its length. Never of a node that covers the screen.
Sway SwayOf(MotionFamily family, Vec2 size, float seconds, float part);
