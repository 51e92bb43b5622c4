#include "base/singleton.h"

#include <gtest/gtest.h>

#include <barrier>
#include <thread>

namespace {

std::atomic<int> made = 0;

class Service : public TSingleton<Service> {
  friend TSingleton;
  Service() {
    ++made;
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
};

TEST(Singleton, IsMadeOnceForAllThreads) {
  std::barrier together(4);
  std::set<Service*> seen;
  std::mutex lock;
  std::vector<std::thread> threads;
  for (int i = 0; i < 4; ++i)
    threads.emplace_back([&] {
      together.arrive_and_wait();
      Service* service = &Service::Instance();
      std::lock_guard guard(lock);
      seen.insert(service);
    });
  for (std::thread& thread : threads) thread.join();
  EXPECT_EQ(seen.size(), 1u);
  EXPECT_EQ(made, 1);
}

class Manager : public TBaseSingleton<Manager> {
  friend TSingleton;
  Manager() = default;
  void __OnInit() override {
    ++inits;
    self = &Instance();
    if (inits == 1) throw std::runtime_error("broken");
  }

 public:
  int inits = 0;
  Manager* self = nullptr;
  static Manager& Other() {
    auto* other = new Manager();
    PointInstanceTo(*other);
    return *other;
  }
};

TEST(Singleton, MayAskForItselfWhileItIsInitialised) {
  EXPECT_THROW(Manager::Instance(), std::runtime_error);
  Manager& manager = Manager::Instance();
  EXPECT_EQ(manager.self, &manager);
  EXPECT_EQ(manager.inits, 1);
}

TEST(Singleton, CanBePointedElsewhere) {
  try {
    Manager::Instance();
  } catch (const std::runtime_error&) {
  }
  Manager& first = Manager::Instance();
  Manager& other = Manager::Other();
  EXPECT_EQ(&Manager::Instance(), &other);
  EXPECT_EQ(&TSingleton<Manager>::Instance(), &first);
}

}  // namespace
