#pragma once

#include "engine/ui/layout.h"

// Adds a caption above a text that the game fills in. While the text is a plain number, the caption says what the
// number means.
class Captioned : public Arranging {
 public:
  std::string caption;  // if empty, the caption is guessed from the number's format
  int largest = 30;     // font size of the number

  static void AddTo(Node& value, std::string caption, int largest);
  void Arrange() override;
  void CopyFrom(const Component& other) override;

 protected:
  std::uint64_t Signature() const override;
};
