#pragma once

// Replaces missing bundles, until all art is supplied. An asset that is in no bundle is taken from the built-in
// resources, where it is called NAME, or BUNDLE/NAME if the caller names a bundle. If it is missing there, too, code
// makes a simple one. Call this before the resource kit starts.
void UseStandInBundles();
