#include "slot/wheels/base_reel.h"

#include <algorithm>
#include <cmath>

#include "engine/log.h"
#include "engine/random.h"
#include "engine/tween.h"
#include "ui/delay_manager.h"

using enum BaseReel::RotatingState;

namespace {

// seconds in which an icon slides into its place, if it has landed beside that place
constexpr float kSlideBack = 0.36666667F;
constexpr double kTolerance = 1e-4;  // in units; smaller distances are rounding errors

}  // namespace

BaseReel::ReelCfg BaseReel::BonusWheel(int itemCount, Vec2 cellSize, float maxSpeed) {
  return {.itemCount = itemCount,
          .cellSize = cellSize,
          .upBounce = 0,
          .upBounceTime = 0,
          .speedUpTime = 1,
          .rotateTime = 3,
          .maxSpeed = maxSpeed,
          .downBounce = 0,
          .speedDownTime = 4,
          .downBounceTime = 0};
}

void BaseReel::Init(std::vector<ReelIconCfg> items, ReelCfg data, std::function<void()> onSpinStoped) {
  cfg_ = std::move(data);
  icons_ = std::move(items);
  onSpinStoped_ = std::move(onSpinStoped);
  if (icons_.empty()) return;
  std::ranges::rotate(icons_, icons_.begin() + std::clamp(cfg_.startIndex, 0, int(icons_.size()) - 1));
  lead_ = Home();
  if (cfg_.direction != DirectionType::Horizontal)
    return Move(cfg_.direction == DirectionType::Vertical ? -cfg_.addStartPos : cfg_.addStartPos);
  for (const ReelIconCfg& icon : icons_) icon.node->anchoredPosition.y += cfg_.addStartPos;
  Place();
}

void BaseReel::ResetCurData(const ReelCfg* data, std::function<void()> callFunc) {
  if (data) {
    if (!data->key.empty()) cfg_.key = data->key;
    if (data->addEndPos != 0) cfg_.addEndPos = data->addEndPos;
    if (data->startIndex >= 0) cfg_.startIndex = data->startIndex;
  }
  if (callFunc) onSpinStoped_ = std::move(callFunc);
  isSpinning_ = false;
}

void BaseReel::Enter(RotatingState state) {
  state_ = state;
  phaseTime_ = 0;
}

void BaseReel::Roll() {
  isSpinning_ = true;
  Cancel(timer_);
  // Uses real time if a table-wide game has stopped game time.
  const bool isReal = node->InRealTime();
  timer_ = ::Every(
      *this, 0, [this, isReal] { Step(isReal ? Time::RealDelta() : Time::Delta()); },
      isReal ? Clocked::Real : Clocked::Game);
}
void BaseReel::StartSpin() {
  LogInfo("StartSpin");
  Enter(Ready);
  Roll();
}
void BaseReel::PlayIdleAnim(float continueSpeed) {
  continueSpeed_ = continueSpeed;
  Enter(Continue);
  Roll();
}
void BaseReel::StopIdleAnim() {
  isSpinning_ = false;
  Cancel(timer_);
}

// --- Phases ---

double BaseReel::PhaseTime() const {
  switch (state_) {
    case Ready:
      return cfg_.delayBeforeSpin;
    case BounceUp:
      return cfg_.upBounceTime;
    case SpeedUp:
      return cfg_.speedUpTime;
    case MaxSpeed:
      return cfg_.rotateTime;
    case SpeedDown:
      return stopTime_;
    case BottomStop:
      return cfg_.downStopTime;
    case BounceDown:
      return cfg_.downBounceTime;
    default:
      return std::numeric_limits<double>::infinity();
  }
}

double BaseReel::WayAt(double time) const {
  if (state_ == Continue) return continueSpeed_ * time;
  const double part = PhaseTime() > 0 ? time / PhaseTime() : 0;
  switch (state_) {
    case BounceUp:
      return -cfg_.upBounce * part;
    case SpeedUp:
      return cfg_.maxSpeed * time * part / 2;
    case MaxSpeed:
      return cfg_.maxSpeed * time;
    case SpeedDown:
      return stopWay_ * part * (2 - part);
    case BounceDown:
      return -cfg_.downBounce * part;
    default:
      return 0;
  }
}

// Moves the reel for this frame. If a phase of the spin ends, the next phase begins in the same frame.
void BaseReel::Step(double seconds) {
  if (icons_.empty() || !icons_.front().node) return Cancel(timer_);
  while (isSpinning_ && seconds >= 0) {
    const double left = PhaseTime() - phaseTime_, used = std::min(seconds, left), from = WayAt(phaseTime_);
    phaseTime_ = left <= seconds ? PhaseTime() : phaseTime_ + used;
    Move(WayAt(phaseTime_) - from);
    if (seconds < left) return;
    seconds -= used;
    NextPhase();
  }
}

void BaseReel::NextPhase() {
  if (state_ == MaxSpeed) return BeginStop();
  if (state_ == SpeedDown && cfg_.downStopTime <= 0) return Enter(BounceDown);
  if (state_ != BounceDown) return Enter(RotatingState(int(state_) + 1));
  Enter(Ready);
  isSpinning_ = false;
  Cancel(timer_);
  UndoOffset();
  if (const auto call = onSpinStoped_) call();
}

double BaseReel::CellsToStop() const {
  const int count = int(icons_.size());
  const auto found = std::ranges::find(icons_, cfg_.key, &ReelIconCfg::key);
  const int fromMiddle = (int(found - icons_.begin()) - (cfg_.itemCount - 1) / 2) % count;
  int cells = count;
  if (found != icons_.end()) {
    const bool isSideways = cfg_.direction == DirectionType::Horizontal;
    const int rounds = isSideways && cfg_.finshRollSumLength > 0 ? cfg_.finshRollSumLength : 2 * count;
    cells = cfg_.direction == DirectionType::VerticalReverse ? fromMiddle + rounds : count - fromMiddle + rounds + 1;
  }
  const bool isShort = cfg_.direction == DirectionType::Horizontal && cells < cfg_.needAddExtraRoll;
  return isShort ? cells + count : cells;
}

void BaseReel::BeginStop() {
  landingOffset_ = 0;
  if (cfg_.direction == DirectionType::Vertical) {
    if (cfg_.deltaType == 1) landingOffset_ = (Random::Float(0, 1) > 0.5F ? 0.5 : -0.5) * Cell();
    if (cfg_.deltaType == 2) landingOffset_ = Random::Float(0, 1) * Cell() - 0.5 * Cell();
  }
  const bool isAdded = cfg_.direction != DirectionType::Horizontal || cfg_.specailHorizontal;
  stopWay_ =
      landingOffset_ + cfg_.downBounce + Cell() * CellsToStop() + Home() - lead_ + (isAdded ? cfg_.addEndPos : 0);
  stopTime_ =
      cfg_.downAcceleration == 0 ? cfg_.speedDownTime : std::sqrt(std::abs(2 * stopWay_ / cfg_.downAcceleration));
  Enter(SpeedDown);
}

void BaseReel::UndoOffset() {
  if (const double offset = std::exchange(landingOffset_, 0); offset != 0)
    TweenTo([] { return 0.0F; },
            [this, offset, last = 0.0](float part) mutable {
              Move(-offset * (double(part) - last));
              last = part;
            },
            1, kSlideBack)
        ->SetTarget(*this);
}

// --- Places ---

// Moves the strip. Icons that leave at one end come in again at the other end.
void BaseReel::Move(double way) {
  lead_ += way;
  const bool isReverse = cfg_.direction == DirectionType::VerticalReverse;
  if (Cell() <= 0) return;
  for (; lead_ > Home() + kTolerance; lead_ -= Cell())
    std::ranges::rotate(icons_, isReverse ? icons_.begin() + 1 : icons_.end() - 1);
  for (; lead_ <= Home() - Cell() + kTolerance; lead_ += Cell())
    std::ranges::rotate(icons_, isReverse ? icons_.end() - 1 : icons_.begin() + 1);
  Place();
}

void BaseReel::Place() {
  const bool isReverse = cfg_.direction == DirectionType::VerticalReverse;
  for (std::size_t i = 0; i < icons_.size(); ++i) {
    Node* const icon = icons_[i].node.Get();
    if (!icon) continue;
    const auto at = float(lead_ + (isReverse ? -1 : 1) * Cell() * double(i));
    Vec3 place = icon->LocalPosition();
    if (cfg_.direction == DirectionType::Horizontal)
      place.x = at;
    else
      place.y = isReverse ? at : -at;
    icon->SetLocalPosition(place);
  }
}

Node* BaseReel::GetNode(const std::string& awardType) const {
  const auto found = std::ranges::find(icons_, awardType, &ReelIconCfg::key);
  return found == icons_.end() ? nullptr : found->node.Get();
}
void BaseReel::SetWinNodeVisible(const std::string& awardType, bool isShow) {
  for (const ReelIconCfg& icon : icons_)
    if (icon.key == awardType && icon.node) icon.node->SetActive(isShow);
}

// --- Columns whose cells fall ---

Task<> BaseReelEliminate::MoveCell(int startY, int moveNum, float cellHeight, float moveTime, int hide) {
  for (int i = 0; i <= std::min(startY, reel->ChildCount() - 1); ++i)
    LocalMoveBy(*reel->Child(i), {0, -cellHeight * float(moveNum), 0}, moveTime);
  HideCell(startY - hide);
  co_await DelayManager::WaitTimeAsync(moveTime);
}
void BaseReelEliminate::HideCell(int hide) {
  if (Node* const cell = reel->Child(hide)) cell->SetActive(false);
}
