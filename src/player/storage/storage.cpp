#include "player/storage/storage.h"
#include "api/json.h"

#include <openssl/evp.h>
#include <zlib.h>

#include "api/account.h"
#include "base/numbers.h"
#include "engine/log.h"
#include "engine/preferences.h"

void IStorage::SaveText(std::string_view key, std::string_view text) {
  Preferences::SetText(key, text);
  Preferences::Save();
}
void IStorage::SaveInt(std::string_view key, std::int32_t number) {
  Preferences::SetInt(key, number);
  Preferences::Save();
}
std::string IStorage::LoadText(std::string_view key) { return Preferences::GetText(key); }
std::int32_t IStorage::LoadInt(std::string_view key) { return Preferences::GetInt(key); }
std::int64_t IStorage::LoadInt64(std::string_view key) {
  if (auto number = ParseNumber<std::int64_t>(Preferences::GetText(key))) return *number;
  throw std::invalid_argument("the stored value is no 64-bit number");
}
bool IStorage::HasKey(std::string_view key) const { return Preferences::Has(key); }
void IStorage::DeleteData(std::string_view key) {
  Preferences::Delete(key);
  Preferences::Save();
}

void IStorageSystem::ReportDamaged(std::string_view key, const std::exception& error) {
  LogError("the stored value \"" + std::string(key) + "\" is damaged and counts as absent: " + error.what());
}

void StorageSystem::OnInit() { mStorage = GetUtility<IStorage>(); }
IStorage& StorageSystem::Store() { return *mStorage; }
std::string StorageSystem::KeyOf(std::string_view key, std::int64_t userID) {
  if (userID == kCurrentUser) userID = GetModel<IAccountModel>()->UserID();
  return std::string(key) + "_" + std::to_string(userID);
}

void IJson::Report(const std::exception& error, const Failed& errBack) {
  LogError(std::string("Decode ") + error.what());
  if (errBack) errBack();
}

namespace {

constexpr std::size_t kMaxInflated = 64u << 20;

std::string FromBase64(std::string_view text) {
  std::string bytes(text.size() / 4 * 3 + 3, '\0');
  const int length = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                                     reinterpret_cast<const unsigned char*>(text.data()), int(text.size()));
  if (length < 0 || text.size() % 4) throw std::invalid_argument("the text is no Base64");
  const auto padding = text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0;
  bytes.resize(std::size_t(length) - padding);
  return bytes;
}

}  // namespace

std::string IJson::DecompressData(std::string_view compressedBase64) {
  std::string packed = FromBase64(compressedBase64);
  z_stream stream{};
  if (inflateInit2(&stream, 16 + MAX_WBITS) != Z_OK) throw std::runtime_error("no memory to unpack");
  std::string text;
  char block[16384];
  stream.next_in = reinterpret_cast<Bytef*>(packed.data());
  stream.avail_in = uInt(packed.size());
  int state = Z_OK;
  while (state == Z_OK && text.size() <= kMaxInflated) {
    stream.next_out = reinterpret_cast<Bytef*>(block);
    stream.avail_out = sizeof block;
    state = inflate(&stream, Z_NO_FLUSH);
    text.append(block, sizeof block - stream.avail_out);
  }
  inflateEnd(&stream);
  if (state != Z_STREAM_END) throw std::invalid_argument("the data is no whole gzip stream");
  return text;
}
