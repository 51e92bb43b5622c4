#include "promises.h"

#include <fstream>
#include <nlohmann/json.hpp>
#include <regex>

using nlohmann::json;

static std::optional<Promise> PromiseIn(const json& rule) {
  static const std::regex kSymbol("symbol_([0-9]+)$"), kCount("^(.*?[.] )?([0-9]|Three|Two|Six)\\b"),
      kEach("([3-5]), 4 or 5 .*win ([0-9]+), ([0-9]+) or ([0-9]+) free games"),
      kWins("([3-5])[^,.]* win ([0-9]+)\\b(?! to)"), kBrings("free games|lock in place|turn |start |open ");
  const std::string picture = rule.value("picture", ""),
                    words = rule.value("head", "") + ". " + rule.value("words", "");
  std::smatch symbol, count, each;
  if (!std::regex_search(picture, symbol, kSymbol) || !std::regex_search(words, count, kCount) ||
      !std::regex_search(words, kBrings))
    return {};
  const std::map<std::string, int> kWords = {{"Two", 2}, {"Three", 3}, {"Six", 6}};
  const auto word = kWords.find(count[2]);
  Promise promise{.symbol = std::stoi(symbol[1]), .count = word == kWords.end() ? std::stoi(count[2]) : word->second};
  if (std::regex_search(words, each, kEach)) {
    for (int i = 0; i < 3; ++i) promise.freeGames[3 + i] = std::stoi(each[std::size_t(2 + i)]);
  } else if (words.find("free games") != words.npos) {
    for (std::sregex_iterator win(words.begin(), words.end(), kWins), end; win != end; ++win)
      promise.freeGames[std::stoi((*win)[1])] = std::stoi((*win)[2]);
  }
  return promise;
}

std::vector<Promise> PromisesOf(const std::string& machine) {
  std::vector<Promise> promises;
  const std::string file = "content/resources/themes/theme" + machine + "/UIPayTable_" + machine + ".layout";
  const json panel = json::parse(std::ifstream(file));
  for (const json& page : panel.at("children"))
    for (const json& rule : page.value("children", json::array()))
      if (rule.value("part", "") == "pay_rule")
        if (const auto promise = PromiseIn(rule)) promises.push_back(*promise);
  return promises;
}
