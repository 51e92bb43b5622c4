#pragma once

// The templates of the shows, for as long as there is no art for them: plain pictures that fit.
void AddEffect3DLooks();
