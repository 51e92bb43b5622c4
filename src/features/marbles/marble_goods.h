#pragma once

#include "api/game_app.h"
#include "api/goods.h"
#include "ui/widgets/fit_picture.h"

// Shows the goods' picture and number. The new picture gets the height of the old one.
inline void ShowMarbleGoods(const PlatEvent::GoodsCfg& goods, Image& image, Text* count = nullptr) {
  const float place = image.node->Size().y * image.node->scale.y;
  GameApp::Interface().GetSystem<IGoodsSystem>()->ShowGoodsInfo(goods, {.image = &image, .lCount = count});
  FitPicture(image, place, image.node->scale.y);
  if (Node* const star = image.node->Find("star")) star->anchoredPosition = image.node->Size() * 0.3F;
}
