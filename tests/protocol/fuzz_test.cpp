// Parses damaged messages of all types. If a message can be parsed, writing and parsing it again must give the same.
// The sanitizers notice all other mistakes. FUZZ_INPUTS=100000 tests more inputs.
#include <gtest/gtest.h>

#include <cstdlib>

#include "oracle.h"

namespace {

class Mutator {
 public:
  explicit Mutator(std::mt19937_64& random) : random_(random) {}

  std::string operator()(std::string bytes) {
    for (std::size_t n = 1 + Pick(4); n > 0; --n) Change(bytes);
    return bytes;
  }
  std::size_t Pick(std::size_t n) { return std::uniform_int_distribution<std::size_t>(0, n - 1)(random_); }

 private:
  void Change(std::string& bytes) {
    const std::size_t at = Pick(bytes.size() + 1);
    switch (Pick(6)) {
      case 0:
        bytes.replace(at, 1, 1, static_cast<char>(random_()));
        break;
      case 1:
        if (at < bytes.size()) bytes[at] ^= static_cast<char>(1 << Pick(8));
        break;
      case 2:
        bytes.resize(at);
        break;
      case 3:
        bytes.insert(at, 1 + Pick(12), static_cast<char>(Pick(2) ? 0xFF : random_()));
        break;
      case 4:
        bytes.erase(at, 1 + Pick(8));
        break;
      case 5:
        bytes.insert(at, bytes.substr(Pick(bytes.size() + 1), Pick(64)));
        break;
    }
  }

  std::mt19937_64& random_;
};

TEST(Oracle, MutatedInputsDoNoHarm) {
  const char* wanted = std::getenv("FUZZ_INPUTS");
  const long inputs = wanted ? std::atol(wanted) : 30'000;
  Oracle oracle;
  Mutator mutate(oracle.random);
  std::string seed;
  Oracle::Type type{};
  long accepted = 0;
  for (long i = 0; i < inputs; ++i) {
    if (i % 20 == 0) {
      type = oracle.types[mutate.Pick(oracle.types.size())];
      const auto message = oracle.New(type.theirs);
      oracle.Fill(*message, 3, 0.4, 2);
      seed = message->SerializePartialAsString().substr(0, 4000);
    }
    // Copies the bytes to a block of memory with exactly their size. So the address sanitizer notices if the parser
    // reads beyond their end.
    const std::string bytes = mutate(seed);
    const std::vector<char> exact(bytes.begin(), bytes.end());
    const msg::Any parsed = msg::Parse(*type.ours, {exact.data(), exact.size()});
    if (!parsed) continue;
    ++accepted;
    const std::string written = msg::Serialize(*parsed.get());
    const msg::Any again = msg::Parse(*type.ours, written);
    ASSERT_TRUE(again) << type.ours->name;
    ASSERT_TRUE(msg::Equal(*again.get(), *parsed.get())) << type.ours->name;
    ASSERT_EQ(msg::Hash(*again.get()), msg::Hash(*parsed.get())) << type.ours->name;
    ASSERT_EQ(msg::Serialize(*again.get()), written) << type.ours->name;
    ASSERT_FALSE(msg::ToText(*again.get()).empty());
  }
  EXPECT_GT(accepted, inputs / 10);
}

}  // namespace
