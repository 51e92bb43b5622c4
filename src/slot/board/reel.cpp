#include "slot/board/reel.h"

#include <algorithm>
#include <cmath>

#include "engine/random.h"
#include "engine/tween.h"
#include "engine/ui.h"
#include "slot/board/object_pool.h"
#include "slot/board/slot_game.h"

namespace {

constexpr double kUntilStopped = 10000;  // seconds; longer than any spin

const std::vector<int>* IfAny(const std::vector<int>& list) { return list.empty() ? nullptr : &list; }

}  // namespace

// --- Cells ---

void UISGReel::Init(SlotGame& board, int x) {
  game_ = &board;
  ID = x;
  row_ = board.RowCount;
  below_ = board.AddBelowCount;
  above_ = board.AddTopCount;
  cellHeight_ = board.SymbolSize;
  bottom_ = -row_ * 0.5 * cellHeight_;
  ReturnCells();
  cells_.assign(std::size_t(row_ + above_ + below_), {});
  for (int i = 0; i < CellCount(); ++i) SetSymbol(i, board.Symbols.empty() ? 0 : board.Symbols.front().value);
  serverResultCfg.FinalValues.assign(std::size_t(row_), 0);
  ResetCol();
}

void UISGReel::ReturnCells() {
  for (const CellOfReel& cell : std::exchange(cells_, {})) BEObjectPool::Unspawn(cell.node);
}

double UISGReel::RestOfTop() const { return bottom_ + cellHeight_ * (row_ - 0.5); }

void UISGReel::ResetCol() {
  DropActions();
  onDelayStopSchedule_ = false;
  toEnter_.reset();
  curStatus_ = ReelStatus::stop;
  curSpeed_ = 0;
  currentIndex_ = row_ + below_ - 1;
  currentY_ = RestOfTop();
  Place();
}

// Puts all cells in their places, from the lowest to the highest.
void UISGReel::Place() {
  const int last = currentIndex_ + above_ + 1;
  for (int i = 0; i < CellCount(); ++i) {
    const CellOfReel& cell = cells_[std::size_t(Wrapped(last + i))];
    if (!cell.node) continue;
    const Vec3 place = cell.node->LocalPosition();
    cell.node->SetLocalPosition({place.x, float(currentY_ + cellHeight_ * (i - (CellCount() - 1 - above_))), place.z});
  }
}

Node* UISGReel::CellAt(int cell) const {
  return cell < 0 || cell >= CellCount() ? nullptr : cells_[std::size_t(cell)].node;
}

Node* UISGReel::SetSymbol(int at, int value) {
  CellOfReel& cell = cells_[std::size_t(at)];
  const Vec3 place = cell.node ? cell.node->LocalPosition() : Vec3();
  if (cell.symbol) cell.symbol->OnClear(value);
  BEObjectPool::Unspawn(cell.node);

  value = game_->GetReplaceWightSymbolId(value, ID);
  Symbol* const symbol = game_->GetSymbol(value);
  Node* const made = symbol ? BEObjectPool::Spawn(symbol->prfab(), node, place) : nullptr;
  cell = {.node = made, .symbol = made ? made->Get<AbstractSlotSymbol>() : nullptr, .value = value};
  if (!made) return nullptr;
  made->scale = game_->SymbolScale;
  if (cell.symbol) {
    cell.symbol->slotGame = game_;
    cell.symbol->OnShow(value, symbol->type);
    cell.symbol->InitMask();
    cell.symbol->TagMask(openMask);
  }
  return made;
}

void UISGReel::SetSymbolUp(int value, int num) {
  for (int i = 1; i <= num; ++i) SetSymbol(Wrapped(currentIndex_ + i), value);
}
void UISGReel::SetSymbolDown(int value, int num) {
  for (int i = 0; i < num; ++i) SetSymbol(Wrapped(currentIndex_ - row_ - i), value);
}
int UISGReel::CellOfIcon(int index) const { return Wrapped(currentIndex_ + (index < 0 ? index + 1 - row_ : index)); }
void UISGReel::SetIconAtIndex(int index, int key) { SetSymbol(CellOfIcon(index), key == -1 ? GetRandom() : key); }

Vec3 UISGReel::GetCellPos(int row) const {
  const Vec2 world = node->ToWorld(Vec2{0, float(RestOfTop() - row * cellHeight_)});
  return {world.x, world.y, 0};
}

void UISGReel::SymbolScaleReset() {
  for (const CellOfReel& cell : cells_)
    if (cell.node) cell.node->scale = game_->SymbolScale;
}
void UISGReel::SymbolColorReset(Color color) {
  for (const CellOfReel& cell : cells_)
    if (Image* const image = cell.node ? cell.node->GetBelow<Image>(Inactive::Include) : nullptr) image->color = color;
}
void UISGReel::ShowCells(bool shown) {
  for (const CellOfReel& cell : cells_)
    if (cell.node) cell.node->SetActive(shown);
}

// Where symbols overlap, the first cell is drawn in front.
void UISGReel::RefreshCellsZOrder() {
  for (const CellOfReel& cell : cells_)
    if (cell.node) cell.node->SetAsFirstSibling();
}
void UISGReel::RefreshCellsZOrderFromBottom() {
  for (int i = 0; i + 1 < CellCount(); ++i)
    if (Node* const cell = cells_[std::size_t(Wrapped(currentIndex_ + above_ + 1 + i))].node) cell->SetAsFirstSibling();
}

// --- Fillers and results without a spin ---

int UISGReel::GetRandom() {
  const int filler = localResultCfg.GetRandom(*this);
  if (filler != -1 || game_->Symbols.empty()) return filler;
  return game_->Symbols[std::size_t(Random::Int(0, int(game_->Symbols.size())))].value;
}

void UISGReel::SetSymbolRandom() {
  for (int i = 0; i < CellCount(); ++i) SetSymbol(i, GetRandom());
  Place();
}

void UISGReel::ApplyLocalResult(const std::vector<int>& values, const std::vector<int>& randomValues, bool bUseRandom) {
  std::vector<int> strip = randomValues;
  if (bUseRandom && strip.empty() && !game_->Symbols.empty()) {
    strip.resize(std::size_t(Random::Int(10, 20)));
    for (int& value : strip) value = game_->Symbols[std::size_t(Random::Int(0, int(game_->Symbols.size())))].value;
  }
  localResultCfg.InitResult(values, std::move(strip));
  if (bUseRandom)
    SetSymbolRandom();
  else
    for (int row = 0; row < std::min(int(values.size()), CellCount()); ++row)
      SetSymbol(TransformAwardIndex(row), values[std::size_t(row)]);
  Place();
  RefreshCellsZOrder();
}

void UISGReel::ApplyServerResult(const std::vector<int>* values, const std::vector<int>* downWheel,
                                 const std::vector<int>* upWheel) {
  serverResultCfg.InitResult(values, downWheel, upWheel, ID == 0);
}

void UISGReel::FastResetResult(float downBounce) {
  const ServerResultCfg& result = serverResultCfg;
  curSpeed_ = travelled_ = 0;
  const auto put = [this](int row, int value) {
    Node* const cell = SetSymbol(TransformAwardIndex(row), value == -1 ? GetRandom() : value);
    if (cell) cell->SetAsFirstSibling();
  };
  for (int i = std::min(below_, int(result.DownValues.size())) - 1; i >= 0; --i)
    put(row_ + i, result.DownValues[std::size_t(i)]);
  for (int i = std::min(row_, int(result.FinalValues.size())) - 1; i >= 0; --i)
    put(i, result.FinalValues[std::size_t(i)]);
  if (!result.UpValues.empty() && above_ > 0) put(-1, result.UpValues.front());
  currentY_ = RestOfTop() - downBounce;
  Place();
}

// --- Motion ---

void UISGReel::InsertReelActionCfg(float endSpeed, float totalTime, float accelerationTime, bool wait,
                                   CallBack beginFun, CallBack endFun) {
  actions_.push_back({.wait = wait,
                      .totalTime = totalTime,
                      .endSpeed = endSpeed,
                      .accelerationTime = accelerationTime,
                      .beginFun = std::move(beginFun),
                      .endFun = std::move(endFun)});
}

void UISGReel::DropActions() {
  actions_.clear();
  nextAction_ = 0;
  curAction_.reset();
}

void UISGReel::UpdateCallFunc(float seconds) {
  if (!node->Active()) return;
  if (onDelayStopSchedule_) {
    delayTotalTime_ += seconds;
    if (delayTotalTime_ > stopConfig_->stopDelay) {
      onDelayStopSchedule_ = false;
      BeginStop();
    }
  }
  // If an action ends during this frame, the next action gets the rest of the frame's time.
  for (double rest = seconds; rest > 0;) {
    if (!curAction_) {
      if (nextAction_ == actions_.size()) break;
      curAction_ = std::move(actions_[nextAction_++]);
      currentTime_ = 0;
      accelerationing_ = false;
      if (const CallBack begin = curAction_->beginFun) begin(ID);
      if (!curAction_) break;
    }
    rest = Advance(rest);
  }
  if (const auto request = std::exchange(early_, std::nullopt))
    StopSpin(request->cfg, &request->values, IfAny(request->downWheel), IfAny(request->upWheel));
}

// Runs the current action. Returns the time that is left after it.
double UISGReel::Advance(double seconds) {
  const double left = curAction_->totalTime - currentTime_, used = std::min(seconds, left);
  currentTime_ += used;
  if (!curAction_->wait) {
    const double way = Travel(used);
    currentY_ += way;
    travelled_ -= way;
    while (toEnter_ != 0 && currentY_ < bottom_ + row_ * cellHeight_) Turn();
    Place();
  }
  if (seconds < left) return 0;
  const CallBack end = std::move(curAction_->endFun);
  curAction_.reset();
  if (end) end(ID);
  return seconds - used;
}

double UISGReel::Travel(double seconds) {
  if (!std::exchange(accelerationing_, true)) {
    const bool isGradual = curAction_->accelerationTime > 0 && curAction_->endSpeed != curSpeed_;
    acceleration_ = isGradual ? (curAction_->endSpeed - curSpeed_) / curAction_->accelerationTime : 0;
    if (!isGradual) curSpeed_ = curAction_->endSpeed;
  }
  const double from = curSpeed_;
  if (acceleration_ == 0) return from * seconds;
  const double gaining = std::min(seconds, (curAction_->endSpeed - from) / acceleration_);
  curSpeed_ = from + acceleration_ * gaining;
  if (gaining < seconds) {
    curSpeed_ = curAction_->endSpeed;
    acceleration_ = 0;
  }
  return (from + curSpeed_) / 2 * gaining + curSpeed_ * (seconds - gaining);
}

// Moves the lowest cell to the top, and gives the entering cell a new symbol.
void UISGReel::Turn() {
  currentIndex_ = Wrapped(currentIndex_ + 1);
  currentY_ += cellHeight_;
  if (!toEnter_ && std::abs(travelled_) < cellHeight_) return;
  int value = -1;
  if (toEnter_ && !serverResultCfg.ResultCache.empty()) {
    value = serverResultCfg.ResultCache.back();
    serverResultCfg.ResultCache.pop_back();
  }
  Node* const entering = SetSymbol(currentIndex_, value == -1 ? GetRandom() : value);
  if (entering) entering->SetAsFirstSibling();
  if (!toEnter_ || --*toEnter_ > 0 || above_ == 0) return;
  // The last cell that enters is hidden above the window.
  currentIndex_ = Wrapped(currentIndex_ - 1);
  currentY_ -= cellHeight_;
}

void UISGReel::Spin() {
  serverResultCfg.Reset();
  stopConfig_.reset();
  ShowCells(true);
}

void UISGReel::StartSpin(const ReelStartCfg& cfg) {
  if (cfg.locked) {
    curStatus_ = ReelStatus::stop;
    return;
  }
  if (curStatus_ != ReelStatus::stop) return;
  travelled_ = 0;
  toEnter_.reset();
  localResultCfg.replaceIndex = -1;
  onDelayStopSchedule_ = false;
  early_.reset();
  actions_.clear();
  nextAction_ = 0;
  if (cfg.upBounceTime > 0) {
    const float gain = (cfg.upBounceTime * cfg.upBounceMaxSpeed - cfg.upBounce) / cfg.upBounceMaxSpeed;
    if (cfg.delay > 0) InsertReelActionCfg(0, cfg.delay, 0, true);
    InsertReelActionCfg(cfg.upBounceMaxSpeed, gain, gain);
    InsertReelActionCfg(cfg.upBounceMaxSpeed, cfg.upBounceTime - 2 * gain, 0);
    InsertReelActionCfg(0, gain, gain);
  } else if (cfg.waitSpinTime > 0) {
    InsertReelActionCfg(0, cfg.waitSpinTime, 0, true);
  }
  InsertReelActionCfg(cfg.maxSpeed, cfg.speedUpTime, cfg.speedUpTime);
  InsertReelActionCfg(cfg.maxSpeed, kUntilStopped, 0);
  curSpeed_ = 0;
  curStatus_ = ReelStatus::running;
}

void UISGReel::StopSpin(std::shared_ptr<ReelStopCfg> cfg, const std::vector<int>* values,
                        const std::vector<int>* downWheel, const std::vector<int>* upWheel) {
  if (curStatus_ != ReelStatus::running) return;
  if (!curAction_ && nextAction_ == 0) {
    const auto copy = [](const std::vector<int>* from) { return from ? *from : std::vector<int>(); };
    early_ = Request{std::move(cfg), copy(values), copy(downWheel), copy(upWheel)};
    return;
  }
  if (cfg->stopType == ReelStopType::ReSpin) {
    curStatus_ = ReelStatus::stop;
    return;
  }
  ApplyServerResult(values, downWheel, upWheel);
  if (cfg->clearAction) DropActions();
  stopConfig_ = std::move(cfg);
  onDelayStopSchedule_ = true;
  delayTotalTime_ = 0;
}

void UISGReel::BeginStop() {
  if (curStatus_ != ReelStatus::running) return;
  DropActions();
  curStatus_ = ReelStatus::stopping;
  game_->OnBegStop(ID);
  if (curStatus_ != ReelStatus::stopping) return;
  serverResultCfg.FitCache(row_, below_, above_ > 0);
  toEnter_ = int(serverResultCfg.ResultCache.size());
  QueueStop();
  QueueBounce();
}

// Queues the motion to the stop. The reel first lands too low, and then bounces up into place.
void UISGReel::QueueStop() {
  const ReelStopCfg& cfg = *stopConfig_;
  const double above = currentY_ - bottom_, bounce = cfg.downBounce, cells = below_ * cellHeight_;
  const double way = cells + 0.5 * cellHeight_ + above + bounce;
  const double time = cfg.speedDownTime, speed = cfg.maxSpeed;
  const auto move = [this](double atSpeed, double seconds, double gaining = 0) {
    actions_.push_back({.totalTime = seconds, .endSpeed = atSpeed, .accelerationTime = gaining});
  };
  switch (cfg.stopType) {
    case ReelStopType::Ease: {
      const double first = -cells / speed;
      move(speed, first);
      move(-(way - cells) / (time - first), time - first);
      break;
    }
    case ReelStopType::Phyical:
      move(-(way - bounce) / time, time);
      break;
    case ReelStopType::Speed:
      move(speed, -way / speed);
      break;
    case ReelStopType::SlowDownSpeed: {
      const double seconds = -2 * way / (speed + cfg.minSpeed);
      curSpeed_ = speed;
      move(cfg.minSpeed, seconds, seconds);
      break;
    }
    case ReelStopType::SubSpeed: {
      const double run = -cellHeight_ * std::trunc(cfg.shakeDistance);
      double rest = time;
      for (const auto& [part, ofSpeed] : {std::pair(0.2, 1.0), {0.3, 0.75}, {0.3, 0.5}, {0.2, 0.2}}) {
        const double seconds = part * run / (ofSpeed * speed);
        move(ofSpeed * speed, seconds);
        rest -= seconds;
      }
      move(-(way + run) / rest, rest);
      break;
    }
    default:
      move(-way / time, time);
  }
  actions_.back().endFun = [this](int) {
    curSpeed_ = 0;
    curStatus_ = ReelStatus::downbounce;
    game_->OnReelFallBottom(ID);
  };
}

void UISGReel::QueueBounce() {
  const ReelStopCfg& cfg = *stopConfig_;
  if (cfg.stopType == ReelStopType::Phyical) {
    for (int i = 0; i < 6; ++i)
      InsertReelActionCfg(i % 2 == 0 ? cfg.shakeDistance : -cfg.shakeDistance, cfg.downBounceTime, 0);
  } else if (cfg.downBounceTime > 0) {
    InsertReelActionCfg(cfg.downBounce / cfg.downBounceTime, cfg.downBounceTime, 0);
  }
  InsertReelActionCfg(0, 0, 0, true, [this](int) { FinishStop(); });
}

// The reel must be at rest before it notifies the board, because the board may spin again at once.
void UISGReel::FinishStop() {
  curStatus_ = ReelStatus::stop;
  curSpeed_ = 0;
  currentY_ = RestOfTop();
  toEnter_.reset();
  Place();
  game_->OnReelStop(ID);
  game_->OnEndStop(ID);
  game_->CheckDealWithReelStop();
}

void UISGReel::FastStop() {
  if (!stopConfig_ || (curStatus_ != ReelStatus::running && curStatus_ != ReelStatus::stopping)) return;
  curStatus_ = ReelStatus::downbounce;
  onDelayStopSchedule_ = false;
  DropActions();
  toEnter_ = 0;
  const bool isShake = stopConfig_->stopType == ReelStopType::Phyical;
  FastResetResult(isShake ? 0 : stopConfig_->downBounce);
  QueueBounce();
  game_->OnReelFastFallBottom(ID);
}

void UISGReel::MoveReel(int count, float seconds, std::function<void()> moveEndFunc) {
  const auto from = std::make_shared<double>(currentY_);
  TweenTo([] { return 0.0F; },
          [this, from, count](float part) {
            currentY_ = *from - cellHeight_ * count * double(part);
            Place();
          },
          1, seconds)
      ->SetTarget(*this)
      ->OnComplete([this, count, moveEndFunc] {
        currentIndex_ = Wrapped(currentIndex_ + count);
        currentY_ = RestOfTop();
        Place();
        if (std::size_t(ID) < game_->gameResult.FinalValues.size()) {
          std::vector<int>& result = game_->gameResult.FinalValues[std::size_t(ID)];
          for (int row = 0; row < std::min(row_, int(result.size())); ++row)
            result[std::size_t(row)] = ValueAt(TransformAwardIndex(row));
        }
        if (moveEndFunc) moveEndFunc();
      });
}
