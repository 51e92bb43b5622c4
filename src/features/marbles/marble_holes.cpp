#include "features/marbles/marble_holes.h"

#include "api/sound.h"
#include "engine/random.h"
#include "engine/tween.h"
#include "protocol/PlatData/holiday.msg.h"

void MarbleHoles::AddPaths(HalloweenBallGame game) {
  for (HalloweenBallLaunchCfg& path : game.paths)
    if (path.bottomIndex >= 0 && path.bottomIndex < kHoles)
      BallPathCfgLst[std::size_t(path.bottomIndex)].push_back(std::move(path));
}

// --- Open holes ---

std::vector<int> MarbleHoles::GenerateUniqueRandomNumbers(int count) {
  std::vector<int> holes(kHoles);
  std::iota(holes.begin(), holes.end(), 0);
  holes = Random::ShuffleList(std::move(holes));
  holes.resize(std::size_t(std::clamp(count, 0, kHoles - 1)));
  return holes;
}

int MarbleHoles::GetRandomNumberExcluding(const std::vector<int>& excluded) {
  std::vector<int> others;
  for (int hole = 0; hole < kHoles; ++hole)
    if (std::ranges::count(excluded, hole) == 0) others.push_back(hole);
  return others.empty() ? kNone : others[std::size_t(Random::Int(0, int(others.size())))];
}

void MarbleHoles::Open(int count, int times, const AssetRef<Sprite>& mark) {
  Close();
  _randomLst = GenerateUniqueRandomNumbers(count);
  times_ = times, mark_ = mark;
  for (const int hole : _randomLst) Mark(hole, std::to_string(times_) + "X");
}

void MarbleHoles::AddHole() {
  GetSystem<ISoundSystem>()->PlaySound("halloween_times_change");
  const int hole = GetRandomNumberExcluding(_randomLst);
  if (hole == kNone) return;
  _randomLst.push_back(hole);
  addHoleEffect_[hole]->SetActive(true);
  Mark(hole, "X" + std::to_string(times_));
  PunchScale(*end_[hole]->node, {0.5F, 0.5F, 0}, 0.5F);
}

void MarbleHoles::Mark(int hole, const std::string& text) {
  end_[hole]->Show(true);
  if (mark_) end_[hole]->SetSprite(mark_);
  texts_[hole]->SetText(text);
}

void MarbleHoles::Close() {
  _randomLst.clear();
  for (int hole = 0; hole < kHoles; ++hole) {
    end_[hole]->Show(false);
    addHoleEffect_[hole]->SetActive(false);
    texts_[hole]->SetText("X1");
  }
}

// --- The ball's path ---

const HalloweenBallLaunchCfg* MarbleHoles::GetBallResultPath(const PlatEvent::MarbleSpinResult& result) {
  const bool isBig = result.result == kBig && !_randomLst.empty();
  const int hole =
      isBig ? _randomLst[std::size_t(Random::Int(0, int(_randomLst.size())))] : GetRandomNumberExcluding(_randomLst);
  if (hole == kNone) return nullptr;
  // Adds the ball's hole to the open holes, so that AddHole doesn't open it.
  _randomLst.push_back(hole);
  const std::vector<HalloweenBallLaunchCfg>& all = BallPathCfgLst[std::size_t(hole)];
  std::vector<const HalloweenBallLaunchCfg*> fit;
  for (const auto& path : all)
    if (path.addHole == result.addHole) fit.push_back(&path);
  if (fit.empty())
    for (const auto& path : all) fit.push_back(&path);
  return fit.empty() ? nullptr : fit[std::size_t(Random::Int(0, int(fit.size())))];
}

void MarbleHoles::ShowResult(int hole, bool isBig) {
  HideResult();
  _resultEffectNode = (isBig ? big_ : small_)[hole];
  _resultEffectNode->SetActive(true);
}
void MarbleHoles::HideResult() {
  if (_resultEffectNode) _resultEffectNode->SetActive(false);
}
