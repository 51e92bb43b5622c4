#pragma once
// A binary list of bundles with their versions.

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/async_request.h"
#include "base/serializer/serializer_binary.h"

class ABVersionEntry : public SerializerBinary {
 public:
  std::string N;                              // its name
  std::int32_t V = 0;                         // its version
  std::string M;                              // the MD5 text of its file
  std::int64_t S = 0;                         // the size of its file
  std::optional<std::vector<std::string>> D;  // the bundles that it needs
  std::int32_t I = 0;                         // the extra package that it belongs to

  void Serialize(BinaryWriter& rWriter) const override { SerializeMembers(rWriter, *this); }
  void Deserialize(BinaryReader& rReader) override { DeserializeMembers(rReader, *this); }
  template <class T>
  using Members = MemberTable<Inherits<SerializerBinary>, &T::N, &T::V, &T::M, &T::S, &T::D, &T::I>;
};

class ABVersion : public SerializerBinary {
 public:
  static constexpr const char *ABVersion_File_Json = "ABVersion.Json", *ABVersion_File_Bin = "ABVersion.Bin",
                              *ABVersion_File_MD5 = "ABVersion_MD5.Bin";
  // Of an extra package, whose index stands for {0}.
  static constexpr const char *ABVersion_File_Json_Add = "ABVersion_{0}.Json",
                              *ABVersion_File_Bin_Add = "ABVersion_{0}.Bin",
                              *ABVersion_File_MD5_Add = "ABVersion_MD5_{0}.Bin";

  std::optional<Dict<std::string, std::shared_ptr<ABVersionEntry>>> Entries;

  std::shared_ptr<ABVersionEntry> GetEntry(const std::string& rABName) const;  // none when there is none
  void Save(const std::string& rPath) const;                                   // throws IoError

  struct LoaderRequest : AsyncRequest<LoaderRequest> {
    std::shared_ptr<ABVersion> Version;
    std::string Url;
  };
  // Damaged data fails the operation. Without data, Load gives an empty list and Download none.
  static AsyncOperation<LoaderRequest> Load(const std::string& rURL);
  static AsyncOperation<LoaderRequest> Download(const std::string& rURL);

  void Serialize(BinaryWriter& rWriter) const override { SerializeMembers(rWriter, *this); }
  void Deserialize(BinaryReader& rReader) override { DeserializeMembers(rReader, *this); }
  template <class T>
  using Members = MemberTable<Inherits<SerializerBinary>, &T::Entries>;
};
