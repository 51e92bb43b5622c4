#pragma once

// Installs the resource lists, the downloads and the bundle loader. Has to be called before the base SDK starts.
void UseResources();
