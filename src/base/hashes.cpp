#include "base/hashes.h"

#include <openssl/evp.h>
#include <zlib.h>

#include <fstream>

#include "base/files/file_util.h"
#include "base/texts.h"

namespace {

void CheckRange(std::string_view input, std::int64_t offset, std::int64_t length) {
  const auto size = std::int64_t(input.size());
  if (offset < 0 || length < 0 || offset > size || length > size - offset) throw std::out_of_range("length");
}

constexpr std::int64_t kCrcSize = 4;

void CheckHasCrc(std::string_view input) {
  if (std::int64_t(input.size()) < kCrcSize) throw std::out_of_range("Input array should be 4 bytes at least");
}

std::string LowestFirst(std::uint32_t crc) {
  std::string bytes;
  for (int i = 0; i < kCrcSize; ++i) bytes += char(crc >> 8 * i);
  return bytes;
}

template <class Use>
void ReadBlocks(std::istream& stream, Use use) {
  std::vector<char> block(1 << 16);
  while (stream.read(block.data(), std::streamsize(block.size())), stream.gcount() > 0)
    use(std::string_view(block.data(), std::size_t(stream.gcount())));
}

}  // namespace

struct DigestStream::Context {
  EVP_MD_CTX* of = EVP_MD_CTX_new();
  ~Context() { EVP_MD_CTX_free(of); }
};

DigestStream::DigestStream(const std::string& algorithm) : context_(std::make_unique<Context>()) {
  const EVP_MD* kind = EVP_get_digestbyname(algorithm.c_str());
  if (!kind || !EVP_DigestInit_ex(context_->of, kind, nullptr))
    throw std::invalid_argument("Unknown digest " + algorithm);
}
DigestStream::~DigestStream() = default;

void DigestStream::Add(std::string_view bytes) { EVP_DigestUpdate(context_->of, bytes.data(), bytes.size()); }

void DigestStream::AddFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw IoError("Could not read the file \"" + path + "\"");
  ReadBlocks(file, [this](std::string_view block) { Add(block); });
  if (file.bad()) throw IoError("Could not read the file \"" + path + "\"");
}

std::string DigestStream::Finish() {
  std::string digest(EVP_MAX_MD_SIZE, '\0');
  unsigned int size = 0;
  EVP_DigestFinal_ex(context_->of, reinterpret_cast<unsigned char*>(digest.data()), &size);
  digest.resize(size);
  return digest;
}

std::string MD5::GetMD5(std::string_view strToEncrypt) {
  DigestStream digest;
  digest.Add(strToEncrypt);
  return HexText(digest.Finish());
}

std::string CRC32Algorithm::HashFinal() const { return LowestFirst(crc_); }

std::string CRC32Algorithm::ComputeHash(std::string_view bytes) {
  Initialize();
  HashCore(bytes);
  return HashFinal();
}

std::string CRC32Algorithm::ComputeHash(std::istream& stream) {
  Initialize();
  ReadBlocks(stream, [this](std::string_view block) { HashCore(block); });
  return HashFinal();
}

std::uint32_t CRC32Algorithm::Append(std::uint32_t initial, std::string_view input) {
  if (input.empty()) return initial;
  return std::uint32_t(crc32_z(initial, reinterpret_cast<const Bytef*>(input.data()), input.size()));
}

std::uint32_t CRC32Algorithm::Append(std::uint32_t initial, std::string_view input, std::int64_t offset,
                                     std::int64_t length) {
  CheckRange(input, offset, length);
  return Append(initial, input.substr(std::size_t(offset), std::size_t(length)));
}

std::uint32_t CRC32Algorithm::ComputeAndWriteToEnd(std::string& input, std::int64_t offset, std::int64_t length) {
  CheckRange(input, offset, length);
  if (std::int64_t(input.size()) - offset - length < kCrcSize)
    throw std::out_of_range("Length of data should be less than array length - 4 bytes of CRC data");
  const std::uint32_t crc = Compute(input, offset, length);
  input.replace(std::size_t(offset + length), kCrcSize, LowestFirst(crc));
  return crc;
}

std::uint32_t CRC32Algorithm::ComputeAndWriteToEnd(std::string& input) {
  CheckHasCrc(input);
  return ComputeAndWriteToEnd(input, 0, std::int64_t(input.size()) - kCrcSize);
}

bool CRC32Algorithm::IsValidWithCrcAtEnd(std::string_view input, std::int64_t offset, std::int64_t lengthWithCrc) {
  // If a message is followed by its own CRC, the CRC of both together is always this number.
  constexpr std::uint32_t kResidue = 0x2144DF1C;
  return Compute(input, offset, lengthWithCrc) == kResidue;
}

bool CRC32Algorithm::IsValidWithCrcAtEnd(std::string_view input) {
  CheckHasCrc(input);
  return IsValidWithCrcAtEnd(input, 0, std::int64_t(input.size()));
}
