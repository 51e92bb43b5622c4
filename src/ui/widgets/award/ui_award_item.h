#pragma once

#include "api/bases.h"
#include "api/notify.h"
#include "engine/element.h"

// A tile that shows one award: its icon, how much, and what it is. Stands on the template "UIAwardItem".
class UIAwardItem : public AbstractMonoController {
 public:
  void UpdateItem(const UIAwardItemData& data);
  void UpdateSprite(std::string_view spriteName, std::string_view bundleName);  // no name: it stays as it is
  void UpdateScale(float scale);

 private:
  Element<Image> spItem{*this, "spItem"};
  Element<Text> lCount{*this, "lCount"}, lDesc{*this, "lDesc"};
  Element<Node> frame{*this, "frame"}, mask{*this, "mask"};  // of pictures of players
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
  float _initScale = 1;
};
