#pragma once
// A bar below each column of the free games collects coins, and pays them at the end.

#include "api/base_classes.h"
#include "engine/element.h"
#include "themes/theme10052/define.h"

namespace Theme10052 {

class Bars : public AbstractMonoController {
 public:
  static constexpr int kLevels = 3;
  using Columns = std::vector<BalloonFair::Column>;

  void Show(Columns columns, std::int64_t bet);
  void Add(int column, int coins, int tenths);
  void Multiply(int times);
  const Columns& All() const { return columns_; }
  std::int64_t CoinsOf(int column) const { return bet_ * columns_[std::size_t(column)].tenths / 10; }
  Node* PlaceOf(int column) { return bars[column].Get(); }
  void Empty(int column);

 private:
  Elements<Node> bars{*this, "Bar{}", kReels};
  void Write(int column, bool hasZero = false);
  Columns columns_ = Columns(kReels);
  std::int64_t bet_ = 0;
};

}  // namespace Theme10052
