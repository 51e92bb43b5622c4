#include "tools/by_chance.h"

#include <filesystem>
#include <regex>

#include "engine/folders.h"
#include "engine/log.h"
#include "gateway/play/machine_session.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "protocol/all_schemas.h"
#include "protocol/fields.h"

using namespace Slot2;

namespace {

// A small number in the server's reply to a spin. It may be a kind, a prize, a symbol, or a count.
struct Fact {
  std::string field;
  std::int64_t value = 0;
  auto operator<=>(const Fact&) const = default;
};
using Facts = std::set<Fact>;

constexpr std::string_view kJackpot = ".jpWin.jpId", kOwn = ".own.", kCount = " (count)", kFeatures = "featureList";

class Reader {
 public:
  explicit Reader(const SlotMachine& machine) {
    const std::string name = "Theme" + std::to_string(machine.gameType) + ".proto";
    for (const msg::FileType* file : kAllSchemas)
      if (file->name == name) own_ = file->messages;
  }

  Facts Read(const Rsp_Spin& answer) const {
    const bool isFree = answer.curFeature == FEATURE_FREE_GAME;
    const std::string step = isFree ? "free spin: " : "";
    const auto has = [&](std::int32_t feature) { return std::ranges::count(answer.featureList, feature) != 0; };
    std::int64_t features = 0;
    for (const std::int32_t feature : answer.featureList) features = 10 * features + feature;
    Facts facts{{step + std::string(kFeatures), features}};
    if (!isFree) Read(*answer.themeInfo, "themeInfo", facts);
    if (has(FEATURE_FREE_GAME)) Read(*answer.freeGame, step + "freeGame", facts);
    if (has(FEATURE_BONUS_GAME)) Read(*answer.bonusGame, "bonusGame", facts);
    if (has(FEATURE_PICK_GAME)) Read(*answer.pickGame, "pickGame", facts);
    if (answer.mapInfo) Read(*answer.mapInfo, "mapInfo", facts);
    return facts;
  }

 private:
  void Read(const msg::Message& message, const std::string& path, Facts& facts) const {
    // Fields with positions, and fields that follow from other fields. They say nothing about an outcome.
    constexpr std::string_view kIgnoredFields[] = {"upWheel", "downWheel", "winPos",         "winLines",    "winWays",
                                                   "jpShow",  "freeSpins", "totalFreeSpins", "awardPreview"};
    for (const msg::FieldInfo& field : msg::TypeOf(message).fields) {
      const std::string name = path + '.' + field.name;
      if (std::ranges::count(kIgnoredFields, std::string_view(field.name)) != 0) continue;
      if (field.kind == msg::Kind::Message)
        ReadParts(message, field, name, facts);
      else if (field.kind == msg::Kind::Bytes)
        ReadOwn(message, field, path, facts);
      else
        ReadNumbers(message, field, name, facts);
    }
  }
  void ReadParts(const msg::Message& message, const msg::FieldInfo& field, const std::string& name,
                 Facts& facts) const {
    if (field.message == &TPosition::kType) return;
    if (field.repeated) {
      for (const msg::Any& part : msg::Access::Items(message, field)) Read(*part.get(), name, facts);
    } else if (const auto& part = msg::Access::At<msg::Any>(message, field)) {
      Read(*part.get(), name, facts);
      if (const auto wheel = part.as<TWheelInfo>(); wheel && name.find(kOwn) == std::string::npos)
        CountSpecials(*wheel, name, facts);
    }
  }
  // Counts special symbols of each kind. Their numbers show the kind: wilds begin at 1000, scatters at 2000, and so on.
  static void CountSpecials(const TWheelInfo& wheel, const std::string& name, Facts& facts) {
    constexpr std::int32_t kKind = 1000;
    std::map<std::int32_t, std::int64_t> counts;
    for (const auto& reel : wheel.reels)
      for (const std::int32_t symbol : reel->symbols) ++counts[symbol / kKind * kKind];
    for (const auto& [kind, count] : counts)
      if (kind > 0) facts.insert({name + ' ' + std::to_string(kind) + std::string(kCount), count});
  }
  // Reads the message that only this machine has. It is packed into a message that all machines have. If that is
  // "Slot2.TFreeGame", the machine's own message has a name that also ends with "FreeGame".
  void ReadOwn(const msg::Message& message, const msg::FieldInfo& field, const std::string& path, Facts& facts) const {
    const std::string_view part = msg::TypeOf(message).name.substr(std::string_view("Slot2.T").size());
    const auto type = std::ranges::find_if(own_, [&](const auto* own) { return own->name.ends_with(part); });
    if (type == own_.end()) return;
    if (const msg::Any own = msg::Parse(**type, msg::Access::At<msg::Value<std::string>>(message, field).value))
      Read(*own.get(), path + ".own", facts);
  }
  static void ReadNumbers(const msg::Message& message, const msg::FieldInfo& field, const std::string& name,
                          Facts& facts) {
    constexpr std::int64_t kMaxValue = 10'000;  // larger numbers are amounts of coins, which are ignored
    msg::WithType(field.kind, [&]<class T>(const T&) {
      if constexpr (std::is_integral_v<T>) {
        const auto note = [&](std::int64_t value) {
          if (value != 0 && value < kMaxValue) facts.insert({name, value});
        };
        if (!field.repeated) return note(msg::Access::At<msg::Value<T>>(message, field).value);
        const auto& all = msg::Access::At<std::vector<T>>(message, field);
        for (const T value : all) note(value);
        if (!all.empty() && !name.ends_with(".symbols"))
          facts.insert({name + std::string(kCount), std::int64_t(all.size())});
      }
    });
  }

  std::span<const msg::MessageType* const> own_;
};

// The wishes that the comments of a source file describe, such as "figures 1 3", and all numbers in these comments.
struct DescribedWishes {
  std::vector<std::string> wishes;
  std::set<int> numbers;
};

std::map<std::string, DescribedWishes> WishesIn(const std::string& file, const SlotMachine& machine) {
  static const std::regex kComment("\n *//([^\n]*)"), kPart("\"([a-z][a-z0-9 ]*)\"([^\"]*)"), kNumber("[0-9]+");
  const std::string text = ReadFile(file).value_or("");
  const std::sregex_iterator end;
  std::string comments;
  for (std::sregex_iterator line(text.begin(), text.end(), kComment); line != end; ++line) comments += (*line)[1];
  std::map<std::string, DescribedWishes> told;
  for (std::sregex_iterator part(comments.begin(), comments.end(), kPart); part != end; ++part) {
    const std::string wish = (*part)[1], all = (*part)[0], name = Wish(wish).what;
    if (!machine.Knows(Wish(wish))) continue;
    told[name].wishes.push_back(wish);
    for (std::sregex_iterator number(all.begin(), all.end(), kNumber); number != end; ++number)
      told[name].numbers.insert(std::stoi(number->str()));
  }
  return told;
}

class Search {
 public:
  std::vector<RareOutcome> found;

  Search(const std::string& folder, int spins, int rarerThan)
      : machine_(SlotMachine::Load(folder + "/rules.json")), reader_(*machine_), maxTimes_(spins / rarerThan) {
    constexpr std::int64_t kMillisOfSpin = 4000;
    constexpr std::size_t kGames = 3;
    constexpr int kFreeSpinInterval = 1000;
    Rng rng(1);
    MachineSession session = FirstRound(rng);
    int freeSpins = 0;
    for (int spin = 0; spin < spins; ++spin)
      session.PlayTurn(machine_->bets.back(), {}, kNow + spin * kMillisOfSpin, rng, [&] {
        for (const Fact& fact : reader_.Read(*session.last)) ++times_[fact];
        if (session.HasFreeSpin() && freeSpins++ % kFreeSpinInterval == 0 && freeGames_.size() < kGames)
          freeGames_.push_back(session);
      });
    for (const auto& [fact, times] : times_)
      if (fact.field.ends_with(kJackpot)) jackpots_.insert(fact.value);
    auto all = WishesIn(folder + "/machine.cpp", *machine_);
    for (const auto& shared : std::filesystem::directory_iterator("gateway/play"))
      all.merge(WishesIn(shared.path(), *machine_));
    for (const auto& [name, told] : all)
      for (const bool isFree : {false, true}) Try(name, told, isFree);
  }

 private:
  static constexpr std::int64_t kNow = 1'700'000'000'000;

  MachineSession FirstRound(Rng& rng) const {
    MachineSession session{.machine = machine_.get()};
    session.Begin(rng);
    return session;
  }

  void Try(const std::string& name, const DescribedWishes& told, bool isFree) {
    // If the wish has no number, ignores how many symbols of a kind there are. Any wished result may have more of them
    // than usual.
    const auto counts = [](const Fact& fact) { return fact.field.ends_with(kCount); };
    for (const std::string& wish : told.wishes) {
      Facts facts = Brought(wish, isFree);
      if (Wish(wish).numbers.empty()) std::erase_if(facts, counts);
      Note(name, wish, facts);
    }

    // Tries the wish with other numbers, too. The numbers above kHighestMeaning mean nothing to any machine. If a field
    // still changes with them, it only repeats the wish's number, and is ignored.
    constexpr int kHighestMeaning = 26, kNumbers = 31, kMaxFailed = 3;
    std::set<int> numbers = told.numbers;
    for (int number = 0; number < kNumbers; ++number) numbers.insert(number);
    std::map<int, Facts> brought;
    std::map<std::string, int> repeated;
    failed_ = 0;
    for (const int number : numbers) {
      if (failed_ >= kMaxFailed) break;
      brought[number] = Brought(name + ' ' + std::to_string(number), isFree);
      for (const Fact& fact : brought[number]) repeated[fact.field] += number > kHighestMeaning && number < kNumbers;
    }
    for (auto& [number, facts] : brought) {
      std::erase_if(facts, [&](const Fact& fact) {
        return counts(fact) || (repeated[fact.field] > 1 && !told.numbers.contains(number));
      });
      Note(name, name + ' ' + std::to_string(number), facts);
    }
  }

  // Returns what this wish always brings, but normal spins hardly ever do.
  Facts Brought(const std::string& wish, bool isFree) {
    constexpr std::uint64_t kTries = 3;
    Facts always;
    for (std::uint64_t time = 0; time < kTries; ++time) {
      const Facts facts = Wished(Wish(wish), isFree, time);
      if (time == 0) always = facts;
      std::erase_if(always, [&](const Fact& fact) { return !facts.contains(fact); });
      if (always.empty()) return {};
    }
    // Ignores jackpots that normal spins never win. They are reported by another program: `odds 10000`.
    bool wins = false;
    for (const Fact& fact : always) {
      if (!fact.field.ends_with(kJackpot)) continue;
      if (!jackpots_.contains(fact.value)) return {};
      wins = true;
    }
    std::erase_if(always, [&](const Fact& fact) { return Times(fact) > (wins ? 0 : maxTimes_); });
    return always;
  }
  // Plays a spin with a wished result. Returns nothing if the machine can't fulfil the wish.
  Facts Wished(const Wish& wish, bool isFree, std::uint64_t time) {
    constexpr std::chrono::milliseconds kMaxTime{200};
    const auto begin = std::chrono::steady_clock::now();
    bool hasFailed = false;
    SetLogHook([&](LogLevel, const std::string&, const std::string&) { hasFailed = true; });
    Facts facts;
    try {
      Rng rng(100 + time);
      if (!isFree) {
        MachineSession session = FirstRound(rng);
        session.PlayTurn(machine_->bets.back(), wish, kNow, rng, [&] { facts.merge(reader_.Read(*session.last)); });
      } else if (!freeGames_.empty()) {
        MachineSession session = freeGames_[time % freeGames_.size()];
        session.FreeSpin(wish, kNow, rng);
        facts = reader_.Read(*session.last);
      }
    } catch (const std::exception&) {  // the machine can't fulfil the wish
      facts.clear();
    }
    SetLogHook({});
    if (hasFailed) facts.clear();
    // A slow wish counts as failed. Its number may be a count of something, and higher numbers would take longer and
    // longer.
    failed_ += hasFailed || std::chrono::steady_clock::now() - begin > kMaxTime;
    return facts;
  }

  // Adds an outcome to `found`. It is described by the fact that normal spins bring least often, preferably one from
  // the machine's own message.
  void Note(const std::string& name, const std::string& wish, const Facts& facts) {
    const auto rank = [&](const Fact& fact) {
      const bool isOwn = fact.field.find(kOwn) != std::string::npos || fact.field.ends_with(kFeatures);
      return std::tuple(!isOwn, fact.field.ends_with(kCount), Times(fact), fact.field.size());
    };
    const auto best = std::ranges::min_element(facts, {}, rank);
    if (best == facts.end() || !noted_.insert(*best).second) return;
    auto outcome = std::ranges::find_if(
        found, [&](const RareOutcome& one) { return Wish(one.wish).what == name && one.field == best->field; });
    if (outcome == found.end()) outcome = found.insert(outcome, {.wish = wish, .field = best->field});
    outcome->times[best->value] = Times(*best);
  }
  int Times(const Fact& fact) const {
    const auto times = times_.find(fact);
    return times == times_.end() ? 0 : times->second;
  }

  std::unique_ptr<SlotMachine> machine_;
  Reader reader_;
  int maxTimes_;
  std::map<Fact, int> times_;  // how often normal spins brought each fact
  std::set<std::int64_t> jackpots_;
  // Free games that normal spins have won; wishes for free games are tried there.
  std::vector<MachineSession> freeGames_;
  int failed_ = 0;  // number of wishes that failed or took too long
  Facts noted_;
};

}  // namespace

std::vector<RareOutcome> RareOutcomes(const std::string& folder, int spins, int rarerThan) {
  return Search(folder, spins, rarerThan).found;
}
