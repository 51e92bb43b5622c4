#include "ui/coins/coins.h"

#include "api/bets.h"
#include "api/level_model.h"
#include "api/rank.h"
#include "api/remote_config.h"
#include "api/service_locator.h"
#include "api/vip_model.h"
#include "base/numbers.h"
#include "engine/tween.h"
#include "engine/ui.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "ui/coins/coin_text.h"
#include "ui/current_clock.h"
#include "ui/widgets/text_2d_outline.h"
#include "ui/widgets/ui_collect_coin.h"

namespace {

constexpr std::int64_t kCounting = 1001;  // ID by which a label's counting animation is found
constexpr int kAllDigits = 12;            // amounts with up to this number of digits are written in full

// Returns the factor by which all shown amounts of coins are multiplied. The server can set it; 1: real amounts.
int Scale() {
  const QHModelData::CiinZoomCfg cfg = Model<IQHModel>()->GetHallZoomCfg();
  return cfg.bDKShow ? cfg.scale : 1;
}

// Amounts that are written with few digits keep a decimal. Otherwise 1,900,000,000 would read "1B".
EGoldShowType KeepDecimal(EGoldShowType type, int overPower) {
  constexpr int kFewDigits = 4;
  return type == EGoldShowType::Default && overPower <= kFewDigits ? EGoldShowType::Default_1 : type;
}

}  // namespace

namespace Coins {

std::string TransGoldByType(const std::string& gold, EGoldShowType type, int overPower, const GoldTranCfg* extraCfg) {
  return CoinText(gold, extraCfg ? *extraCfg : CoinStyle(type), overPower, Scale());
}
std::string TransGoldValue(std::int64_t gold, int overPower) {
  return TransGoldByType(std::to_string(gold), KeepDecimal(EGoldShowType::Default, overPower), overPower);
}
std::string TransSymbolValue(std::int64_t gold, int overPower) {
  return TransGoldByType(std::to_string(gold), EGoldShowType::Default_1, overPower);
}
double MultiplyGold_1(double gold) { return gold * Scale(); }
std::int64_t DivideGold_1(double gold) {
  const int scale = Scale();
  return scale == 0 ? 0 : BoundedAmount(gold) / scale;
}
int GetIndent(std::int64_t gold, int widest) {
  const int width = DigitsWithSeparators(BoundedMul(gold, Scale()));
  return width > widest ? (width - widest + 3) / 4 : 0;
}
std::string GetNumberIndent(std::int64_t num, int indentLevel, int overPower, EGoldShowType type) {
  if (indentLevel == 0) return TransGoldByType(std::to_string(num), type, overPower);
  return CoinTextInUnits(num, indentLevel, CoinStyle(type), Scale());
}
std::string GetShownNumberIndent(double num, int indentLevel, EGoldShowType type, int overPower) {
  const std::int64_t amount = BoundedAmount(num);
  if (indentLevel == 0) return CoinText(std::to_string(amount), CoinStyle(type), overPower);
  return CoinTextInUnits(amount, indentLevel, CoinStyle(type));
}
// Writes an amount in the unit that fits the current bet.
std::string GetNumberIndentSymbol(std::int64_t num) {
  constexpr int kShortDigits = 3;
  return GetNumberIndent(num, GetIndent(System<IBetSystem>()->GetCurBet(), kShortDigits), kAllDigits,
                         EGoldShowType::Default_1);
}

// Writes an amount of coins, or their price in the store, such as "$4.99". The server decides which of the two.
void TransGoldToM(Text& text, std::int64_t gold, EGoldShowType type) {
  constexpr int kShortDigits = 3;
  const Ref<IQHModel> switches = Model<IQHModel>();
  if (!switches->GetPassCoinShow() || switches->GetShowTS()) {
    text.SetText(TransGoldByType(std::to_string(gold), KeepDecimal(type, kShortDigits), kShortDigits));
    return;
  }
  constexpr double kCoinsOfBasePrice = 3'000'000, kPart = 3 / double(1.8F);
  const Ref<IVipModel> vips = Model<IVipModel>();
  const auto vip = vips->VipInfo() ? vips->GetVipInfo(vips->VipInfo()->vipLv) : nullptr;
  const double perCoin = (System<IRankSystem>()->SectionStoreAdd() + (vip ? double(*vip->coinMult) : 1)) *
                         (Model<ILevelModel>()->Mult() ? double(*Model<ILevelModel>()->Mult()->lvMult) : 1) *
                         kCoinsOfBasePrice;
  const double price = double(gold) / perCoin * kPart;
  std::int64_t whole = BoundedAmount(price);
  if (BoundedAmount(price * 10) % 10 == 0 && whole > 1) --whole;
  text.SetText("$" + std::to_string(whole) + ".99");
  constexpr Color kOutline{1, 0, 0.8549F, 1}, kShadow{1, 0.5451F, 0.9647F, 1};
  text.color = {1, 1, 1, 1};
  if (auto* const outline = text.node->Get<Text2DOutline>()) {
    outline->OutlineColor = kOutline;
    outline->ShadowOutlineColor = kShadow;
    outline->ShadowGradient = ColorGradient{.colors = {{0, kShadow}}};
  } else {
    text.outline = kOutline;
    text.shadow = kShadow;
  }
}

// --- Counting ---

Tween* ShowCoinAnimation(Text& txt, std::int64_t start, std::int64_t end, std::function<void()> callback,
                         EGoldShowType type, int overPower, int indentLevel, float time, bool bNeedSep) {
  Tweens::Kill(txt, kCounting, Ending::Complete);
  const auto write = [&txt, type, overPower, indentLevel, bNeedSep](std::int64_t gold) {
    std::string text = indentLevel >= 0
                           ? GetNumberIndent(gold, indentLevel, kAllDigits, type)
                           : TransGoldByType(std::to_string(gold), KeepDecimal(type, overPower), overPower);
    if (!bNeedSep) std::erase(text, ',');
    txt.SetText(std::move(text));
  };
  return TweenTo([] { return 0.0; }, [write, start, end](double part) { write(RollingAmount(start, end, part)); }, 1,
                 time)
      ->SetEase(Ease::Linear)
      ->SetTarget(txt)
      ->SetId(kCounting)
      ->SetRealTime(CurrentClock() == Clocked::Real)
      ->OnComplete([write, end] { write(end); })
      ->OnKill(std::move(callback));
}

void ShowCoinFlyAnimation(const CollectObjParams& objParams, Node& parent, std::function<void()> callback,
                          bool needShowCoin) {
  ShowCollectCoin(parent, {objParams, needShowCoin, std::move(callback)});
}

void ShowDiomondAnimation(Text& txt, std::int64_t start, std::int64_t end, float time) {
  Tweens::Kill(txt, kCounting, Ending::Complete);
  const auto write = [&txt](std::int64_t amount) { txt.SetText(std::to_string(amount)); };
  TweenTo([] { return 0.0; }, [write, start, end](double part) { write(RollingAmount(start, end, part)); }, 1, time)
      ->SetEase(Ease::Linear)
      ->SetTarget(txt)
      ->SetId(kCounting)
      ->OnComplete([write, end] { write(end); });
}

Ref<Node> CollectFLy(Node& start, Node& end, Node& flyEffect, std::function<void()> cancelBack, float time,
                     float destroyTime, Node* parent, float waitTime) {
  flyEffect.SetParent(parent ? parent : end.Parent(), Keep::Local);
  flyEffect.SetPosition(start.Position());
  flyEffect.scale = {1, 1, 1};
  Sequence(flyEffect)
      ->AppendInterval(waitTime)
      ->Append(MoveTo(flyEffect, end.Position(), time))
      ->AppendCallback(std::move(cancelBack))
      ->AppendInterval(destroyTime)
      ->OnComplete([flying = Ref(&flyEffect)] {
        if (flying) flying->DestroyLater();
      });
  return &flyEffect;
}

void NotifyCoinAnimEnd() { GameApp::Interface().SendEvent(NotiffyCoinAnimEndEvent{}); }

}  // namespace Coins
