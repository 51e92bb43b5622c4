#pragma once

#include "engine/ui/layout.h"

// A caption above a text that the game fills in. While the text is a plain number, the caption says what is counted.
class Captioned : public Arranging {
 public:
  std::string caption;  // empty: chosen by the number's format
  int largest = 30;     // font size of the number

  static void AddTo(Node& value, std::string caption, int largest);
  void Arrange() override;
  void CopyFrom(const Component& other) override;

 protected:
  std::uint64_t Signature() const override;
};
