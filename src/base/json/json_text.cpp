#include "base/json/json_text.h"

#include <nlohmann/json.hpp>

#include "base/json/json_attributes.h"
#include "base/numbers.h"
#include "base/reflection/number_kinds.h"
#include "base/texts.h"
#include "base/utf.h"

using Tree = nlohmann::ordered_json;

bool InJson(const MemberInfo& member) {
  const auto marked = [&]<class A>(std::type_identity<A>) {
    return std::ranges::any_of(member.marks, [](const MarkInfo& row) { return dynamic_cast<const A*>(row.mark); });
  };
  return member.isPublic ? !marked(std::type_identity<JsonIgnoreAttribute>())
                         : marked(std::type_identity<JsonEnableAttribute>());
}

namespace {

// Maximum nesting: deeper than any text of the game, and far below what the stack allows.
constexpr int kMaxDepth = 200;

// Where the reader is in the text. Error messages say it like this: "FixReel[3].reelID".
struct Place {
  const Place* outer = nullptr;
  std::string_view name = {};
  std::size_t index = 0;
  int depth = outer ? outer->depth + 1 : 0;

  std::string Text() const {
    if (!outer) return "";
    const std::string before = outer->Text();
    if (name.empty()) return before + "[" + std::to_string(index) + "]";
    return before.empty() ? std::string(name) : before + "." + std::string(name);
  }
  [[noreturn]] void Fail(std::string_view why) const {
    const std::string where = Text();
    throw JsonError(where.empty() ? std::string(why) : where + ": " + std::string(why));
  }
};

std::string KindText(const Tree& from) {
  if (from.is_null()) return "null";
  return (from.is_structured() ? "an " : "a ") + std::string(from.type_name());
}

template <class N, class From>
std::optional<N> Fit(From value) {
  const N fit = N(value);
  return From(fit) == value && (fit < 0) == (value < 0) ? std::optional(fit) : std::nullopt;
}

template <class N>
std::optional<N> NumberFrom(const Tree& from) {
  if (from.is_string()) {
    const auto& text = from.get_ref<const std::string&>();
    if constexpr (std::is_same_v<N, bool>) {
      if (text == "true" || text == "True") return true;
      if (text == "false" || text == "False") return false;
      return {};
    } else if constexpr (std::is_same_v<N, char16_t>) {
      const std::u16string units = ToUtf16(text);
      return units.size() == 1 ? std::optional(units[0]) : std::nullopt;
    } else {
      return ParseNumber<N>(text);
    }
  }
  if (from.is_boolean()) return N(from.get<bool>());
  if (!from.is_number()) return {};
  if constexpr (std::is_floating_point_v<N>) {
    return from.get<N>();
  } else if constexpr (std::is_same_v<N, bool>) {
    return from.get<double>() != 0;
  } else {
    if (from.is_number_unsigned()) return Fit<N>(from.get<std::uint64_t>());
    if (from.is_number_integer()) return Fit<N>(from.get<std::int64_t>());
    const double value = RoundEven(from.get<double>());
    return std::abs(value) < 9e18 ? Fit<N>(std::int64_t(value)) : std::nullopt;
  }
}

std::string TextFrom(const Tree& from, const Place& place) {
  if (from.is_string()) return from.get<std::string>();
  if (from.is_null()) return "";
  if (from.is_boolean()) return TextOf(from.get<bool>());
  if (from.is_number_unsigned()) return TextOf(from.get<std::uint64_t>());
  if (from.is_number_integer()) return TextOf(from.get<std::int64_t>());
  if (from.is_number_float()) return TextOf(from.get<double>());
  place.Fail(KindText(from) + " is no text");
}

void Read(const Tree& from, const TypeInfo& type, void* to, const Place& place);

void ReadEnum(const Tree& from, const TypeInfo& type, void* to, const Place& place) {
  auto value = from.is_string() ? EnumValueOf(type, from.get_ref<const std::string&>()) : std::nullopt;
  if (!value) value = NumberFrom<std::int64_t>(from);
  if (!value) place.Fail(KindText(from) + " is no " + type.Name());
  StoreEnum(type, to, *value);
}

void ReadItems(const Tree& from, const TypeInfo& type, void* to, const Place& place) {
  if (type.clear) type.clear(to);
  if (from.is_null()) return;
  if (!from.is_array()) place.Fail(KindText(from) + " is no list");
  if (type.kind == TypeKind::Array) {
    std::size_t index = 0;
    type.each(to, [&](const void* item) {
      if (index < from.size()) Read(from[index], type.element(), const_cast<void*>(item), {&place, {}, index});
      ++index;
    });
    return;
  }
  for (std::size_t i = 0; i < from.size(); ++i)
    type.add(to, [&](void* item) { Read(from[i], type.element(), item, {&place, {}, i}); });
}

void ReadEntries(const Tree& from, const TypeInfo& type, void* to, const Place& place) {
  type.clear(to);
  if (from.is_null()) return;
  if (!from.is_object()) place.Fail(KindText(from) + " is no map");
  for (const auto& [name, value] : from.items()) {
    const Place here{&place, name};
    const Boxed key = Boxed::Own(type.key(), type.key().create());
    Read(name, type.key(), key.Get(), here);
    type.addEntry(to, key.Get(), [&](void* entry) { Read(value, type.element(), entry, here); });
  }
}

void ReadMembers(const Tree& from, const TypeInfo& type, void* to, const Place& place) {
  if (!from.is_object()) place.Fail(KindText(from) + " is no object");
  type.EachMember(to, [&](const MemberInfo& member, void* owner) {
    if (!member.CanWrite() || !InJson(member)) return;
    const auto found = from.find(member.name);
    if (found == from.end()) return;
    member.Write(owner, [&](void* value) { Read(*found, member.type(), value, {&place, member.name}); });
  });
}

void Read(const Tree& from, const TypeInfo& type, void* to, const Place& place) {
  if (place.depth > kMaxDepth) place.Fail("too deep");
  switch (type.kind) {
    case TypeKind::Text:
      *static_cast<std::string*>(to) = TextFrom(from, place);
      return;
    case TypeKind::Enum:
      return ReadEnum(from, type, to, place);
    case TypeKind::Pointer:
      type.clear(to);
      if (from.is_null()) return;
      if (!type.add) place.Fail("a " + type.element().Name() + " can't be made");
      return type.add(to, [&](void* value) { Read(from, type.element(), value, place); });
    case TypeKind::Array:
    case TypeKind::List:
      return ReadItems(from, type, to, place);
    case TypeKind::Map:
      return ReadEntries(from, type, to, place);
    case TypeKind::Class:
      return ReadMembers(from, type, to, place);
    default:
      break;
  }
  const bool isNumber = VisitNumber(type.kind, [&]<class N>(std::type_identity<N>) {
    const std::optional<N> value = NumberFrom<N>(from);
    if (!value) place.Fail(KindText(from) + " is no " + type.Name());
    StoreNumber(to, *value);
  });
  if (!isNumber) place.Fail("a " + type.Name() + " has no JSON form");
}

// Converts values into JSON trees. `samples`: adds a default value to each empty list and optional, to show all
// possible keys.
class Writer {
 public:
  explicit Writer(bool samples = false) : samples_(samples) {}

  Tree Write(const TypeInfo& type, const void* from) {
    switch (type.kind) {
      case TypeKind::Text:
        return *static_cast<const std::string*>(from);
      case TypeKind::Char:
        return FromUtf16({static_cast<const char16_t*>(from), 1});
      case TypeKind::Enum:
        return LoadEnum(type, from);
      case TypeKind::Pointer:
        return WritePointer(type, from);
      case TypeKind::Array:
      case TypeKind::List:
        return WriteItems(type, from);
      case TypeKind::Map:
        return WriteEntries(type, from);
      case TypeKind::Class:
        return WriteMembers(type, from);
      default:
        return WriteNumber(type, from);
    }
  }

 private:
  static Tree WriteNumber(const TypeInfo& type, const void* from) {
    Tree number;
    const bool isNumber = VisitNumber(type.kind, [&]<class N>(std::type_identity<N>) {
      // Writes as few digits as possible: 0.1 instead of 0.10000000149, which is the same float.
      if constexpr (std::is_same_v<N, float>) {
        char text[32];
        const float value = LoadNumber<N>(from);
        const auto end = std::to_chars(text, std::end(text), value).ptr;
        number = std::isfinite(value) ? ParseNumber<double>({text, end}).value() : double(value);
      } else {
        number = LoadNumber<N>(from);
      }
    });
    if (!isNumber) throw JsonError("a " + type.Name() + " has no JSON form");
    return number;
  }

  // Returns a default value as an example for an empty list or optional. Returns none if the type contains itself,
  // since the example would never end.
  std::optional<Tree> Sample(const TypeInfo& type) {
    if (!samples_ || !type.create || std::ranges::find(open_, &type) != open_.end()) return {};
    return Write(type, Boxed::Own(type, type.create()).Get());
  }

  Tree WritePointer(const TypeInfo& type, const void* from) {
    Tree value;
    bool present = false;
    type.each(from, [&](const void* target) {
      value = Write(type.element(), target);
      present = true;
    });
    return present ? value : Sample(type.element()).value_or(nullptr);
  }

  Tree WriteItems(const TypeInfo& type, const void* from) {
    Tree items = Tree::array();
    type.each(from, [&](const void* item) { items.push_back(Write(type.element(), item)); });
    if (items.empty() && type.element().kind == TypeKind::Class)
      if (auto row = Sample(type.element())) items.push_back(std::move(*row));
    return items;
  }

  Tree WriteEntries(const TypeInfo& type, const void* from) {
    Tree entries = Tree::object();
    type.eachEntry(from, [&](const void* key, const void* value) {
      const Tree name = Write(type.key(), key);
      entries[TextFrom(name, {})] = Write(type.element(), value);
    });
    return entries;
  }

  Tree WriteMembers(const TypeInfo& type, const void* from) {
    open_.push_back(&type);
    Tree object = Tree::object();
    type.EachMember(const_cast<void*>(from), [&](const MemberInfo& member, void* owner) {
      if (member.isStatic || !member.CanRead() || !InJson(member)) return;
      member.Read(owner, [&](const void* value) { object[std::string(member.name)] = Write(member.type(), value); });
    });
    open_.pop_back();
    return object;
  }

  bool samples_;
  std::vector<const TypeInfo*> open_;
};

std::string Compact(const Tree& tree) { return tree.dump(-1, ' ', false, Tree::error_handler_t::replace); }

// Writes the tree as indented text. A value that fits into one line, and a list of plain values, isn't split.
void WriteLines(const Tree& tree, std::size_t indent, std::string& text) {
  constexpr std::size_t kLineLength = 120;
  const std::string line = Compact(tree);
  const bool plainList = tree.is_array() && std::ranges::none_of(tree, &Tree::is_structured);
  if (indent > 0 && (!tree.is_structured() || plainList || line.size() + indent <= kLineLength)) {
    text += line;
    return;
  }
  if (tree.empty() || !tree.is_structured()) {
    text += line;
    return;
  }
  text += tree.is_object() ? "{" : "[";
  std::string_view separator = "\n";
  for (const auto& [name, value] : tree.items()) {
    text += separator;
    text.append(indent + 2, ' ');
    if (tree.is_object()) text += Compact(name) + ": ";
    WriteLines(value, indent + 2, text);
    separator = ",\n";
  }
  text += "\n";
  text.append(indent, ' ');
  text += tree.is_object() ? "}" : "]";
}

}  // namespace

std::string JsonInLines(const Tree& tree) {
  std::string text;
  WriteLines(tree, 0, text);
  return text + "\n";
}

void ReadJson(std::string_view text, const TypeInfo& type, void* value) {
  Tree tree;
  try {
    tree = Tree::parse(text);
  } catch (const nlohmann::json::parse_error& error) {
    // The parser's own error message isn't used, because it quotes the text, which may contain secrets.
    throw JsonError("no JSON text: wrong at byte " + std::to_string(error.byte));
  } catch (const nlohmann::json::out_of_range&) {
    throw JsonError("no JSON text: a number is too large");
  }
  ReadJsonTree(tree, type, value);
}

void ReadJsonTree(const Tree& tree, const TypeInfo& type, void* value) { Read(tree, type, value, {}); }

std::string WriteJson(const TypeInfo& type, const void* value, JsonLayout layout) {
  const Tree tree = WriteJsonTree(type, value);
  return layout == JsonLayout::Compact ? Compact(tree) : JsonInLines(tree);
}

Tree WriteJsonTree(const TypeInfo& type, const void* value) { return Writer().Write(type, value); }

std::string WriteDefaultJson(const TypeInfo& type) {
  const Boxed value = Boxed::Own(type, type.create());
  return JsonInLines(Writer(true).Write(type, value.Get()));
}
