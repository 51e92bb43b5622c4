#pragma once
// Whole files: read, written, copied, listed. Texts are UTF-8 without a byte-order mark, byte arrays are strings, and
// paths are used as they are given.

#include <functional>
#include <istream>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/files/file_io.h"
#include "engine/task.h"

namespace FileUtil {

using Texts = std::vector<std::string>;
enum class Bom { Absent, Present };

// --- Reading ---
// Without the first three bytes when they are said to be a mark. Throws std::runtime_error, whatever went wrong.
std::string ReadFile(const std::string& path, Bom bom = Bom::Absent);
std::string FileStreamReadFile(const std::string& path);  // throws IoError
bool HasBom(std::string_view buffer);                     // of a text of at least 4 bytes
std::string GetUTF8String(std::string_view buffer);       // without the mark; malformed sequences become U+FFFD

// --- Writing ---
// A failure on an existing file is logged; one on a new file, whose folder is made, throws std::runtime_error.
void WriteToFile(const std::string& path, std::string_view bytes);
bool WriteToFileAppend(const std::string& path, std::string_view content);  // false, with an error line, when it failed

// --- Deleting, moving, copying: failures are logged ---
void DeleteFile(const std::string& fullLocalPath);
enum class Contents { Keep, Delete };
void DeleteDire(const std::string& fullLocalPath, Contents contents);  // one that must keep its contents stays
enum class Existing { Keep, Replace };
bool MoveTo(const std::string& srcPath, const std::string& desPath);
bool CopyTo(const std::string& srcPath, const std::string& desPath, Existing existing);
// The files of one folder whose names end in one of the postfixes, which stand in one text.
bool CopyToByDirectory(const std::string& srcPath, const std::string& desPath, Existing existing,
                       std::string_view postfixs, char split);

// --- Folders ---
bool FileIsExit(const std::string& fullLocalPath);
bool DirectoryIsExit(const std::string& fullLocalPath);
bool IsFolder(const std::string& path);
bool CreateDirectory(const std::string& dirPath);  // false, with an error line, when it is there already
std::string GetLastDirectoryPath(std::string_view path);
// All files below `path` in the order of their names, but no ".meta" and ".DS_Store"; nothing whose extension is in
// `filte`, no folder whose name is in `filtedir`. Throws IoError.
Texts GetFiles(const std::string& path, const Texts& filte = {});
void Recursive(const std::string& path, Texts& files, const Texts& filte = {}, const Texts& filtedir = {});
void KillEmptyDires(const std::string& path);  // those that hold nothing but ".meta" files, and `path` itself

// Unpacks what lies in folders of the archive (whose names hold `dir`), not what lies at its root. `unZipDir` is put
// before the names as it stands. Throws IoError, also for a name that would leave `unZipDir`.
void UnZipFile(const std::string& zipFilePath, const std::string& unZipDir, std::string_view dir = {});

// --- Beside the main thread. Failures reach who awaits the task. ---
using Finish = std::function<void(std::string)>;
Task<std::string> Read(std::string path);
Task<> Read(std::string path, Finish finish);
Task<std::string> Read(std::shared_ptr<std::istream> stream);  // from its beginning
Task<> Read(std::shared_ptr<std::istream> stream, Finish finish);
Task<> Write(std::string path, std::string buffer);               // the folder must be there
Task<> TaskRunRead(std::string path, Finish finish);              // calls `finish` on the other thread
Task<> TaskRunReadStr(std::string path, Bom bom, Finish finish);  // these call it in a later frame
Task<> TaskRunWrite(std::string path, std::string content, Finish finish);

}  // namespace FileUtil
