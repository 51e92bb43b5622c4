#include <gmock/gmock.h>

#include "base/json/json_parser.h"
#include "base/json/json_text.h"
#include "logged_errors.h"

namespace {

using namespace Tavo::Core;
using testing::ElementsAre;

constexpr char kGrammar[] = "Json grammar error!";
constexpr char kEmptyKey[] = "JsonClass dict cannot Add empty string key.";

TEST(JsonTree, ReadsTheRelaxedDialect) {
  const struct {
    const char *text, *written;
    std::vector<std::string> errors = {};
  } cases[] = {
      {R"( { "a" : 1 , "b" : [ true , null ] } )", R"({"a":"1","b":["true","null"]})"},
      {"{}", "{}"},
      {"[]", "[]"},
      {R"({"a":1,"b":2,"a":3})", R"({"b":"2","a":"1"})"},
      {R"({"a\n":"\","b":"x"})", R"({"a\n":"\","b":"x"})"},
      {"[1e5,-0.5,1e-5]", R"(["1e5","-0.5","-5"])"},
      {"[1 2]", "[]", {kGrammar}},
      {R"({"":1,"a":2})", R"({"a":"2"})", {kEmptyKey, kEmptyKey}},
      {"[1, // one\n 2 /* two */ ]", R"(["1","2"])"},
      {"{1:2,true:3}", R"({"1":"2","true":"3"})"},
      {R"([{"a":[[]]},{"b":{}}])", R"([{"a":[[]]},{"b":{}}])"},
  };
  for (const auto& c : cases) {
    LoggedErrors errors;
    EXPECT_EQ(JsonParser::Parse(c.text)->ToString(), c.written) << c.text;
    EXPECT_EQ(errors, c.errors) << c.text;
  }
}

TEST(JsonTree, RefusesTextsWithoutAValue) {
  for (const char* text : {"", "  ", "12", "}", "[1]]]", "{a:1}"})
    EXPECT_THROW(JsonParser::Parse(text), JsonError) << text;
  EXPECT_THROW(JsonParser::Parse(std::string(100'000, '[') + std::string(100'000, ']')), JsonError);
}

TEST(JsonTree, LongTextsAreReadInTime) {
  std::string text = "{";
  for (int i = 0; i < 20'000; ++i) text += "\"" + std::to_string(i) + "\":" + std::to_string(i) + ",";
  const auto node = JsonParser::Parse(text + "\"list\":[" + std::string(20'000, '0') + "1,2]}");
  EXPECT_EQ(node->Count(), 20'001);
  EXPECT_EQ(node->Item("19999")->AsInt(), 19'999);
}

TEST(JsonTree, PretreatmentRemovesSpacesAndCommentsBetweenTokens) {
  EXPECT_EQ(JsonParser("{ \"a b\" : /* c */ \"http://x\" }").PretreatmentProc(), R"({"a b":"http://x"})");
}

TEST(JsonTree, AnObjectKeepsThePlacesOfItsKeys) {
  LoggedErrors errors;
  JsonClass object;
  const auto node = [](int value) { return std::make_shared<JsonData>(value); };
  object.Add("a", node(1));
  object.Add("b", node(2));
  object.AddHead("c", node(3));
  object.AddHead("b", node(4));
  object.SetItem("c", node(5));
  EXPECT_EQ(object.ToString(), R"({"c":"5","a":"1","b":"4"})");
  EXPECT_EQ(object.ToStringDump(), "{\n\t\"c\":\"5\",\n\t\"a\":\"1\",\n\t\"b\":\"4\"\n}");
  EXPECT_EQ(object.Key(), "c");

  EXPECT_EQ(object.Remove("a")->AsInt(), 1);
  EXPECT_EQ(object.Remove("a"), nullptr);
  object.Add("d", node(6));
  EXPECT_THAT(object.Keys(), ElementsAre("c", "d", "b"));
  object.Add("", node(7));
  EXPECT_EQ(object.Count(), 3);
  EXPECT_THAT(errors, ElementsAre(kEmptyKey));
}

TEST(JsonTree, AnArrayHoldsEachNodeOnceAndGrowsAtItsEnd) {
  LoggedErrors errors;
  JsonArray array;
  const auto one = std::make_shared<JsonData>(1), two = std::make_shared<JsonData>(2);
  array.SetItem(5, one);
  array.SetItem(-1, two);
  array.Add(one);
  array.AddHead(two);
  array.AddHead(one);
  EXPECT_EQ(array.ToString(), R"(["2","1"])");
  EXPECT_EQ(array.Item(-1), nullptr);
  EXPECT_EQ(array.Item(2), nullptr);
  EXPECT_EQ(array.Remove(two), two);
  EXPECT_EQ(array.Remove(two), two);
  EXPECT_EQ(array.Remove(0), one);
  EXPECT_EQ(array.Remove(0), nullptr);
  EXPECT_THAT(errors, ElementsAre("Index out of size limit, Index = -1, Count = 2",
                                  "Index out of size limit, Index = 2, Count = 2"));
}

TEST(JsonTree, ValuesAreReadAsNumbersOrZero) {
  LoggedErrors errors;
  JsonData data("256");
  EXPECT_EQ(data.AsByte(), 0);
  EXPECT_EQ(data.AsShort(), 256);
  data.AsBool(true);
  EXPECT_EQ(data.Value(), "True");
  EXPECT_TRUE(data.AsBool());
  data.AsDouble(0.5);
  EXPECT_EQ(data.AsFloat(), 0.5f);
  EXPECT_EQ(data.AsUlong(), 0);
  EXPECT_TRUE(JsonNode::CastBool("1"));
  EXPECT_FALSE(JsonNode::CastBool("0"));
  EXPECT_FALSE(JsonNode::CastBool("yes"));
  EXPECT_THAT(errors, ElementsAre("Value: 256 is not byte type.", "Value: 0.5 is not int type.",
                                  "Value: yes is not int type."));
}

}  // namespace
