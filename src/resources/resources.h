#pragma once

// Makes the resource lists, the downloads and the bundle loader available to the SDK. Has to be called before the base
// SDK starts.
void UseResources();
