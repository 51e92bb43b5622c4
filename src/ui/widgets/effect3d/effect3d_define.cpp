#include "ui/widgets/effect3d/effect3d_define.h"

std::span<const Effect3DData> Effect3DEntries(EnumEffect3DType type) {
  static const std::vector<Effect3DData> kJuBaoPen = {
      {kScoreMove, 9},
      {"Effect_JuBaoPen_in", 3},
      {"Effect_JuBaoPen_play_A", 12},
      {"Effect_JuBaoPen_play_B", 20},
      {"Effect_JuBaoPen_play_C", 30},
      {"Effect_JuBaoPen_play_D", 40},
  };
  static const std::vector<Effect3DData> kJinChan = {
      {kScoreMove, 5},
      {"Effect_JinChan_in", 4.5f},
      {"Effect_JinChan_play2", 9},
      {"Effect_JinChan_exit", 2},
  };
  static const std::vector<Effect3DData> kJinLong = {
      {kScoreMove, 3},
      {"Effect_JinLong_in_new", 8.2f},
      {"Effect_JinLong_2Long_one", 5, 1.5f},
      {"Effect_JinLong_2Long_together", 3.5f, 1.5f},
      {"Effect_JinLong_2Long_tu", 5, 1.5f},
      {"Effect_JinLong_Last", 8.5f, 1.5f},
  };
  switch (type) {
    case EnumEffect3DType::JuBaoPeng:
      return kJuBaoPen;
    case EnumEffect3DType::JinChan:
      return kJinChan;
    case EnumEffect3DType::JinLong:
      return kJinLong;
  }
  return {};
}

std::span<const int> Effect3DRow(EnumEffect3DType type, int bet) {
  using Rows = std::vector<int>[4];
  static const Rows kJuBaoPen = {{1, 2, 0}, {1, 2, 0}, {1, 2, 0}, {1, 2, 0}};
  static const Rows kJinChan = {{1, 2, 0, 2, 0, 3},
                                {1, 2, 0, 2, 0, 2, 0, 3},
                                {1, 2, 0, 2, 0, 2, 0, 2, 0, 3},
                                {1, 2, 0, 2, 0, 2, 0, 2, 0, 2, 0, 3}};
  static const Rows kJinLong = {{1, 2, 0, 3, 0, 4, 0, 5, 0},
                                {1, 2, 0, 2, 0, 3, 0, 4, 0, 5, 0},
                                {1, 2, 0, 2, 0, 3, 0, 3, 0, 4, 0, 5, 0},
                                {1, 2, 0, 2, 0, 3, 0, 3, 0, 4, 0, 4, 0, 5, 0}};
  const int level = std::clamp(bet, 0, 3);
  switch (type) {
    case EnumEffect3DType::JuBaoPeng:
      return kJuBaoPen[level];
    case EnumEffect3DType::JinChan:
      return kJinChan[level];
    case EnumEffect3DType::JinLong:
      return kJinLong[level];
  }
  return {};
}
