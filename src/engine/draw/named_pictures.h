#pragma once
// Pictures that are drawn by code and found by their names. Those of a machine or a feature lie with it:
//
//   constexpr NamedPicture kPictures[] = {{"piggy_coin", {100, 100}, PiggyCoin}};
//   AddPictures(kPictures);  // before anything shows them

#include "engine/draw/pen.h"

struct NamedPicture {
  std::string_view name;
  Vec2 size;
  void (*draw)(Bitmap& into, float scale);
};
void AddPictures(std::span<const NamedPicture> pictures);  // they stay where they are
