#pragma once

class Feature;

void AddVersionButton(Feature& feature);  // adds a button for new versions, with a red dot each day until it is pressed
