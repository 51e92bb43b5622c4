// Reads the schemas and writes, for each NAME.proto, NAME.msg.h (one plain struct per message, and the enumerations)
// and NAME.msg.cpp (one field table per message); besides them messages_fwd.h and all_schemas.h.
//
//   generate_messages OUT FILE...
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
#include <set>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

namespace pb = google::protobuf;
using pb::FieldDescriptor;

namespace {

// Schema names are kept letter for letter; only C++ keywords get an underscore.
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

// SDK_Chat.proto: SDKChatReflection
std::string Holder(const pb::FileDescriptor* file) {
  std::string name = Stem(file) + "Reflection";
  std::erase(name, '_');
  return name;
}

std::string TypeName(const pb::Descriptor* message, const pb::FileDescriptor* from) {
  const std::string name = Name(message->name());
  return message->file()->package() == from->package() ? name : "::" + message->file()->package() + "::" + name;
}

// The second name of an enumerator: FEATURE_FREE_GAME is FeatureFreeGame too. A message of that name goes first.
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

// Enumerations are held as int32: unknown values survive, and the enumerators are plain constants.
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
  return field->is_repeated() ? "std::vector<" + type + ">" : type;
}

std::vector<const FieldDescriptor*> ByNumber(const pb::Descriptor* message) {
  std::vector<const FieldDescriptor*> fields;
  for (int i = 0; i < message->field_count(); ++i) fields.push_back(message->field(i));
  std::ranges::sort(fields, {}, &FieldDescriptor::number);
  return fields;
}

// Refuses what the structs and the codec don't have. That no message can contain itself keeps every walk over one
// short.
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

// One struct per message, and the enumerations.
std::string Header(const pb::FileDescriptor* file) {
  std::ostringstream out;
  out << "// Generated from " << file->name() << ".\n#pragma once\n\n#include \"protocol/message.h\"\n";
  for (int i = 0; i < file->dependency_count(); ++i)
    out << "#include \"protocol/" << Stem(file->dependency(i)) << ".msg.h\"\n";
  out << "\nnamespace " << file->package() << " {\n\nextern const msg::FileType " << Holder(file) << ";\n";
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
  for (int i = 0; i < file->message_type_count(); ++i) {
    const std::string name = Name(file->message_type(i)->name());
    out << "\nstruct " << name << " : msg::MessageOf<" << name << "> {\n";
    for (const FieldDescriptor* field : ByNumber(file->message_type(i)))
      out << "  " << MemberType(field) << " " << Name(field->name()) << ";\n";
    out << "  static const msg::MessageType kType;\n};\n";
  }
  out << "\n}  // namespace " << file->package() << "\n";
  return out.str();
}

void FieldTable(const pb::Descriptor* message, std::ostream& out) {
  const std::string name = Name(message->name());
  if (message->field_count()) out << "\nstatic constexpr msg::FieldInfo " << name << "_fields[] = {\n";
  for (const FieldDescriptor* field : ByNumber(message)) {
    out << "    {" << field->number() << ", offsetof(" << name << ", " << Name(field->name())
        << "), msg::Kind::" << (field->message_type() ? "Message" : ScalarOf(field).kind) << ", "
        << (field->is_repeated() ? "true" : "false") << ", \"" << field->name() << "\"";
    if (const pb::Descriptor* part = field->message_type()) {
      const std::string type = TypeName(part, message->file());
      out << ", {.message = &" << type << "::kType}";
      if (field->is_repeated()) out << ", &msg::kListOf<" << type << ">";
    }
    if (field->enum_type()) out << ", {.names = &" << field->enum_type()->name() << "_names}";
    out << "},\n";
  }
  if (message->field_count()) out << "};\n";
  out << "constinit const msg::MessageType " << name << "::kType = msg::Describe<" << name << ">(\""
      << message->full_name() << "\", " << (message->field_count() ? name + "_fields" : "{}") << ");\n";
}

// One field table per message, the enumerators' names, and the schema itself.
std::string Source(const pb::FileDescriptor* file) {
  std::ostringstream out;
  out << "// Generated from " << file->name() << ".\n#include \"protocol/" << Stem(file) << ".msg.h\"\n\n"
      << "#pragma GCC diagnostic ignored \"-Winvalid-offsetof\"\n\nnamespace " << file->package() << " {\n";
  for (int i = 0; i < file->enum_type_count(); ++i) {
    const pb::EnumDescriptor* type = file->enum_type(i);
    out << "\nstatic constexpr msg::EnumValue " << type->name() << "_values[] = {\n";
    for (int k = 0; k < type->value_count(); ++k)
      out << "    {" << type->value(k)->number() << ", \"" << type->value(k)->name() << "\"},\n";
    out << "};\nconstinit const msg::EnumType " << type->name() << "_names = {" << type->name() << "_values};\n";
  }
  for (int i = 0; i < file->message_type_count(); ++i) FieldTable(file->message_type(i), out);

  out << "\nstatic constexpr const msg::MessageType* kMessages[] = {\n";
  for (int i = 0; i < file->message_type_count(); ++i)
    out << "    &" << Name(file->message_type(i)->name()) << "::kType,\n";
  if (!file->message_type_count()) out << "    nullptr,\n";
  pb::FileDescriptorProto schema;
  file->CopyTo(&schema);
  const std::string bytes = schema.SerializeAsString();
  out << "};\n\nstatic constexpr char kSchema[] =\n";
  for (std::size_t at = 0; at < bytes.size(); at += 60) out << "    \"" << pb::CEscape(bytes.substr(at, 60)) << "\"\n";
  out << "    ;\n\nconstinit const msg::FileType " << Holder(file) << " = {\n    \"" << file->name()
      << "\", {kSchema, sizeof kSchema - 1}, {kMessages, " << file->message_type_count() << "}};\n\n}  // namespace "
      << file->package() << "\n";
  return out.str();
}

using Files = std::vector<const pb::FileDescriptor*>;

// Every name, so that whoever only passes messages on needs no more. Packages have a second spelling, too.
std::string Names(const Files& files) {
  std::ostringstream out;
  out << "// Generated.\n#pragma once\n\n#include <cstdint>\n";
  std::set<std::string> packages;
  for (const pb::FileDescriptor* file : files) {
    out << "\nnamespace " << file->package() << " {\n";
    for (int i = 0; i < file->enum_type_count(); ++i)
      out << "enum " << file->enum_type(i)->name() << " : std::int32_t;\n";
    for (int i = 0; i < file->message_type_count(); ++i)
      out << "struct " << Name(file->message_type(i)->name()) << ";\n";
    out << "}\n";
    packages.insert(file->package());
  }
  out << "\n";
  for (std::string package : packages) {
    const std::string name = package;
    package[0] = static_cast<char>(std::tolower(package[0]));
    if (package != name) out << "namespace " << package << " = " << name << ";\n";
  }
  return out.str();
}

std::string List(const Files& files) {
  std::ostringstream out;
  out << "// Generated.\n#pragma once\n\n";
  for (const pb::FileDescriptor* file : files) out << "#include \"protocol/" << Stem(file) << ".msg.h\"\n";
  out << "\ninline constexpr const msg::FileType* kAllSchemas[] = {\n";
  for (const pb::FileDescriptor* file : files) out << "    &" << file->package() << "::" << Holder(file) << ",\n";
  out << "};\n";
  return out.str();
}

// Leaves an unchanged file alone, so that nothing that includes it is built again.
void Save(const std::filesystem::path& path, const std::string& text) {
  std::ifstream old(path, std::ios::binary);
  if (old && std::string(std::istreambuf_iterator<char>(old), {}) == text) return;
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
  if (argc < 3) throw std::runtime_error("usage: generate_messages OUT FILE...");
  const std::filesystem::path out = argv[1];
  pb::compiler::DiskSourceTree folders;  // the schemas import each other by bare name
  for (int i = 2; i < argc; ++i) folders.MapPath("", std::filesystem::path(argv[i]).parent_path().string());
  Complaints complaints;
  pb::compiler::Importer importer(&folders, &complaints);
  Files files;
  for (int i = 2; i < argc; ++i) {
    files.push_back(importer.Import(std::filesystem::path(argv[i]).filename().string()));
    if (!files.back()) return 1;
    for (int k = 0; k < files.back()->message_type_count(); ++k) Check(files.back()->message_type(k));
  }
  for (const pb::FileDescriptor* file : files) {
    Save(out / (Stem(file) + ".msg.h"), Header(file));
    Save(out / (Stem(file) + ".msg.cpp"), Source(file));
  }
  Save(out / "messages_fwd.h", Names(files));
  Save(out / "all_schemas.h", List(files));
  return 0;
} catch (const std::exception& error) {
  std::cerr << "generate_messages: " << error.what() << "\n";
  return 1;
}
