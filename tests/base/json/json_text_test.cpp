#include "base/json/json_text.h"

#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "base/dict.h"
#include "base/json/foreign_json.h"
#include "base/json/json_attributes.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

enum class Mood { Calm = 1, Wild = 7 };
[[maybe_unused]] EnumNames<Mood::Calm, Mood::Wild> NamesOf(Mood);

struct BaseRow {
  std::string key;
  std::int32_t waitTime = 300;
  template <class T>
  using Members = MemberTable<&T::key, &T::waitTime>;
};
struct TimeRow : BaseRow {};
struct NoteRow : BaseRow {
  std::vector<std::string> notes;
  template <class T>
  using Members = MemberTable<Inherits<BaseRow>, &T::notes>;
};

class Everything {
 public:
  std::vector<TimeRow> TimeConfig;
  NoteRow note;
  Mood mood = Mood::Calm;
  std::int64_t coins = 0;
  float rate = 0;
  double odds = 0;
  bool open = false;
  std::uint8_t small = 0;
  std::vector<bool> flags;
  std::array<int, 3> reels{};
  std::map<std::int32_t, std::string> names;
  Dict<std::string, bool> doors;
  std::optional<std::string> area;
  std::shared_ptr<Everything> inner;
  std::string default_;
  int cache = 5;

  template <class T>
  using Members = MemberTable<&T::TimeConfig, &T::note, &T::mood, &T::coins, &T::rate, &T::odds, &T::open, &T::small,
                              &T::flags, &T::reels, &T::names, &T::doors, &T::area, &T::inner,
                              Named<"default", &T::default_>, Marked<&T::cache, JsonIgnore>, NonPublic<&T::hidden_>,
                              Marked<NonPublic<&T::kept_>, JsonEnable>, Property<"Total", &T::Total, &T::SetTotal>>;

 private:
  std::int64_t Total() const { return coins * 2; }
  void SetTotal(std::int64_t total) { coins = total / 2; }
  int hidden_ = 1;
  int kept_ = 2;
};

constexpr char kText[] =
    R"({"Total":18014398509481986,"TimeConfig":[{"key":"恭喜\"","waitTime":-1}],)"
    R"("note":{"key":"n","waitTime":300,"notes":["a","b"]},"mood":7,"coins":9007199254740993,"rate":0.1,)"
    R"("odds":1e+300,"open":true,"small":255,"flags":[true,false],"reels":[1,2,3],"names":{"-5":"five"},"doors":{"b":true,"a":false},)"
    R"("area":null,"inner":null,"default":"d","kept_":3})";

TEST(JsonText, ARecordComesBackAsItWasWritten) {
  const auto value = FromJson<Everything>(kText);
  EXPECT_EQ(value.coins, 9007199254740993);  // this number has more digits than a double can store
  EXPECT_EQ(value.TimeConfig.at(0).key, "恭喜\"");
  EXPECT_EQ(value.names.at(-5), "five");
  EXPECT_EQ(value.cache, 5);
  EXPECT_EQ(ToJson(value), kText);
}

TEST(JsonText, MissingKeysKeepTheirValuesAndOthersAreReplaced) {
  Everything value;
  value.flags = {true};
  value.area = "EU";
  value.note.notes = {"old"};
  FromJson(R"({"note":{"notes":["new"]},"area":null,"Coins":3,"cache":9,"hidden_":9})", value);
  EXPECT_THAT(value.flags, ElementsAre(true));
  EXPECT_THAT(value.note.notes, ElementsAre("new"));
  EXPECT_EQ(value.note.waitTime, 300);
  EXPECT_FALSE(value.area);
  EXPECT_EQ(value.coins, 0);  // not read, because the key has other upper and lower case letters in the text
  EXPECT_EQ(value.cache, 5);
}

TEST(JsonText, PlainValuesConvertIntoEachOther) {
  const struct {
    const char *name, *from, *written;
  } cases[] = {{"coins", R"(" 12 ")", "12"},
               {"coins", "true", "1"},
               {"coins", "2.5", "2"},
               {"open", R"("True")", "true"},
               {"open", "0", "false"},
               {"rate", R"("1.5")", "1.5"},
               {"odds", "3", "3.0"},
               {"default", "12", R"("12")"},
               {"default", "0.5", R"("0.5")"},
               {"default", "true", R"("True")"},
               {"default", "null", R"("")"},
               {"mood", R"("wild")", "7"},
               {"mood", "3", "3"}};
  for (const auto& c : cases) {
    const std::string member = "\"" + std::string(c.name) + "\":";
    EXPECT_THAT(ToJson(FromJson<Everything>("{" + member + c.from + "}")), HasSubstr(member + c.written)) << c.from;
  }
}

TEST(JsonText, AMistakeIsNamedByItsPlaceAndShowsNoValue) {
  const struct {
    const char *text, *message;
  } cases[] = {{R"({"TimeConfig":[{},{"waitTime":"secret"}]})", "TimeConfig[1].waitTime: a string is no Int32"},
               {R"({"small":256})", "small: a number is no Byte"},
               {R"({"coins":1e30})", "coins: a number is no Int64"},
               {R"({"coins":null})", "coins: null is no Int64"},
               {R"({"default":{"secret":1}})", "default: an object is no text"},
               {R"({"names":{"secret":"x"}})", "names.secret: a string is no Int32"},
               {R"({"flags":{}})", "flags: an object is no list"},
               {R"([])", "an array is no object"},
               {R"({"password":"secret)", "no JSON text: wrong at byte 20"}};
  for (const auto& c : cases) {
    try {
      FromJson<Everything>(c.text);
      ADD_FAILURE() << c.text;
    } catch (const JsonError& error) {
      EXPECT_STREQ(error.what(), c.message);
    }
  }
}

TEST(JsonText, ATextCanNotNestWithoutEnd) {
  std::string text;
  for (int i = 0; i < 100'000; ++i) text += R"({"inner":)";
  text += "{}" + std::string(100'000, '}');
  EXPECT_THROW(FromJson<Everything>(text), JsonError);
}

TEST(JsonText, TheDefaultTextShowsEveryKeyAndCanBeRead) {
  const std::string text = DefaultJson<Everything>();
  EXPECT_THAT(text, HasSubstr(R"(  "TimeConfig": [{"key":"","waitTime":300}],)"));
  EXPECT_THAT(text, HasSubstr(R"(  "area": "",)"));
  EXPECT_THAT(text, HasSubstr(R"(  "inner": null,)"));
  EXPECT_THAT(text, Not(HasSubstr("cache")));
  EXPECT_EQ(FromJson<Everything>(text).TimeConfig.size(), 1);
}

// Texts are refused if they are larger or more deeply nested than any real reply.
TEST(ForeignJson, HasLimits) {
  const auto object = [](int keys) {
    std::string text = "{";
    for (int i = 0; i < keys; ++i) text += (i ? ",\"" : "\"") + std::to_string(i) + "\":{}";
    return text + "}";
  };
  const std::pair<std::string, bool> cases[] = {{R"({"ret":1,"text":"[[\"{{::","list":[1,2]})", true},
                                                {object(900), true},
                                                {object(200'000), false},
                                                {std::string(200'000, '['), false},
                                                {"{\"a\":1e999}", false},
                                                {"", false},
                                                {"\"" + std::string(5 << 20, 'a') + "\"", false}};
  for (const auto& [text, isRead] : cases) EXPECT_EQ(!ForeignJson(text).is_discarded(), isRead) << text.substr(0, 40);
  EXPECT_THROW(FromJson<std::vector<double>>("[1e999]"), JsonError);
}

}  // namespace
