#pragma once
// Makes texts for players from the names of elements: with words of the players' language, not of the code.

#include <string>
#include <string_view>

// "TextFreeTimes" gives "Free games", "lCoin2" gives "Coins 2", "ContentValue" gives "". KnownWords: only words from
// the list, for captions of numbers, because other words may describe a place.
enum class Spoken { AllWords, KnownWords };
std::string SpokenOf(std::string_view name, Spoken which = Spoken::AllWords);

// Guesses what a number means from its format: "03:20:00" gives "Time left". Empty for a text with words.
std::string_view SpokenOfValue(std::string_view value);
