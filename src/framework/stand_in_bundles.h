#pragma once

// Replaces missing bundles by built-in or generated assets, until all art is supplied. Call this before the resource
// kit starts.
void UseStandInBundles();
