#include "rules/theme10011/storm_wheel.h"

#include <algorithm>

namespace StormWheel {

Effect EffectOf(int card) {
  struct Row {
    int card;
    Effect effect;
  };
  using enum Effect::Kind;
  constexpr Row kRows[] = {{2031, {Multiplies, 3}}, {2033, {Multiplies, 4}}, {2034, {SpinsMore, 1}},
                           {2035, {Multiplies, 5}}, {2036, {Multiplies, 2}}, {2038, {Multiplies, 2}},
                           {2039, {Multiplies, 3}}, {2040, {Multiplies, 4}}, {2041, {PaysTwo, 0}}};
  for (const Row& row : kRows)
    if (row.card == card) return row.effect;
  constexpr int kThousand = 1000;
  return {Adds, card % kThousand};  // card 3016 adds 16 to a field, card 4040 adds 40
}

void Wheel::Boost(int card, std::span<const int> fields) {
  const Effect effect = EffectOf(card);
  if (effect.kind == Effect::PaysTwo) paysTwo = true;
  for (const int field : fields) {
    if (field < 0 || field >= kFields) continue;
    int& value = times[std::size_t(field)];
    if (effect.kind == Effect::Adds) value += effect.by;
    if (effect.kind == Effect::Multiplies) value *= effect.by;
    if (effect.kind == Effect::SpinsMore) spinsMore[std::size_t(field)] = true;
  }
}

static std::size_t Below(int field) { return std::size_t((field + kFields - 1) % kFields); }

int Wheel::TimesAt(int stop) const { return times.at(std::size_t(stop)) + (paysTwo ? times[Below(stop)] : 0); }
int Wheel::SpinsAt(int stop) const {
  return int(spinsMore.at(std::size_t(stop))) + int(paysTwo && spinsMore[Below(stop)]);
}

int Game::Times() const {
  Wheel wheel;
  for (std::size_t i = 0; i < std::min(cards.size(), fields.size()); ++i) wheel.Boost(cards[i], fields[i]);
  int times = 0;
  for (const int stop : stops) times += wheel.TimesAt(stop);
  return times;
}

// ---- The server's side ----

Game Draw(std::mt19937_64& chance) {
  constexpr int kDeck[] = {3016, 3017, 3018, 3019, 3020, 4020, 4025, 4030, 4035, 4040,
                           2036, 2038, 2031, 2039, 2033, 2040, 2035, 2034, 2041};
  std::vector<int> deck(std::begin(kDeck), std::end(kDeck));
  std::ranges::shuffle(deck, chance);
  Game game{.cards = {deck.begin(), deck.begin() + kPlayers},
            .others = {deck.begin() + kPlayers, deck.begin() + kCards}};
  Wheel wheel;
  std::vector<int> all(kFields);
  for (int i = 0; i < kFields; ++i) all[std::size_t(i)] = i;
  for (const int card : game.cards) {
    const Effect::Kind kind = EffectOf(card).kind;
    // Multipliers only go to the first half of the fields, which pay least.
    const auto reach = kind == Effect::Multiplies ? all.begin() + kFields / 2 : all.end();
    std::ranges::sort(all);
    std::shuffle(all.begin(), reach, chance);
    const std::size_t count = kind == Effect::Adds ? 1 + chance() % 2 : kind == Effect::PaysTwo ? 0 : 1;
    game.fields.emplace_back(all.begin(), all.begin() + std::ptrdiff_t(count));
    wheel.Boost(card, game.fields.back());
  }
  constexpr std::size_t kMaxStops = 6;
  for (int left = kSpins; left > 0 && game.stops.size() < kMaxStops; --left) {
    game.stops.push_back(int(chance() % kFields));
    left += wheel.SpinsAt(game.stops.back());
  }
  return game;
}

// Draws the multiplier for a player who risks the win once more, in tenths: 5 halves the win.
int DrawAgain(std::mt19937_64& chance) {
  constexpr int kDrawn[] = {5, 5, 5, 5, 5, 5, 7, 7, 7, 7, 7, 7, 7, 7, 8, 8, 10, 15, 18, 20, 25, 30};
  return kDrawn[chance() % std::size(kDrawn)];
}

}  // namespace StormWheel
