#include "resources/ab_version.h"

#include "base/files/file_io.h"
#include "base/web_assists.h"

namespace {

using Request = ABVersion::LoaderRequest;

std::shared_ptr<ABVersion> Decode(std::string_view bytes) {
  auto version = std::make_shared<ABVersion>();
  BinaryReader reader(bytes);
  version->Deserialize(reader);
  return version;
}

Task<> LoadVersion(std::shared_ptr<Request> request) {
  const auto file = co_await WWWAssist::LoadFile(request->Url);
  if (file->Bytes.empty()) {
    request->Version = std::make_shared<ABVersion>();
    request->Version->Entries.emplace();
  } else {
    request->Version = Decode(file->Bytes);
  }
  request->SetResult(request);
}

Task<> DownloadVersion(std::shared_ptr<Request> request) {
  const auto file = co_await WebRequestAssist::DownloadFile(request->Url);
  if (!file->Bytes.empty()) request->Version = Decode(file->Bytes);
  request->SetResult(request->Version ? request : nullptr);
}

}  // namespace

std::shared_ptr<ABVersionEntry> ABVersion::GetEntry(const std::string& rABName) const {
  return Entries ? Entries->Get(rABName) : nullptr;
}

void ABVersion::Save(const std::string& rPath) const {
  BinaryWriter writer;
  Serialize(writer);
  Files::Write(rPath, writer.Bytes());
}

AsyncOperation<Request> ABVersion::Load(const std::string& rURL) {
  const auto request = std::make_shared<LoaderRequest>();
  request->Url = rURL;
  return request->Start([=] { return LoadVersion(request); });
}

AsyncOperation<Request> ABVersion::Download(const std::string& rURL) {
  const auto request = std::make_shared<LoaderRequest>();
  request->Url = rURL;
  return request->Start([=] { return DownloadVersion(request); });
}
