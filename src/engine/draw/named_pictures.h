#pragma once
// Pictures that are drawn by code and found by name. Machines and features define such pictures in their own folders:
//
//   constexpr NamedPicture kPictures[] = {{"piggy_coin", {100, 100}, PiggyCoin}};
//   AddPictures(kPictures);  // must be called before one of these pictures is shown

#include "engine/draw/pen.h"

struct NamedPicture {
  std::string_view name;
  Vec2 size;
  void (*draw)(Bitmap& into, float scale);
};
void AddPictures(std::span<const NamedPicture> pictures);  // `pictures` must stay valid
