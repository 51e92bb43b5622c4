#pragma once
// Where files lie. All paths are absolute and end without a slash.

#include <optional>
#include <string>
#include <string_view>

namespace Folders {

const std::string& Data();        // all that the game writes; until it is set, a folder that ends with the program
const std::string& Persistent();  // what the game keeps, within Data(); the preferences lie beside it
const std::string& Content();     // what comes with the program
const std::string& Shipped();     // the part of it that the game reads as files: bundles, lists
std::string Resources();          // the part of it that the game reads as built-in resources

void SetData(const std::string& folder);  // made when it is missing
bool ClaimData();                         // false: another program that runs has claimed it
void SetContent(const std::string& folder);

}  // namespace Folders

std::optional<std::string> ReadFile(const std::string& path);  // none when it cannot be read
// Whenever the program is killed, the file holds either its old bytes or the new ones. False when it cannot be written.
bool ReplaceFile(const std::string& path, std::string_view bytes);
