#include "features/dream_town/book_card.h"

#include "api/sound.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "features/dream_town/build_dream_model.h"
#include "features/dream_town/dream_panels.h"
#include "features/dream_town/town_books.h"

static void PlaySound(std::string_view sound) { GameApp::Interface().GetSystem<ISoundSystem>()->PlaySound(sound); }

void UIBuildDreamItemBox2::UpdateItem(const UIBuildDreamItemBox2Data& data) {
  constexpr int kFinished = 6;
  IsPlayFinish = false;
  info_ = data.info;
  _curLevel = std::max(0, *info_->beforeLv);
  // A town's level is its number of stars, up to 5. Level 6 only means that all towns are finished.
  if (_curLevel < info_->afterLv && info_->afterLv == kFinished) info_->afterLv = kStars;
  const int style = TownBooks::StyleOf(info_->bookID);
  for (int i = 0; i < bg.Count(); ++i) bg[i]->SetActive(i == style);
  TownBooks::ShowCard(*spIcon, info_->bookID, *mResLoader);
  Stars().UpdateStar(_curLevel, style);
  UpdateMask(_curLevel);
  lAdd->SetText("+" + std::to_string(*info_->addPoint));
  const int total = ShowReward();
  ShowLabel(info_->beforeExp, total);
  spPro->SetFill(total > 0 ? float(info_->beforeExp) / float(total) : 0);
  StartRoutine(Play(data.type == UIBuildDreamOpenBox2Data::kOverflow));
}

Task<> UIBuildDreamItemBox2::Play(bool isOverflow) {
  lAdd->Show(!isOverflow);
  if (!isOverflow) co_await FloatLabel();
  co_await ShowStar();
  co_await ShowWildPoint();
  IsPlayFinish = true;
}

Task<> UIBuildDreamItemBox2::FloatLabel() {
  constexpr float kPause = 0.15F, kFloatTime = 0.5F, kStartY = -36, kEndY = 124;
  lAdd->node->SetLocalPosition({0, kStartY, 0});
  PlaySound("bld_experience_up");
  co_await Wait(kPause);
  co_await LocalMoveTo(*lAdd->node, {0, kEndY, 0}, kFloatTime)->Finished();
  co_await Wait(kFloatTime);
}

// --- The bar ---

void UIBuildDreamItemBox2::ShowLabel(std::int64_t points, std::int64_t total) {
  lExp->SetText(FormatText("{0}/{1}", points, total));
}

void UIBuildDreamItemBox2::FillBar(float end, std::int64_t label, std::int64_t total) {
  constexpr float kFillTime = 0.5F;
  PlaySound("bld_progress_up");
  TweenTo([this] { return spPro->fillAmount; },
          [this, total](float part) {
            spPro->SetFill(part);
            ShowLabel(BoundedAmount(part * float(total)), total);
          },
          end, kFillTime)
      ->SetEase(Ease::Linear)
      ->SetTarget(*this)
      ->OnComplete([this, label, total] { ShowLabel(label, total); });
}

int UIBuildDreamItemBox2::ShowReward() {
  const ServerBuildDreamData book = BuildDreamModel::Instance().GetServerBuildDreamData(info_->bookID, _curLevel);
  TownBooks::ShowReward(book.goodsCfg, *ContentIcon, *ContentValue);
  return book.totalExp;
}

// --- Stars ---

Task<> UIBuildDreamItemBox2::ShowStar() {
  constexpr float kFillTime = 0.5F, kShowTime = 1.5F;
  while (_curLevel < std::min<int>(info_->afterLv, kStars)) {
    const int total = ShowReward();
    FillBar(1, total, total);
    co_await Wait(kFillTime);
    ++_curLevel;
    Stars().ShowStarAnim(_curLevel, TownBooks::StyleOf(info_->bookID));
    PlaySound("bld_star_up");
    StartRoutine(Dissolve(_curLevel));
    co_await Wait(kShowTime);
    spPro->SetFill(0);
  }
}

Task<> UIBuildDreamItemBox2::Dissolve(int level) {
  constexpr float kExitTime = 1.3F;
  if (level >= 1 && level <= kStars) {
    Node& mist = *masks_[level - 1];
    ScaleTo(mist, 1.6F, kExitTime);
    FadeTo(mist, 0, kExitTime);
  }
  co_await Wait(kExitTime);
  UpdateMask(level);
}

void UIBuildDreamItemBox2::UpdateMask(int level) {
  for (int i = 0; i < kStars; ++i) masks_[i]->SetActive(i >= level);
}

// --- Points after the last star ---

Task<> UIBuildDreamItemBox2::ShowWildPoint() {
  constexpr float kNextDelay = 0.8F, kLast = 1;
  BookBars::Left left{*info_->wildStartPoint, *info_->wildAddPoint, *info_->addRankPoint, *info_->afterExp};
  while (true) {
    const int total = ShowReward();
    const BookBars::Bar bar = BookBars::Next(left, total);
    FillBar(bar.end, bar.label, total);
    co_await Wait(bar.isFull ? kNextDelay : kLast);
    if (!bar.isFull) co_return;
    spPro->SetFill(0);
  }
}
