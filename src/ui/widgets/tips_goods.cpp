#include "ui/widgets/tips_goods.h"

#include "api/goods.h"
#include "engine/frame.h"
#include "protocol/PlatData/goods.msg.h"
#include "ui/widgets/fit_picture.h"

namespace {

constexpr std::string_view kEntryBundle = "common_prefabs_gold_prefab", kEntry = "Gold";
constexpr float kGrowTime = 0.3f;            // seconds in which the bubble grows or shrinks
constexpr float kIcon = 0.4f, kPlace = 100;  // scale of a picture, and size of its place in units

// Returns a part of an entry: the picture (`index` 0) or the number (1). If the template has no such part, creates it.
template <class T>
T* Part(Node& entry, int index) {
  Node* const child = entry.Child(index);
  return (child ? child : Node::Create("part", &entry))->GetOrAdd<T>();
}

}  // namespace

void TipsGoods::InitEntity() { goodsPrefab = mResLoader->LoadSync<Template>(kEntryBundle, kEntry); }

void TipsGoods::InjectData(std::any data) {
  const auto* goods = std::any_cast<std::vector<GoodsAwardData>>(&data);
  awardDatas_ = goods ? *goods : std::vector<GoodsAwardData>();
  UpdateEntity();
}

void TipsGoods::UpdateEntity() {
  while (goodsPrefab && goodsObjects.size() < awardDatas_.size()) {
    Node* const made = goodsPrefab->Instantiate(objParent.Get());
    goodsObjects.push_back({Part<Image>(*made, 0), Part<Text>(*made, 1), made});
  }
  for (std::size_t i = 0; i < goodsObjects.size(); ++i) {
    const GoodsObject& entry = goodsObjects[i];
    const bool shown = i < awardDatas_.size();
    entry.obj->Show(shown);
    if (!shown || !awardDatas_[i].cfg) continue;
    GetSystem<IGoodsSystem>()->ShowGoodsInfo(*awardDatas_[i].cfg,
                                             {.image = entry.contentSp, .lCount = entry.goodsNum, .imageScale = kIcon});
    FitPicture(*entry.contentSp, kPlace, kIcon);
  }
  if (awardDatas_.size() == 1) UpdateGoodsScale(0.6f);
}

void TipsGoods::UpdateGoodsScale(float factor) {
  for (const GoodsObject& entry : goodsObjects) entry.obj->scale = {factor, factor, factor};
}

void TipsGoods::ShowAnim() {
  Grow(0, 1);
  closing = StartRoutine(CloseLater());
}

void TipsGoods::CloseAnim() { Grow(1, 0); }

// Lets the bubble grow or shrink. Stops the previous animation, and the timer that closes the bubble.
void TipsGoods::Grow(float from, float to) {
  StopRoutine(std::exchange(closing, {}));
  if (sequence) sequence->Kill();
  root->scale = {from, from, from};
  sequence = ScaleTo(*root, to, kGrowTime);
}

Task<> TipsGoods::CloseLater() {
  co_await Seconds(std::floor(limitTime) + 1);
  CloseAnim();
}
