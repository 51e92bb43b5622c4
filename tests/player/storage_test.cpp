#include <gtest/gtest.h>

#include "../ui/panel_fixture.h"
#include "api/game_app.h"
#include "api/json.h"
#include "api/storage.h"
#include "engine/preferences.h"

namespace {

struct Choice {
  int a = 0;
  std::string b = "unset";
  template <class T>
  using Members = MemberTable<&T::a, &T::b>;
};

struct Stored : PanelFixture {
  Ref<IStorageSystem> storage = GameApp::Interface().GetSystem<IStorageSystem>();
};

TEST_F(Stored, ValuesComeBackAsTheyWere) {
  const std::int64_t large = (std::int64_t(1) << 53) + 1;
  storage->SetData("large", large);
  storage->SetData("small", -7);
  storage->SetData("text", std::string("123"));
  storage->SetData("yes", true);
  storage->SetData("record", Choice{1, "x"});
  storage->SetData("list", std::vector<int>{3, 1});
  EXPECT_EQ(storage->GetData<std::int64_t>("large"), large);
  EXPECT_EQ(storage->GetData<int>("small"), -7);
  EXPECT_EQ(storage->GetData<std::string>("text"), "123");
  EXPECT_EQ(storage->GetData<bool>("yes"), true);
  EXPECT_EQ(storage->GetData<Choice>("record").b, "x");
  EXPECT_EQ(storage->GetData<std::vector<int>>("list"), (std::vector<int>{3, 1}));
  EXPECT_EQ(storage->GetData<int>("absent", 5), 5);
  // The values must be saved in this form, as other versions of the game read them, too.
  EXPECT_EQ(Preferences::GetText("large"), "9007199254740993");
  EXPECT_EQ(Preferences::GetInt("small"), -7);
  EXPECT_EQ(Preferences::GetText("yes"), "true");
  EXPECT_EQ(Preferences::GetText("record"), R"({"a":1,"b":"x"})");
}

TEST_F(Stored, EachPlayerHasSeparateValues) {
  storage->SetDataById("bet", 3, 123456);
  storage->SetDataById("bet", 4);  // saved for ID -1, as no player is logged in
  EXPECT_EQ(storage->GetData<int>("bet_123456"), 3);
  EXPECT_EQ(storage->GetData<int>("bet_-1"), 4);
  storage->DeleteDataById("bet", 123456);
  EXPECT_EQ(storage->GetDataById<int>("bet", 9, 123456), 9);
  EXPECT_EQ(storage->GetDataById<int>("bet", 9), 4);
}

TEST_F(Stored, ADamagedValueCostsOnlyItself) {
  Preferences::SetText("record", "{\"a\":");
  Preferences::SetText("number", "12x");
  EXPECT_ANY_THROW(storage->GetData<Choice>("record"));
  EXPECT_ANY_THROW(storage->GetData<std::int64_t>("number"));
  EXPECT_EQ(storage->GetDataOr<Choice>("record").b, "unset");
  EXPECT_EQ(storage->GetDataOr<std::int64_t>("number", 2), 2);
}

TEST_F(Stored, DecodingNeverFails) {
  const Ref<IJson> json = GameApp::Interface().GetUtility<IJson>();
  int failures = 0;
  const auto failed = [&] { ++failures; };
  EXPECT_EQ(json->Decode<Choice>("{", Choice{.a = 8}, failed)->a, 8);
  EXPECT_FALSE(json->Decode<Choice>("no base 64!", {}, failed, true));
  EXPECT_EQ(failures, 2);
  // {"a":5}, packed by gzip
  EXPECT_EQ(json->Decode<Choice>("H4sIAAAAAAAC/6tWSlSyMq0FAKtpdzIHAAAA", {}, failed, true).value_or(Choice{}).a, 5);
}

}  // namespace
