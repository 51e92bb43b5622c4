#pragma once
// Reads, writes, copies and lists whole files. Texts are UTF-8 without a byte-order mark.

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
// Returns the file's text. Bom::Present: drops the first three bytes, the byte-order mark. Throws if the file can't be
// read or is too short.
std::string ReadFile(const std::string& path, Bom bom = Bom::Absent);
std::string FileStreamReadFile(const std::string& path);  // like ReadFile, but a failure is always an IoError
bool HasBom(std::string_view buffer);                     // true if the buffer has a byte-order mark and text after it
std::string GetUTF8String(std::string_view buffer);  // without the byte-order mark; malformed sequences become U+FFFD

// --- Writing ---
// Replaces a file, or makes a new one with its folder. If replacing fails, logs an error. If a new file can't be made,
// throws.
void WriteToFile(const std::string& path, std::string_view bytes);
// Adds text at the end of a file. If writing fails, logs an error and returns false.
bool WriteToFileAppend(const std::string& path, std::string_view content);

// --- Deleting, moving, copying: failures are logged ---
void DeleteFile(const std::string& fullLocalPath);
enum class Contents { Keep, Delete };
void DeleteDire(const std::string& fullLocalPath, Contents contents);  // Contents::Keep: deletes only an empty folder
enum class Existing { Keep, Replace };
bool MoveTo(const std::string& srcPath, const std::string& desPath);
bool CopyTo(const std::string& srcPath, const std::string& desPath, Existing existing);
// Copies the files with certain endings. `postfixs`: the endings, separated by `split`.
bool CopyToByDirectory(const std::string& srcPath, const std::string& desPath, Existing existing,
                       std::string_view postfixs, char split);

// --- Folders ---
bool FileIsExit(const std::string& fullLocalPath);
bool DirectoryIsExit(const std::string& fullLocalPath);
bool IsFolder(const std::string& path);
bool CreateDirectory(const std::string& dirPath);  // if the folder exists already, logs an error and returns false
std::string GetLastDirectoryPath(std::string_view path);
// Find all files in `path` and its subfolders; Recursive adds them to `files`. These are left out:
// - ".meta" and ".DS_Store" files
// - files with an extension in `filte`
// - folders in `filtedir`
Texts GetFiles(const std::string& path, const Texts& filte = {});
void Recursive(const std::string& path, Texts& files, const Texts& filte = {}, const Texts& filtedir = {});
// Deletes `path` and its subfolders if they have no files except ".meta" files.
void KillEmptyDires(const std::string& path);

// Unpacks the files of all folders whose path contains `dir`. Leaves out files that aren't in a folder. `unZipDir` must
// end with a slash.
void UnZipFile(const std::string& zipFilePath, const std::string& unZipDir, std::string_view dir = {});

// --- Functions that work on another thread. If they fail, the awaiting task gets the exception. ---
using Finish = std::function<void(std::string)>;
Task<std::string> Read(std::string path);
Task<> Read(std::string path, Finish finish);
Task<std::string> Read(std::shared_ptr<std::istream> stream);  // reads the stream from its beginning
Task<> Read(std::shared_ptr<std::istream> stream, Finish finish);
Task<> Write(std::string path, std::string buffer);   // throws if the folder doesn't exist
Task<> TaskRunRead(std::string path, Finish finish);  // calls `finish` on the thread that has read the file
// Work on another thread, and then call `finish` on the main thread.
Task<> TaskRunReadStr(std::string path, Bom bom, Finish finish);
Task<> TaskRunWrite(std::string path, std::string content, Finish finish);

}  // namespace FileUtil
