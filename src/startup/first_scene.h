#pragma once

// Registers the first scene, which shows the progress of the start.
void AddFirstScene();
