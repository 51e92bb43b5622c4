#include <gmock/gmock.h>

#include "base/reflection/type_libraries.h"
#include "base/serializer/serializer_assists.h"

namespace {

using namespace std::string_literals;
using testing::ElementsAre;

class Entry : public SerializerBinary {
 public:
  std::string name;
  std::int32_t version = 0;
  std::int64_t size = 0;
  std::optional<std::vector<std::string>> needs;

  void Serialize(BinaryWriter& writer) const override { SerializeMembers(writer, *this); }
  void Deserialize(BinaryReader& reader) override { DeserializeMembers(reader, *this); }
  template <class T>
  using Members = MemberTable<Inherits<SerializerBinary>, &T::name, &T::version, &T::size, &T::needs>;
};

class List : public SerializerBinary {
 public:
  std::optional<Dict<std::string, std::shared_ptr<Entry>>> entries;

  void Serialize(BinaryWriter& writer) const override { SerializeMembers(writer, *this); }
  void Deserialize(BinaryReader& reader) override { DeserializeMembers(reader, *this); }
  template <class T>
  using Members = MemberTable<Inherits<SerializerBinary>, &T::entries>;
};

std::string Bytes(const SerializerBinary& object) {
  BinaryWriter writer;
  object.Serialize(writer);
  return writer.Bytes();
}

List Read(std::string_view bytes) {
  List list;
  BinaryReader reader(bytes);
  list.Deserialize(reader);
  return list;
}

const std::string kList =
    "\x01\x02\0\0\0"                                     // a map with two entries
    "\x01\x01x\x01"                                      // the first key, "x", and the beginning of its value
    "\x01\x01n\x01\0\0\0\x02\0\0\0\0\0\0\0\x01\0\0\0\0"  // members of this value: "n", 1, 2, an empty list
    "\x01\x01y\0"s;                                      // the second key, "y", whose value is null

TEST(Serializer, AListOfEntriesHasItsExactBytes) {
  List list;
  EXPECT_EQ(Bytes(list), "\0"s);
  EXPECT_FALSE(Read("\0"s).entries);

  list.entries.emplace();
  const auto entry = std::make_shared<Entry>();
  entry->name = "n";
  entry->version = 1;
  entry->size = 2;
  entry->needs.emplace();
  list.entries->Set("x", entry);
  list.entries->Set("y", nullptr);
  EXPECT_EQ(Bytes(list), kList);

  const List copy = Read(kList);
  EXPECT_EQ(copy.entries->Get("x")->size, 2);
  EXPECT_THAT(copy.entries->Get("x")->needs, testing::Optional(ElementsAre()));
  EXPECT_EQ(Bytes(copy), kList);
}

TEST(Serializer, DamagedDataIsRefusedBeforeItCostsMemory) {
  for (std::size_t length = 0; length < kList.size(); ++length)
    EXPECT_THROW(Read(std::string_view(kList).substr(0, length)), EndOfStream) << length;
  EXPECT_THROW(Read("\x01\xff\xff\xff\x7f"s), EndOfStream);  // a map that claims to have two thousand million entries
  EXPECT_THROW(Read("\x01\xff\xff\xff\xff"s), EndOfStream);  // a map that claims to have -1 entries
  EXPECT_THROW(Read("\x01\x01\0\0\0\x01\xff\xff\xff\xff\x0f"s), EndOfStream);  // a key that claims to be 4 GB long
}

TEST(Serializer, PlainValuesHaveTheirExactBytes) {
  const auto written = [](auto value) {
    BinaryWriter writer;
    ValueTypeSerialize::Serialize(writer, value);
    BinaryReader reader(writer.Bytes());
    BinaryWriter again;
    ValueTypeSerialize::Serialize(again, ValueTypeDeserialize::Deserialize(reader, value));
    EXPECT_EQ(again.Bytes(), writer.Bytes());
    EXPECT_EQ(reader.Left(), 0);
    return writer.Bytes();
  };
  EXPECT_EQ(written(true), "\x01");
  EXPECT_EQ(written(std::int16_t(-2)), "\xfe\xff");
  EXPECT_EQ(written(std::uint64_t(1) << 56), "\0\0\0\0\0\0\0\x01"s);
  EXPECT_EQ(written(1.5f), "\0\0\xc0\x3f"s);
  EXPECT_EQ(written(u'x'), "x");
  EXPECT_EQ(written(u'恭'), "恭");
  EXPECT_EQ(written(Decimal{1, 2, 3, 0x80020000}), "\x01\0\0\0\x02\0\0\0\x03\0\0\0\0\0\x02\x80"s);
  EXPECT_EQ(written(std::string_view()), "\0"s);
  EXPECT_EQ(written(std::string_view(std::string(200, 'a'))), "\x01\xC8\x01" + std::string(200, 'a'));

  BinaryReader reader("\x02");
  EXPECT_TRUE(ValueTypeDeserialize::Deserialize(reader, true));
}

enum class Mood : std::uint8_t { Calm, Wild = 200 };

// A class whose members can be objects of the same class. `any` is written together with the name of its object's
// class.
class Node : public SerializerBinary {
 public:
  Mood mood = Mood::Calm;
  std::shared_ptr<Node> next;
  std::shared_ptr<SerializerBinary> any;
  int cache = 0;
  int Half() const { return 1; }

  void Serialize(BinaryWriter& writer) const override { SerializeMembers(writer, *this); }
  void Deserialize(BinaryReader& reader) override { DeserializeMembers(reader, *this); }
  template <class T>
  using Members = MemberTable<Inherits<SerializerBinary>, &T::mood, &T::next, Marked<&T::any, SBDynamic>,
                              Marked<&T::cache, SBIgnore>, Marked<NonPublic<&T::hidden_>, SBEnable>,
                              NonPublic<&T::secret_>, Property<"Half", &T::Half>>;

 private:
  std::int8_t hidden_ = 7;
  int secret_ = 0;
};
struct LastNode : Node {
  int more = 1;
  template <class T>
  using Members = MemberTable<Inherits<Node>, &T::more>;
};
struct Stranger {
  template <class T>
  using Members = MemberTable<>;
};

TEST(Serializer, ObjectsAreMadeByTheNameOfTheirClass) {
  AddTypeLibrary({"test", {&TypeOf<LastNode>, &TypeOf<Stranger>, &TypeOf<SerializerBinaryTypes>}});
  EXPECT_THAT(SerializerBinaryTypes::Types(), ElementsAre(&TypeOf<LastNode>()));

  Node node;
  node.any = std::make_shared<LastNode>();
  std::static_pointer_cast<Node>(node.any)->mood = Mood::Wild;
  const std::string bytes = Bytes(node);
  Node copy;
  BinaryReader reader(bytes);
  copy.Deserialize(reader);
  ASSERT_TRUE(dynamic_cast<LastNode*>(copy.any.get()));
  EXPECT_EQ(static_cast<Node&>(*copy.any).mood, Mood::Wild);

  BinaryWriter writer;
  writer.Write(true);
  ValueTypeSerialize::Serialize(writer, TypeOf<Stranger>().FullName());
  BinaryReader stranger(writer.Bytes());
  EXPECT_THROW(SerializerBinaryDeserialize::DeserializeDynamic<SerializerBinary>(stranger), WrongType);
}

TEST(Serializer, DataCanNotNestWithoutEnd) {
  std::string bytes;
  for (int i = 0; i < 100'000; ++i) bytes += "\0\0\0\0\x01"s;  // adds a `mood` and the beginning of the `next` node
  Node node;
  BinaryReader reader(bytes);
  EXPECT_THROW(node.Deserialize(reader), std::runtime_error);
}

TEST(Serializer, TheMembersOfAClassAreItsOwnPublicAndEnabledOnes) {
  const auto names = [](const TypeInfo& type) {
    std::vector<std::string_view> names;
    for (const MemberInfo* member : SerializerAssists::FindSerializeMembers(type)) names.push_back(member->name);
    return names;
  };
  EXPECT_THAT(names(TypeOf<Node>()), ElementsAre("mood", "next", "any", "hidden_"));
  EXPECT_THAT(names(TypeOf<LastNode>()), ElementsAre("more"));
}

TEST(Serializer, TypesAreNamedForTheCodeGenerator) {
  using Assists = SerializerAssists;
  const struct {
    const TypeInfo& type;
    std::string name, unwrap;
    bool isBase;
  } cases[] = {
      {TypeOf<char16_t>(), "char", "default(char)", true},
      {TypeOf<std::string>(), "string", "string.Empty", true},
      {TypeOf<bool>(), "Boolean", "default(Boolean)", false},
      {TypeOf<std::array<int, 2>>(), "int[]", "default(int[])", false},
      {TypeOf<std::vector<float>>(), "List<float>", "default(List<float>)", false},
      {TypeOf<std::map<int, std::string>>(), "Dictionary<int, string>", "default(Dictionary<int, string>)", false},
      {TypeOf<Dict<int, std::string>>(), "Dict<int, string>", "default(Dict<int, string>)", false},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(Assists::GetTypeName(c.type), c.name);
    EXPECT_EQ(Assists::GetDeserializeUnwrap(c.type), c.unwrap);
    EXPECT_EQ(Assists::IsBaseType(c.type, true), c.isBase) << c.name;
  }
  EXPECT_TRUE(Assists::IsBaseType(TypeOf<Node>(), true));
  EXPECT_FALSE(Assists::IsBaseType(TypeOf<Node>(), false));

  const MemberInfo& mood = *Assists::FindSerializeMembers(TypeOf<Node>()).front();
  EXPECT_EQ(Assists::GetClassMemberDummyText(mood), "(int)this.mood");
  EXPECT_EQ(Assists::GetClassMemberTypeText(mood), "(" + TypeOf<Mood>().FullName() + ")");
  EXPECT_EQ(Assists::GetDeserializeUnwrap(TypeOf<Mood>()), "int.MaxValue");
}

}  // namespace
