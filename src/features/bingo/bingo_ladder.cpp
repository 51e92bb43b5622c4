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
static constexpr float kPassedAlpha = 0.45F;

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

// Highlights a step as the current one, and shows all steps below it as passed.
void BingoLadder::Mark(int step) {
  for (int i = 0; i < kSteps; ++i) {
    steps_[i]->GetOrAdd<CanvasGroup>()->alpha = i < step ? kPassedAlpha : 1;
    steps_[i]->Find("bg_cur")->SetActive(i == step);
    steps_[i]->Find("bg_next")->SetActive(false);
  }
  mark_->SetActive(step >= 0 && step < kSteps);
  if (mark_->ActiveSelf()) mark_->SetPosition(steps_[step]->Position());
}

void BingoLadder::Reach(int lines) {
  Stop();
  Mark(lines - 1);
}
void BingoLadder::Climb(int from, int to) {
  Stop();
  climb_ = StartRoutine(ShowClimb(from, to));
}
void BingoLadder::Stop() {
  StopRoutine(climb_);
  for (const Element<Node>* const effect : {&star_, &burst_}) (*effect)->SetActive(false);
}

// Shows how the player reaches new steps: a star flies from the card to the ladder, and the steps light up one by one.
Task<> BingoLadder::ShowClimb(int from, int to) {
  constexpr float kFlightTime = 0.25F, kLandTime = 0.5F, kStepTime = 0.5F, kPause = 0.25F, kFadeTime = 0.25F,
                  kShowTime = 1;
  constexpr Vec3 kOnTheCard{0, -440, 0};
  const auto play = [](std::string_view sound) { GameApp::Interface().GetSystem<ISoundSystem>()->PlaySound(sound); };
  const int start = std::max(from - 1, 0);
  star_->SetLocalPosition(kOnTheCard);
  star_->SetActive(true);
  play("razovo_fly");
  co_await MoveTo(*star_, steps_[start]->Position(), kFlightTime)->SetEase(Ease::InQuad)->Finished();
  mark_->SetActive(false);
  co_await Seconds(kLandTime);
  star_->SetActive(false);
  if (from > 0) {
    steps_[start]->Find("bg_cur")->SetActive(false);
    steps_[start]->GetOrAdd<CanvasGroup>()->alpha = kPassedAlpha;
  }
  for (int step = from; step < std::min(to, kSteps); ++step) {
    LightUp(*steps_[step]);
    if (from > 0) play("razovo_reward");
    co_await Seconds(kStepTime);
    if (step + 1 < to) FadeTo(*steps_[step], kPassedAlpha, kFadeTime);
    steps_[step]->Find("bg_next")->SetActive(false);
  }
  if (to > kSteps) co_return;  // the prize for a full card is shown above the ladder, and isn't one of its steps
  co_await Seconds(kPause);
  Node& reached = *steps_[to - 1];
  Node& frame = *reached.Find("bg_cur");
  frame.SetActive(true);
  frame.GetOrAdd<CanvasGroup>()->alpha = 0;
  FadeTo(frame, 1, kFadeTime);
  if (from > 0) play("razovo_jackpot");
  burst_->SetPosition(reached.Position());
  burst_->SetActive(true);
  co_await Seconds(kShowTime);
  burst_->SetActive(false);
  mark_->SetPosition(reached.Position());
  mark_->SetActive(true);
}

// Lights up the background of a step, and turns its text over.
void BingoLadder::LightUp(Node& step) {
  constexpr float kFadeTime = 0.3F, kTurnTime = 0.25F;
  Node& light = *step.Find("bg_next");
  light.SetActive(true);
  light.GetOrAdd<CanvasGroup>()->alpha = 0;
  FadeTo(light, 1, kFadeTime);
  Node& text = *step.Find("Text");
  Tween* const turn = Sequence(text);
  for (const float height : {0.F, 1.2F, 1.F}) turn->Append(ScaleTo(text, {1, height, 1}, kTurnTime));
}
