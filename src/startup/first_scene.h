#pragma once

// Registers the scene "FirstScene". It contains the launcher with its configuration, the components that report the
// player's first steps, and a screen that shows the progress of the start.
void AddFirstScene();
