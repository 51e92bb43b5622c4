// Measures how fast the game's messages are parsed and serialized. Does the same with libprotobuf's classes and the
// same bytes, for comparison.
#include <benchmark/benchmark.h>
#include <google/protobuf/text_format.h>

#include <fstream>
#include <iterator>

#include "PlatData.pb.h"
#include "ThemeCommon.pb.h"
#include "protocol/PlatData.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/oracle.h"

namespace {

template <class Theirs>
std::string FromText(const std::string& name) {
  std::ifstream file(SAMPLES "/" + name);
  if (!file) throw std::runtime_error(name);
  Theirs message;
  if (!pb::TextFormat::ParseFromString({std::istreambuf_iterator<char>(file), {}}, &message))
    throw std::runtime_error(name);
  return message.SerializePartialAsString();
}

// A message with long lists of every kind, like that of a player who has played for years.
std::string LargeInformation() {
  judge::PlatEvent::Rsp_GetPlatInfo message;
  Oracle().Fill(message, 8, 0.95, 9, false);
  return message.SerializePartialAsString();
}

template <class Ours, class Theirs>
void Compare(const std::string& name, const std::string& bytes) {
  const auto add = [&](const char* what, auto run) {
    benchmark::RegisterBenchmark((name + "/" + what).c_str(), [bytes, run](benchmark::State& state) {
      run(state, bytes);
      state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * bytes.size()));
    });
  };
  add("parse", [](auto& state, const std::string& bytes) {
    for (auto _ : state) benchmark::DoNotOptimize(msg::Parse<Ours>(bytes));
  });
  add("parse, libprotobuf", [](auto& state, const std::string& bytes) {
    for (auto _ : state) {
      Theirs message;
      benchmark::DoNotOptimize(message.ParsePartialFromString(bytes));
    }
  });
  add("serialize", [](auto& state, const std::string& bytes) {
    const msg::Sub<Ours> message = msg::Parse<Ours>(bytes);
    for (auto _ : state) benchmark::DoNotOptimize(msg::Serialize(*message));
  });
  add("serialize, libprotobuf", [](auto& state, const std::string& bytes) {
    Theirs message;
    message.ParsePartialFromString(bytes);
    for (auto _ : state) benchmark::DoNotOptimize(message.SerializePartialAsString());
  });
  add("both", [](auto& state, const std::string& bytes) {
    for (auto _ : state) benchmark::DoNotOptimize(msg::Serialize(*msg::Parse<Ours>(bytes)));
  });
  add("both, libprotobuf", [](auto& state, const std::string& bytes) {
    for (auto _ : state) {
      Theirs message;
      message.ParsePartialFromString(bytes);
      benchmark::DoNotOptimize(message.SerializePartialAsString());
    }
  });
}

const bool added = [] {
  using Info = PlatEvent::Rsp_GetPlatInfo;
  Compare<Slot2::Rsp_Spin, judge::Slot2::Rsp_Spin>("spin", FromText<judge::Slot2::Rsp_Spin>("spin.txt"));
  Compare<Info, judge::PlatEvent::Rsp_GetPlatInfo>(
      "small platform information", FromText<judge::PlatEvent::Rsp_GetPlatInfo>("platform_information.txt"));
  Compare<Info, judge::PlatEvent::Rsp_GetPlatInfo>("large platform information", LargeInformation());
  return true;
}();

}  // namespace
