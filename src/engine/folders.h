#pragma once
// The program's folders. All paths are absolute, without a slash at the end.

#include <optional>
#include <string>
#include <string_view>

namespace Folders {

const std::string& Data();        // folder for everything that the game writes; default: a temporary folder
const std::string& Persistent();  // folder for saved files, within Data()
const std::string& Content();     // folder with the files that come with the program
const std::string& Shipped();     // folder within Content() for bundles and lists
std::string Resources();          // folder within Content() for the built-in resources

void SetData(const std::string& folder);  // creates the folder if it doesn't exist
bool ClaimData();  // reserves the data folder for this program; false: another running program uses it
void SetContent(const std::string& folder);

}  // namespace Folders

std::optional<std::string> ReadFile(const std::string& path);  // none if it can't be read
// Replaces a file. If the program is killed during this, the file has either its old content or the new one. False if
// the file can't be written.
bool ReplaceFile(const std::string& path, std::string_view bytes);
