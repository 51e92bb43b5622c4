// Generates the C++ code for messages from their schemas. For each NAME.proto, writes NAME.msg.h, which has a plain
// struct for each message, and the enumerations. All field tables go into SOURCES source files, and a list of the
// schemas into all_schemas.h.
//
//   generate_messages OUT SOURCES FILE...
//
// A large schema can be split by topic. A message that names a topic goes into that topic's header, NAME/gems.msg.h:
//
//   message WinBoxCfg {  // gems
#include <google/protobuf/compiler/importer.h>
#include <google/protobuf/descriptor.h>
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/stubs/strutil.h>

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <map>
#include <ranges>
#include <regex>
#include <set>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

namespace pb = google::protobuf;
using pb::FieldDescriptor;

namespace {

// The C++ name for a name in a schema. It is the same, but C++ keywords get an underscore at their end.
std::string Name(const std::string& name) {
  static const std::set<std::string> kKeywords = {
      "alignas", "alignof",  "and",     "asm",     "auto",      "bool",     "break",    "case",      "catch",
      "char",    "class",    "concept", "const",   "continue",  "decltype", "default",  "delete",    "do",
      "double",  "else",     "enum",    "export",  "extern",    "explicit", "false",    "float",     "for",
      "friend",  "goto",     "if",      "inline",  "int",       "long",     "mutable",  "namespace", "new",
      "not",     "operator", "or",      "private", "protected", "public",   "register", "requires",  "return",
      "short",   "signed",   "sizeof",  "static",  "struct",    "switch",   "template", "this",      "throw",
      "true",    "try",      "typedef", "typeid",  "typename",  "union",    "unsigned", "using",     "virtual",
      "void",    "volatile", "while",   "xor"};
  return kKeywords.contains(name) ? name + "_" : name;
}

std::string Stem(const pb::FileDescriptor* file) { return pb::StripSuffixString(file->name(), ".proto"); }

// Returns the name of the variable that describes a schema. For SDK_Chat.proto, this is SDKChatReflection.
std::string Holder(const pb::FileDescriptor* file) {
  std::string name = Stem(file) + "Reflection";
  std::erase(name, '_');
  return name;
}

std::string TypeName(const pb::Descriptor* message, const pb::FileDescriptor* from) {
  const std::string name = Name(message->name());
  return message->file()->package() == from->package() ? name : "::" + message->file()->package() + "::" + name;
}

// An additional name for an enumerator, in the usual style: FeatureFreeGame for FEATURE_FREE_GAME. Empty if a message
// already has this name.
std::string SecondName(const pb::EnumValueDescriptor* value) {
  std::string name;
  char last = '_';
  for (const char c : value->name()) {
    const bool starts = last == '_' || (last >= '0' && last <= '9');
    if (c != '_') name += static_cast<char>(starts ? std::toupper(c) : std::tolower(c));
    last = c;
  }
  const pb::FileDescriptor* file = value->file();
  return file->pool()->FindMessageTypeByName(file->package() + "." + name) ? "" : name;
}

struct Scalar {
  const char* kind;
  const char* type;
};

// The C++ type of a field. An enumeration is stored as an int32, so that values that are missing in the schema aren't
// lost.
Scalar ScalarOf(const FieldDescriptor* field) {
  switch (field->type()) {
    case FieldDescriptor::TYPE_ENUM:
    case FieldDescriptor::TYPE_INT32:
      return {"Int32", "std::int32_t"};
    case FieldDescriptor::TYPE_INT64:
      return {"Int64", "std::int64_t"};
    case FieldDescriptor::TYPE_BOOL:
      return {"Bool", "bool"};
    case FieldDescriptor::TYPE_FLOAT:
      return {"Float", "float"};
    case FieldDescriptor::TYPE_DOUBLE:
      return {"Double", "double"};
    case FieldDescriptor::TYPE_STRING:
      return {"String", "std::string"};
    case FieldDescriptor::TYPE_BYTES:
      return {"Bytes", "std::string"};
    default:
      return {nullptr, nullptr};
  }
}

std::string Default(const FieldDescriptor* field) {
  if (!field->has_default_value()) return "";
  switch (field->cpp_type()) {
    case FieldDescriptor::CPPTYPE_ENUM:
      return ", " + std::to_string(field->default_value_enum()->number());
    case FieldDescriptor::CPPTYPE_STRING:
      return ", msg::Text{\"" + pb::CEscape(field->default_value_string()) + "\"}";
    case FieldDescriptor::CPPTYPE_INT32:
      return ", " + std::to_string(field->default_value_int32());
    case FieldDescriptor::CPPTYPE_INT64:
      return ", " + std::to_string(field->default_value_int64());
    case FieldDescriptor::CPPTYPE_BOOL:
      return field->default_value_bool() ? ", true" : "";
    case FieldDescriptor::CPPTYPE_FLOAT:
      return ", " + pb::SimpleFtoa(field->default_value_float());
    default:
      return ", " + pb::SimpleDtoa(field->default_value_double());
  }
}

std::string MemberType(const FieldDescriptor* field) {
  std::string type;
  if (field->message_type()) {
    type = "msg::Sub<" + TypeName(field->message_type(), field->file()) + ">";
  } else if (field->is_repeated()) {
    type = ScalarOf(field).type;
  } else {
    return std::string("msg::Field<") + ScalarOf(field).type + Default(field) + ">";
  }
  return field->is_repeated() ? "msg::List<" + type + ">" : type;
}

std::vector<const FieldDescriptor*> ByNumber(const pb::Descriptor* message) {
  std::vector<const FieldDescriptor*> fields;
  for (int i = 0; i < message->field_count(); ++i) fields.push_back(message->field(i));
  std::ranges::sort(fields, {}, &FieldDescriptor::number);
  return fields;
}

// Throws if a message uses something that the structs or the parser don't support. A message that can contain itself
// isn't allowed either, so that messages can't be nested without limit.
void Check(const pb::Descriptor* message, std::set<const pb::Descriptor*> around = {}) {
  const std::string name = message->full_name();
  if (!around.insert(message).second) throw std::runtime_error(name + " can contain itself");
  if (message->nested_type_count() || message->enum_type_count() || message->oneof_decl_count())
    throw std::runtime_error(name + ": nested types and one-ofs are not supported");
  for (int i = 0; i < message->field_count(); ++i) {
    const FieldDescriptor* field = message->field(i);
    if (field->type() == FieldDescriptor::TYPE_MESSAGE)
      Check(field->message_type(), around);
    else if (!ScalarOf(field).kind || field->is_packed())
      throw std::runtime_error(name + ": groups, packed lists, unsigned and fixed-size integers are not supported");
  }
}

// The topics that a schema's messages name, by the message's name.
using Topics = std::map<std::string, std::string>;

Topics TopicsIn(const std::filesystem::path& schema) {
  static const std::regex kNamed(R"(message (\w+) .*// (\w+))");
  Topics topics;
  std::ifstream lines(schema);
  std::smatch named;
  for (std::string line; std::getline(lines, line);)
    if (std::regex_match(line, named, kNamed)) topics[named[1]] = named[2];
  return topics;
}

std::string MainHeader(const pb::FileDescriptor* file) { return Stem(file) + ".msg.h"; }

using Messages = std::vector<const pb::Descriptor*>;
using Headers = std::map<std::string, Messages>;  // the messages in each header of a schema

// Distributes a schema's messages among its headers. There is always a main header, because it contains the
// enumerations.
Headers HeadersOf(const pb::FileDescriptor* file, const std::filesystem::path& schema) {
  Topics topics = TopicsIn(schema);
  Headers headers = {{MainHeader(file), {}}};
  for (int i = 0; i < file->message_type_count(); ++i) {
    const std::string& topic = topics[file->message_type(i)->name()];
    headers[topic.empty() ? MainHeader(file) : Stem(file) + "/" + topic + ".msg.h"].push_back(file->message_type(i));
  }
  return headers;
}

using HeaderOf = std::map<const pb::Descriptor*, std::string>;

// Declares all messages that a header uses. So the headers needn't include each other.
std::string Declarations(const Messages& messages) {
  std::map<std::string, std::set<std::string>> names;
  for (const pb::Descriptor* message : messages) {
    names[message->file()->package()].insert(Name(message->name()));
    for (int i = 0; i < message->field_count(); ++i)
      if (const pb::Descriptor* part = message->field(i)->message_type())
        names[part->file()->package()].insert(Name(part->name()));
  }
  std::ostringstream out;
  for (const auto& [package, structs] : names) {
    out << "\nnamespace " << package << " {\n";
    for (const std::string& name : structs) out << "struct " << name << ";\n";
    out << "}\n";
  }
  return out.str();
}

std::string Structs(const Messages& messages) {
  std::ostringstream out;
  for (const pb::Descriptor* message : messages) {
    const std::string name = Name(message->name());
    out << "\nstruct " << name << " : msg::MessageOf<" << name << "> {\n";
    for (const FieldDescriptor* field : ByNumber(message))
      out << "  " << MemberType(field) << " " << Name(field->name()) << ";\n";
    out << "  static const msg::MessageType kType;\n};\n";
  }
  return out.str();
}

std::string Enumerations(const pb::FileDescriptor* file) {
  std::ostringstream out;
  for (int i = 0; i < file->enum_type_count(); ++i) {
    const pb::EnumDescriptor* type = file->enum_type(i);
    out << "\nenum " << type->name() << " : std::int32_t {\n";
    for (int k = 0; k < type->value_count(); ++k) {
      const std::string number = " = " + std::to_string(type->value(k)->number()) + ",";
      out << "  " << Name(type->value(k)->name()) << number;
      if (const std::string second = SecondName(type->value(k)); !second.empty()) out << " " << second << number;
      out << "\n";
    }
    out << "};\nextern const msg::EnumType " << type->name() << "_names;\n";
  }
  return out.str();
}

// Writes a header. Its namespace also gets a second name that begins with a small letter.
std::string Header(const pb::FileDescriptor* file, const std::string& name, const Messages& messages) {
  std::ostringstream out;
  const std::string& package = file->package();
  out << "// Generated from " << file->name() << ".\n#pragma once\n\n#include \"protocol/message.h\"\n"
      << Declarations(messages) << "\nnamespace " << package << " {\n";
  if (name == MainHeader(file)) out << "\nextern const msg::FileType " << Holder(file) << ";\n" << Enumerations(file);
  out << Structs(messages) << "\n}  // namespace " << package << "\n";
  if (const char small = static_cast<char>(std::tolower(package[0])); small != package[0])
    out << "namespace " << small << package.substr(1) << " = " << package << ";\n";
  return out.str();
}

using Files = std::vector<const pb::FileDescriptor*>;

// A part of the generated source code, for the namespace of its schema.
struct Piece {
  const pb::FileDescriptor* file;
  std::set<std::string> headers;
  std::string text;
  std::string home;  // the header that declares what this part defines
};

Piece EnumNames(const pb::EnumDescriptor* type) {
  std::ostringstream out;
  out << "static constexpr msg::EnumValue " << type->name() << "_values[] = {\n";
  for (int i = 0; i < type->value_count(); ++i)
    out << "    {" << type->value(i)->number() << ", \"" << type->value(i)->name() << "\"},\n";
  out << "};\nconstinit const msg::EnumType " << type->name() << "_names = {" << type->name() << "_values};\n";
  return {type->file(), {MainHeader(type->file())}, out.str(), MainHeader(type->file())};
}

// Writes a message's field table. Also writes a function that serializes the message, which is faster than general code
// that reads the table.
Piece MessageTable(const pb::Descriptor* message, const HeaderOf& headers) {
  const std::vector<const FieldDescriptor*> fields = ByNumber(message);
  const std::string name = Name(message->name());
  std::set<std::string> needed = {headers.at(message)};
  std::ostringstream out;
  if (!fields.empty()) out << "static constexpr msg::FieldInfo " << name << "_fields[] = {\n";
  for (const FieldDescriptor* field : fields) {
    out << "    {" << field->number() << ", offsetof(" << name << ", " << Name(field->name())
        << "), msg::Kind::" << (field->message_type() ? "Message" : ScalarOf(field).kind) << ", "
        << (field->is_repeated() ? "true" : "false") << ", \"" << field->name() << "\"";
    if (const pb::Descriptor* part = field->message_type()) {
      const std::string type = TypeName(part, message->file());
      out << ", {.message = &" << type << "::kType}";
      if (field->is_repeated()) out << ", &msg::kListOf<" << type << ">";
      needed.insert(headers.at(part));
    }
    if (const pb::EnumDescriptor* type = field->enum_type()) {
      out << ", {.names = &" << type->name() << "_names}";
      needed.insert(MainHeader(type->file()));
    }
    out << "},\n";
  }
  if (!fields.empty()) out << "};\n";
  out << "static char* " << name
      << "_write(const msg::Message& message, [[maybe_unused]] msg::Output& out, char* at) {\n"
      << "  [[maybe_unused]] const auto& m = static_cast<const " << name << "&>(message);\n";
  for (const FieldDescriptor* field : fields | std::views::reverse)
    out << "  at = out.Put(m." << Name(field->name()) << ", " << field->number() << ", at);\n";
  out << "  return at;\n}\n";
  out << "constinit const msg::MessageType " << name << "::kType = msg::Describe<" << name << ">(\""
      << message->full_name() << "\", " << (fields.empty() ? "{}" : name + "_fields") << ", " << name << "_write);\n";
  return {message->file(), needed, out.str(), headers.at(message)};
}

Piece Reflection(const pb::FileDescriptor* file, const HeaderOf& headers) {
  std::set<std::string> needed = {MainHeader(file)};
  for (int i = 0; i < file->message_type_count(); ++i) needed.insert(headers.at(file->message_type(i)));
  std::ostringstream out;
  const std::string holder = Holder(file);
  out << "static constexpr const msg::MessageType* " << holder << "_messages[] = {\n";
  for (int i = 0; i < file->message_type_count(); ++i)
    out << "    &" << Name(file->message_type(i)->name()) << "::kType,\n";
  if (!file->message_type_count()) out << "    nullptr,\n";
  pb::FileDescriptorProto schema;
  file->CopyTo(&schema);
  const std::string bytes = schema.SerializeAsString();
  out << "};\nstatic constexpr char " << holder << "_schema[] =\n";
  for (std::size_t at = 0; at < bytes.size(); at += 60) out << "    \"" << pb::CEscape(bytes.substr(at, 60)) << "\"\n";
  out << "    ;\nconstinit const msg::FileType " << holder << " = {\n    \"" << file->name() << "\", {" << holder
      << "_schema, sizeof " << holder << "_schema - 1}, {" << holder << "_messages, " << file->message_type_count()
      << "}};\n";
  return {file, needed, out.str(), MainHeader(file)};
}

// Distributes all field tables among `count` source files. The name of a message's header decides into which file its
// table goes. So a new schema or message changes only one file, and little has to be compiled again.
std::vector<std::string> Sources(const Files& files, const HeaderOf& headers, int count) {
  std::vector<Piece> pieces;
  for (const pb::FileDescriptor* file : files) {
    for (int i = 0; i < file->enum_type_count(); ++i) pieces.push_back(EnumNames(file->enum_type(i)));
    for (int i = 0; i < file->message_type_count(); ++i) pieces.push_back(MessageTable(file->message_type(i), headers));
    pieces.push_back(Reflection(file, headers));
  }
  std::vector<std::set<std::string>> needed(count);
  std::vector<std::string> bodies(count);
  for (const Piece& piece : pieces) {
    std::uint32_t source = 0;
    for (const char letter : piece.home) source = source * 31 + static_cast<unsigned char>(letter);
    source %= static_cast<std::uint32_t>(count);
    needed[source].insert(piece.headers.begin(), piece.headers.end());
    bodies[source] += "\nnamespace " + piece.file->package() + " {\n" + piece.text + "}\n";
  }
  for (int i = 0; i < count; ++i) {
    std::string includes;
    for (const std::string& header : needed[i]) includes += "#include \"protocol/" + header + "\"\n";
    bodies[i] = "// Generated.\n#include \"protocol/output.h\"\n" + includes +
                "\n#pragma GCC diagnostic ignored \"-Winvalid-offsetof\"\n" + bodies[i];
  }
  return bodies;
}

std::string List(const Files& files) {
  std::ostringstream out;
  out << "// Generated.\n#pragma once\n\n#include \"protocol/message.h\"\n\n";
  for (const pb::FileDescriptor* file : files)
    out << "namespace " << file->package() << " { extern const msg::FileType " << Holder(file) << "; }\n";
  out << "\ninline constexpr const msg::FileType* kAllSchemas[] = {\n";
  for (const pb::FileDescriptor* file : files) out << "    &" << file->package() << "::" << Holder(file) << ",\n";
  out << "};\n";
  return out.str();
}

// Writes a file, unless it has this text already. So files that include an unchanged header aren't compiled again.
void Save(const std::filesystem::path& path, const std::string& text) {
  std::ifstream old(path, std::ios::binary);
  if (old && std::string(std::istreambuf_iterator<char>(old), {}) == text) return;
  std::filesystem::create_directories(path.parent_path());
  std::ofstream file(path, std::ios::binary);
  if (!(file << text).flush()) throw std::runtime_error("cannot write " + path.string());
}

struct Complaints : pb::compiler::MultiFileErrorCollector {
  void AddError(const std::string& file, int line, int, const std::string& message) override {
    std::cerr << file << ":" << line + 1 << ": " << message << "\n";
  }
};

}  // namespace

int main(int argc, char** argv) try {
  if (argc < 4) throw std::runtime_error("usage: generate_messages OUT SOURCES FILE...");
  const std::filesystem::path out = argv[1];
  const int sources = std::stoi(argv[2]);
  pb::compiler::DiskSourceTree folders;  // schemas import each other by file name, without a folder
  for (int i = 3; i < argc; ++i) folders.MapPath("", std::filesystem::path(argv[i]).parent_path().string());
  Complaints complaints;
  pb::compiler::Importer importer(&folders, &complaints);
  Files files;
  HeaderOf headers;
  for (int i = 3; i < argc; ++i) {
    const std::filesystem::path schema = argv[i];
    const pb::FileDescriptor* file = importer.Import(schema.filename().string());
    if (!file) return 1;
    files.push_back(file);
    for (int k = 0; k < file->message_type_count(); ++k) Check(file->message_type(k));
    for (const auto& [name, messages] : HeadersOf(file, schema)) {
      Save(out / name, Header(file, name, messages));
      for (const pb::Descriptor* message : messages) headers[message] = name;
    }
  }
  int number = 0;
  for (const std::string& source : Sources(files, headers, sources))
    Save(out / ("messages_" + std::to_string(number++) + ".cpp"), source);
  Save(out / "all_schemas.h", List(files));
  return 0;
} catch (const std::exception& error) {
  std::cerr << "generate_messages: " << error.what() << "\n";
  return 1;
}
