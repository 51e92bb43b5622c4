#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>
#include <utility>
#include <vector>

// The texts of the features: missions, stamps, the league and so on, each with its name.
std::vector<std::pair<std::string, nlohmann::ordered_json>> FeatureTexts();
