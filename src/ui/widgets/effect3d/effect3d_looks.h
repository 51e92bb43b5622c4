#pragma once

// Adds templates for the 3D shows, with simple pictures, because there is no art for them.
void AddEffect3DLooks();
