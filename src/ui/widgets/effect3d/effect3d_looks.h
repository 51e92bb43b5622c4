#pragma once

// Adds the templates of the 3D shows, with simple pictures as stand-ins for their art.
void AddEffect3DLooks();
