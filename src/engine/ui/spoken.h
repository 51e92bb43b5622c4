#pragma once
// Makes texts for players from the names of elements. The names contain words of programmers, which are replaced or
// left out.

#include <string>
#include <string_view>

// Returns the text for a name: "TextFreeTimes" gives "Free games", "lCoin2" gives "Coins 2", "ContentValue" gives "".
// KnownWords: uses only words from the built-in list. This is for captions of numbers, since other words may only say
// where an element is.
enum class Spoken { AllWords, KnownWords };
std::string SpokenOf(std::string_view name, Spoken which = Spoken::AllWords);

// Guesses what a number means from its format: "03:20:00" gives "Time left". Returns nothing for a text with words.
std::string_view SpokenOfValue(std::string_view value);
