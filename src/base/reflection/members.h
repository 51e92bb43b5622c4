#pragma once
// How a record lists its members, once for everything that accesses them by name: JSON, the binary format, reflection.
//
//   struct TimeRow {
//     std::string key;
//     int waitTime = 0;  // milliseconds
//     template <class T> using Members = MemberTable<&T::key, &T::waitTime>;
//   };
//   struct RowWithNotes : TimeRow {
//     std::vector<std::string> notes;
//     template <class T> using Members = MemberTable<Inherits<TimeRow>, &T::notes>;
//   };
//
// A derived record that adds nothing needs no table. Members can be numbers, texts, enumerations, other records, and
// optionals, pointers, lists and maps of these. Reading and writing: base/json/json_text.h.
//
// Less common rows, in any order:
//
//   Named<"default", &T::default_>          the name differs from the C++ one
//   Property<"Total", &T::GetTotal>         a value behind a getter; a setter may follow
//   NonPublic<&T::secret_>                  left out where only public members count
//   Marked<&T::cache, JsonIgnore>           any row with attributes
//   Implements<IModule>                     an interface, where Inherits names the base class
//   Constructor<int, std::string>           a constructor with parameters; the one without needs no row
//   MadeBy<&T::Make>                        a static function that returns a new T, for a private constructor
//   Method<&T::Run>                         a method that can be called by name
//   TypeMarks<TSIgnore>                     attributes of the type itself
//
// The names of an enumeration's values are declared beside the enumeration (in a .cpp file, with [[maybe_unused]]
// before it):
//
//   EnumNames<Color::Red, Color::Green> NamesOf(Color);

#include <cstddef>
#include <string_view>

// Base class of the attributes that mark types and members. The marks are constants, e.g. JsonIgnore.
struct Attribute {
  constexpr virtual ~Attribute() = default;
  // True if a mark on a class also holds for the classes derived from it.
  virtual bool ReachesDerived() const { return true; }
};

template <auto... rows>
struct MemberTable {};
template <auto... values>
struct EnumNames {};

template <std::size_t size>
struct NameText {
  char text[size];
  constexpr NameText(const char (&from)[size]) {
    for (std::size_t i = 0; i < size; ++i) text[i] = from[i];
  }
  constexpr std::string_view View() const { return {text, size - 1}; }
};

namespace rows {
template <class B>
struct Inherits {};
template <class I>
struct Implements {};
template <class... Parameters>
struct Constructor {};
template <auto make>
struct MadeBy {};
template <NameText name, auto member>
struct Named {};
template <NameText name, auto get, auto set>
struct Property {};
template <auto method>
struct Method {};
template <auto row>
struct NonPublic {};
template <auto row, const auto&... marks>
struct Marked {};
template <const auto&... marks>
struct TypeMarks {};
}  // namespace rows

template <class B>
inline constexpr rows::Inherits<B> Inherits{};
template <class I>
inline constexpr rows::Implements<I> Implements{};
template <class... Parameters>
inline constexpr rows::Constructor<Parameters...> Constructor{};
template <auto make>
inline constexpr rows::MadeBy<make> MadeBy{};
template <NameText name, auto member>
inline constexpr rows::Named<name, member> Named{};
template <NameText name, auto get, auto set = nullptr>
inline constexpr rows::Property<name, get, set> Property{};
template <auto method>
inline constexpr rows::Method<method> Method{};
template <auto row>
inline constexpr rows::NonPublic<row> NonPublic{};
template <auto row, const auto&... marks>
inline constexpr rows::Marked<row, marks...> Marked{};
template <const auto&... marks>
inline constexpr rows::TypeMarks<marks...> TypeMarks{};
