#pragma once
// Makes texts for players from the names of elements. The names contain words of programmers, which are replaced or
// left out.

#include <string>
#include <string_view>

// Turns an element's name into a text: "TextFreeTimes" gives "Free games". With KnownWords, uses only words from the
// built-in list.
enum class Spoken { AllWords, KnownWords };
std::string SpokenOf(std::string_view name, Spoken which = Spoken::AllWords);

// Guesses what a number means from its format: "03:20:00" gives "Time left". Returns nothing for a text with words.
std::string_view SpokenOfValue(std::string_view value);
