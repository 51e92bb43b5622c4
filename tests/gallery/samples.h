#pragma once
// Texts for testing widgets, such as very long ones. Every widget must be able to show them.

#include <string_view>

struct Sample {
  std::string_view name, text;
};
inline constexpr Sample kTexts[] = {
    {"Short", "Saved"},
    {"Usual", "The server is busy. Please try again in a few minutes."},
    {"Long",
     "Your connection was lost while the reels were still turning. The spin has been finished by the server, and what "
     "you won has been added to your balance; it will be shown as soon as you are back in the machine. If that does "
     "not "
     "happen within some minutes, please write to our support and tell them the time at which you played."},
    {"Scripts", "Добро пожаловать! 😀🎰💎 欢迎回来 ようこそ 환영합니다 Καλώς ήρθατε"},
    {"OneWord", "Donaudampfschifffahrtselektrizitaetenhauptbetriebswerkbauunterbeamtengesellschaft"},
};
