#include "ui/widgets/award/award_blocks.h"

#include "api/asset_names.h"
#include "api/goods_ids.h"
#include "api/plat_config.h"
#include "api/shop.h"
#include "api/sound.h"
#include "api/util.h"
#include "api/vip_model.h"
#include "base/texts.h"
#include "engine/tween.h"
#include "framework/audio_kit.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/widgets/currency_icons.h"

using Define::C_Common::GoodsInfoType;

namespace {

constexpr int kDigits = 15;  // amounts with up to this number of digits are written in full

}  // namespace

// --- Coins and diamonds ---

void UIAwardTopDefault::UpdateItem(const std::vector<UIAwardItemData>& entries) {
  AudioKit::PlaySound(std::string(Define::C_UIAward::Audio::Awesome_Collect));
  for (Slot* slot : {&coins, &diamonds}) slot->item->Show(false);
  for (const UIAwardItemData& data : entries) {
    const bool gems = data.type == int(GoodsInfoType::Diamond);
    Slot& slot = gems ? diamonds : coins;
    slot.item->Show(true);
    slot.item->SetAsLastSibling();
    slot.icon->SetSprite(gems ? DiamondIcon() : CoinIcon());
    slot.icon->SetNativeSize();
    if (gems && entries.size() > 1) slot.icon->node->scale = {1.2f, 1.2f, 1};
    const auto form = gems ? EGoldShowType::NotScale : EGoldShowType::Default;
    slot.value->SetText(Coins::TransGoldByType(std::to_string(data.num), form, kDigits));
    const int tenths = GetModel<IShopModel>()->GachaPlayAwardAnim();
    if (!gems && tenths >= 1) Multiply(data.num, tenths);
  }
}

// Shows the capsule machine's multiplier, which flies to the number of coins. That number then counts up.
void UIAwardTopDefault::Multiply(std::int64_t from, int tenths) {
  constexpr float kReadTime = 2, kFlightTime = 0.25f;
  bg->Show(true);
  burst->Show(false);
  mult->SetText(TextOf(tenths / 10.0) + "X");
  const auto arrive = [this, from, to = MultipliedCoins(from, tenths)] {
    GetSystem<ISoundSystem>()->PlaySound("gachapom_coin_hit");
    bg->Show(false);
    burst->Show(true);
    mult->SetText("");
    Coins::ShowCoinAnimation(*coins.value, from, to, {}, EGoldShowType::DefaultAnim, kDigits);
  };
  Sequence(*node)
      ->AppendInterval(kReadTime)
      ->AppendCallback([this] { GetSystem<ISoundSystem>()->PlaySound("gachapom_coin_fly"); })
      ->Append(LocalMoveTo(*bg, {}, kFlightTime))
      ->Join(LocalMoveTo(*mult->node, {}, kFlightTime))
      ->AppendCallback(arrive);
}

// --- VIP points ---

void UIAwardCenterVip::UpdateItem(const UIAwardItemData& data) {
  constexpr float kPause = 0.5f, kFill = 0.5f, kBadge = 0.35f;
  const Ref<IVipModel> vips = GetModel<IVipModel>();
  const auto vip = vips->VipInfo();
  const int level = vip ? *vip->vipLv : 0;
  const std::int64_t points = vip ? *vip->vipExp : 0, before = std::max<std::int64_t>(0, points - data.num);
  const auto needed = [&](int of) {
    const auto row = vips->GetVipInfo(of);
    return row ? *row->needExp : 0;
  };
  const auto part = [](std::int64_t of, int all) { return all > 0 ? float(of) / float(all) : 1; };
  const auto show = [this](int shown) { GetSystem<IUtilSystem>()->ShowUserVipImg(shown, spVip.Get(), kBadge); };

  lAdd->SetText("+" + std::to_string(data.num));
  const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
  const bool isHighest = !cfg || cfg->vipCfg.empty() || level >= *cfg->vipCfg.back()->level;
  const int here = needed(level), next = isHighest ? here : needed(level + 1);
  Tween* const filling = Sequence(*node)->AppendInterval(kPause);
  if (before < here) {  // true: the points of this reward have brought a new VIP level
    show(level - 1);
    progress->SetFill(part(before, here));
    filling->Append(FillTo(*progress, 1, kFill))->AppendCallback([this, show, level] {
      progress->SetFill(0);
      show(level);
    });
  } else {
    show(level);
    progress->SetFill(part(before, next));
  }
  filling->Append(FillTo(*progress, part(points, next), kFill));
}
