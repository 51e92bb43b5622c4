#pragma once
// The program's folders. All paths are absolute, without a slash at the end.

#include <optional>
#include <string>
#include <string_view>

namespace Folders {

const std::string& Data();        // everything that the game writes; default: a temporary folder
const std::string& Persistent();  // saved files, within Data(); the preferences are beside it
const std::string& Content();     // files that come with the program
const std::string& Shipped();     // the part of Content() that is read as files: bundles, lists
std::string Resources();          // the part of Content() with the built-in resources

void SetData(const std::string& folder);  // creates the folder if it doesn't exist
bool ClaimData();  // reserves the data folder for this program; false: another running program uses it
void SetContent(const std::string& folder);

}  // namespace Folders

std::optional<std::string> ReadFile(const std::string& path);  // none if it can't be read
// Replaces a file. If the program is killed during this, the file has either its old content or the new one. False if
// the file can't be written.
bool ReplaceFile(const std::string& path, std::string_view bytes);
