#pragma once

#include "engine/element.h"
#include "engine/tween.h"
#include "protocol/message.h"
#include "ui/widgets/system_mono.h"

namespace PlatEvent {
struct GoodsCfg;
}

struct GoodsAwardData {
  int type = 0;  // a value of Define::C_Common::GoodsCfgType
  std::int64_t num = 0;
  msg::Sub<PlatEvent::GoodsCfg> cfg;
};

// A bubble that lists rewards, such as those for a place in a ranking. It closes by itself after some seconds.
//
//   tips->Show(true); tips->SetPos(x, y); tips->InjectData(goods); tips->Click(true);
class TipsGoods : public AbstractSystemMono {
 public:
  // The bubble closes by itself after about this many seconds.
  float limitTime = 5;

  void SetPos(float x, float y) { node->anchoredPosition = {x, y}; }
  void InjectData(std::any data) override;  // `data`: a std::vector<GoodsAwardData>; any other type empties the bubble
  void UpdateEntity() override;
  void Click(bool open) { open ? ShowAnim() : CloseAnim(); }
  void UpdateGoodsScale(float factor);  // sets the scale of all entries
  void ShowAnim();
  void CloseAnim();
  const std::vector<GoodsAwardData>& awardDatas() const { return awardDatas_; }

 protected:
  void InitEntity() override;

 private:
  struct GoodsObject {
    Ref<Image> contentSp;
    Ref<Text> goodsNum;
    Ref<Node> obj;
  };
  void Grow(float from, float to);
  Task<> CloseLater();

  Element<Node> root{*this, "root"}, objParent{*this, "objParent"};
  AssetRef<Template> goodsPrefab;
  std::vector<GoodsObject> goodsObjects;
  std::vector<GoodsAwardData> awardDatas_;
  Ref<Tween> sequence;
  RoutineId closing;
};
