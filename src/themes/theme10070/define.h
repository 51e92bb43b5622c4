#pragma once
// The machine of the world hunt, a feature in which spins on all machines bring cards. A player who has filled a book
// with cards plays the book's free games here, and then returns to the previous machine. The crew helps: one member in
// the first book, all four in the last one.

namespace Theme10070 {

constexpr const char* kMachine = "10070";
constexpr int kSymbols = 11, kWild = 1001, kCoin = 2001;

enum Board { BaseBoard, LowBoard, HighBoard };
enum Crew { Dragon, Camel, Bull, Jaguar, kCrew };

}  // namespace Theme10070
