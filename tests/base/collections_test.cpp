#include <gtest/gtest.h>

#include "base/dict.h"
#include "base/object_pool.h"

namespace {

std::string KeysOf(const auto& map) {
  std::string keys;
  for (const auto& [key, value] : map) keys += key;
  return keys;
}

TEST(Dict, ReadsMissingKeysAsDefaults) {
  Dict<std::string, int> dict;
  dict.Add("a", 1);
  EXPECT_THROW(dict.Add("a", 2), std::invalid_argument);
  EXPECT_EQ(dict.Get("b"), 0);
  int value = 7;
  EXPECT_FALSE(dict.TryGetValue("b", value));
  EXPECT_EQ(value, 0);
  EXPECT_EQ(dict.Count(), 1);
}

TEST(Dict, KnowsItsFirstAndLastEntry) {
  Dict<std::string, int> dict;
  EXPECT_FALSE(dict.First());
  EXPECT_FALSE(dict.Last());
  EXPECT_THROW(dict.FirstKey(), std::out_of_range);
  EXPECT_THROW(dict.RemoveLast(), std::out_of_range);
  for (const char* key : {"a", "b", "c"}) dict.Add(key, key[0]);
  dict.Remove("b");
  dict.Add("d", 5);
  EXPECT_EQ(KeysOf(dict), "adc");
  EXPECT_EQ(dict.LastKey(), "c");
  dict.RemoveLast();
  EXPECT_EQ(dict.Last()->ToString(), "CKeyValuePair<String,Int32>(d, 5)");
  dict.RemoveFirst();
  EXPECT_EQ(KeysOf(dict), "d");
}

TEST(Dict, SortsItselfOrKeepsItsOrder) {
  Dict<std::string, int> dict;
  dict.Add("a", 3);
  dict.Add("b", 1);
  dict.Add("c", 2);
  auto clone = dict.Clone();
  EXPECT_EQ(&dict.Sort([](const auto& x, const auto& y) { return x.Value - y.Value; }), &dict);
  EXPECT_EQ(KeysOf(dict), "bca");
  EXPECT_THROW(clone.Sort([](const auto&, const auto&) -> int { throw std::runtime_error("no order"); }),
               std::runtime_error);
  EXPECT_EQ(KeysOf(clone), "abc");
}

TEST(Dict, IsFilledAndReadWithoutItsTypes) {
  Dict<std::string, int> dict;
  IDict& untyped = dict;
  untyped.AddObject(std::string("a"), 1);
  EXPECT_THROW(untyped.AddObject(std::string("b"), 1.5), std::bad_any_cast);
  ASSERT_EQ(untyped.Count(), 1);
  EXPECT_EQ(std::any_cast<int>(untyped.Objects()[0].second), 1);
  EXPECT_EQ(dict.Get("a"), 1);
}

TEST(Maps, CanBeChangedInAChainOfCalls) {
  SlotMap<std::string, int> map{{"a", 1}, {"b", 2}};
  using namespace DictionaryExtension;
  EXPECT_EQ(&TryAdd(AddOrReplace(AddAndReplace(map, "a", 5), "c", 6), "b", 7), &map);
  EXPECT_EQ(KeysOf(map), "abc");
  EXPECT_EQ(map.Get("a") * 100 + map.Get("b") * 10 + map.Get("c"), 526);
}

TEST(ObjectPool, HandsOutTheLastReleasedFirst) {
  std::string story;
  TObjectPool<char> pool([&] { return std::make_shared<char>('n'); }, [&](char& c) { story += c; },
                         [&](char& c) { story += char(std::toupper(c)); });
  const auto a = std::make_shared<char>('a'), b = std::make_shared<char>('b');
  pool.Free(a);
  pool.Free(a);  // does nothing, because this object is already the top one in the pool
  pool.Free(b);
  EXPECT_EQ(pool.Alloc(), b);
  EXPECT_EQ(pool.Alloc(), a);
  EXPECT_EQ(*pool.Alloc(), 'n');
  pool.Free(a);
  pool.Free(b);
  pool.Destroy();
  EXPECT_EQ(story, "ababBA");
  EXPECT_EQ(*pool.Alloc(), 'n');
  EXPECT_EQ(TObjectPool<char>().Alloc(), nullptr);
}

TEST(ObjectPool, IsSharedByAllThreads) {
  struct Record {
    std::atomic<int> users = 0;
  };
  std::atomic<bool> shared = false;
  std::vector<std::thread> threads;
  for (int i = 0; i < 4; ++i)
    threads.emplace_back([&] {
      for (int n = 0; n < 2000; ++n) {
        const auto record = ObjectPool<Record>::Get();
        if (++record->users != 1) shared = true;
        --record->users;
        ObjectPool<Record>::Release(record);
      }
    });
  for (std::thread& thread : threads) thread.join();
  EXPECT_FALSE(shared);
}

}  // namespace
