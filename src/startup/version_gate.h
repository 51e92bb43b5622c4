#pragma once
// Deletes downloads that were made for an older version of the app.

#include <string>

// Clears the downloads after an update of the app. Throws std::invalid_argument if an argument isn't a number.
void CheckVersion(const std::string& gameId, const std::string& shippedVersion);
