#pragma once
// The jackpots of a spin of the base game. Whatever follows, the machine doesn't show them to who comes back: what he
// hasn't collected by then he is told of at his next login.

#include <cstdint>

namespace UntoldJackpots {

// An answer has brought them. A machine that leads back to its turn tells of them itself.
void Keep(std::int64_t coins);
void Saw(std::int64_t coins);  // he has collected one of them
void SawAll();                 // the turn has come to its end before him
void HandOver();               // he has left them, and Untold tells of them

}  // namespace UntoldJackpots
