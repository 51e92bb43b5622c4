#pragma once

// Until all art is supplied: what no bundle holds is asked of the engine's stand-in rules, as if it lay in a bundle
// that has everything. To be called before the resource kit starts.
void UseStandInBundles();
