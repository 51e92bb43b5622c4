#pragma once

#include <vector>

#include "engine/element.h"

// A lottery ticket with its three numbers. Drawn numbers are marked.
class LottyNode : public Component {
 public:
  static constexpr int kNumbers = 3;

  void SetNum(const std::vector<std::int32_t>& numbers) {
    for (int i = 0; i < kNumbers; ++i) {
      numTxt[i]->Show(i < int(numbers.size()));
      if (i < int(numbers.size())) numTxt[i]->SetText(std::to_string(numbers[i]));
      circle[i]->SetActive(false);
    }
  }
  void Mark(int place) { circle[place]->SetActive(true); }

 private:
  Elements<Text> numTxt{*this, "num{}", kNumbers};
  Elements<Node> circle{*this, "circle{}", kNumbers};
};
