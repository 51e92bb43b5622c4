#pragma once
// The world hunt's own machine. Who has filled a book plays its free games here, and then goes back where he was. Four
// of the crew help him, the more of them the further the book.

namespace Theme10070 {

constexpr const char* kMachine = "10070";
constexpr int kSymbols = 11, kWild = 1001, kCoin = 2001;

enum Board { BaseBoard, LowBoard, HighBoard };
enum Crew { Dragon, Camel, Bull, Jaguar, kCrew };

}  // namespace Theme10070
