#include "features/stamps/stamp_item.h"

#include "features/stamps/stamp_system.h"
#include "protocol/PlatData/stamps.msg.h"

using namespace PlatEvent;

void StampItem::OnListenButton() {
  for (const auto* const face : {&Content, &AliveContent})
    (*face)->node->GetOrAdd<Button>()->Click([this] { Press(); });
}

// A press anywhere on the stamp calls `callback`, not only a press on its picture.
void StampItem::AddListener(std::function<void()> callback) {
  callback_ = std::move(callback);
  if (!node->Get<Button>()) node->Add<Button>()->Click([this] { Press(); });
}
void StampItem::Press() {
  if (const auto call = callback_) call();
}

void StampItem::SetData(const msg::Sub<StampInfo>& stamp, bool needMask, bool needSetNew, const msg::Sub<StampProp>&) {
  stampInfo_ = stamp;
  Show(StampSystem::Instance().PlaceOf(stamp->stampID, stamp->season), stamp->season, true);
  ShowMore(0);
  if (needSetNew) SetNew(needMask);
}

void StampItem::SetData(int index, int, int season, float scale, bool needMask, bool needSetNew,
                        const msg::Sub<StampProp>& prop) {
  const StampSystem& stamps = StampSystem::Instance();
  const auto cfg = stamps.CfgAt(index, season);
  const int id = cfg ? *cfg->stampID : prop ? *prop->stampID : 0;
  const int copies = prop ? int(*prop->totalNum) : stamps.CountOf(id, season);
  node->scale = {scale, scale, 1};
  stampInfo_ = StampInfo{.season = season, .stampID = id};
  Show(index, season, copies > 0);
  ShowMore(copies - 1);
  if (needSetNew) SetNew(needMask);
}

void StampItem::Show(int index, int season, bool isOwned) {
  const StampSystem& stamps = StampSystem::Instance();
  const auto cfg = stamps.CfgAt(index, season);
  type_ = cfg ? std::clamp(*cfg->type, 0, AliveSide.Count() - 1) : 0;
  for (int i = 0; i < Star->ChildCount(); ++i) Star->Child(i)->SetActive(cfg && i < cfg->star);
  if (const auto picture = stamps.GetStampItemSprite(season, index))
    Content->SetSprite(picture), AliveContent->SetSprite(picture);
  Name->SetText(stamps.GetStampNameByID(index, season));
  MaskEffect->SetActive(false);
  NoMaskEffect->SetActive(false);
  SetState(isOwned);
}

void StampItem::SetState(bool isLit) {
  constexpr Color kOnPaper{0.23F, 0.12F, 0.46F, 1}, kOnNight{0.78F, 0.72F, 0.92F, 1};
  Content->Show(!isLit);
  AliveContent->Show(isLit);
  for (int kind = 0; kind < AliveSide.Count(); ++kind) {
    AliveSide[kind]->SetActive(isLit && kind == type_);
    NormalSide[kind]->SetActive(!isLit && kind == type_);
  }
  Name->SetColor(isLit ? kOnPaper : kOnNight);
}

void StampItem::SetNew(bool needMask) {
  const bool isNew =
      stampInfo_ && StampModel::Instance().StampNewStamp.contains({*stampInfo_->season, *stampInfo_->stampID});
  MaskEffect->SetActive(isNew && needMask);
  NoMaskEffect->SetActive(isNew && !needMask);
}

void StampItem::ShowMore(int copies) {
  Point->SetActive(copies > 0);
  PointTxt->SetText("+" + std::to_string(copies));
}
