#pragma once
// Goods and their configuration.

struct IGoodsSystem {
 protected:
  ~IGoodsSystem() = default;
};

struct IGoodsModel {
 protected:
  ~IGoodsModel() = default;
};
