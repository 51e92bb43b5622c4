#include "framework/callbacks.h"

#include <gtest/gtest.h>

#include "framework/bindable_property.h"

namespace {

std::string story;
std::string TakeLog() { return std::exchange(story, {}); }

struct Panel : Object {};

struct Callbacks : testing::Test {
  EasyEvent<int> won;
  Panel *lobby = new Panel, *shop = new Panel;
  ~Callbacks() override {
    lobby->Destroy();
    shop->Destroy();
  }
};

TEST_F(Callbacks, ACallReachesTheListenersThatWereThereAtItsStart) {
  Subscription last;
  bool first = true;
  won.Register(*lobby, [&] {
    story += "a";
    if (std::exchange(first, false)) {
      last.UnRegister();
      last.UnRegister();
      won.Register(*lobby, [] { story += "d"; });
    }
  });
  won.Register(*shop, [](int coins) { story += std::to_string(coins); });
  last = won.Register(*shop, [] { story += "c"; });
  won.Trigger(2);
  EXPECT_EQ(TakeLog(), "a2c");
  won.Trigger(3);
  EXPECT_EQ(TakeLog(), "a3d");
}

TEST_F(Callbacks, ADestroyedOwnerHearsNothingMoreAndTheRunningCallbackEnds) {
  won.Register(*lobby, [this, text = std::string("still here, though its owner is gone")] {
    lobby->Destroy();
    shop->Destroy();
    story += text;
  });
  won.Register(*shop, [] { story += "never"; });
  won.Register(*lobby, [] { story += "never"; });
  won.Trigger(1);
  EXPECT_EQ(TakeLog(), "still here, though its owner is gone");
  won.Trigger(1);
  EXPECT_EQ(TakeLog(), "");
  lobby = new Panel, shop = new Panel;
}

TEST_F(Callbacks, AFailureReachesTheSenderAndTheListStaysUsable) {
  bool fails = true;
  won.Register(*lobby, [&] {
    if (fails) throw std::runtime_error("no coins");
  });
  won.Register(*lobby, [] { story += "b"; });
  EXPECT_THROW(won.Trigger(1), std::runtime_error);
  EXPECT_EQ(TakeLog(), "");
  fails = false;
  won.Trigger(1);
  EXPECT_EQ(TakeLog(), "b");
}

TEST_F(Callbacks, AListMayEndWhileItCallsAndBeforeItsOwners) {
  auto list = std::make_unique<EasyEvent<int>>();
  Subscription kept = list->Register(*lobby, [&] { list.reset(); });
  list->Register(*shop, [] { story += "b"; });
  list->Trigger(1);
  EXPECT_EQ(TakeLog(), "b");
  kept.UnRegister();
}

TEST_F(Callbacks, APropertyReportsOnlyChanges) {
  BindableProperty<int> level{1};
  const auto tell = [](int now) { story += std::to_string(now); };
  level.Register(*lobby, tell);
  level.RegisterWithInitValue(*shop, tell);
  EXPECT_EQ(TakeLog(), "1");
  level = 1;
  level = 2;
  level.SetValueWithoutEvent(3);
  EXPECT_EQ(TakeLog(), "22");
  EXPECT_EQ(level, 3);

  BindableProperty<std::vector<bool>> opened;
  opened.Register(*lobby, [] { story += "list "; });
  opened = std::vector<bool>{};  // setting a list calls the listener, even though both lists are empty
  BindableProperty<std::shared_ptr<int>> message;
  message.Register(*lobby, [](const std::shared_ptr<int>& now) { story += now ? "message " : "none "; });
  message = nullptr;
  message = std::make_shared<int>(1);
  message = nullptr;
  EXPECT_EQ(TakeLog(), "list message none ");
}

}  // namespace
