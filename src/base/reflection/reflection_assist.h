#pragma once
// Makes objects of types that are only known at run time, and accesses their members by name.

#include "base/reflection/type_info.h"

struct MissingMember : std::logic_error {
  using std::logic_error::logic_error;
};

struct ReflectionAssist {
  using Arguments = std::span<const Boxed>;
  using Types = std::span<const TypeInfo* const>;
  using ConstructorCall = std::function<Boxed(Arguments)>;

  // Flags that select members: static or not, public or not, and whether to read, set or call them.
  enum BindFlags : int {
    kInstance = 0x4,
    kStatic = 0x8,
    kPublic = 0x10,
    kNonPublic = 0x20,
    kInvokeMethod = 0x100,
    kGetField = 0x400,
    kSetField = 0x800,
    kGetProperty = 0x1000,
    kSetProperty = 0x2000
  };
  static constexpr int flags_common = kInstance | kGetField | kSetField | kGetProperty | kSetProperty;
  static constexpr int flags_public = flags_common | kPublic;
  static constexpr int flags_nonpublic = flags_common | kNonPublic;
  static constexpr int flags_all = flags_public | flags_nonpublic;
  static constexpr int flags_method = kInvokeMethod | kPublic | kNonPublic;
  static constexpr int flags_method_inst = flags_method | kInstance;
  static constexpr int flags_method_static = flags_method | kStatic;
  static constexpr Types empty_types = {};

  // Returns a function that calls the constructor with these parameter types. Returns an empty function if there is no
  // such constructor.
  static ConstructorCall GetConstructorInfo(int rBindFlags, const TypeInfo& rType, Types rTypes);
  static Boxed CreateInstance(const TypeInfo& rType, int rBindFlags);
  static Boxed Construct(const TypeInfo& rType) { return CreateInstance(rType, flags_all); }
  static Boxed Construct(const TypeInfo& rType, Types rTypes, Arguments rParams);

  // Returns a field by reference, and a property's value as a copy. Empty if `rObject` is empty.
  static Boxed GetAttrMember(const Boxed& rObject, std::string_view rMemberName, int rBindFlags);
  // Moves the value into the member. This changes the value that `rValue` refers to, although `rValue` is const.
  static void SetAttrMember(const Boxed& rObject, std::string_view rMemberName, int rBindFlags, const Boxed& rValue);
  static Boxed MethodMember(const Boxed& rObject, std::string_view rMemberName, int rBindFlags, Arguments rParams);
  static Boxed MethodMember(const TypeInfo& rType, std::string_view rMemberName, int rBindFlags, Arguments rParams);

  // Parses a text into a new value of the type. Throws if the text doesn't fit the type.
  static Boxed TypeConvert(const TypeInfo& rType, std::string_view rValueStr);
};

struct ReflectExpand {
  // Makes an object. Uses the public constructor whose parameters have exactly the same types as the values in `param`.
  static Boxed Construct(const TypeInfo& rType, std::span<const Boxed> param = {});
  template <class T, class... Args>
  static std::shared_ptr<T> Construct(Args&&... param) {
    return TConstruct<T>(TypeOf<T>(), std::forward<Args>(param)...);
  }
  template <class T, class... Args>
  static std::shared_ptr<T> TConstruct(const TypeInfo& rType, Args&&... param) {
    const std::array<Boxed, sizeof...(Args)> values = {Boxed(std::forward<Args>(param))...};
    const Boxed made = Construct(rType, values);
    made.As<T>();  // throws if the object is no T
    return made.Try<T>();
  }
};
