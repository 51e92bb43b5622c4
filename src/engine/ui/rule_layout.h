#pragma once
// Lays out a screen of which only the elements are known, so that it looks tidy: a title, a panel, pictures above,
// values and fields in the middle, buttons below.

class Component;

void LayOutByRule(Component& view);
