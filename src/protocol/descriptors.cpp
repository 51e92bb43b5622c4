#include "protocol/descriptors.h"

#include <google/protobuf/descriptor_database.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/io/tokenizer.h>
#include <google/protobuf/text_format.h>

#include <unordered_map>

#include "protocol/all_schemas.h"

namespace pb = google::protobuf;

namespace msg {
namespace {

// Stores the descriptors of all schemas. A schema's descriptors are made when they are first used, together with those
// of the schemas that it imports. All threads may use this class.
class Schemas {
 public:
  Schemas() {
    for (const FileType* file : kAllSchemas) {
      files_.Add(file->schema.data(), static_cast<int>(file->schema.size()));
      for (const MessageType* type : file->messages) types_.emplace(type->name, type);
    }
  }

  const pb::DescriptorPool& pool() const { return pool_; }
  const MessageType* Find(std::string_view name) const {
    const auto found = types_.find(name);
    return found == types_.end() ? nullptr : found->second;
  }

 private:
  pb::EncodedDescriptorDatabase files_;
  pb::DescriptorPool pool_{&files_};
  std::unordered_map<std::string_view, const MessageType*> types_;
};

const Schemas& TheSchemas() {
  static const Schemas schemas;
  return schemas;
}

struct FirstError : pb::io::ErrorCollector {
  void AddError(int line, int column, const std::string& message) override {
    if (text.empty()) text = std::to_string(line + 1) + ":" + std::to_string(column + 1) + ": " + message;
  }
  std::string text;
};

}  // namespace

const pb::FileDescriptor& DescriptorOf(const FileType& file) {
  return *TheSchemas().pool().FindFileByName(std::string(file.name));
}

const pb::Descriptor& DescriptorOf(const MessageType& type) {
  return *TheSchemas().pool().FindMessageTypeByName(std::string(type.name));
}

const MessageType* FindType(std::string_view name) { return TheSchemas().Find(name); }

Any FromText(const MessageType& type, std::string_view text) {
  pb::DynamicMessageFactory factory;
  const std::unique_ptr<pb::Message> message(factory.GetPrototype(&DescriptorOf(type))->New());
  pb::TextFormat::Parser parser;
  FirstError error;
  parser.RecordErrorsTo(&error);
  parser.AllowPartialMessage(true);
  if (!parser.ParseFromString(std::string(text), message.get()))
    throw std::invalid_argument("no " + std::string(type.name) + ": " + error.text);
  return Parse(type, message->SerializePartialAsString());
}

}  // namespace msg
