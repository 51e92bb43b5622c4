// Tests each message type with random content. libprotobuf writes a message, the game's code parses and writes it
// again, and libprotobuf must read the same.
#include "oracle.h"

#include <gtest/gtest.h>

TEST(Oracle, EveryMessageSurvivesTheRoundTrip) {
  Oracle oracle;
  for (const auto& [ours, theirs] : oracle.types) {
    SCOPED_TRACE(std::string(ours->name));
    for (int round = 0; round < 100; ++round) {
      const auto message = oracle.New(theirs);
      oracle.Fill(*message, 3, round % 2 ? 0.9 : 0.4, 2);
      const std::string bytes = message->SerializePartialAsString();
      const msg::Any parsed = msg::Parse(*ours, bytes);
      ASSERT_TRUE(parsed);
      const std::string again = msg::Serialize(*parsed.get());
      ASSERT_EQ(again, bytes);  // even the bytes must be the same, because both write the fields in the same order

      const auto back = oracle.New(theirs);
      ASSERT_TRUE(back->ParsePartialFromString(again));
      ASSERT_EQ(back->SerializePartialAsString(), bytes);

      const msg::Any copy = msg::Parse(*ours, "");
      msg::Merge(*copy.get(), *parsed.get());
      ASSERT_TRUE(msg::Equal(*copy.get(), *parsed.get()));
      ASSERT_EQ(msg::Hash(*copy.get()), msg::Hash(*parsed.get()));
      ASSERT_EQ(msg::Serialize(*copy.get()), bytes);
    }
  }
}
