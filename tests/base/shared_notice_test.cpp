#include "base/shared_notice.h"

#include <gtest/gtest.h>

#include <thread>

namespace {

TEST(SharedNotice, ListenersJoinAndLeaveOnAnyThreadWhileItIsCalled) {
  SharedNotice<int> notice;
  int heard = 0;
  notice.Add([&](int value) { heard += value; });
  std::atomic<int> late = 0;
  std::vector<std::thread> threads;
  for (int i = 0; i < 4; ++i)
    threads.emplace_back([&] {
      for (int n = 0; n < 500; ++n) {
        const int number = notice.Add([&](int) { ++late; });
        if (n > 0) notice.Remove(number);
      }
    });
  for (int i = 0; i < 1000; ++i) notice(1);
  for (std::thread& thread : threads) thread.join();
  EXPECT_EQ(heard, 1000);
  late = 0;
  notice(0);
  EXPECT_EQ(late, 4);
}

}  // namespace
