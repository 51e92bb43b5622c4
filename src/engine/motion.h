#pragma once
// Stand-in motions for animations without a clip. The last known word in an animation's name determines its motion.

#include <string_view>

#include "engine/node.h"

enum class MotionFamily { Still, In, Out, Idle, Turn, Win, Hit, Break, Fly };

// Finds the motion for an animation's name, such as "Effect_SuperBet_End". In names without a known word, the number
// counts:
// - 0: Still
// - 1 to 9: In
// - from 10 on: Out
// - no number: Hit
MotionFamily FamilyOf(std::string_view name);

// Returns a node's movement at this moment. Nodes that cover the whole screen don't move.
// - `seconds`: time since the motion's start
// - `part`: how much of the motion is over, from 0 to 1
Sway SwayOf(MotionFamily family, Vec2 size, float seconds, float part);
