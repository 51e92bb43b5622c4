#pragma once
// Makes a type's TypeInfo from its list of members. Only type_info.h includes this file.

struct Decimal {  // a decimal number, one of the types that TypeInfo can describe
  std::uint32_t low = 0, middle = 0, high = 0;
  std::uint32_t flags = 0;  // bits 16 to 23: number of decimals; bit 31: the sign
};

namespace describe {

// The name of a member, a method or an enumerator. It is cut out of the compiler's text for this function, which ends
// in "[value = &TimeRow::key]".
template <auto value>
constexpr std::string_view NameOf() {
  constexpr const char* function = __PRETTY_FUNCTION__;
  constexpr std::size_t end = sizeof(__PRETTY_FUNCTION__) - 2;
  std::size_t start = end;
  while (function[start - 1] != ':' && function[start - 1] != '&' && function[start - 1] != ')') --start;
  return {function + start, end - start};
}

template <class T>
constexpr bool kIsPointer = false;
template <class E>
constexpr bool kIsPointer<std::optional<E>> = true;
template <class E>
constexpr bool kIsPointer<std::shared_ptr<E>> = true;
template <class T>
constexpr bool kIsArray = false;
template <class E, std::size_t n>
constexpr bool kIsArray<std::array<E, n>> = true;
template <class T>
concept MapLike = requires(T map) {
  requires std::is_const_v<decltype(map.begin()->first)>;
  map.begin()->second;
};
template <class T>
concept ListLike = requires(T list, typename T::value_type item) { list.insert(list.end(), std::move(item)); };
template <class T>
concept Described = requires { typename T::template Members<T>; };

template <class T>
constexpr TypeKind KindOfNumber() {
  constexpr bool isSigned = std::is_signed_v<T>;
  if constexpr (std::is_same_v<T, bool>)
    return TypeKind::Bool;
  else if constexpr (std::is_same_v<T, char16_t>)
    return TypeKind::Char;
  else if constexpr (std::is_same_v<T, float>)
    return TypeKind::Float;
  else if constexpr (std::is_same_v<T, double>)
    return TypeKind::Double;
  else if constexpr (sizeof(T) == 1)
    return isSigned ? TypeKind::SByte : TypeKind::Byte;
  else if constexpr (sizeof(T) == 2)
    return isSigned ? TypeKind::Short : TypeKind::UShort;
  else if constexpr (sizeof(T) == 4)
    return isSigned ? TypeKind::Int : TypeKind::UInt;
  else
    return isSigned ? TypeKind::Long : TypeKind::ULong;
}

template <class T>
constexpr TypeKind KindOf() {
  if constexpr (std::is_arithmetic_v<T>)
    return KindOfNumber<T>();
  else if constexpr (std::is_same_v<T, Decimal>)
    return TypeKind::Decimal;
  else if constexpr (std::is_same_v<T, std::string>)
    return TypeKind::Text;
  else if constexpr (std::is_enum_v<T>)
    return TypeKind::Enum;
  else if constexpr (kIsPointer<T>)
    return TypeKind::Pointer;
  else if constexpr (kIsArray<T>)
    return TypeKind::Array;
  else if constexpr (MapLike<T>)
    return TypeKind::Map;
  else if constexpr (ListLike<T>)
    return TypeKind::List;
  else {
    static_assert(Described<T>, "This type has no table of its members: see base/reflection/members.h.");
    return TypeKind::Class;
  }
}

// --- Rows of a class ---

template <const auto& mark>
std::unique_ptr<Attribute> CopyMark() {
  return std::make_unique<std::remove_cvref_t<decltype(mark)>>(mark);
}
template <const auto&... marks>
constexpr MarkInfo kMarks[] = {{&marks, &CopyMark<marks>}...};

template <class T, auto row>
constexpr auto MakeRow();

template <class T, class B>
constexpr BaseInfo MakeBase(bool isInterface) {
  return {&TypeOf<B>, [](void* object) -> void* { return static_cast<B*>(static_cast<T*>(object)); }, isInterface};
}
template <class T, class B>
constexpr BaseInfo Make(rows::Inherits<B>) {
  return MakeBase<T, B>(false);
}
template <class T, class I>
constexpr BaseInfo Make(rows::Implements<I>) {
  return MakeBase<T, I>(true);
}

template <class T, NameText name, auto member>
constexpr MemberInfo Make(rows::Named<name, member>) {
  MemberInfo info = MakeRow<T, member>();
  info.name = name.View();
  return info;
}

template <class T, auto get>
auto Get(void* object) {
  if constexpr (std::is_pointer_v<decltype(get)>)
    return get();
  else
    return (static_cast<T*>(object)->*get)();
}
template <class T, NameText name, auto get, auto set>
constexpr MemberInfo Make(rows::Property<name, get, set>) {
  using Value = decltype(Get<T, get>(nullptr));
  MemberInfo info{.name = name.View(), .type = &TypeOf<Value>, .isStatic = std::is_pointer_v<decltype(get)>};
  info.get = [](void* object) { return Boxed(Get<T, get>(object)); };
  if constexpr (!std::is_null_pointer_v<decltype(set)>) {
    info.set = [](void* object, void* from) {
      Value& value = *static_cast<Value*>(from);
      if constexpr (std::is_pointer_v<decltype(set)>)
        set(std::move(value));
      else
        (static_cast<T*>(object)->*set)(std::move(value));
    };
  }
  return info;
}

template <class T, auto row>
constexpr auto Make(rows::NonPublic<row>) {
  auto info = MakeRow<T, row>();
  info.isPublic = false;
  return info;
}
template <class T, auto row, const auto&... marks>
constexpr auto Make(rows::Marked<row, marks...>) {
  auto info = MakeRow<T, row>();
  info.marks = kMarks<marks...>;
  return info;
}
template <class T, const auto&... marks>
constexpr std::span<const MarkInfo> Make(rows::TypeMarks<marks...>) {
  return kMarks<marks...>;
}

template <class... P>
constexpr std::array<TypeGetter, sizeof...(P)> kParameters = {&TypeOf<std::remove_cvref_t<P>>...};
// Calls `function` with the values to which `arguments` point.
template <class... P, class F>
decltype(auto) Apply(F function, std::span<void* const> arguments) {
  return [&]<std::size_t... i>(std::index_sequence<i...>) -> decltype(auto) {
    return function(*static_cast<std::remove_cvref_t<P>*>(arguments[i])...);
  }(std::index_sequence_for<P...>());
}
template <class T, class... P>
constexpr ConstructorInfo Make(rows::Constructor<P...>) {
  return {kParameters<P...>, true, [](std::span<void* const> arguments) -> void* {
            return Apply<P...>([](auto&... values) { return new T(values...); }, arguments);
          }};
}
template <class T, class R, class... P>
constexpr ConstructorInfo MakeMadeBy(auto make, R (*)(P...)) {
  using Maker = decltype(make);
  return {kParameters<P...>, false,
          [](std::span<void* const> arguments) -> void* { return Apply<P...>(Maker::value, arguments); }};
}
template <class T, auto make>
constexpr ConstructorInfo Make(rows::MadeBy<make>) {
  return MakeMadeBy<T>(std::integral_constant<decltype(make), make>(), make);
}

template <class T, auto method, class... P>
Boxed Call([[maybe_unused]] void* object, std::span<void* const> arguments) {
  const auto call = [&](auto&... values) -> decltype(auto) {
    if constexpr (std::is_pointer_v<decltype(method)>)
      return method(values...);
    else
      return (static_cast<T*>(object)->*method)(values...);
  };
  if constexpr (std::is_void_v<decltype(Apply<P...>(call, arguments))>) {
    Apply<P...>(call, arguments);
    return {};
  } else {
    return Boxed(Apply<P...>(call, arguments));
  }
}
template <class T, auto method, class... P>
constexpr MethodInfo MakeMethod() {
  return {NameOf<method>(), true, std::is_pointer_v<decltype(method)>, kParameters<P...>, &Call<T, method, P...>};
}
template <class T, auto method, class R, class... P>
constexpr MethodInfo Signature(R (*)(P...)) {
  return MakeMethod<T, method, P...>();
}
template <class T, auto method, class C, class R, class... P>
constexpr MethodInfo Signature(R (C::*)(P...)) {
  return MakeMethod<T, method, P...>();
}
template <class T, auto method, class C, class R, class... P>
constexpr MethodInfo Signature(R (C::*)(P...) const) {
  return MakeMethod<T, method, P...>();
}
template <class T, auto method>
constexpr MethodInfo Make(rows::Method<method>) {
  return Signature<T, method>(method);
}

template <class T, auto row>
void* FieldAt(void* object) {
  return &(static_cast<T*>(object)->*row);
}
template <class T, auto row, class V, class C>
constexpr MemberInfo MakeField(V C::*) {
  return {.name = NameOf<row>(), .type = &TypeOf<V>, .isInherited = !std::is_same_v<C, T>, .field = &FieldAt<T, row>};
}

template <class T, auto row>
constexpr auto MakeRow() {
  using Row = std::remove_cv_t<decltype(row)>;
  if constexpr (std::is_member_object_pointer_v<Row>) {
    return MakeField<T, row>(row);
  } else if constexpr (std::is_pointer_v<Row>) {
    return MemberInfo{.name = NameOf<row>(),
                      .type = &TypeOf<std::remove_pointer_t<Row>>,
                      .isStatic = true,
                      .field = [](void*) -> void* { return row; }};
  } else {
    return Make<T>(row);
  }
}

// --- A type ---

// Returns the rows of the kind `Info`, such as all fields, from a type's table. If all rows are of this kind, no search
// is needed.
template <class Info, class T, auto... rows>
constexpr auto Collect() {
  constexpr std::size_t count = (std::is_same_v<decltype(MakeRow<T, rows>()), Info> + ... + 0);
  if constexpr (count == sizeof...(rows)) {
    return std::array<Info, count>{MakeRow<T, rows>()...};
  } else {
    std::array<Info, count> all{};
    std::size_t next = 0;
    const auto add = [&]<class Row>(const Row& row) {
      if constexpr (std::is_same_v<Row, Info>) all[next++] = row;
    };
    if constexpr (count > 0) (add(MakeRow<T, rows>()), ...);
    return all;
  }
}

template <std::size_t count>
constexpr auto PropertiesFirst(const std::array<MemberInfo, count>& all) {
  std::array<MemberInfo, count> sorted;
  std::size_t next = 0;
  for (const MemberInfo& member : all)
    if (!member.field) sorted[next++] = member;
  for (const MemberInfo& member : all)
    if (member.field) sorted[next++] = member;
  return sorted;
}

template <class T, class Table>
struct ClassRows;
template <class T, auto... rows>
struct ClassRows<T, MemberTable<rows...>> {
  static constexpr bool kFieldsOnly = (std::is_member_object_pointer_v<decltype(rows)> && ...);
  static constexpr auto members = PropertiesFirst(Collect<MemberInfo, T, rows...>());
  static constexpr auto bases = Collect<BaseInfo, T, rows...>();
  static constexpr auto constructors = Collect<ConstructorInfo, T, rows...>();
  static constexpr auto methods = Collect<MethodInfo, T, rows...>();
  static constexpr auto marks = Collect<std::span<const MarkInfo>, T, rows...>();
};

template <class T, class Names>
struct EnumRows;
template <class T, auto... values>
struct EnumRows<T, EnumNames<values...>> {
  static constexpr EnumName names[] = {{NameOf<values>(), std::int64_t(values)}...};
};

template <class T>
constexpr void DescribeValue(TypeInfo& info) {
  if constexpr (std::is_default_constructible_v<T> && std::is_destructible_v<T>)
    info.create = []() -> void* { return new T(); };
  if constexpr (std::is_destructible_v<T>) info.destroy = [](void* value) { delete static_cast<T*>(value); };
  if constexpr (std::is_move_assignable_v<T>)
    info.move = [](void* to, void* from) { *static_cast<T*>(to) = std::move(*static_cast<T*>(from)); };
}

template <class T>
constexpr void DescribePointer(TypeInfo& info) {
  using Element = std::remove_cvref_t<decltype(*std::declval<T>())>;
  info.element = &TypeOf<Element>;
  info.clear = [](void* pointer) { static_cast<T*>(pointer)->reset(); };
  info.each = [](const void* pointer, const ReadValue& read) {
    if (const T& value = *static_cast<const T*>(pointer)) read(&*value);
  };
  if constexpr (std::is_same_v<T, std::shared_ptr<Element>>) {
    info.point = [](void* pointer, const Boxed& target) {
      return bool(*static_cast<T*>(pointer) = target.Try<Element>());
    };
  }
  if constexpr (std::is_default_constructible_v<Element>) {
    info.add = [](void* pointer, const WriteValue& write) {
      T& value = *static_cast<T*>(pointer);
      if constexpr (requires { value.emplace(); })
        value.emplace();
      else
        value = std::make_shared<Element>();
      write(&*value);
    };
  }
}

template <class T>
constexpr void DescribeList(TypeInfo& info) {
  using Item = typename T::value_type;
  info.element = &TypeOf<Item>;
  info.each = [](const void* list, const ReadValue& read) {
    for (const Item& item : *static_cast<const T*>(list)) read(&item);
  };
  if constexpr (kIsArray<T>) {
    info.length = std::tuple_size_v<T>;
  } else {
    info.clear = [](void* list) { static_cast<T*>(list)->clear(); };
    info.add = [](void* list, const WriteValue& write) {
      T& items = *static_cast<T*>(list);
      if constexpr (requires {
                      { items.emplace_back() } -> std::same_as<Item&>;
                    }) {
        write(&items.emplace_back());
      } else {
        Item item{};
        write(&item);
        items.insert(items.end(), std::move(item));
      }
    };
  }
}

template <class T>
constexpr void DescribeMap(TypeInfo& info) {
  using Entry = std::remove_reference_t<decltype(*std::declval<T>().begin())>;
  using Key = std::remove_const_t<typename Entry::first_type>;
  using Value = typename Entry::second_type;
  info.element = &TypeOf<Value>;
  info.key = &TypeOf<Key>;
  info.isDict = requires(T map) { map.OriginCollection(); };
  info.clear = [](void* map) { *static_cast<T*>(map) = T(); };
  info.eachEntry = [](const void* map, const ReadEntry& read) {
    for (const auto& [key, value] : *static_cast<const T*>(map)) read(&key, &value);
  };
  info.addEntry = [](void* to, const void* from, const WriteValue& write) {
    T& map = *static_cast<T*>(to);
    const Key& key = *static_cast<const Key*>(from);
    if constexpr (requires { map[key]; }) {
      write(&map[key]);
    } else {
      map.Set(key, Value());
      write(map.Find(key));
    }
  };
}

template <class T>
constexpr void DescribeClass(TypeInfo& info) {
  using Rows = ClassRows<T, typename T::template Members<T>>;
  info.members = Rows::members;
  if constexpr (!Rows::kFieldsOnly) {
    info.bases = Rows::bases;
    info.constructors = Rows::constructors;
    info.methods = Rows::methods;
    if constexpr (Rows::marks.size() > 0) info.marks = Rows::marks[0];
  }
}

template <class T>
constexpr TypeInfo Describe() {
  TypeInfo info{.kind = KindOf<T>(), .id = &typeid(T), .isAbstract = std::is_abstract_v<T>};
  DescribeValue<T>(info);
  if constexpr (KindOf<T>() == TypeKind::Enum) {
    info.underlying = KindOfNumber<std::underlying_type_t<T>>();
    if constexpr (requires { NamesOf(T()); }) info.enumNames = EnumRows<T, decltype(NamesOf(T()))>::names;
  } else if constexpr (KindOf<T>() == TypeKind::Pointer) {
    DescribePointer<T>(info);
  } else if constexpr (KindOf<T>() == TypeKind::Array || KindOf<T>() == TypeKind::List) {
    DescribeList<T>(info);
  } else if constexpr (KindOf<T>() == TypeKind::Map) {
    DescribeMap<T>(info);
  } else if constexpr (KindOf<T>() == TypeKind::Class) {
    DescribeClass<T>(info);
  } else {
    info.underlying = info.kind;
  }
  return info;
}

}  // namespace describe

template <class T>
const TypeInfo& TypeOf() {
  static constexpr TypeInfo info = describe::Describe<T>();
  return info;
}
