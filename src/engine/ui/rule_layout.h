#pragma once
// Arranges the elements of a screen without a layout file, by their names and kinds. The title is on top, followed by
// pictures, values and fields, with buttons at the bottom.

class Component;

void LayOutByRule(Component& view);
