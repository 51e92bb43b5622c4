#include "gateway/text_form.h"

#include <google/protobuf/descriptor_database.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/io/tokenizer.h>
#include <google/protobuf/stubs/strutil.h>
#include <google/protobuf/text_format.h>
#include <google/protobuf/util/message_differencer.h>

#include "protocol/all_schemas.h"

namespace pb = google::protobuf;

namespace {

class Types {
 public:
  Types() {
    for (const msg::FileType* file : kAllSchemas) schemas_.Add(file->schema.data(), int(file->schema.size()));
  }
  std::unique_ptr<pb::Message> New(const std::string& type) {
    const pb::Descriptor* found = pool_.FindMessageTypeByName(type);
    return found ? std::unique_ptr<pb::Message>(factory_.GetPrototype(found)->New()) : nullptr;
  }

 private:
  pb::EncodedDescriptorDatabase schemas_;
  pb::DescriptorPool pool_{&schemas_};
  pb::DynamicMessageFactory factory_{&pool_};
};

std::unique_ptr<pb::Message> New(const std::string& type) {
  static Types types;
  return types.New(type);
}

struct FirstError : pb::io::ErrorCollector {
  int line = -1;
  std::string what;
  void AddError(int at, pb::io::ColumnNumber, const std::string& message) override {
    if (line < 0) line = std::max(at, 0), what = message;
  }
};

// Returns the position of the closing quote. `at`: position of the opening quote
std::size_t SkipQuoted(std::string_view text, std::size_t at) {
  const char quote = text[at];
  while (++at < text.size() && text[at] != quote) at += text[at] == '\\';
  return at;
}

// Replaces each <Type { ... }> by the quoted bytes of that message.
std::string EncodeInner(const std::string& package, std::string_view text) {
  std::string result;
  for (std::size_t at = 0; at < text.size(); ++at) {
    const std::size_t begin = at;
    const std::size_t name = text[at] == '<' ? text.find_first_not_of(" \t\n", at + 1) : text.npos;
    const std::size_t brace = name == text.npos ? text.npos : text.find_first_of("{:<>}\"'", name);
    if (text[at] == '"' || text[at] == '\'') at = SkipQuoted(text, at);
    if (brace == text.npos || text[brace] != '{') {
      result += text.substr(begin, at + 1 - begin);
      continue;
    }
    std::size_t end = brace;
    for (int depth = 0; end < text.size(); ++end) {
      if (text[end] == '"' || text[end] == '\'') end = SkipQuoted(text, end);
      if (text[end] == '{') ++depth;
      if (text[end] == '}' && --depth == 0) break;
    }
    const std::size_t close = text.find('>', end);
    if (close == text.npos) throw TextForm::Mistake(0, "a \"<\" without its \">\"");
    std::string type(text.substr(name, text.find_last_not_of(" \t\n", brace - 1) + 1 - name));
    if (type.find('.') == type.npos) type = package + type;
    const auto lines = std::count(text.begin() + at, text.begin() + close, '\n');
    result += '"' + pb::CEscape(TextForm::Encode(type, text.substr(brace + 1, end - brace - 1))) + '"' +
              std::string(std::size_t(lines), '\n');
    at = close;
  }
  return result;
}

}  // namespace

std::string TextForm::Encode(const std::string& type, std::string_view text) {
  const auto message = New(type);
  if (!message) throw Mistake(0, "there is no message \"" + type + '"');
  FirstError error;
  pb::TextFormat::Parser parser;
  parser.RecordErrorsTo(&error);
  parser.AllowPartialMessage(true);
  const std::string package = type.substr(0, type.rfind('.') + 1);
  if (!parser.ParseFromString(EncodeInner(package, text), message.get())) throw Mistake(error.line, error.what);
  return message->SerializePartialAsString();
}

bool TextForm::Fits(const std::string& type, const std::string& pattern, const std::string& message) {
  const auto wanted = New(type), given = New(type);
  if (!wanted || !wanted->ParsePartialFromString(pattern) || !given->ParsePartialFromString(message)) return false;
  pb::util::MessageDifferencer differencer;
  differencer.set_scope(pb::util::MessageDifferencer::PARTIAL);
  return differencer.Compare(*wanted, *given);
}
