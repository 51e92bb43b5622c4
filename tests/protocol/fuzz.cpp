// Mutated encodings of all messages, to be built with sanitizers: fuzz [inputs]. What parses must survive a round trip.
// libprotobuf judges a few inputs differently: it cuts tags of over 32 bits, refused here, and refuses lengths written
// in over five bytes, accepted here.
#include "oracle.h"

#include <cstdio>
#include <cstdlib>

int main(int argc, char** argv) {
  const long inputs = argc > 1 ? std::atol(argv[1]) : 1'000'000;
  Oracle oracle;
  auto& random = oracle.random;
  const auto pick = [&](std::size_t n) { return std::uniform_int_distribution<std::size_t>(0, n - 1)(random); };
  long accepted = 0, refusedHereOnly = 0, acceptedHereOnly = 0;
  std::string seed;
  Oracle::Type type{};
  for (long i = 0; i < inputs; ++i) {
    if (i % 20 == 0) {
      type = oracle.types[pick(oracle.types.size())];
      const auto message = oracle.New(type.theirs);
      oracle.Fill(*message, 3, 0.4, 2);
      seed = message->SerializePartialAsString().substr(0, 4000);
    }
    std::string bytes = seed;
    for (std::size_t n = 1 + pick(4); n > 0; --n) {
      const std::size_t at = pick(bytes.size() + 1);
      switch (pick(6)) {
        case 0:
          if (at < bytes.size()) bytes[at] = static_cast<char>(random());
          break;
        case 1:
          if (at < bytes.size()) bytes[at] ^= static_cast<char>(1 << pick(8));
          break;
        case 2:
          bytes.resize(at);
          break;
        case 3:
          bytes.insert(at, 1 + pick(12), static_cast<char>(pick(2) ? 0xFF : random()));
          break;
        case 4:
          bytes.erase(at, 1 + pick(8));
          break;
        case 5:
          bytes.insert(at, bytes.substr(pick(bytes.size() + 1), pick(64)));
          break;
      }
    }
    // An exact heap copy, so that a read past the end is seen.
    const std::vector<char> exact(bytes.begin(), bytes.end());
    const msg::Any parsed = msg::Parse(*type.ours, {exact.data(), exact.size()});
    const bool theirs = oracle.New(type.theirs)->ParsePartialFromString(bytes);
    refusedHereOnly += theirs && !parsed;
    acceptedHereOnly += !theirs && parsed;
    if (!parsed) continue;
    ++accepted;
    const std::string written = msg::Serialize(*parsed.get());
    const msg::Any again = msg::Parse(*type.ours, written);
    if (!again || !msg::Equal(*again.get(), *parsed.get()) || msg::Serialize(*again.get()) != written ||
        msg::ToText(*again.get()).empty()) {
      std::printf("%s: no round trip\n", type.ours->name.data());
      return 1;
    }
  }
  std::printf("%ld inputs, %ld accepted, %ld refused here only, %ld accepted here only\n", inputs, accepted,
              refusedHereOnly, acceptedHereOnly);
}
