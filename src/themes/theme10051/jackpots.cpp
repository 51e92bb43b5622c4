#include "themes/theme10051/jackpots.h"

#include "api/bets.h"
#include "api/jackpots.h"
#include "engine/resources.h"
#include "engine/tween.h"
#include "rules/theme10051/frog_choir.h"
#include "slot/config/local_cfg.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10051/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"

using namespace FrogChoir;

namespace Theme10051 {

void Jackpots::Init() {
  bar_ = node->Add<JackpotBar>();
  bar_->FillFromLayout({}, kRaisedJackpots);
  tenths_.assign(kRaisedJackpots, 0);
  shown_.assign(kRaisedJackpots, 0);
  for (const Element<Node>& row : rows) {
    constexpr float kFaintAlpha = 0.25F, kBeatTime = 0.4F;
    constexpr Vec2 kMargin{12, 12};
    Image* const light = AddImage(row.Get(), "Light", row->Size() + kMargin, Resources::Load<Sprite>("winframe"));
    light->keepAspect = light->rayTarget = false;
    FadeTo(*light, kFaintAlpha, kBeatTime)->SetLoops(-1, Loop::Yoyo);
    lights_.push_back(light->node);
  }
  OpenMarks(false);
}

void Jackpots::ShowRaised(const std::vector<int>& tenths, bool leaps) {
  constexpr float kRollTime = 1;
  const std::int64_t bet = GetSystem<IBetSystem>()->GetCurBet();
  const int unit = GetSystem<IJackPotSystem>()->Indent();
  tenths_ = tenths;
  for (int i = 0; i < kRaisedJackpots; ++i) {
    const std::int64_t multiple = GetSystem<IJackPotSystem>()->GetJpMultiple(i);
    const std::int64_t now = bet * multiple * tenths[std::size_t(i)] / 10;
    const std::int64_t before = std::exchange(shown_[std::size_t(i)], now);
    if (now == before) continue;
    const bool isFirst = before == 0;  // the player has just entered the machine
    Coins::ShowCoinAnimation(*scores[i], isFirst ? now : before, now, {}, EGoldShowType::Default, 12, unit,
                             isFirst ? 0 : kRollTime);
    if (leaps) PunchScale(*rows[i], {0.12F, 0.12F, 0}, 0.5F, 2);
  }
}

// --- Marks ---

void Jackpots::OpenMarks(bool isOpen) {
  constexpr float kDistance = 64, kOpenDistance = 80;
  isOpen_ = isOpen;
  Explain(explains_);
  for (int i = 0; i < kJackpots; ++i) {
    marks[i]->SetActive(isOpen);
    lights_[std::size_t(i)]->SetActive(false);
    rows[i]->anchoredPosition.y = float(i / 2 - 1) * (isOpen ? kOpenDistance : kDistance);
  }
}

void Jackpots::Explain(bool explains) {
  explains_ = explains;
  words->SetActive(isOpen_ && explains);
}

void Jackpots::Fill(const std::vector<int>& counts, bool isNew) {
  bool isFull = false, isAny = false;
  for (std::size_t i = 0; i < std::min<std::size_t>(counts.size(), kJackpots); ++i) {
    lights_[i]->SetActive(marks[int(i)]->ActiveSelf() && counts[i] + 1 == kMarks[i]);
    for (int mark = 0; mark < int(marks[int(i)]->ChildCount()); ++mark) {
      Node& lamp = *marks[int(i)]->Child(mark)->Child(0);
      const bool isLit = mark < counts[i], isLitNow = isLit && !lamp.ActiveSelf();
      lamp.SetActive(isLit);
      if (!isNew || !isLitNow) continue;
      PunchScale(lamp, {0.8F, 0.8F, 0}, 0.6F, 2);
      isAny = true;
      isFull = isFull || counts[i] >= kMarks[i];
    }
  }
  if (isAny) Play(isFull ? "jackpot_full" : "jackpot_hit");
}

}  // namespace Theme10051
