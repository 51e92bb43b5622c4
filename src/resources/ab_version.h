#pragma once
// A list of bundles with their versions, saved in a binary file.

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/async_request.h"
#include "base/serializer/serializer_binary.h"

class ABVersionEntry : public SerializerBinary {
 public:
  std::string N;                              // the bundle's name
  std::int32_t V = 0;                         // the bundle's version
  std::string M;                              // MD5 digest of the bundle's file, as text
  std::int64_t S = 0;                         // size of the bundle's file, in bytes
  std::optional<std::vector<std::string>> D;  // names of the other bundles that this bundle needs
  std::int32_t I = 0;                         // index of the extra package that contains the bundle

  void Serialize(BinaryWriter& rWriter) const override { SerializeMembers(rWriter, *this); }
  void Deserialize(BinaryReader& rReader) override { DeserializeMembers(rReader, *this); }
  template <class T>
  using Members = MemberTable<Inherits<SerializerBinary>, &T::N, &T::V, &T::M, &T::S, &T::D, &T::I>;
};

class ABVersion : public SerializerBinary {
 public:
  static constexpr const char *ABVersion_File_Json = "ABVersion.Json", *ABVersion_File_Bin = "ABVersion.Bin",
                              *ABVersion_File_MD5 = "ABVersion_MD5.Bin";
  // Names of the files with an extra package's own list of bundles. The package's index replaces {0}.
  static constexpr const char *ABVersion_File_Json_Add = "ABVersion_{0}.Json",
                              *ABVersion_File_Bin_Add = "ABVersion_{0}.Bin",
                              *ABVersion_File_MD5_Add = "ABVersion_MD5_{0}.Bin";

  std::optional<Dict<std::string, std::shared_ptr<ABVersionEntry>>> Entries;

  std::shared_ptr<ABVersionEntry> GetEntry(const std::string& rABName) const;  // null if the list has no such bundle
  void Save(const std::string& rPath) const;  // writes the list to a file; throws IoError if this fails

  struct LoaderRequest : AsyncRequest<LoaderRequest> {
    std::shared_ptr<ABVersion> Version;
    std::string Url;
  };
  // Read a list of bundles. Damaged data makes the operation fail. Without data:
  // - Load, which reads a file, returns an empty list
  // - Download, which asks a server, returns null
  static AsyncOperation<LoaderRequest> Load(const std::string& rURL);
  static AsyncOperation<LoaderRequest> Download(const std::string& rURL);

  void Serialize(BinaryWriter& rWriter) const override { SerializeMembers(rWriter, *this); }
  void Deserialize(BinaryReader& rReader) override { DeserializeMembers(rReader, *this); }
  template <class T>
  using Members = MemberTable<Inherits<SerializerBinary>, &T::Entries>;
};
