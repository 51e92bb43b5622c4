#include <gtest/gtest.h>

#include "common.h"

namespace {

std::string story;
std::string TakeLog() { return std::exchange(story, {}); }

struct Local {
  char name;
  ~Local() { story += name; }
};

struct Panel : Object {
  Clock& clock;
  Ref<Panel> other;
  static inline int alive = 0;
  explicit Panel(Clock& clock) : clock(clock) { ++alive; }
  ~Panel() override { --alive; }

  Task<int> Count(int to) {
    Local local{'c'};
    for (int i = 1; i <= to; ++i) {
      co_await clock.After(0.5);
      story += std::to_string(i);
    }
    co_return to * 10;
  }
  Task<> Open() {
    Local local{'o'};
    int counted = co_await Count(2);
    story += Destroyed() ? "(gone)" : "(open)";
    if (counted == 20) story += "!";
    other->other = nullptr;  // `other` is null here: this error must end this task, but no other one
    story += "never";
  }
  Task<> AtOnce() {
    co_await clock.After(0);
    co_await clock.After(Clock::kNoWait);
    story += "A";
  }
  Task<> LeaveMachine() {
    co_await clock.After(0.1);
    clock.CancelAll();
    story += "L";
    co_await clock.After(0.1);
    story += "M";
  }
  Promised<long> answer{*this};
  Task<> Collect() {
    long coins = co_await answer;
    story += std::to_string(coins);
  }
};

struct Kernel : testing::Test {
  Clock clock;
  Kernel() {
    Step::onFailure = [](std::exception_ptr) { story += "F"; };
  }
  ~Kernel() override {
    EXPECT_EQ(TakeLog(), "");
    EXPECT_EQ(Panel::alive, 0);
  }
};

TEST_F(Kernel, ATaskOutlivesItsObjectAndFailsAloneOnADestroyedNeighbour) {
  auto *shop = new Panel(clock), *mail = new Panel(clock);
  shop->other = mail;
  mail->other = shop;
  shop->Open().Detach();
  shop->Destroy();
  mail->Destroy();
  EXPECT_EQ(Panel::alive, 1);
  for (int i = 0; i < 4; ++i) clock.Advance(0.25);
  EXPECT_EQ(TakeLog(), "12c(gone)!oF");
}

TEST_F(Kernel, VeryShortWaitsEndWithinTheCall) {
  auto* machine = new Panel(clock);
  machine->AtOnce().Detach();
  EXPECT_EQ(TakeLog(), "A");
  machine->Destroy();
}

TEST_F(Kernel, CancellingAllWaitsFromARunningTaskDropsTheOthersUnresumed) {
  auto* machine = new Panel(clock);
  machine->Open().Detach();
  machine->LeaveMachine().Detach();
  clock.Advance(0.1);
  EXPECT_EQ(TakeLog(), "coL");
  clock.Advance(0.1);
  EXPECT_EQ(TakeLog(), "M");
  EXPECT_EQ(clock.Pending(), 0u);
  machine->Destroy();
}

Task<> WaitForTheDropped(Clock& clock, Panel& panel) {
  Local local{'w'};
  auto count = panel.Count(2);
  clock.CancelAll();
  co_await count;
  story += "never";
}

TEST_F(Kernel, ATaskThatAwaitsADroppedOneIsDroppedToo) {
  auto* machine = new Panel(clock);
  WaitForTheDropped(clock, *machine).Detach();
  EXPECT_EQ(TakeLog(), "cw");
  machine->Destroy();
}

TEST(AgendaTest, ItemsComeByTheirTimeAndThenInTheOrderOfTheirCalls) {
  std::mt19937 random(7);
  Agenda agenda;
  std::vector<Agenda::Item> items(500);
  std::vector<std::pair<int, Agenda::Item*>> expected;
  for (Agenda::Item& item : items) {
    const int due = int(random() % 20);
    agenda.Add(item, due);
    expected.emplace_back(due, &item);
  }
  for (int i = 0; i < 200; ++i) {
    const auto gone = expected.begin() + random() % expected.size();
    gone->second->Leave();
    expected.erase(gone);
  }
  // All items are in one vector, so sorting by address gives the order in which they were added.
  std::ranges::sort(expected);
  for (auto [due, item] : expected) {
    EXPECT_EQ(agenda.FirstUntil(due - 0.5), nullptr);
    ASSERT_EQ(agenda.FirstUntil(due), item);
    item->Leave();
  }
  EXPECT_TRUE(agenda.Empty());
}

TEST_F(Kernel, AResultIsSetOnceAndItsWaitersEndWithItsOwner) {
  auto* machine = new Panel(clock);
  machine->Collect().Detach();
  EXPECT_TRUE(machine->answer.Set(5));
  EXPECT_FALSE(machine->answer.Set(6));
  EXPECT_EQ(TakeLog(), "5");
  {
    auto held = machine->Count(3);
  }
  EXPECT_EQ(TakeLog(), "c");
  machine->Destroy();
  auto* asking = new Panel(clock);
  asking->Collect().Detach();
  asking->Destroy();
}

Task<> WaitForWhatNobodyElseHolds(Panel& panel) {
  const auto answer = std::make_shared<Promised<long>>(panel);
  co_await *answer;
  story += "never";
}

// A task may own the result that it awaits. If that result is freed too early, only the address sanitizer notices.
TEST_F(Kernel, AResultHeldOnlyByItsWaitingTaskEndsWithThatTask) {
  auto* machine = new Panel(clock);
  WaitForWhatNobodyElseHolds(*machine).Detach();
  machine->Destroy();
}

}  // namespace
