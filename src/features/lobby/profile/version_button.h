#pragma once

class Feature;

void AddVersionButton(Feature& feature);  // tells of a newer version, each day until he has looked
