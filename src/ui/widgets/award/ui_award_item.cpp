#include "ui/widgets/award/ui_award_item.h"

#include "api/challenge.h"
#include "api/constants.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/service_locator.h"
#include "api/storage.h"
#include "base/time_units.h"
#include "protocol/PlatData/goods.msg.h"
#include "ui/widgets/currency_icons.h"
#include "ui/widgets/fit_picture.h"

using namespace Define::C_Common;

namespace {

constexpr std::string_view kHeads = "common_sprites_async_abhead";
constexpr std::string_view kGoods = "common_sprites_async_abgoodsnew";

// How a tile looks: its picture and its texts.
struct Look {
  std::string sprite;
  std::string_view bundle = kGoods;
  std::string count, desc;
  float scale = 0.35f;  // scale of the icon; 0: unchanged
};

std::string Plus(std::int64_t count) { return "+" + std::to_string(count); }

std::string Number(const UIAwardItemData& data) { return "goods_6_" + std::to_string(data.goodsID); }

Look Plain(const char* sprite, const UIAwardItemData& data, const char* desc = "", float scale = 0) {
  return {.sprite = sprite, .bundle = kAwardIcons, .count = Plus(data.num), .desc = desc, .scale = scale};
}

// Returns the look of a new portrait, frame or lobby theme. Also saves that a red dot marks this item as new.
Look NewLook(const UIAwardItemData& data, const char* sprite, std::string_view bundle, const char* count, int place) {
  constexpr const char* kMarks[] = {"NewHead", "NewFrame", "NewTheme"};
  System<IStorageSystem>()->SetDataById(kMarks[place], 1);
  return {.sprite = sprite + std::to_string(data.goodsID), .bundle = bundle, .count = count};
}

std::shared_ptr<LocalItemsCfg> Local(int goodsID) {
  return GameApp::Interface().GetModel<IGoodsModel>()->GetLocalItemsCfg(GoodsCfgType::ShiWu, goodsID, 0);
}

Look LocalLook(const UIAwardItemData& data) {
  const auto row = Local(data.goodsID);
  return {.sprite = row ? row->icon : "", .count = Plus(data.num)};
}

Look Booster(const UIAwardItemData& data) {
  const bool x5 = data.subPropID == SubPropID::X5;
  return {.sprite = "goods_4_" + std::to_string(data.goodsID) + (x5 ? "_5" : ""),
          .count = Plus(data.num / kMinuteSeconds),
          .desc = "Mins"};
}

Look PropLook(const UIAwardItemData& data) {
  const int id = data.goodsID;
  const auto within = [id](int first, int last) { return id >= first && id <= last; };
  if (std::ranges::count(FrameLst, id)) return NewLook(data, "frame_", "common_sprites_async_abheadframe", "Frame", 1);
  if (within(NewPassHeadID_MIN, NewPassHeadID_MAX)) return NewLook(data, "head_", kHeads, "Head", 0);
  if (within(HallTheme_MIN, HallTheme_MAX))
    return NewLook(data, "theme_", "common_sprites_async_abheadtheme", "Theme", 2);
  if (std::ranges::count(QuestStampLst, id)) return {.sprite = Number(data), .count = Plus(data.num)};
  if (within(GoodsID::MergeProp, GoodsID::MergeProp3)) {
    const auto row = Local(id);
    const int game = GameApp::Interface().GetSystem<IBLevelSystem>()->GetBLevelType();
    return {.sprite = row ? row->icon + "_" + std::to_string(game) : "",
            .bundle = "common_sprites_async_abgoodsnew_blevel",
            .count = Plus(data.num),
            .desc = row ? row->desc : ""};
  }
  if (within(GoodsID::BuidDreamBox_1, GoodsID::BuildDreamRankPoint))
    return {.sprite = Number(data), .bundle = "common_sprites_async_abgoodsnew_builddream", .count = Plus(data.num)};
  switch (id) {
    case GoodsID::Skip:
      return Plain("award_icon5", data, "Skip", 0.4f);
    case GoodsID::DoubleSpin:
      return Plain("award_icon4", data, "Spins", 0.4f);
    case int(PropId::LOUNGE_PASS):
      return {.sprite = "goods_4_5_" + std::to_string(data.num / kDaySeconds)};
    case int(PropId::VERSATILE_STAMPS):
    case int(PropId::MYSTIC_STAMPS):
      return {.sprite = "goods_4_" + std::to_string(id), .count = "+1"};
    case int(PropId::DOUBLE_EXP):
    case int(PropId::DOUBLE_COIN):
      return Booster(data);
    case int(PropId::COUPON):
      return {.sprite = std::to_string(data.extInt),
              .bundle = "common_sprites_async_abgoodsnew_coupon",
              .count = Plus(data.num)};
    default:
      return LocalLook(data);
  }
}

Look ThingLook(const UIAwardItemData& data) {
  switch (data.goodsID) {
    case GoodsID::MISSIONPASS:
      return Plain("award_icon3", data, "STARS");
    case GoodsID::GAMEMASTER:
      return Plain("award_icon1", data);
    case GoodsID::NormalStamp:
      return Plain("award_icon6", data, "", 0.29f);
    case GoodsID::GoldStamp:
      return Plain("award_icon7", data, "", 0.29f);
    case GoodsID::RainbowStamp:
      return Plain("award_icon8", data, "", 0.27f);
    default:
      return PropLook(data);
  }
}

Look LookOf(const UIAwardItemData& data) {
  switch (data.type) {
    case int(GoodsInfoType::Gold):
      return Plain("award_icon1", data, "COINS");
    case int(GoodsInfoType::Diamond):
      return Plain("award_icon2", data, "DIAMONDS");
    case int(GoodsInfoType::ShiWu):
      return ThingLook(data);
    case int(GoodsInfoType::Prop):
      return PropLook(data);
    case GoodsCfgType::Energy:
    case GoodsCfgType::Fast:
    case GoodsCfgType::AutoSpin: {
      const auto row = GameApp::Interface().GetSystem<IGoodsSystem>()->GetLocalItemsCfg(
          PlatEvent::GoodsCfg{.type = data.type, .num = data.num});
      if (!row) return {};
      return {.sprite = row->icon, .count = data.type == GoodsCfgType::Energy ? Plus(data.num) : row->desc};
    }
    default:
      return {.scale = 0};
  }
}

}  // namespace

void UIAwardItem::UpdateItem(const UIAwardItemData& data) {
  const Look look = LookOf(data);
  lCount->SetText(look.count);
  lDesc->SetText(look.desc);
  if (look.scale > 0) _initScale = look.scale;
  UpdateSprite(look.sprite, look.bundle);
}

void UIAwardItem::UpdateSprite(std::string_view spriteName, std::string_view bundleName) {
  if (spriteName.empty()) return;
  if (const auto sprite = mResLoader->LoadSync<Sprite>(bundleName, spriteName)) {
    constexpr float kPlace = 100;
    spItem->SetSprite(sprite);
    FitPicture(*spItem, kPlace, _initScale);
  }
  if (bundleName != kHeads) return;
  const float scale = std::exchange(_initScale, 1.f);
  frame->scale = {scale, scale, scale};
  spItem->node->scale = {1, 1, 1};
  spItem->node->SetParent(mask.Get(), Keep::Local);
  frame->Show(true);
}

void UIAwardItem::UpdateScale(float scale) {
  constexpr float kMostForTexts = 1.4f;
  const float icon = _initScale * scale, texts = std::min(scale, kMostForTexts), lower = 10 * (texts - 1);
  spItem->node->scale = {icon, icon, icon};
  for (Text* text : {lCount.Get(), lDesc.Get()}) {
    text->SetSize(text->maxSize = int(texts * 36));
    text->node->SetSize({106 * scale, 32 * texts});  // texts that don't fit into this size get smaller letters
  }
  lCount->node->anchoredPosition = {0, -67.5f * texts - lower};
  lDesc->node->anchoredPosition = {0, -96 * texts - lower};
}
