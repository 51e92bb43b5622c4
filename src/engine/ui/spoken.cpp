#include "engine/ui/spoken.h"

#include <algorithm>
#include <cctype>
#include <span>
#include <vector>

#include "engine/ui/names.h"

namespace {

struct Phrase {
  std::string_view spoken;
  std::initializer_list<std::string_view> names;  // names that mean this; their words are separated by one blank
};

constexpr Phrase kPhrases[] = {
    {"Total win", {"total win", "totalwin", "all win", "win total"}},
    {"Total bet", {"total bet"}},
    {"Average bet", {"average bet", "avg bet", "ave bet"}},
    {"Free games", {"free", "free game", "free games", "free spin", "free spins", "free times", "free time", "fg"}},
    {"Super free games", {"super free", "super free game", "super free games", "super free spin"}},
    {"Free games left", {"free left", "left free"}},
    {"Bonus game", {"bonus game"}},
    {"Bonus", {"bonus"}},
    {"Spins left", {"left spin", "left spins", "spin left", "left times", "left count", "left num", "last times"}},
    {"Spins", {"spin", "spins", "respin", "re spin", "times"}},
    {"Picks", {"pick", "picks"}},
    {"Time left",
     {"left time", "time left", "remain time", "remain", "end time", "count down", "countdown", "time", "timer", "cd"}},
    {"Coins", {"coin", "coins", "gold", "glod", "money", "cash", "balance"}},
    {"Diamonds", {"diamond", "diamonds", "gem", "gems"}},
    {"Points", {"point", "points", "score"}},
    {"Level", {"level", "lv", "lvl"}},
    {"VIP", {"vip"}},
    {"Rank", {"rank", "ranking"}},
    {"Reward", {"reward", "rewards", "award", "awards", "prize"}},
    {"Jackpot", {"jackpot", "jp", "jack pot"}},
    {"Mini", {"mini"}},
    {"Minor", {"minor"}},
    {"Major", {"major"}},
    {"Maxi", {"maxi"}},
    {"Mega", {"mega"}},
    {"Grand", {"grand"}},
    {"Win", {"win", "wins"}},
    {"Bet", {"bet", "bets"}},
    {"Multiplier", {"multiplier", "multiple", "mult", "multi", "mul"}},
    {"Progress", {"progress", "process", "pro", "percent"}},
    {"Price", {"price", "cost"}},
    {"Extra", {"extra", "add"}},
    {"Total", {"total", "sum", "all"}},
    {"Wheel", {"wheel", "turntable"}},
    {"Map", {"map"}},
    {"Round", {"round"}},
    {"Step", {"step"}},
    {"Stars", {"star", "stars"}},
    {"Keys", {"key", "keys"}},
    {"Cards", {"card", "cards"}},
    {"Loss", {"lose", "loss"}},
    {"Tickets", {"ticket", "tickets"}},
    {"Energy", {"energy"}},
    {"Days", {"day", "days"}},
    {"Members", {"member", "members"}},
    {"Players", {"player", "players"}},
    {"Friends", {"friend", "friends"}},
    {"Club", {"club"}},
    {"Gift", {"gift"}},
    {"Mission", {"mission", "task"}},
    {"Lucky", {"lucky", "luck"}},
    {"Pay table", {"pay table", "paytable"}},
    {"Rules", {"rule", "rules", "help"}},
    {"Profile", {"user info"}},
    {"Settings", {"set", "setting", "settings"}},
    {"Shop", {"shop", "store"}},
    {"Collect", {"collect", "claim", "receive", "get"}},
    {"Collect all", {"collect all", "claim all"}},
    {"Start", {"start", "begin", "enter"}},
    {"Go on", {"continue", "resume"}},
    {"On", {"on"}},
    {"Off", {"off"}},
    {"OK", {"ok", "sure", "confirm"}},
    {"Yes", {"yes", "accept", "agree"}},
    {"No", {"no", "refuse"}},
    {"Cancel", {"cancel"}},
    {"Later", {"later"}},
    {"Buy", {"buy", "pay"}},
    {"Play", {"play"}},
    {"Go", {"go", "jump"}},
    {"Stop", {"stop"}},
    {"Skip", {"skip"}},
    {"Open", {"open"}},
    {"Unlock", {"unlock", "un lock"}},
    {"Join", {"join"}},
    {"Leave", {"leave", "quit", "exit"}},
    {"Save", {"save"}},
    {"Send", {"send"}},
    {"Share", {"share"}},
    {"Invite", {"invite"}},
    {"Change", {"change"}},
    {"Delete", {"delete", "del"}},
    {"More", {"more"}},
    {"Again", {"again", "retry"}},
    {"View", {"view", "look", "detail", "details"}},
};

// Words in names that only programmers understand. They are left out; all other words count as English.
constexpr std::string_view kOfCode[] = {
    "ani",    "anim",   "anniu", "cell",  "click", "common", "content", "data",   "default", "dialog", "effect",
    "entry",  "group",  "hall",  "index", "info",  "item",   "jinbi",   "lizi",   "lobby",   "main",   "mask",
    "module", "normal", "other", "panel", "pop",   "popup",  "prefab",  "button", "slider",  "text",   "image",
    "label",  "node",   "input", "field", "prop",  "exprie", "single",  "root",   "self",    "shuzi",  "spine",
    "temp",   "theme",  "tip",   "tips",  "type",  "value",  "view",    "window", "template"};

bool IsOfLanguage(std::string_view word) {
  constexpr std::size_t kMinLetters = 3;
  return word.size() >= kMinLetters && word.find_first_of("aeiouy") != word.npos &&
         std::ranges::find(kOfCode, word) == std::end(kOfCode);
}

// The known phrase with which a list of words begins, and its number of words. The longest such phrase is used.
struct Found {
  std::string_view spoken;
  std::size_t words = 1;
};
Found PhraseAt(std::span<const std::string> words) {
  constexpr std::size_t kLongest = 4;
  for (std::size_t count = std::min(kLongest, words.size()); count > 0; --count) {
    std::string name = words[0];
    for (std::size_t i = 1; i < count; ++i) name += " " + words[i];
    for (const Phrase& phrase : kPhrases)
      if (std::ranges::find(phrase.names, name) != phrase.names.end()) return {phrase.spoken, count};
  }
  return {};
}

}  // namespace

std::string SpokenOf(std::string_view name, Spoken which) {
  // numbers with more digits are left out, since they are IDs of machines and assets
  constexpr std::size_t kMaxDigits = 2;
  const std::vector<std::string> words = WordsOf(name);
  std::string spoken;
  for (std::size_t i = 0; i < words.size();) {
    Found found = PhraseAt(std::span(words).subspan(i));
    const bool isNumber = std::isdigit(static_cast<unsigned char>(words[i][0])) != 0;
    if (isNumber ? words[i].size() <= kMaxDigits && !spoken.empty()
                 : found.spoken.empty() && which == Spoken::AllWords && IsOfLanguage(words[i]))
      found.spoken = words[i];
    i += found.words;
    if (found.spoken.empty() || spoken.ends_with(found.spoken)) continue;
    std::string next(found.spoken);
    const auto first = static_cast<unsigned char>(next[0]);
    if (next != "VIP" && next != "OK") next[0] = char(spoken.empty() ? std::toupper(first) : std::tolower(first));
    spoken += (spoken.empty() ? "" : " ") + next;
  }
  return spoken;
}

std::string_view SpokenOfValue(std::string_view value) {
  // a text with this number of letters in a row contains a word; "1.5K", "2d 03:10" and "x10" have fewer
  constexpr int kWord = 3;
  int letters = 0;
  bool hasDigit = false;
  for (const char c : value) {
    const auto byte = static_cast<unsigned char>(c);
    letters = std::isalpha(byte) || byte >= 128 ? letters + 1 : 0;
    if (letters >= kWord) return {};
    hasDigit |= std::isdigit(byte) != 0;
  }
  if (!hasDigit) return {};
  const auto has = [&](char sign) { return value.find(sign) != value.npos; };
  if (has(':')) return "Time left";
  if (has('%') || has('/')) return "Progress";
  if (has('$')) return "Price";
  return value[0] == 'x' || value[0] == 'X' ? "Multiplier" : "Amount";
}
