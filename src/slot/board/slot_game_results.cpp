// Symbols, results and wins of a board.

#include <algorithm>

#include "engine/log.h"
#include "engine/random.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/board/slot_game.h"
#include "slot/config/config_rows.h"
#include "slot/events/board.h"
#include "slot/systems/turn.h"

// --- Results ---

void CommonSpinResult::AddWinLinesPos(const std::vector<msg::Sub<Slot2::TWinLines>>& winLines,
                                      const std::vector<BaseLineWinConfig>& lineWinConfigs, int rowOffset) {
  for (const auto& win : winLines) {
    const std::size_t index = std::size_t(*win->lineId) - 1;
    if (index >= lineWinConfigs.size()) {
      LogError("There is no line " + std::to_string(*win->lineId));
      continue;
    }
    const BaseLineWinConfig& line = lineWinConfigs[index];
    WinLinesPos cells{.lineId = win->lineId};
    for (int k = 0; k < std::min(*win->count, int(line.lineInfo.size())); ++k)
      cells.pos.push_back({.x = std::size_t(k) < line.linePos.size() ? line.linePos[std::size_t(k)] : k,
                           .y = rowOffset + line.lineInfo[std::size_t(k)]});
    WinLines.push_back(std::move(cells));
  }
}

std::vector<Grid> GridsOf(const std::vector<msg::Sub<Slot2::TSlotsReelInfo>>& boards) {
  std::vector<Grid> grids;
  for (const auto& board : boards) {
    Grid& grid = grids.emplace_back();
    if (board->wheel)
      for (const auto& reel : board->wheel->reels) grid.push_back(reel->symbols);
  }
  const auto isWhole = [&grids](const Grid& grid) {
    const Grid& first = grids.front();
    return !grid.empty() && !grid.front().empty() && grid.size() == first.size() &&
           std::ranges::all_of(grid, [&](const auto& reel) { return reel.size() == first.front().size(); });
  };
  if (std::ranges::all_of(grids, isWhole)) return grids;
  LogError("A feature's boards have different sizes.");
  return {};
}

int GameResult::GetSymbolValue(int x, int y) const {
  if (x >= 0 && y >= 0 && std::size_t(x) < FinalValues.size() && std::size_t(y) < FinalValues[std::size_t(x)].size())
    return FinalValues[std::size_t(x)][std::size_t(y)];
  LogError("SlotGame GetSymbolValue Not Exist x = " + std::to_string(x) + " y = " + std::to_string(y));
  return 1;
}

std::vector<std::vector<int>> SlotGame::HiddenRows(const msg::Sub<Slot2::TWheelInfo>& wheel, int count) const {
  constexpr int kFiller = -1;
  if (!wheel || wheel->reels.empty()) return GenUpOrDownWheel(count);
  // The server has sent whole columns, but here each cell is a reel. So all hidden rows get random symbols (-1).
  if (cellRows > 0 && wheel->reels.size() < Reels.size())
    return std::vector(Reels.size(), std::vector(std::size_t(count), kFiller));
  return GetSystem<ISlotGameSystem>()->HandleCommonSpinResultMsg(wheel, 0, 0);
}

std::vector<std::vector<int>> SlotGame::GenUpOrDownWheel(int count) const {
  std::vector<std::vector<int>> rows(Reels.size(), std::vector<int>(std::size_t(count)));
  std::vector<int> plain;  // normal symbols only, no pictures that cover several cells
  for (const Symbol& symbol : Symbols)
    if (!IsMerged(symbol.value)) plain.push_back(symbol.value);
  if (plain.empty()) return rows;
  for (std::vector<int>& row : rows)
    for (int& value : row) value = plain[std::size_t(Random::Int(0, int(plain.size())))];
  return rows;
}

// Makes the server's columns fit the board:
//  - splits the columns if each cell is a reel of its own
//  - removes reels and rows for which the board has no room
//  - fills covered rows with normal symbols
void SlotGame::FitResult() {
  std::vector<std::vector<int>>& columns = gameResult.FinalValues;
  if (cellRows > 0 && columns.size() < Reels.size()) {
    std::vector<std::vector<int>> cells;
    for (const std::vector<int>& column : columns)
      for (const int symbol : column) cells.push_back({symbol});
    columns = std::move(cells);
  }
  columns.resize(std::min(columns.size(), Reels.size()));
  for (std::vector<int>& column : columns) column.resize(std::min(column.size(), std::size_t(RowCount)));
  const auto isPlain = [this](int value) {
    const Symbol* const symbol = GetSymbol(value);
    return symbol && symbol->type == SymbolType::Normal;
  };
  for (std::size_t i = 0; ClosedRows > 0 && i < std::min(Reels.size(), gameResult.FinalValues.size()); ++i) {
    std::vector<int>& values = gameResult.FinalValues[i];
    while (std::ssize(values) < RowCount) {
      constexpr int kTries = 20;
      int filler = Reels[i]->GetRandom();
      for (int left = kTries; left > 0 && !isPlain(filler); --left) filler = Reels[i]->GetRandom();
      values.insert(values.begin(), isPlain(filler) ? filler : Symbols.front().value);
    }
  }
}

void SlotGame::FastResetResult(const CommonSpinResult& result) {
  if (!result.Wheel || result.Wheel->reels.empty()) return;
  FitResult();
  const auto below = HiddenRows(result.DownWheel, AddBelowCount), above = HiddenRows(result.UpWheel, AddTopCount);
  for (std::size_t i = 0; i < std::min(Reels.size(), gameResult.FinalValues.size()); ++i) {
    Reels[i]->ApplyServerResult(&gameResult.FinalValues[i], i < below.size() ? &below[i] : nullptr,
                                i < above.size() ? &above[i] : nullptr);
    Reels[i]->FastResetResult(0);
  }
}

void SlotGame::ApplyLocalResult(std::span<const BaseFixReel> fixed, std::span<const BaseRandomReel> random,
                                bool bUseRandom) {
  if (!fixed.empty() && fixed.size() != Reels.size()) return LogError("fixValue Cfg Error");
  if (!random.empty() && random.size() != Reels.size()) return LogError("randomValue Cfg Error");
  baseRandomReels_.assign(random.begin(), random.end());
  for (std::size_t i = 0; i < Reels.size(); ++i)
    Reels[i]->ApplyLocalResult(fixed.empty() ? std::vector<int>() : fixed[i].symbolList,
                               random.empty() ? std::vector<int>() : random[i].symbolList, bUseRandom);
}

void SlotGame::ChangeLocalResult(std::span<const BaseRandomReel> random) {
  if (random.size() != Reels.size()) return LogError("randomValue Cfg Error");
  baseRandomReels_.assign(random.begin(), random.end());
  for (std::size_t i = 0; i < Reels.size(); ++i) Reels[i]->ChangeLocalResult(random[i].symbolList);
}

void SlotGame::ChangeLocalResult(const std::optional<LocalResultConfig::LongRandom>& longRandom) {
  for (const Ref<UISGReel>& reel : Reels) reel->ChangeLocalResult(longRandom);
}

void SlotGame::InitByServerResult(const CommonSpinResult& result, std::span<const BaseRandomReel> random,
                                  bool bUseRandom) {
  if (!result.Wheel || result.Wheel->reels.empty()) return;
  gameResult.FinalValues = GetSystem<ISlotGameSystem>()->HandleCommonSpinResultMsg(result.Wheel, 0, 0);
  baseRandomReels_.assign(random.begin(), random.end());
  for (std::size_t i = 0; i < std::min(Reels.size(), gameResult.FinalValues.size()); ++i)
    Reels[i]->ApplyLocalResult(gameResult.FinalValues[i], i < random.size() ? random[i].symbolList : std::vector<int>(),
                               bUseRandom);
}

int SlotGame::SelectByValueWeight(const std::vector<int>& values, const std::vector<int>& weights) {
  if (values.empty() || values.size() != weights.size())
    throw std::invalid_argument("Values and weights lists must be non-null, of the same length, and non-empty.");
  const ReelReplaceWeight choice(values.front(), values, weights);
  return choice.symbolList.empty() ? values.front() : choice.GetRandomSymbolIdByWeight();
}

void SlotGame::ApplyFirstUpDownWheel(std::span<const BaseUpDownConfig> rows) {
  for (std::size_t i = 0; i < std::min(Reels.size(), rows.size()); ++i) {
    Reels[i]->SetSymbolUp(SelectByValueWeight(rows[i].upAndDownWheel, rows[i].weightList));
    Reels[i]->SetSymbolDown(SelectByValueWeight(rows[i].upAndDownWheel, rows[i].weightList), 1);
    Reels[i]->RefreshCellsZOrderFromBottom();
  }
}

// --- Symbols ---

Symbol* SlotGame::GetSymbol(int value) {
  if (Symbol* const replaced = _symbolDefaultReplaceBack ? _symbolDefaultReplaceBack(value) : nullptr) return replaced;
  const auto found = std::ranges::find(Symbols, value, &Symbol::value);
  if (found != Symbols.end()) return &*found;
  const auto merged = std::ranges::find(Merged, value, &Symbol::value);
  if (merged != Merged.end()) return &*merged;
  if (_symbolNotFindBack) return _symbolNotFindBack(value);
  return Symbols.empty() ? nullptr : &Symbols.front();
}

int SlotGame::GetLocalY(int x, int y) const {
  return x < 0 || std::size_t(x) >= Reels.size() ? y : Reels[std::size_t(x)]->TransformAwardIndex(y);
}
Node* SlotGame::OwnCell(int x, int y) const {
  if (x < 0 || std::size_t(x) >= Reels.size() || y < 0 || y >= RowCount) return nullptr;
  return Reels[std::size_t(x)]->RowAt(y);
}
Node* SlotGame::GetCell(int x, int y) const {
  Node* const own = OwnCell(x, y);
  Node* const above = own && lineAnim_ ? lineAnim_->Seen(InWindow({x, y})) : nullptr;
  return above ? above : own;
}
Rect SlotGame::VisibleArea(int column) const {
  const auto placeOf = [&](int row) {
    const Cell on = OnReel({column, row});
    return node->FromWorld(Reels.at(std::size_t(on.x))->GetCellPos(on.y));
  };
  const Vec2 cell{float(SymbolSize + MarginSize), float(SymbolSize)};
  const Vec2 top = placeOf(ClosedRows), low = placeOf((cellRows > 0 ? cellRows : RowCount) - 1);
  Rect seen{low.x - cell.x / 2, low.y - cell.y / 2, cell.x, top.y - low.y + cell.y};
  const Node& window = *Reels[std::size_t(OnReel({column, 0}).x)]->node->Parent();
  if (window.Get<RectMask>())  // the reel's window may hide its upper rows
    seen.height = node->FromWorld(window.ToWorld(Vec2{0, window.LocalRect().Top()})).y - seen.y;
  return seen;
}

void SlotGame::ContorlStaticSymbolDisplay(int x, int y, bool shown) {
  const Cell on = OnReel({x, y});
  if (Node* const cell = OwnCell(on.x, on.y)) cell->SetActive(shown);
}
void SlotGame::ReplaceSymbol(int x, int y, int value) {
  if (!OwnCell(x, y)) return;
  const auto reel = std::size_t(x), row = std::size_t(y);
  if (reel < gameResult.FinalValues.size() && row < gameResult.FinalValues[reel].size())
    gameResult.FinalValues[reel][row] = value;
  if (lineAnim_) lineAnim_->Drop(InWindow({x, y}));
  Reels[reel]->ReplaceSymbol(y, value);
  Reels[std::size_t(x)]->RefreshCellsZOrderFromBottom();
}

ResultSymbol SlotGame::GetResultSymbol(int x, int y) {
  ResultSymbol result{.x = x, .y = y, .localY = GetLocalY(x, y)};
  if (Node* const cell = OwnCell(x, y)) result.SymbolPos = cell->Position();
  // Before the first result, the reels show symbols chosen by the machine.
  const bool isLocal = gameResult.FinalValues.empty() && OwnCell(x, y);
  result.SymbolId = isLocal ? Reels[std::size_t(x)]->ValueAt(result.localY) : gameResult.GetSymbolValue(x, y);
  if (const Symbol* const symbol = GetSymbol(result.SymbolId)) result.SymbolType = symbol->type;
  return result;
}

void SlotGame::IterResultSymbol(int x, const std::function<void(const ResultSymbol&, bool)>& callback) {
  for (int y = 0; y < RowCount; ++y) callback(GetResultSymbol(x, y), y == RowCount - 1 && x == int(Reels.size()) - 1);
}
void SlotGame::IterResultSymbol(const std::function<void(const ResultSymbol&, bool)>& callback) {
  for (int x = 0; x < int(Reels.size()); ++x) IterResultSymbol(x, callback);
}
Task<> SlotGame::IterResultSymbol(std::function<Task<>(const ResultSymbol&, bool)> callback, bool isReverse) {
  const int cells = int(Reels.size()) * RowCount;
  for (int i = 0; i < cells; ++i) {
    const int row = i % RowCount;
    co_await callback(GetResultSymbol(i / RowCount, isReverse ? RowCount - 1 - row : row), i == cells - 1);
  }
}

int SlotGame::GetResultCount(SymbolType type) {
  int count = 0;
  for (const std::vector<int>& column : gameResult.FinalValues)
    for (const int value : column) {
      const Symbol* const symbol = GetSymbol(value);
      count += symbol && symbol->type == type;
    }
  return count;
}

// --- Replacements ---

void SlotGame::SetReelReplaceWeight(const std::vector<ReelReplaceWeight>& rules, int reel) {
  SetReelReplaceWeights({{reel, rules}});
}
void SlotGame::SetReelReplaceWeights(const std::map<int, std::vector<ReelReplaceWeight>>& byReel) {
  dictReplaceWeightReel_.clear();
  for (const auto& [reel, rules] : byReel) {
    dictReplaceWeightReel_[reel];
    SetReelReplaceWeightAdd(rules, reel);
  }
}
void SlotGame::ClearReelReplaceWeight() { dictReplaceWeightReel_.clear(); }
void SlotGame::SetReelReplaceWeightAdd(const std::vector<ReelReplaceWeight>& rules, int reel) {
  const auto found = dictReplaceWeightReel_.find(reel);
  if (found == dictReplaceWeightReel_.end()) return;
  for (const ReelReplaceWeight& rule : rules) found->second[rule.symbolId] = rule;
}
int SlotGame::GetReplaceWightSymbolId(int value, int reel) const {
  auto rules = dictReplaceWeightReel_.find(reel);
  if (rules == dictReplaceWeightReel_.end()) rules = dictReplaceWeightReel_.find(0);
  if (rules == dictReplaceWeightReel_.end()) return value;
  const auto rule = rules->second.find(value);
  return rule == rules->second.end() ? value : rule->second.GetRandomSymbolIdByWeight();
}

// --- Paylines ---

static std::vector<Cell> CellsOf(const Slot2::TWinWays& way) {
  std::vector<Cell> cells;
  for (const auto& at : way.winPos) cells.push_back({.x = at->x, .y = at->y});
  return cells;
}

void SlotGame::BuildLines(CommonSpinResult result) {
  const Ref<ISlotGameSystem> rules = GetSystem<ISlotGameSystem>();
  rules->HandleLineInfoMsg(result.WinLines);
  rules->HandleWayInfoMsg(result.WinWays);
  Lines.clear();
  for (WinLinesPos& win : result.WinLines) Lines.push_back({.LineID = win.lineId, .ServerSlots = std::move(win.pos)});
  for (const auto& way : result.WinWays) Lines.push_back({.ServerSlots = CellsOf(*way)});
}

void SlotGame::SetLocalWinLine(const std::vector<msg::Sub<Slot2::TWinWays>>& ways) {
  CommonSpinResult result;
  result.WinWays = ways;
  BuildLines(std::move(result));
}
void SlotGame::SetLocalWinLine(const std::vector<msg::Sub<Slot2::TWinLines>>& lines) {
  CommonSpinResult result;
  result.AddWinLinesPos(lines, lineWinConfigs_, 0);
  BuildLines(std::move(result));
}

float SlotGame::GetShowLineTime() const {
  const int count = GetWinLineCount();
  return count == 0 ? 1.0F : count == 1 ? 2.0F : 4.0F;
}

// Shows all wins together, then each one alone, and starts again.
void SlotGame::ShowServerLine(float seconds) {
  if (winOffset_ < Lines.size() && !Lines[winOffset_].isPlaying) {
    Lines[winOffset_].isPlaying = true;
    if (lineWinType == LineWinType::Animated && lineAnim_) {
      if (winOffset_ != 0) {
        Lines.front().isPlaying = false;
        ControlAnimLine(Lines.front(), false);
      }
      ControlAnimLine(Lines[winOffset_], true);
      winShowAge_ = 0;
    }
  }
  winShowAge_ += seconds;
  if (winShowAge_ <= WinShowPeriod || !canwinOffsetAdd_ || Lines.empty()) return;
  winShowAge_ = 0;
  if (winOffset_ < Lines.size()) Lines[winOffset_].isPlaying = false;
  if (++winOffset_ < Lines.size()) return;
  winOffset_ = 0;
  InSplashShow = false;
}

void SlotGame::ControlAnimLine(const WinLine& line, bool isShow) {
  if (!lineAnim_) return LogError("The board has no layers for lines.");
  SendExCommand<ShowLineCommand>(line.LineID, isShow, this);
  for (const Cell at : line.ServerSlots) {
    const Cell on = OnReel(at);
    Node* const cell = OwnCell(on.x, on.y);
    if (!cell) continue;
    if (isShow) {
      const Vec3 place = cell->Position();
      const int value = gameResult.GetSymbolValue(on.x, on.y);
      HideCell(*cell);
      lineAnim_->ShowSymbolAnim(at.x, at.y, place, value);
      lineAnim_->ShowKuangAnim(at.x, at.y, place, value);
    } else {
      cell->SetActive(false);
      lineAnim_->HideSymbolAnim(at.x, at.y);
      lineAnim_->HideKuangAnim(at.x, at.y);
    }
  }
}

void SlotGame::PauseShowServerLine(bool isResume) {
  isPauseShowLine_ = true;
  if (winOffset_ < Lines.size()) Lines[winOffset_].isPlaying = false;
  if (Lines.empty()) return;
  if (isResume) ControlAnimLine(Lines.front(), true);
  ControlAnimLine(Lines.front(), false);
}
void SlotGame::ResumeShowServerLine(bool isPlayNext, bool isReset) {
  isPauseShowLine_ = false;
  if (isReset) winOffset_ = 0;
  winShowAge_ = 0;
  if (!isPlayNext || ++winOffset_ < Lines.size()) return;
  winOffset_ = 0;
  InSplashShow = false;
}
// Hides all paylines. With `false`, the command ignores the payline's ID.
void SlotGame::HideLines() {
  if (!Lines.empty()) SendExCommand<ShowLineCommand>(Lines.front().LineID, false, this);
}
void SlotGame::HideShowServerLine() {
  isPauseShowLine_ = true;
  if (winOffset_ < Lines.size()) Lines[winOffset_].isPlaying = false;
  HideLines();
  if (!lineAnim_) return;
  lineAnim_->ClearType(UILineAnimType::Symbol, true);
  lineAnim_->ClearType(UILineAnimType::Kuang, true);
  lineAnim_->Clear();  // also stops the win animations of symbols that stay on the board
  HideBeneath();
}
void SlotGame::ResumWinLineOffset() {
  canwinOffsetAdd_ = true;
  winShowAge_ = 0;
}
