#include <gmock/gmock.h>

#include "base/json/json.h"
#include "base/json/json_attributes.h"
#include "base/json/json_parser.h"
#include "base/reflection/type_expand.h"
#include "logged_errors.h"

namespace {

using namespace Tavo::Core;
using testing::ElementsAre;
using testing::Pair;

enum class Mood { Calm = 1, Wild = 7 };
[[maybe_unused]] EnumNames<Mood::Calm, Mood::Wild> NamesOf(Mood);

class Player {
 public:
  int a = 3;
  std::string name = "x";
  Mood mood = Mood::Wild;
  std::vector<std::int64_t> coins = {5, 6};
  std::shared_ptr<Player> friend_;
  int Cached() const { return 1; }

  template <class T>
  using Members = MemberTable<&T::a, &T::name, &T::mood, &T::coins, Named<"friend", &T::friend_>,
                              Marked<Property<"c", &T::Cached>, JsonIgnore>, Marked<NonPublic<&T::b>, JsonEnable>,
                              NonPublic<&T::secret>>;
  int b = 4;
  int secret = 9;
};

TEST(JsonObject, AnObjectBecomesATreeAndComesBack) {
  Player player;
  player.friend_ = std::make_shared<Player>();
  player.friend_->name = "y";
  player.coins = {};
  const JsonNodePtr node = JsonParser::ToJsonNode(player);
  EXPECT_EQ(node->ToString(),
            R"({"a":"3","name":"x","mood":"7","coins":[],)"
            R"("friend":{"a":"3","name":"y","mood":"7","coins":["5","6"],"friend":null,"b":"4"},"b":"4"})");

  const auto copy = JsonParser::Parse(node->ToString())->ToObject<Player>();
  EXPECT_EQ(copy.mood, Mood::Wild);
  EXPECT_EQ(copy.friend_->name, "y");
  EXPECT_THAT(copy.coins, ElementsAre());
}

TEST(JsonObject, MembersAreFilledByNameWhetherPublicOrNot) {
  const auto player = JsonParser::Parse(R"({"a":5,"secret":1,"mood":"calm","A":7,"unknown":[]})")->ToObject<Player>();
  EXPECT_EQ(player.a, 5);
  EXPECT_EQ(player.secret, 1);
  EXPECT_EQ(player.mood, Mood::Calm);
}

TEST(JsonObject, ArraysAndMapsTakeTheRequestedType) {
  const auto array = JsonParser::Parse("[1,2,3]");
  EXPECT_THAT(array->ToArray<int>(), ElementsAre(1, 2, 3));
  EXPECT_THAT(array->ToList<std::string>(), ElementsAre("1", "2", "3"));
  EXPECT_EQ((array->ToObject<std::array<float, 3>>()[2]), 3);
  EXPECT_FALSE(array->ToObject(TypeOf<Player>()));
  EXPECT_THROW(array->ToObject<Player>(), WrongType);

  const auto object = JsonParser::Parse(R"({"7":"x","y":"z"})");
  EXPECT_THAT((object->ToDictionary<int, std::string>()), ElementsAre(Pair(7, "x"), Pair(0, "z")));
  EXPECT_EQ((object->ToDict<std::string, std::string>().LastValue()), "z");
  EXPECT_FALSE(object->ToObject(TypeOf<std::vector<int>>()));
}

TEST(JsonObject, UnsupportedTypesAreLogged) {
  LoggedErrors errors;
  EXPECT_EQ(JsonParser::ToJsonNode(u'x'), nullptr);
  EXPECT_EQ(JsonData("\"q\"").ToObject(TypeOf<char16_t>()).As<std::string>(), "q");
  EXPECT_THAT(errors, ElementsAre("Type = Char, 不支持序列化的变量类型!", "\"q\"不是基础类型，不能解析成为JsonData !"));
  EXPECT_EQ(JsonNode::CastEnum(TypeOf<Mood>(), "2").As<int>(), 2);
  EXPECT_EQ(JsonNode::CastEnum(TypeOf<Mood>(), "WILD").As<Mood>(), Mood::Wild);
  EXPECT_ANY_THROW(JsonNode::CastEnum(TypeOf<Mood>(), "x"));
}

TEST(JsonObject, ATypeCanReplaceAnother) {
  ITypeRedirect::GetRedirectTypeHandler = [](const TypeInfo& type) -> const TypeInfo& {
    return &type == &TypeOf<int>() ? TypeOf<std::string>() : type;
  };
  EXPECT_EQ(JsonData(5).ToObject(TypeOf<int>()).As<std::string>(), "5");
}

struct Answer {
  std::string methodName, errorCode = "0";
  template <class T>
  using Members = MemberTable<&T::methodName, &T::errorCode>;
};

TEST(JsonObject, NativeAnswersAreReadByName) {
  const auto answer = Json::Deserialize<Answer>(R"({"methodName":"p\u0061y","errorCode":1,"data":{}})");
  EXPECT_EQ(answer.methodName, "pay");
  EXPECT_EQ(answer.errorCode, "1");
  EXPECT_EQ(Json::Deserialize<Answer>("[1]").errorCode, "0");
  EXPECT_EQ(Json::Deserialize<Answer>("pay").errorCode, "0");
  EXPECT_THROW(Json::Deserialize<Answer>(R"({"errorCode":[]})"), JsonError);
}

}  // namespace
