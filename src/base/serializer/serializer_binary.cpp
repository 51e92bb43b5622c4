#include "base/serializer/serializer_binary.h"

#include "base/reflection/number_kinds.h"
#include "base/reflection/type_libraries.h"
#include "base/serializer/serializer_assists.h"
#include "base/utf.h"

void ValueTypeSerialize::Serialize(BinaryWriter& rWriter, std::string_view value) {
  rWriter.Write(!value.empty());
  if (value.empty()) return;
  rWriter.WriteLength(std::uint32_t(value.size()));
  rWriter.WriteBytes(value);
}

void ValueTypeSerialize::Serialize(BinaryWriter& rWriter, char16_t value) {
  rWriter.WriteBytes(FromUtf16({&value, 1}));
}

std::string ValueTypeDeserialize::Deserialize(BinaryReader& rReader, std::string_view) {
  if (!rReader.Read<std::uint8_t>()) return "";
  return CleanUtf8(rReader.ReadBytes(rReader.ReadLength()));
}

char16_t ValueTypeDeserialize::Deserialize(BinaryReader& rReader, char16_t) {
  std::string bytes(rReader.ReadBytes(1));
  const auto first = std::uint8_t(bytes[0]);
  bytes += rReader.ReadBytes(first < 0xC0 ? 0 : first < 0xE0 ? 1 : 2);
  return ToUtf16(bytes).front();
}

void SerializerBinarySerialize::Serialize(BinaryWriter& rWriter, const SerializerBinary* rValue) {
  rWriter.Write(rValue != nullptr);
  if (rValue) rValue->Serialize(rWriter);
}

void SerializerBinarySerialize::SerializeDynamic(BinaryWriter& rWriter, const SerializerBinary* rValue) {
  rWriter.Write(rValue != nullptr);
  if (!rValue) return;
  ValueTypeSerialize::Serialize(rWriter, FullTypeName(typeid(*rValue)));
  rValue->Serialize(rWriter);
}

const TypeInfo& SerializerBinaryDeserialize::ReadClass(BinaryReader& rReader) {
  const TypeInfo* type = FindType(ValueTypeDeserialize::Deserialize(rReader, std::string_view()));
  if (!type || !type->DerivesFrom(TypeOf<SerializerBinary>())) throw WrongType("the data names an unknown class");
  return *type;
}

namespace {

SerializerBinary& AsSerializer(const TypeInfo& type, const void* object) {
  void* found = type.Cast(const_cast<void*>(object), TypeOf<SerializerBinary>());
  if (!found) throw WrongType(type.Name() + " is no SerializerBinary");
  return *static_cast<SerializerBinary*>(found);
}

void WriteItems(BinaryWriter& writer, const TypeInfo& type, const void* list) {
  std::int32_t count = 0;
  type.each(list, [&](const void*) { ++count; });
  writer.Write(true);
  writer.Write(count);
  type.each(list, [&](const void* item) { SerializeValue(writer, type.element(), item); });
}

void WriteEntries(BinaryWriter& writer, const TypeInfo& type, const void* map) {
  std::int32_t count = 0;
  type.eachEntry(map, [&](const void*, const void*) { ++count; });
  writer.Write(true);
  writer.Write(count);
  type.eachEntry(map, [&](const void* key, const void* value) {
    SerializeValue(writer, type.key(), key);
    SerializeValue(writer, type.element(), value);
  });
}

void ReadItems(BinaryReader& reader, const TypeInfo& type, void* list) {
  const std::size_t count = reader.ReadCount();
  if (type.kind == TypeKind::List) {
    for (std::size_t i = 0; i < count; ++i)
      type.add(list, [&](void* item) { DeserializeValue(reader, type.element(), item); });
  } else {
    if (count != type.length) throw WrongType("the array has another length");
    type.each(list, [&](const void* item) { DeserializeValue(reader, type.element(), const_cast<void*>(item)); });
  }
}

void ReadEntries(BinaryReader& reader, const TypeInfo& type, void* map) {
  for (std::size_t left = reader.ReadCount(); left > 0; --left) {
    const Boxed key = Boxed::Own(type.key(), type.key().create());
    DeserializeValue(reader, type.key(), key.Get());
    type.addEntry(map, key.Get(), [&](void* value) { DeserializeValue(reader, type.element(), value); });
  }
}

// Reads a value that isn't null. The caller has checked this already.
void ReadPresent(BinaryReader& reader, const TypeInfo& type, void* value) {
  const BinaryReader::Nested nested(reader);
  switch (type.kind) {
    case TypeKind::Text:
      *static_cast<std::string*>(value) = CleanUtf8(reader.ReadBytes(reader.ReadLength()));
      return;
    case TypeKind::Class:
      return AsSerializer(type, value).Deserialize(reader);
    case TypeKind::Map:
      return ReadEntries(reader, type, value);
    default:
      return ReadItems(reader, type, value);
  }
}

// Returns the type that the pointer points to. Throws for numbers, enumerations and pointers: their binary form can't
// say "null".
const TypeInfo& TargetOf(const TypeInfo& pointer) {
  const TypeInfo& target = pointer.element();
  if (target.IsNumber() || target.kind == TypeKind::Enum || target.kind == TypeKind::Pointer)
    throw WrongType(pointer.FullName() + " has no binary form");
  return target;
}

bool IsDynamic(const MemberInfo& member) {
  return ICustomAttributeProviderExpand::IsApplyAttr<SBDynamicAttribute>(member, false);
}

}  // namespace

void SerializeValue(BinaryWriter& writer, const TypeInfo& type, const void* value, bool dynamic) {
  switch (type.kind) {
    case TypeKind::Text:
      return ValueTypeSerialize::Serialize(writer, *static_cast<const std::string*>(value));
    case TypeKind::Enum:
      return writer.Write(std::int32_t(LoadEnum(type, value)));
    case TypeKind::Decimal:
      return writer.Write(*static_cast<const Decimal*>(value));
    case TypeKind::Class: {
      const SerializerBinary* object = &AsSerializer(type, value);
      return dynamic ? SerializerBinarySerialize::SerializeDynamic(writer, object)
                     : SerializerBinarySerialize::Serialize(writer, object);
    }
    case TypeKind::Array:
    case TypeKind::List:
      return WriteItems(writer, type, value);
    case TypeKind::Map:
      return WriteEntries(writer, type, value);
    case TypeKind::Pointer: {
      bool present = false;
      type.each(value, [&](const void* target) {
        SerializeValue(writer, TargetOf(type), target, dynamic);
        present = true;
      });
      if (!present) writer.Write(false);
      return;
    }
    default:
      VisitNumber(type.kind,
                  [&]<class N>(std::type_identity<N>) { ValueTypeSerialize::Serialize(writer, LoadNumber<N>(value)); });
  }
}

void DeserializeValue(BinaryReader& reader, const TypeInfo& type, void* value, bool dynamic) {
  if (type.kind == TypeKind::Enum) return StoreEnum(type, value, reader.Read<std::int32_t>());
  if (type.kind == TypeKind::Decimal) return StoreNumber(value, reader.Read<Decimal>());
  if (VisitNumber(type.kind, [&]<class N>(std::type_identity<N>) {
        StoreNumber(value, ValueTypeDeserialize::Deserialize(reader, N()));
      }))
    return;
  const bool present = reader.Read<std::uint8_t>() != 0;
  if (type.kind != TypeKind::Pointer) {
    if (type.clear) type.clear(value);
    if (present) ReadPresent(reader, type, value);
    return;
  }
  type.clear(value);
  if (!present) return;
  if (dynamic) {
    const Boxed made = ReflectExpand::Construct(SerializerBinaryDeserialize::ReadClass(reader));
    ReadPresent(reader, made.Type(), made.Get());
    if (!type.point || !type.point(value, made)) throw WrongType("a " + made.Type().Name() + " can't stand here");
  } else {
    type.add(value, [&](void* target) { ReadPresent(reader, TargetOf(type), target); });
  }
}

void SerializeMembers(BinaryWriter& writer, const TypeInfo& type, const void* object) {
  for (const MemberInfo* member : SerializerAssists::FindSerializeMembers(type))
    member->Read(object, [&](const void* value) { SerializeValue(writer, member->type(), value, IsDynamic(*member)); });
}

void DeserializeMembers(BinaryReader& reader, const TypeInfo& type, void* object) {
  for (const MemberInfo* member : SerializerAssists::FindSerializeMembers(type))
    member->Write(object, [&](void* value) { DeserializeValue(reader, member->type(), value, IsDynamic(*member)); });
}
