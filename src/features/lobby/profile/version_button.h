#pragma once

class FeatureRegistry;

void AddVersionButton(
    FeatureRegistry& registry);  // adds a button for new versions, with a red dot each day until it is pressed
