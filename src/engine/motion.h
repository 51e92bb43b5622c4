#pragma once
// Stand-in motions for animations without a clip. The last known word in an animation's name determines its motion.

#include <string_view>

#include "engine/node.h"

enum class MotionFamily { Still, In, Out, Idle, Turn, Win, Hit, Break, Fly };

// The motion for a name, e.g. "Effect_SuperBet_End", "wheel_win_3" or "play2". A state with a mere number, like
// "IntState 11", is Still at 0, In up to 9, and Out from 10 on.
MotionFamily FamilyOf(std::string_view name);

// `seconds`: since the start; `part`: of the motion's length. Nodes that cover the screen don't move.
Sway SwayOf(MotionFamily family, Vec2 size, float seconds, float part);
