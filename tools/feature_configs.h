#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>
#include <utility>
#include <vector>

// Returns the configuration texts of the features, such as missions, stamps and the league. Each has its name.
std::vector<std::pair<std::string, nlohmann::ordered_json>> FeatureTexts();
