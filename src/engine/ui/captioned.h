#pragma once

#include "engine/ui/layout.h"

// Below a text that the game fills in: as long as that is a mere number, it stands above it and tells what it counts.
class Captioned : public Arranging {
 public:
  std::string caption;  // empty: the number's form tells
  int largest = 30;     // letters of the number

  static void AddTo(Node& value, std::string caption, int largest);
  void Arrange() override;
  void CopyFrom(const Component& other) override;

 protected:
  std::uint64_t Signature() const override;
};
