#include "base/serializer/binary_stream.h"

void BinaryWriter::WriteLength(std::uint32_t length) {
  for (; length >= 0x80; length >>= 7) Write(std::uint8_t(length | 0x80));
  Write(std::uint8_t(length));
}

std::string_view BinaryReader::ReadBytes(std::size_t count) {
  if (count > left_.size()) throw EndOfStream();
  const std::string_view bytes = left_.substr(0, count);
  left_.remove_prefix(count);
  return bytes;
}

std::uint32_t BinaryReader::ReadLength() {
  std::uint64_t length = 0;
  for (int shift = 0; shift < 35; shift += 7) {
    const auto byte = Read<std::uint8_t>();
    length |= std::uint64_t(byte & 0x7F) << shift;
    if (byte < 0x80 && length <= left_.size()) return std::uint32_t(length);
    if (byte < 0x80) break;
  }
  throw EndOfStream();
}

std::size_t BinaryReader::ReadCount() {
  const auto count = Read<std::int32_t>();
  if (count < 0 || std::size_t(count) > left_.size()) throw EndOfStream();
  return std::size_t(count);
}

BinaryReader::Nested::Nested(BinaryReader& reader) : reader_(reader) {
  constexpr int kMaxDepth = 200;
  if (reader.depth_ >= kMaxDepth) throw std::runtime_error("the data nests too deep");
  ++reader.depth_;
}
