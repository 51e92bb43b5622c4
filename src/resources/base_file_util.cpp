#include "resources/base_file_util.h"

#include <filesystem>
#include <fstream>

#include "base/hashes.h"
#include "base/texts.h"
#include "engine/folders.h"
#include "engine/log.h"
#include "engine/time.h"

namespace {

template <class Digest>
std::string OfFile(const std::string& path, Digest digest) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw IoError("Could not read the file \"" + path + "\"");
  std::string text = digest(file);
  if (file.bad()) throw IoError("Could not read the file \"" + path + "\"");
  return text;
}

template <class Digest>
std::string Safely(const std::string& path, Digest digest) {
  try {
    return digest(path);
  } catch (const IoError&) {
    return {};
  }
}

std::string Target(const std::string& path) { return ReplaceAll(path, "file://", ""); }

void Save(const WebRequest& request, const std::string& path) {
  if (request.Failed()) return;
  try {
    Files::MakeFolderOf(path);
    if (!ReplaceFile(path, request.Body())) throw IoError(path + " cannot be written");
  } catch (const IoError& failure) {
    LogError(std::string("An error occurred while saving the file: ") + failure.what());
  }
}

void WaitFor(WebRequest& request, const BaseFileUtil::Progress& progress) {
  constexpr double kPoll = 0.02;
  while (!request.Wait(kPoll))
    if (progress) progress(request.Progress());
}

Task<> ShowProgress(WebRequestRef request, BaseFileUtil::Progress progress) {
  for (; !request->Done(); co_await NextFrame()) {
    co_await FrameEnd();
    progress(request->Progress());
  }
}

}  // namespace

std::string BaseFileUtil::BytesCRC32(std::string_view buffer) { return HexText(CRC32Algorithm().ComputeHash(buffer)); }
std::string BaseFileUtil::StreamCRC32(std::istream& stream) { return HexText(CRC32Algorithm().ComputeHash(stream)); }
std::string BaseFileUtil::FileCRC32(const std::string& filePath) { return OfFile(filePath, StreamCRC32); }
std::string BaseFileUtil::FileCRC32Safely(const std::string& filePath) { return Safely(filePath, FileCRC32); }

std::string BaseFileUtil::StreamMd5(std::istream& stream) {
  DigestStream digest;
  char block[1 << 16];
  while (stream.read(block, sizeof block), stream.gcount() > 0) digest.Add({block, std::size_t(stream.gcount())});
  return HexText(digest.Finish());
}
std::string BaseFileUtil::FileMd5(const std::string& filePath) { return OfFile(filePath, StreamMd5); }
std::string BaseFileUtil::FileCRC32SafelyMd5(const std::string& filePath) { return Safely(filePath, FileMd5); }

std::int64_t BaseFileUtil::GetFileSize(const std::string& filePath) {
  std::error_code failed;
  const std::uintmax_t size = std::filesystem::file_size(filePath, failed);
  if (failed) throw IoError(failed.message() + " : \"" + filePath + "\"");
  return std::int64_t(size);
}

EFileVerifyResult BaseFileUtil::FileVerify(const std::string& filePath, const std::string& fileCRC, bool isCFR32) {
  if (!FileUtil::FileIsExit(filePath)) return EFileVerifyResult::DataFileNotExisted;
  if (!isCFR32) return EFileVerifyResult::Succeed;
  const std::string crc = FileCRC32Safely(filePath);
  if (crc == fileCRC) return EFileVerifyResult::Succeed;
  LogError("校验错误 读到的fileCRC" + crc);
  return EFileVerifyResult::FileCrcError;
}

void BaseFileUtil::CopyAsyn(const std::string& inPath, const std::string& savePath, Progress progress,
                            Copied callback) {
  Begin(inPath, {.file = Target(savePath)}, std::move(progress), std::move(callback));
}

void BaseFileUtil::CopyAsynNewFile(const std::string& inPath, const std::string& savePath, Copied callback) {
  Begin(inPath, {}, {}, [path = Target(savePath), callback](const WebRequest* request) {
    if (request) Save(*request, path);
    if (callback) callback(request);
  });
}

void BaseFileUtil::Begin(const std::string& source, WebOptions options, Progress progress, Copied callback) {
  if (downReqMap.Contains(source)) {
    if (callback) callback(nullptr);
    return;
  }
  const WebRequestRef request = Web::Send(source, std::move(options));
  downReqMap.Add(source, request);
  if (progress) ShowProgress(request, std::move(progress)).Detach();
  request->OnDone([=, this, request = request.get()] {
    if (downReqMap.Get(source).get() != request) return;  // the copy was stopped, or another one was started instead
    downReqMap.Remove(source);
    if (callback) callback(request);
  });
}

void BaseFileUtil::Dispose(const std::string& url) {
  if (const WebRequestRef request = downReqMap.Get(url)) {
    downReqMap.Remove(url);
    request->Abort();
  }
}

void BaseFileUtil::Copy(const std::string& inPath, const std::string& outPath, const Progress& progress,
                        const Copied& callback) {
  const WebRequestRef request = Web::Send(inPath, {.file = Target(outPath)});
  WaitFor(*request, progress);
  if (callback) callback(request.get());
}

void BaseFileUtil::CopyNewFile(const std::string& inPath, const std::string& outPath, const Progress& progress,
                               const Copied& callback) {
  const WebRequestRef request = Web::Get(inPath);
  WaitFor(*request, progress);
  Save(*request, Target(outPath));
  if (callback) callback(request.get());
}
