#include "ui/widgets/goods_cell.h"

#include "api/constants.h"
#include "api/game_app.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "ui/widgets/fit_picture.h"

using namespace PlatEvent;
using namespace Define::C_Common;

static std::string LengthOf(std::int64_t seconds) {
  if (double(seconds) >= kHourSeconds) return TextOf(RoundEven(double(seconds) / kHourSeconds, 2)) + "H";
  return TextOf(RoundEven(double(seconds) / kMinuteSeconds, 2)) + "Mins";
}

// Returns the text for special goods, such as "x2 7D" for coupons. Empty for all other goods.
static std::string CaptionOf(const GoodsCfg& goods, GoodsCell::Boosts boosts) {
  if (goods.type != GoodsCfgType::Prop) return "";
  const auto prop = msg::Parse<PropExpireCfg>(*goods.param);
  if (prop && prop->propID == int(PropId::COUPON)) return FormatText("x{0} {1}D", *goods.num, prop->time / kDaySeconds);
  if (prop && std::ranges::count(FrameLst, *prop->propID) > 0) return "Frame";
  if (prop && prop->propID >= NewPassHeadID_MIN && prop->propID <= NewPassHeadID_MAX) return "Photo";
  if (!prop || (prop->propID != int(PropId::DOUBLE_EXP) && prop->propID != int(PropId::DOUBLE_COIN))) return "";
  return boosts == GoodsCell::Boosts::Lasting ? LengthOf(*prop->time) : "";
}

void GoodsCell::Show(const GoodsCfg& goods, Boosts boosts) {
  const float place = content->node->Size().y * content->node->scale.y;
  GameApp::Interface().GetSystem<IGoodsSystem>()->ShowGoodsInfo(goods, {.image = content, .lCount = Info});
  FitPicture(*content, place, content->node->scale.y);
  if (const std::string caption = CaptionOf(goods, boosts); !caption.empty()) Info->SetText(caption);
  // Benefits, such as faster play, have no number. Their types are below 0.
  if (goods.type < 0 && goods.type != GoodsCfgType::MissionPoint)
    Info->SetText(goods.type == GoodsCfgType::Fast ? "SPEED" : "");
}

void GoodsCell::ShowAsCollected(bool collected) {
  content->SetAlpha(collected ? 0.5F : 1);
  Info->Show(!collected);
}

void GoodsCell::Fill(Elements<GoodsCell>& row, const std::vector<msg::Sub<GoodsCfg>>& goods, Boosts boosts) {
  for (int i = 0; i < row.Count(); ++i) {
    row[i]->node->SetActive(i < int(goods.size()));
    if (i < int(goods.size())) row[i]->Show(*goods[i], boosts);
  }
}

void GoodsCell::Fill(Node& row, const std::vector<msg::Sub<GoodsCfg>>& goods, Boosts boosts) {
  row.SetActive(!goods.empty());
  float width = 0;
  for (int i = 0; i < row.ChildCount(); ++i) {
    Node& cell = *row.Child(i);
    cell.SetActive(i < int(goods.size()));
    if (i >= int(goods.size())) continue;
    cell.GetOrAdd<GoodsCell>()->Show(*goods[std::size_t(i)], boosts);
    width += cell.Size().x;
  }
  const float scale = width > 0 ? std::min(1.F, row.Parent()->Size().x / width) : 1;
  row.scale = {scale, scale, 1};
}
