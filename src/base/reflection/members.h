#pragma once
// How a class lists its members. The list is written once, and used by everything that accesses members by name: JSON,
// the binary format, and reflection.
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
// A derived class without further members needs no list. Members can be numbers, texts, enumerations and other classes
// with a list. They can also be optionals, pointers, lists and maps of these. To read and write JSON, see
// base/json/json_text.h.
//
// The list may also have these rows, in any order:
//
//   Named<"default", &T::default_>          gives the member another name than in C++
//   Property<"Total", &T::GetTotal>         a value that a function returns; a function that sets it may follow
//   NonPublic<&T::secret_>                  a member that is left out where only public members count
//   Marked<&T::cache, JsonIgnore>           a member with attributes
//   Implements<IModule>                     an interface of the class; the base class is named by Inherits
//   Constructor<int, std::string>           a constructor with parameters; one without parameters needs no row
//   MadeBy<&T::Make>                        a static function that returns a new T, if the constructor is private
//   Method<&T::Run>                         a function that can be called by name
//   TypeMarks<TSIgnore>                     attributes of the class itself
//
// The names of an enumeration's values are listed beside the enumeration. In a .cpp file, this line needs
// [[maybe_unused]] before it:
//
//   EnumNames<Color::Red, Color::Green> NamesOf(Color);

#include <cstddef>
#include <string_view>

// The base class of attributes, which mark types and members. The marks themselves are constants, such as JsonIgnore.
struct Attribute {
  constexpr virtual ~Attribute() = default;
  // True if an attribute of a class also applies to the classes derived from it.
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
