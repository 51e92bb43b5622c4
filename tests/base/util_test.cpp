#include "base/util.h"

#include <gmock/gmock.h>

#include <nlohmann/json.hpp>
#include <sstream>

#include "base/hashes.h"
#include "base/util_tool.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "files/temp_folder.h"

namespace {

using SDK::Timer;
using SDK::Util;
using testing::ElementsAre;

struct Utilities : testing::Test {
  std::vector<std::string> errors;
  Utilities() {
    SetLogLevel(LogLevel::Off);
    SetLogHook([this](LogLevel, const std::string& text, const std::string&) { errors.push_back(text); });
  }
  ~Utilities() override { SetLogHook({}); }
  std::size_t Errors() { return std::exchange(errors, {}).size(); }
};

TEST_F(Utilities, ReadNumbersAndReportInvalidOnes) {
  const struct {
    const char* text;
    int whole, digits;
    std::size_t errors;
  } cases[] = {{"", 0, 0, 0},         {"12a", 0, 12, 1}, {" 42 ", 42, 42, 0},     {"-7", -7, 7, 0},
               {"v1.2.3", 0, 123, 1}, {"abc", 0, 0, 1},  {"99999999999", 0, 0, 2}};
  for (const auto& c : cases) {
    EXPECT_EQ(Util::string2int(c.text), c.whole) << c.text;
    EXPECT_EQ(Util::StringToInt(c.text), c.digits) << c.text;
    EXPECT_EQ(Errors(), c.errors) << c.text;
  }
  Util::string2long("x");
  EXPECT_THAT(errors, ElementsAre("[ERROR] Debuger --- [SDK]:[Util] -> string2long error str = x"));
  EXPECT_EQ(Util::string2long("99999999999"), 99999999999);
  EXPECT_FALSE(Util::string2bool("0") || Util::string2bool("yes"));
  EXPECT_TRUE(Util::string2bool("2"));
  EXPECT_EQ(Util::string2float("") + Util::string2double("1.5"), 1.5);
  EXPECT_THROW(Util::string2float("1,5x"), std::invalid_argument);
}

TEST_F(Utilities, PackBytes) {
  EXPECT_EQ(Util::IntToBytes(-2), std::string("\xFE\xFF\xFF\xFF"));
  EXPECT_EQ(Util::BytesToInt("x" + Util::IntToBytes(-2), 1), -2);
  EXPECT_THROW(Util::BytesToInt("abcd", 1), std::out_of_range);
  const Util::ByteTable table = Util::ByteToByteArr("abcdef", 2, 3);
  EXPECT_THAT(table, ElementsAre("abc", "def"));
  EXPECT_EQ(Util::ByteArrToByte(table, 2, 2), "abde");
  EXPECT_THROW(Util::ByteToByteArr("abcde", 2, 3), std::out_of_range);
}

TEST_F(Utilities, ReadJsonMembersWithDefaults) {
  const auto json = nlohmann::ordered_json::parse(
      R"({"text": "15", "number": 16, "float": 1.0, "flag": true, "list": [1, "a"], "none": null})");
  const struct {
    const char* key;
    int number;
    const char* text;
  } cases[] = {{"text", 15, "15"},        {"number", 16, "16"}, {"float", 1, "1"},  {"flag", 0, "True"},
               {"list", 0, R"([1,"a"])"}, {"none", 0, ""},      {"absent", -1, "-"}};
  for (const auto& c : cases) {
    EXPECT_EQ(Util::JsonData(json, c.key, -1), c.number) << c.key;
    EXPECT_EQ(Util::JsonData(json, c.key, "-"), c.text) << c.key;
  }
  EXPECT_TRUE(Util::JsonData(json, "flag", false));
  EXPECT_ANY_THROW(Util::JsonData(json, "number", false));
  EXPECT_EQ(Util::JsonData(nlohmann::json(), "text", 3), 3);
}

TEST_F(Utilities, TellTheTime) {
  Engine engine;
  Time::SetWallMillis(2500);
  EXPECT_EQ(Timer::GetTimeStamp(true), 2500);
  EXPECT_EQ(Timer::GetTimeStamp(false), 2);
  Time::SetWallMillis(3500);
  EXPECT_EQ(Timer::GetTimeStamp(false), 4);
}

TEST_F(Utilities, CallBackAfterATimeUnlessCancelled) {
  std::atomic<int> calls = 0;
  const auto cancelled = Timer::SetTimeOut([&] { calls += 100; }, 20);
  Timer::SetTimeOut([&] { ++calls; }, 30);
  Timer::ClearTimeOut(cancelled);
  Timer::ClearTimeOut(nullptr);
  for (int i = 0; i < 500 && !calls; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
  EXPECT_EQ(calls, 1);
}

TEST(Digests, MatchTheStandardExamples) {
  EXPECT_EQ(MD5::GetMD5(""), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_EQ(UtilTool::GetMD5String("abc"), "900150983CD24FB0D6963F7D28E17F72");
  EXPECT_THROW(UtilTool::HashAlgorithmByString("abc", "none"), std::invalid_argument);
  EXPECT_EQ(CRC32Algorithm::Compute("123456789"), 0xCBF43926u);
  EXPECT_EQ(HexText(CRC32Algorithm().ComputeHash("abc")), "c2412435");
  std::istringstream stream("abc");
  EXPECT_EQ(HexText(CRC32Algorithm().ComputeHash(stream)), "c2412435");
}

TEST(Digests, CanBeContinued) {
  const std::string text = "a text that is longer than sixteen bytes";
  for (std::size_t i = 0; i <= text.size(); ++i)
    EXPECT_EQ(CRC32Algorithm::Append(CRC32Algorithm::Compute(text.substr(0, i)), text.substr(i)),
              CRC32Algorithm::Compute(text));
}

TEST(Digests, FindChangesByTheCrcAtTheEnd) {
  std::string data = "some data....";
  CRC32Algorithm::ComputeAndWriteToEnd(data);
  EXPECT_TRUE(CRC32Algorithm::IsValidWithCrcAtEnd(data));
  data[2] ^= 1;
  EXPECT_FALSE(CRC32Algorithm::IsValidWithCrcAtEnd(data));
  EXPECT_THROW(CRC32Algorithm::ComputeAndWriteToEnd(data, 0, 10), std::out_of_range);
  EXPECT_THROW(CRC32Algorithm::Compute(data, 2, INT64_MAX), std::out_of_range);
  EXPECT_THROW(CRC32Algorithm::IsValidWithCrcAtEnd("abc"), std::out_of_range);
}

TEST(Digests, TakeFilesAsOne) {
  TempFolder at;
  std::vector files{at.Put("b", "c"), at / "none", at.Put("a", "ab")};
  EXPECT_EQ(HexText(UtilTool::GetMD5(files)), MD5::GetMD5("abc"));
  EXPECT_EQ(Util::md5file(at / "a"), MD5::GetMD5("ab"));
  EXPECT_THROW(Util::md5file(at / "none"), std::runtime_error);
}

TEST_F(Utilities, WrapAnglesOfAnySize) {
  const struct {
    float angle, wrapped;
  } cases[] = {{540, 180}, {-540, -180}, {900, 180}, {-190, 170}, {181, -179}, {180, 180}, {-180, -180}, {0, 0}};
  for (const auto& c : cases) EXPECT_EQ(UtilTool::WrapAngle(c.angle), c.wrapped);
  EXPECT_LE(std::abs(UtilTool::WrapAngle(1e30f)), 180);
}

TEST_F(Utilities, CombinePaths) {
  using UtilTool::PathCombine;
  EXPECT_EQ(PathCombine({"C:/data/", "a\\b/", "/c"}), "C:/data/a/b/c");
  EXPECT_EQ(PathCombine({"a", "", "b", "/"}), "a/b");
  EXPECT_EQ(PathCombine({"a/"}) + PathCombine({}), "a");
  EXPECT_EQ(PathCombine({"", "a"}), "/a");
  EXPECT_EQ(PathCombine('\\', {"a/b", "/c"}), "a\\b\\c");
  EXPECT_EQ(UtilTool::GetParentPath("a/b/c"), "a/b");
  EXPECT_TRUE(UtilTool::PathIsSame("a/../b", "./b"));
  EXPECT_FALSE(UtilTool::PathIsSame("a", "A"));
}

TEST_F(Utilities, ReadColoursAndEndPoints) {
  EXPECT_EQ(UtilTool::ToColor("#FF000080"), (Color{1, 0, 0, 128 / 255.f}));
  EXPECT_EQ(UtilTool::ToColor("#ff000080"), (Color{0, 0, 0, 128 / 255.f}));
  EXPECT_EQ(Errors(), 0u);
  EXPECT_EQ(UtilTool::ToColor("FF0000"), (Color{1, 1, 1, 1}));
  EXPECT_EQ(Errors(), 1u);
  const IPEndPoint point = UtilTool::ToIPEndPoint("::1:8080");
  EXPECT_EQ(point.address + " " + std::to_string(point.port), "::1 8080");
  for (const char* wrong : {"127.0.0.1", "host:80", "127.0.0.1:x", "127.0.0.1:70000"})
    EXPECT_THROW(UtilTool::ToIPEndPoint(wrong), std::invalid_argument) << wrong;
}

TEST_F(Utilities, CallOnlyFunctionsThatAreSet) {
  EXPECT_EQ(UtilTool::SafeExecute(std::function<int(int)>(), 5), 0);
  EXPECT_EQ(UtilTool::SafeExecute(std::function<int(int)>([](int x) { return x; }), 5), 5);
  UtilTool::SafeExecute(std::function<void()>());
}

struct Part : Component {};
struct Owner : Component {};

struct SceneTools : testing::Test {
  Engine engine;
  Node* root = UtilTool::CreateGameObject("R");
  Node* a = UtilTool::CreateGameObject<Owner, Part>("A", root);
  Node* b = UtilTool::CreateGameObject<Part>("B", a);
};

TEST_F(SceneTools, MakeObjectsInPlace) {
  root->SetLocalPosition({5, 6, 7});
  root->scale = {2, 2, 2};
  Node* child = UtilTool::CreateGameObject("child", root);
  EXPECT_EQ(child->Position(), (Vec3{5, 6, 7}));
  EXPECT_EQ(UtilTool::TransformPoint2World(*child, {1, 0, 1}), (Vec3{7, 6, 8}));
  EXPECT_EQ(UtilTool::TransformWorld2Point(*child, {7, 6, 8}), (Vec3{1, 0, 1}));

  a->SetLocalPosition({1, 1, 1});
  Node* copy = UtilTool::CreateGameObject(*a);
  EXPECT_EQ(copy->name, "A");
  EXPECT_EQ(copy->Parent(), nullptr);
  EXPECT_EQ(copy->Position(), Vec3());
  EXPECT_EQ(copy->scale, (Vec3{1, 1, 1}));
  EXPECT_TRUE(copy->Find("B"));
  Node* added = TransformExtension::AddChildFromPrefab(*root, *a, "new");
  EXPECT_EQ(added->LocalPosition(), (Vec3{1, 1, 1}));
  EXPECT_EQ(added->name, "new");
}

TEST_F(SceneTools, FindTheComponentsOfAnObject) {
  Node* other = UtilTool::CreateGameObject<Owner, Part>("other", b);
  UtilTool::CreateGameObject<Part>("below", other);
  EXPECT_THAT(UtilTool::GetComponentsInChildrenUtilOrigin<Part>(*a->Get<Owner>()),
              ElementsAre(a->Get<Part>(), b->Get<Part>()));
  EXPECT_EQ(UtilTool::GetTransformPath(*b), "A/B");
  EXPECT_EQ(UtilTool::GetTransformPath(*b, "X"), "A/B/X");
  EXPECT_EQ(UtilTool::GetTransformPath(*root), "");
}

TEST_F(SceneTools, AcceptDestroyedObjects) {
  const Ref<Node> gone = b;
  EXPECT_EQ(ObjectExpand::SafeGetComponent<Owner>(gone), nullptr);
  EXPECT_EQ(ObjectExpand::ReceiveComponent<Owner>(gone), b->Get<Owner>());
  UtilTool::SafeDestroy(gone);
  UtilTool::SafeDestroy(gone);
  EXPECT_EQ(ObjectExpand::ReceiveComponent<Owner>(gone), nullptr);
  EXPECT_EQ(a->ChildCount(), 0);
}

TEST_F(SceneTools, ChangeWholeBranches) {
  UtilTool::SetLayer(*root, "UI", UtilTool::Children::Leave);
  EXPECT_EQ(a->layer, 0);
  UtilTool::SetLayer(*root, 3, UtilTool::Children::Include);
  EXPECT_EQ(root->layer + a->layer + b->layer, 9);
  EXPECT_THROW(UtilTool::SetLayer(*root, "none", UtilTool::Children::Leave), std::invalid_argument);
  TransformExtension::DestroyChildren(*root);
  EXPECT_EQ(root->ChildCount(), 1);
  engine.RunFrame(0.01);
  EXPECT_EQ(root->ChildCount(), 0);
}

}  // namespace
