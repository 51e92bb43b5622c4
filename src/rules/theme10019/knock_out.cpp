#include "rules/theme10019/knock_out.h"

namespace KnockOut {

void Square::Out(int place, std::int64_t wins) {
  isOut.at(std::size_t(place)) = true;
  times.at(std::size_t(place)) += credits.at(std::size_t(place)) * wins;
}

std::vector<int> Square::Blow(int code, int round) {
  std::vector<int> gone;
  for (int place = 0; place < kPlayers; ++place)
    if (IsOn(code, place) && !isOut[std::size_t(place)]) gone.push_back(place);
  for (const int place : gone) Out(place, kTimes.at(std::size_t(round)));
  return gone;
}

void Square::Double(std::span<const int> places) {
  for (const int place : places)
    if (place == kTop)
      top *= 2;
    else
      credits.at(std::size_t(place)) *= 2;
}

void Square::DrawOut(int place) { Out(place, kTimes[kWinds]); }

std::vector<int> Square::Left() const {
  std::vector<int> left;
  for (int place = 0; place < kPlayers; ++place)
    if (!isOut[std::size_t(place)]) left.push_back(place);
  return left;
}

}  // namespace KnockOut
