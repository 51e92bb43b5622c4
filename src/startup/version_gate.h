#pragma once
// Deletes downloads that were made for an older version of the app.

#include <string>

// Compares the shipped version with the version of the downloads. After an update, clears the downloads and saves the
// new version. Throws std::invalid_argument if an argument isn't a number.
void CheckVersion(const std::string& gameId, const std::string& shippedVersion);
