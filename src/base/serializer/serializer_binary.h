#pragma once
// Objects in a compact binary form without names or types: who reads must know the class that was written.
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
// Members are written in the order of the table, properties first, and without those of the base class. Numbers stand
// alone; texts, objects, lists and maps follow a byte that says whether they are there. Damaged data throws.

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
inline constexpr SBIgnoreAttribute SBIgnore;    // leaves a public member out
inline constexpr SBEnableAttribute SBEnable;    // takes in one that is not public
inline constexpr SBDynamicAttribute SBDynamic;  // an object is written with the name of its class

// Puts a class into a named group, the second one also the classes derived from it.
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

// The value only says what is to be read.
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
  // Null when there was no object.
  template <class T>
  static std::shared_ptr<T> Deserialize(BinaryReader& rReader) {
    if (!rReader.Read<std::uint8_t>()) return nullptr;
    return Fill(rReader, ReflectExpand::Construct<T>());
  }
  // Only classes that are listed (see type_libraries.h) and derive from SerializerBinary are made by name.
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

// Any described value, as a member of its type is written.
void SerializeValue(BinaryWriter& writer, const TypeInfo& type, const void* value, bool dynamic = false);
void DeserializeValue(BinaryReader& reader, const TypeInfo& type, void* value, bool dynamic = false);

// Whole collections, which may be absent: a list of texts, a map of objects by name.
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
