#pragma once

// Registers the scene "FirstScene": the launcher with its configuration, reports of the first steps, and a screen that
// shows the progress of the start.
void AddFirstScene();
