#pragma once

// Stand-ins, until all art is supplied: assets that are in no bundle come from the built-in resources (as NAME, or
// BUNDLE/NAME if the caller names a bundle), and missing ones are made by rule. Call this before the resource kit
// starts.
void UseStandInBundles();
