#pragma once

#include "api/base_classes.h"
#include "api/notify.h"
#include "engine/element.h"

// A tile for one item of a reward, with its picture, its number and its name. It belongs to the template "UIAwardItem".
class UIAwardItem : public AbstractMonoController {
 public:
  void UpdateItem(const UIAwardItemData& data);
  // loads another picture; an empty name has no effect
  void UpdateSprite(std::string_view spriteName, std::string_view bundleName);
  void UpdateScale(float scale);

 private:
  Element<Image> spItem{*this, "spItem"};
  Element<Text> lCount{*this, "lCount"}, lDesc{*this, "lDesc"};
  Element<Node> frame{*this, "frame"}, mask{*this, "mask"};  // parts that only portraits have
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
  float _initScale = 1;
};
