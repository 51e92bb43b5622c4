#pragma once
// What a player may read where only the name of an element is known: words of his own language, none of the code's.

#include <string>
#include <string_view>

// "TextFreeTimes" -> "Free games", "lCoin2" -> "Coins 2", "ContentValue" -> "". What a number counts is told by known
// words only: others may just as well say where it stands.
enum class Spoken { AllWords, KnownWords };
std::string SpokenOf(std::string_view name, Spoken which = Spoken::AllWords);

// What a mere number most likely is, by its form: "03:20:00" -> "Time left". Empty for words, which speak for
// themselves.
std::string_view SpokenOfValue(std::string_view value);
