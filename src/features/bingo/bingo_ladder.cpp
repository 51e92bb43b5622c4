#include "features/bingo/bingo_ladder.h"

#include "api/activities.h"
#include "api/game_app.h"
#include "api/sound.h"
#include "base/texts.h"
#include "engine/tween.h"
#include "protocol/PlatData/levels.msg.h"
#include "rules/bingo.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/words.h"

using namespace PlatEvent;

static constexpr int kDigits = 4;

BingoPrizes BingoPrizes::Of(std::int64_t pool, int product) {
  BingoPrizes prizes{
      .cfg = GameApp::Interface().GetSystem<ICLevelSystem>()->CLevelCfg<LevelRushCfg>(CLevel::NewLevelRush),
      .pool = pool};
  if (prizes.cfg && !prizes.cfg->bingoCfg) prizes.cfg = nullptr;
  if (prizes.cfg && product >= 0 && std::size_t(product) < prizes.cfg->productCfg.size())
    prizes.more = prizes.cfg->productCfg[std::size_t(product)]->increase;
  return prizes;
}
std::int64_t BingoPrizes::CoinsOf(int step) const {
  return Bingo::Coins(pool, cfg->bingoCfg->bonusPool[std::size_t(step)], more);
}
std::int64_t BingoPrizes::ForLines(int lines) const {
  const int step = Bingo::PrizeFor(lines, Steps());
  return step < 0 ? 0 : CoinsOf(step);
}

void BingoLadder::Show(const BingoPrizes& prizes) {
  for (int i = 0; i < kSteps; ++i) {
    steps_[i]->SetActive(i + 1 < prizes.Steps());
    if (!steps_[i]->ActiveSelf()) continue;
    steps_[i]->Find("Coins")->Get<Text>()->SetText(Coins::TransGoldValue(prizes.CoinsOf(i), kDigits));
    steps_[i]->Find("Text")->Get<Text>()->SetText(Words::Count(prizes.LinesOf(i), "Line"));
  }
}

void BingoLadder::Raise(const BingoPrizes& from, const BingoPrizes& to) {
  constexpr float kRollTime = 0.5F;
  for (int i = 0; i < kSteps && i + 1 < std::min(from.Steps(), to.Steps()); ++i)
    Coins::ShowCoinAnimation(*steps_[i]->Find("Coins")->Get<Text>(), from.CoinsOf(i), to.CoinsOf(i), {},
                             EGoldShowType::Default, kDigits, -1, kRollTime);
}

void BingoLadder::Mark(int step) {
  constexpr float kPassed = 0.45F;
  for (int i = 0; i < kSteps; ++i) {
    steps_[i]->GetOrAdd<CanvasGroup>()->alpha = i < step ? kPassed : 1;
    steps_[i]->Find("bg_cur")->SetActive(i == step);
  }
  mark_->SetActive(step >= 0 && step < kSteps);
  if (mark_->ActiveSelf()) mark_->SetPosition(steps_[step]->Position());
}

void BingoLadder::Reach(int lines) {
  StandStill();
  Mark(lines - 1);
}
void BingoLadder::StandStill() {
  if (climb_) climb_->Kill();
  for (const Element<Node>* const effect : {&star_, &burst_}) (*effect)->SetActive(false);
}

// A star flies from the card to the current step, then the mark climbs to the new step.
void BingoLadder::Climb(int from, int to) {
  constexpr float kFlightTime = 0.25F, kLandTime = 0.5F, kEach = 0.5F, kJump = 0.25F, kShowTime = 1;
  constexpr Vec3 kOnTheCard{0, -440, 0};
  const auto play = [](std::string_view sound) { GameApp::Interface().GetSystem<ISoundSystem>()->PlaySound(sound); };
  StandStill();
  play("razovo_fly");
  star_->SetLocalPosition(kOnTheCard);
  star_->SetActive(true);
  Tween* const climb = Sequence(*this);
  climb
      ->Append(
          MoveTo(*star_, steps_[std::clamp(from - 1, 0, kSteps - 1)]->Position(), kFlightTime)->SetEase(Ease::InQuad))
      ->AppendInterval(kLandTime)
      ->AppendCallback([this] { star_->SetActive(false); });
  for (int step = from; step < std::min(to, kSteps); ++step)
    climb
        ->AppendCallback([this, play, step, from] {
          if (from > 0) play("razovo_reward");
          Mark(step);
        })
        ->Append(PunchScale(*steps_[step], {kJump, kJump, 0}, kEach));
  climb
      ->AppendCallback([this, play, from, to] {
        Mark(to - 1);
        if (!mark_->ActiveSelf()) return;
        if (from > 0) play("razovo_jackpot");
        burst_->SetPosition(mark_->Position());
        burst_->SetActive(true);
      })
      ->AppendInterval(kShowTime)
      ->AppendCallback([this] { burst_->SetActive(false); });
  climb_ = climb;
}
