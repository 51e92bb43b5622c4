// protoc plugin: writes NAME.msg.h (one plain struct per message) and NAME.msg.cpp (one field table per message).
#include <google/protobuf/compiler/code_generator.h>
#include <google/protobuf/compiler/plugin.h>
#include <google/protobuf/descriptor.h>
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/io/printer.h>
#include <google/protobuf/io/zero_copy_stream.h>
#include <google/protobuf/stubs/strutil.h>

#include <algorithm>
#include <memory>
#include <set>
#include <string>
#include <vector>

namespace pb = google::protobuf;
using pb::FieldDescriptor;

namespace {

// Schema names are kept letter for letter; only C++ keywords get an underscore.
std::string Name(const std::string& name) {
  static const std::set<std::string> kKeywords = {
      "alignas", "alignof",  "and",     "asm",      "auto",      "bool",     "break",    "case",      "catch",
      "char",    "class",    "concept", "const",    "continue",  "decltype", "default",  "delete",    "do",
      "double",  "else",     "enum",    "explicit", "export",    "extern",   "false",    "float",     "for",
      "friend",  "goto",     "if",      "inline",   "int",       "long",     "mutable",  "namespace", "new",
      "not",     "operator", "or",      "private",  "protected", "public",   "register", "requires",  "return",
      "short",   "signed",   "sizeof",  "static",   "struct",    "switch",   "template", "this",      "throw",
      "true",    "try",      "typedef", "typeid",   "typename",  "union",    "unsigned", "using",     "virtual",
      "void",    "volatile", "while",   "xor"};
  return kKeywords.contains(name) ? name + "_" : name;
}

std::string Replace(std::string text, char from, const std::string& to) {
  return pb::StringReplace(text, std::string(1, from), to, true);
}

std::string TypeName(const pb::Descriptor* message, const pb::FileDescriptor* from) {
  const std::string name = Name(message->name());
  return message->file()->package() == from->package()
             ? name
             : "::" + Replace(message->file()->package(), '.', "::") + "::" + name;
}

struct Scalar {
  const char* kind;
  const char* type;
};

// Enumerations travel and are held as int32: unknown values survive, and the enumerators are plain constants.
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

class Generator : public pb::compiler::CodeGenerator {
 public:
  bool Generate(const pb::FileDescriptor* file, const std::string&, pb::compiler::GeneratorContext* context,
                std::string* error) const override {
    for (int i = 0; i < file->message_type_count(); ++i) {
      const pb::Descriptor* message = file->message_type(i);
      bool fits = !message->nested_type_count() && !message->enum_type_count() && !message->oneof_decl_count();
      for (int k = 0; k < message->field_count(); ++k)
        fits &= message->field(k)->type() == FieldDescriptor::TYPE_MESSAGE || ScalarOf(message->field(k)).kind;
      if (!fits) {
        *error = message->full_name() +
                 ": nested types, one-ofs, groups, unsigned and fixed-size integers are not supported";
        return false;
      }
    }
    const std::string stem = pb::StripSuffixString(file->name(), ".proto");
    Header(file, stem, context);
    Source(file, stem, context);
    return true;
  }

 private:
  static void Header(const pb::FileDescriptor* file, const std::string& stem, pb::compiler::GeneratorContext* context) {
    const std::unique_ptr<pb::io::ZeroCopyOutputStream> stream(context->Open(stem + ".msg.h"));
    pb::io::Printer out(stream.get(), '$');
    out.Print("// Generated from $file$.\n#pragma once\n\n", "file", file->name());
    out.Print(file->message_type_count() ? "#include \"protocol/message.h\"\n"
                                         : "#include <cstdint>\n\nnamespace msg {\nstruct FileType;\n}\n");
    for (int i = 0; i < file->dependency_count(); ++i)
      out.Print("#include \"protocol/$stem$.msg.h\"\n", "stem",
                pb::StripSuffixString(file->dependency(i)->name(), ".proto"));
    out.Print("\nnamespace $package$ {\n\nextern const msg::FileType $stem$Reflection;\n\n", "package",
              Replace(file->package(), '.', "::"), "stem", stem);
    for (int i = 0; i < file->enum_type_count(); ++i) {
      const pb::EnumDescriptor* type = file->enum_type(i);
      out.Print("enum $name$ : std::int32_t {\n", "name", Name(type->name()));
      for (int k = 0; k < type->value_count(); ++k)
        out.Print("  $name$ = $number$,\n", "name", Name(type->value(k)->name()), "number",
                  std::to_string(type->value(k)->number()));
      out.Print("};\n\n");
    }
    for (int i = 0; i < file->message_type_count(); ++i)
      out.Print("struct $name$;\n", "name", Name(file->message_type(i)->name()));
    for (int i = 0; i < file->message_type_count(); ++i) {
      const pb::Descriptor* message = file->message_type(i);
      out.Print("\nstruct $name$ : msg::MessageOf<$name$> {\n", "name", Name(message->name()));
      for (const FieldDescriptor* field : ByNumber(message))
        out.Print("  $type$ $name$;\n", "type", MemberType(field), "name", Name(field->name()));
      out.Print("  static const msg::MessageType kType;\n};\n");
    }
    out.Print("\n}  // namespace $package$\n", "package", Replace(file->package(), '.', "::"));
  }

  static void Source(const pb::FileDescriptor* file, const std::string& stem, pb::compiler::GeneratorContext* context) {
    const std::unique_ptr<pb::io::ZeroCopyOutputStream> stream(context->Open(stem + ".msg.cpp"));
    pb::io::Printer out(stream.get(), '$');
    out.Print(
        "// Generated from $file$.\n#include \"protocol/$stem$.msg.h\"\n\n#include \"protocol/message.h\"\n\n"
        "#pragma GCC diagnostic ignored \"-Winvalid-offsetof\"\n\nnamespace $package$ {\n",
        "file", file->name(), "stem", stem, "package", Replace(file->package(), '.', "::"));
    for (int i = 0; i < file->message_type_count(); ++i) {
      const pb::Descriptor* message = file->message_type(i);
      const std::string name = Name(message->name());
      if (message->field_count()) out.Print("\nstatic constexpr msg::FieldInfo $name$_fields[] = {\n", "name", name);
      for (const FieldDescriptor* field : ByNumber(message)) {
        std::string extra = field->is_repeated() ? ", true" : field->message_type() ? ", false" : "";
        if (const pb::Descriptor* type = field->message_type()) {
          extra += ", &" + TypeName(type, file) + "::kType";
          if (field->is_repeated()) extra += ", &msg::kListOf<" + TypeName(type, file) + ">";
        }
        out.Print("    {$number$, msg::Kind::$kind$, \"$name$\", offsetof($message$, $member$)$extra$},\n", "number",
                  std::to_string(field->number()), "kind", field->message_type() ? "Message" : ScalarOf(field).kind,
                  "message", name, "member", Name(field->name()), "name", field->name(), "extra", extra);
      }
      if (message->field_count()) out.Print("};\n");
      out.Print("constinit const msg::MessageType $name$::kType = msg::Describe<$name$>(\"$full$\", $fields$);\n",
                "name", name, "full", message->full_name(), "fields", message->field_count() ? name + "_fields" : "{}");
    }
    out.Print("\nstatic constexpr const msg::MessageType* kMessages[] = {\n");
    for (int i = 0; i < file->message_type_count(); ++i)
      out.Print("    &$name$::kType,\n", "name", Name(file->message_type(i)->name()));
    if (!file->message_type_count()) out.Print("    nullptr,\n");
    pb::FileDescriptorProto schema;
    file->CopyTo(&schema);
    const std::string bytes = schema.SerializeAsString();
    out.Print("};\n\nstatic constexpr char kSchema[] =\n");
    for (std::size_t at = 0; at < bytes.size(); at += 60)
      out.Print("    \"$part$\"\n", "part", pb::CEscape(bytes.substr(at, 60)));
    out.Print(
        "    ;\n\nconstinit const msg::FileType $stem$Reflection = {\n    \"$file$\", {kSchema, sizeof kSchema - 1}, "
        "{kMessages, $count$}};\n\n}  // namespace $package$\n",
        "stem", stem, "file", file->name(), "count", std::to_string(file->message_type_count()), "package",
        Replace(file->package(), '.', "::"));
  }
};

}  // namespace

int main(int argc, char** argv) {
  Generator generator;
  return pb::compiler::PluginMain(argc, argv, &generator);
}
