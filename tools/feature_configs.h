#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>
#include <utility>
#include <vector>

// The configuration texts of the features, such as missions, stamps and the league, with their names.
std::vector<std::pair<std::string, nlohmann::ordered_json>> FeatureTexts();
