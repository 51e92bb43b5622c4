#include "sdk/net/frame_reader.h"

#include <gtest/gtest.h>

#include "gateway/gateway.h"

using namespace std::string_literals;

namespace {

// Records the bytes that a gateway sends. There is no real connection.
struct Recorder : GatewayTransport {
  explicit Recorder(std::string& bytes) : bytes(bytes) {}
  void Write(std::string_view more) override { bytes += more; }
  void Close() override {}
  void After(double, std::function<void()>) override {}
  std::string& bytes;
};

struct Reader {
  std::shared_ptr<Arrivals> arrivals = std::make_shared<Arrivals>();
  std::vector<int> reports;
  FrameReader reader{arrivals, false, [this](std::int32_t ret) { reports.push_back(ret); }};
  void Read(std::string_view bytes) { reader.OnRecvMessage(bytes); }
  std::vector<std::string> Bodies() const {
    std::vector<std::string> bodies;
    for (const NetMsg& message : arrivals->messages) bodies.push_back(message.msgBody);
    return bodies;
  }
};

std::string Frame(std::string body, std::uint8_t option = 0) {
  NetMsg message;
  message.msgHead = {.mLen = std::int32_t(body.size()) + 16, .mType = 2, .mCmd = 1, .mOption = option};
  message.msgBody = std::move(body);
  return message.ObjectToBytes();
}

}  // namespace

TEST(FrameReader, FindsEveryMessageHoweverTheBytesAreSplit) {
  std::string bytes;
  Gateway gateway;
  gateway.zipFrom = 500;
  const auto client = gateway.Welcome(std::make_unique<Recorder>(bytes));
  std::mt19937 random(1);
  std::vector<std::string> bodies;
  for (int i = 0; i < 300; ++i) {
    bodies.emplace_back(i == 100 ? 2'000'000 : random() % 1000, char(random()));
    client->Send({200}, bodies.back());
  }
  for (const std::size_t longest : {1u, 20u, 5000u, 1u << 30}) {
    Reader reader;
    for (std::string_view rest = bytes; !rest.empty();) {
      const std::size_t count = std::min(rest.size(), 1 + random() % longest);
      reader.Read(rest.substr(0, count));
      rest.remove_prefix(count);
    }
    EXPECT_TRUE(reader.Bodies() == bodies) << "pieces of up to " << longest;
  }
}

TEST(FrameReader, EndsAtAMalformedMessageAndKeepsThoseBefore) {
  std::string bomb;
  {
    std::string bytes;
    Gateway gateway;
    gateway.Welcome(std::make_unique<Recorder>(bytes))
        ->Send({200}, std::string(FrameReader::kMaxInflatedSize + 1, '\0'));
    bomb = bytes;
  }
  for (const std::string& bad : {Frame("").replace(3, 1, "\x08"), "\xFF\xFF\xFF\xFF"s + std::string(12, '\0'), bomb}) {
    Reader reader;
    reader.Read(Frame("a") + Frame("b") + bad + Frame("c"));
    reader.Read(Frame("d"));
    EXPECT_EQ(reader.Bodies(), (std::vector{"a"s, "b"s}));
    EXPECT_EQ(reader.reports, std::vector{-2});
  }
}

TEST(FrameReader, ADamagedCompressedBodyArrivesAsFarAsItGoes) {
  std::string bytes;
  Gateway gateway;
  gateway.Welcome(std::make_unique<Recorder>(bytes))->Send({200}, std::string(5000, 'x'));
  Reader reader;
  reader.Read(Frame(bytes.substr(16, bytes.size() - 16 - 12), kOptionGzip) + Frame("no gzip", kOptionGzip) +
              Frame("a"));
  const auto bodies = reader.Bodies();
  ASSERT_EQ(bodies.size(), 3u);
  EXPECT_TRUE(std::string(5000, 'x').starts_with(bodies[0]));
  EXPECT_EQ(bodies[1], "");
  EXPECT_EQ(bodies[2], "a");
}

// Reads random bytes. If the reader uses memory outside of the received bytes, the sanitizers notice it.
TEST(FrameReader, SurvivesAnyBytes) {
  std::mt19937 random(2);
  for (int run = 0; run < 2000; ++run) {
    Reader reader;
    std::string bytes = Frame(std::string(random() % 50, 'a'), kOptionGzip) + Frame("b") + Frame("c");
    for (int i = 0; i < 4; ++i) bytes[random() % bytes.size()] = char(random());
    reader.Read(bytes.substr(0, 20));
    reader.Read(bytes.substr(20));
  }
}

TEST(FrameReader, AFloodEndsTheConnectionBeforeItFillsTheMemory) {
  Reader reader;
  const std::string flood = Frame(std::string(500'000, 'f'));
  for (int i = 0; i < 1000; ++i) reader.Read(flood);
  EXPECT_EQ(reader.reports.back(), -2);
  EXPECT_LE(reader.arrivals->waiting, Arrivals::kMaxWaitingSize + 1'000'000);
  EXPECT_EQ(reader.arrivals->messages.size(), reader.reports.size());
}
