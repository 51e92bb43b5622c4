#pragma once

class FeatureRegistry;

// Adds a button for new versions, with a red dot each day until it is pressed.
void AddVersionButton(FeatureRegistry& registry);
