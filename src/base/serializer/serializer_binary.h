#pragma once
// Writes objects in a compact binary form without names or types, so the reader must use the same class as the writer.
//
//   class Entry : public SerializerBinary {
//    public:
//     std::string name;
//     std::int32_t version = 0;
//     std::optional<std::vector<std::string>> needs;
//
//     void Serialize(BinaryWriter& rWriter) const override { SerializeMembers(rWriter, *this); }
//     void Deserialize(BinaryReader& rReader) override { DeserializeMembers(rReader, *this); }
//     template <class T> using Members = MemberTable<Inherits<SerializerBinary>, &T::name, &T::version, &T::needs>;
//   };
//
// Members are written in the order of the table, but properties first. Members of the base class aren't written. Before
// each text, object, list and map there is a byte, which is 0 if the value is null. Damaged data throws.

#include "base/dict.h"
#include "base/reflection/reflection_assist.h"
#include "base/reflection/type_search.h"
#include "base/serializer/binary_stream.h"

class SerializerBinary {
 public:
  virtual ~SerializerBinary() = default;
  virtual void Serialize(BinaryWriter&) const {}
  virtual void Deserialize(BinaryReader&) {}

  template <class T>
  using Members = MemberTable<>;
};

struct SBIgnoreAttribute : Attribute {};
struct SBEnableAttribute : Attribute {};
struct SBDynamicAttribute : Attribute {};
inline constexpr SBIgnoreAttribute SBIgnore;    // marks a public member that isn't written
inline constexpr SBEnableAttribute SBEnable;    // marks a member that is written although it isn't public
inline constexpr SBDynamicAttribute SBDynamic;  // marks an object that is written together with the name of its class

// Puts a class into a named group. SBGroupIneritedAttribute also puts its derived classes into the group.
struct SBGroupAttribute : Attribute {
  constexpr explicit SBGroupAttribute(std::string_view name) : GroupName(name) {}
  bool ReachesDerived() const override { return false; }
  std::string_view GroupName;
};
struct SBGroupIneritedAttribute : SBGroupAttribute {
  using SBGroupAttribute::SBGroupAttribute;
  bool ReachesDerived() const override { return true; }
};

struct SerializerBinaryTypes : TypeSearchDefault<SerializerBinary> {
  template <class T>
  using Members = MemberTable<Inherits<TypeSearchDefault<SerializerBinary>>>;
};

struct ValueTypeSerialize {
  static void Serialize(BinaryWriter& rWriter, std::string_view value);
  static void Serialize(BinaryWriter& rWriter, char16_t value);
  static void Serialize(BinaryWriter& rWriter, const Decimal& value) { rWriter.Write(value); }
  template <class N>
  requires std::is_arithmetic_v<N> static void Serialize(BinaryWriter& rWriter, N value) {
    rWriter.Write(value);
  }
};

// Reads a value. The second parameter's value isn't used: its type selects the function.
struct ValueTypeDeserialize {
  static std::string Deserialize(BinaryReader& rReader, std::string_view value);
  static char16_t Deserialize(BinaryReader& rReader, char16_t value);
  static bool Deserialize(BinaryReader& rReader, bool) { return rReader.Read<std::uint8_t>() != 0; }
  static Decimal Deserialize(BinaryReader& rReader, const Decimal&) { return rReader.Read<Decimal>(); }
  template <class N>
  requires std::is_arithmetic_v<N> static N Deserialize(BinaryReader& rReader, N) {
    return rReader.Read<N>();
  }
};

struct SerializerBinarySerialize {
  static void Serialize(BinaryWriter& rWriter, const SerializerBinary* rValue);
  static void SerializeDynamic(BinaryWriter& rWriter, const SerializerBinary* rValue);
};

struct SerializerBinaryDeserialize {
  // Reads an object. Returns null if the written pointer was null.
  template <class T>
  static std::shared_ptr<T> Deserialize(BinaryReader& rReader) {
    if (!rReader.Read<std::uint8_t>()) return nullptr;
    return Fill(rReader, ReflectExpand::Construct<T>());
  }
  // Reads an object that was written together with the name of its class. The class must be in a type library, and be
  // derived from SerializerBinary.
  template <class T>
  static std::shared_ptr<T> DeserializeDynamic(BinaryReader& rReader) {
    if (!rReader.Read<std::uint8_t>()) return nullptr;
    return Fill(rReader, ReflectExpand::TConstruct<T>(ReadClass(rReader)));
  }
  static const TypeInfo& ReadClass(BinaryReader& rReader);

 private:
  template <class T>
  static std::shared_ptr<T> Fill(BinaryReader& rReader, std::shared_ptr<T> made) {
    const BinaryReader::Nested nested(rReader);
    made->Deserialize(rReader);
    return made;
  }
};

// Write and read a value of any type that has a TypeInfo. `dynamic`: objects are written with their class's name.
void SerializeValue(BinaryWriter& writer, const TypeInfo& type, const void* value, bool dynamic = false);
void DeserializeValue(BinaryReader& reader, const TypeInfo& type, void* value, bool dynamic = false);

// Writes and reads whole collections, e.g. a list of texts or a map of objects. The collection may be missing.
struct CommonSerializer {
  template <class T>
  static void Serialize(BinaryWriter& rWriter, const std::optional<T>& value) {
    SerializeValue(rWriter, TypeOf<std::optional<T>>(), &value);
  }
  template <class T>
  static std::optional<T> Deserialize(BinaryReader& rReader, std::optional<T> value) {
    DeserializeValue(rReader, TypeOf<std::optional<T>>(), &value);
    return value;
  }
};

void SerializeMembers(BinaryWriter& writer, const TypeInfo& type, const void* object);
void DeserializeMembers(BinaryReader& reader, const TypeInfo& type, void* object);
template <class T>
void SerializeMembers(BinaryWriter& writer, const T& object) {
  SerializeMembers(writer, TypeOf<T>(), &object);
}
template <class T>
void DeserializeMembers(BinaryReader& reader, T& object) {
  DeserializeMembers(reader, TypeOf<T>(), &object);
}
