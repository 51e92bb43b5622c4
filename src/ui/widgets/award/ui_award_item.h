#pragma once

#include "api/base_classes.h"
#include "api/notify.h"
#include "engine/element.h"

// A tile with one award: its icon, its amount and its name. It belongs to the template "UIAwardItem".
class UIAwardItem : public AbstractMonoController {
 public:
  void UpdateItem(const UIAwardItemData& data);
  void UpdateSprite(std::string_view spriteName, std::string_view bundleName);  // does nothing if the name is empty
  void UpdateScale(float scale);

 private:
  Element<Image> spItem{*this, "spItem"};
  Element<Text> lCount{*this, "lCount"}, lDesc{*this, "lDesc"};
  Element<Node> frame{*this, "frame"}, mask{*this, "mask"};  // for portraits
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
  float _initScale = 1;
};
