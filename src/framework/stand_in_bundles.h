#pragma once

// Until all art is supplied: what no bundle holds comes from the built-in resources (NAME, or BUNDLE/NAME where a
// bundle is asked for by name), and what these lack is made by rule. To be called before the resource kit starts.
void UseStandInBundles();
