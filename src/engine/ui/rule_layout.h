#pragma once
// Lays out a screen by the names and kinds of its elements: the title on top, then pictures, values and fields, and
// buttons at the bottom.

class Component;

void LayOutByRule(Component& view);
