#pragma once

// Makes the scene "FirstScene" known: the launcher with its texts, what reports the first steps, and a screen that
// tells the player how the start goes.
void AddFirstScene();
