#include "symbol_checks.h"

#include <gtest/gtest.h>

#include <cmath>
#include <set>

#include "api/game_app.h"
#include "api/slot.h"
#include "framework/ui_kit.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "protocol/all_schemas.h"
#include "slot/board/slot_game.h"

// --- What is seen ---

using Symbols = std::set<int>;  // the symbols in a cell, where one may cover another
using Board = std::vector<std::vector<Symbols>>;
static constexpr int kAnyWild = -1;
// Returns a number for the coin's kind: -2000 for coins from 2000 to 2999. It is negative to differ from all symbols.
static constexpr int KindOf(int coin) { return -(coin / 1000 * 1000); }

static bool StandsAt(const Node& symbol, Vec3 place, const SlotGame& board) {
  constexpr float kMaxDistance = 0.3F;
  const Vec2 way = board.node->FromWorld(symbol.Position()) - board.node->FromWorld(place);
  const float near = float(board.SymbolSize) / 2;
  return symbol.Active() && symbol.scale.x > kMaxDistance && std::abs(way.x) < near && std::abs(way.y) < near;
}

// Returns all numbers that the server may send for the symbols in this cell.
static Symbols SymbolsAt(SlotGame& board, Cell at, bool tellsClosed) {
  constexpr int kCells = 100;
  const Cell on = board.OnReel(at);
  const Vec3 place = board.Reels[std::size_t(on.x)]->GetCellPos(on.y);
  if (!tellsClosed && !board.VisibleArea(at.x).Contains(board.node->FromWorld(place))) return {};
  Symbols all;
  const auto add = [&](int id) {
    all.insert({id, id / kCells, KindOf(id)});  // 512 is a large form of symbol 5, and also counts as 5
    if (const Symbol* const symbol = board.GetSymbol(id); symbol && symbol->value == id && symbol->IsWild())
      all.insert(kAnyWild);
  };
  for (auto layer = UILineAnimType::SymbolBefore; layer < UILineAnimType::Kuang;
       layer = UILineAnimType(int(layer) + 1)) {
    const UIOneLineAnim& above = board.LineAnim()->Layer(layer);
    const Cell begin = above.BeginOf(at);
    const auto* const moving = board.LineAnim()->GetAnimComp(layer, begin.x, begin.y);
    if (moving && (above.covered.contains(at) || StandsAt(*moving->node, place, board))) add(moving->symbolID);
  }
  const Node* const own = board.Reels[std::size_t(on.x)]->RowAt(on.y);
  if (const auto* const standing = own ? own->Get<AbstractSlotSymbol>() : nullptr) add(standing->SymbolId);
  return all;
}

static Board SeenOn(SlotGame& board, bool tellsClosed) {
  const int rows = board.cellRows > 0 ? board.cellRows : board.RowCount;
  const int columns = int(board.Reels.size()) / std::max(board.cellRows, 1);
  Board seen;
  for (int x = 0; x < columns; ++x) {
    std::vector<Symbols>& column = seen.emplace_back();
    for (int y = 0; y < rows; ++y) column.push_back(SymbolsAt(board, {x, y}, tellsClosed));
  }
  return seen;
}

// True if the screen shows the symbols that the server has sent. The screen may have more rows and boards.
static bool Shows(const Board& seen, const Grid& told, std::size_t left, bool fromBelow) {
  for (std::size_t x = 0; x < told.size(); ++x) {
    const std::vector<Symbols>& column = seen[left + x];
    if (told[x].size() > column.size()) return false;
    const std::size_t top = fromBelow ? column.size() - told[x].size() : 0;
    for (std::size_t y = 0; y < told[x].size(); ++y) {
      const Symbols& here = column[top + y];
      if (told[x][y] != 0 && !here.contains(told[x][y]) && !here.contains(kAnyWild)) return false;
    }
  }
  return true;
}
static bool Shows(const Board& seen, const Grid& told) {
  for (std::size_t left = 0; left + told.size() <= seen.size(); left += told.size())
    if (Shows(seen, told, left, false) || Shows(seen, told, left, true)) return true;
  return false;
}

static bool HasWild(const Board& seen, const Grid& told) {
  return told.size() <= seen.size() && Shows(seen, told, 0, false);
}

// --- What is told ---

// Adds a board of symbols. The server may send several boards as one.
void SymbolChecks::Add(const std::string& name, const Grid& symbols) {
  constexpr std::size_t kReels = 5;
  const std::size_t width = symbols.size() % kReels == 0 ? kReels : symbols.size();
  for (auto first = symbols.begin(); first != symbols.end(); first += std::ptrdiff_t(width)) {
    Grid board(first, first + std::ptrdiff_t(width));
    // Leaves out coins with a plus sign, because this sign disappears later. Their numbers begin at kQuickPlus.
    constexpr int kQuickPlus = 4000;
    if (machine_ == "10057")
      for (std::vector<int>& reel : board)
        std::ranges::replace_if(reel, [](int symbol) { return symbol >= kQuickPlus; }, 0);
    constexpr int kBlue = -6000;  // coins of this kind grow with each spin, so only their kind is compared
    if (machine_ == "10015")
      for (std::vector<int>& reel : board)
        for (int& symbol : reel)
          if (KindOf(symbol) == kBlue) symbol = kBlue;
    if (std::ranges::find(told_, board, &Told::symbols) == told_.end()) told_.push_back({name, board});
  }
}

void SymbolChecks::AddWild(const std::string& name, Cell at) {
  if (at.x < 0 || at.y < 0) return;
  Grid board(std::size_t(at.x) + 1);
  board.back().resize(std::size_t(at.y) + 1);
  board.back().back() = kAnyWild;
  if (std::ranges::find(told_, board, &Told::symbols) == told_.end()) told_.push_back({name, board, true});
}

void SymbolChecks::Read(const msg::Message& message, const std::string& name) {
  const msg::MessageType& type = msg::TypeOf(message);
  if (&type == &Slot2::TWheelInfo::kType) {
    // Only these two fields have the symbols on the board.
    if (!name.ends_with("/wheel") && !name.ends_with("/reelInfoList")) return;
    Grid symbols;
    for (const auto& reel : static_cast<const Slot2::TWheelInfo&>(message).reels) symbols.push_back(reel->symbols);
    return Add(name, symbols);
  }
  if (&type == &Slot2::TPosition::kType) {
    const auto& place = static_cast<const Slot2::TPosition&>(message);
    if (name.find("ild") != name.npos) AddWild(name, {place.x, place.y});
    return;
  }
  for (const msg::FieldInfo& field : type.fields) {
    const char* const at = reinterpret_cast<const char*>(&message) + field.offset;
    const std::string below = name + "/" + field.name;
    if (below.ends_with("/msgBytes")) {
      const auto& bytes = *reinterpret_cast<const msg::Value<std::string>*>(at);
      ReadOwn(bytes.value, name, std::string(type.name.substr(type.name.find(".T") + 2)));
    } else if (field.kind == msg::Kind::Message && field.repeated) {
      for (const msg::Any& part : field.list->items(at))
        if (part) Read(*part.get(), below);
    } else if (field.kind == msg::Kind::Message) {
      if (const auto& part = *reinterpret_cast<const msg::Any*>(at)) Read(*part.get(), below);
    }
  }
}

// Reads the machine's own message, which is in a part of the reply. `part`: name of this part, such as "BonusGame"
void SymbolChecks::ReadOwn(const std::string& bytes, const std::string& name, const std::string& part) {
  for (const msg::FileType* const file : kAllSchemas) {
    if (file->name.find("Theme1" + machine_.substr(2)) == file->name.npos) continue;
    for (const msg::MessageType* const type : file->messages)
      if (const msg::Any own = type->name.ends_with(part) ? msg::Parse(*type, bytes) : msg::Any())
        Read(*own.get(), name + "/" + part);
  }
}

void SymbolChecks::Read() {
  const auto slot = GameApp::Interface().GetModel<ISlotGameModel>();
  const auto free = slot->FreeGame;
  // Ignores the free games' reels before the first free spin, because any reels may be shown then.
  const bool hasBegun = free && free->freeSpins != *free->totalFreeSpins;
  const std::vector<msg::Any> answer{slot->MainGame, hasBegun ? msg::Any(free) : msg::Any(), slot->BonusGame};
  answer_.resize(answer.size());
  for (std::size_t i = 0; i < answer.size(); ++i)
    if (answer[i] && answer[i].get() != answer_[i].get()) Read(*answer[i].get(), "");
  answer_ = answer;
}

void SymbolChecks::Look() {
  constexpr int kInterval = 6;
  if (++frames_ % kInterval != 0) return;
  Read();
  See();
}

void SymbolChecks::See() {
  // These machines have rows that are closed at first. The server also sends the symbols in these rows.
  constexpr std::string_view kSendClosedRows[] = {"10032", "10050", "10052", "10056"};
  if (std::ranges::all_of(told_, &Told::isSeen)) return;
  for (SlotGame* const board : UIKit::Root().node->GetAllBelow<SlotGame>()) {
    if (board->Reels.empty()) continue;
    const Board seen = SeenOn(*board, std::ranges::count(kSendClosedRows, machine_) > 0);
    for (Told& told : told_)
      if (!told.isSeen) told.isSeen = told.isWild ? HasWild(seen, told.symbols) : Shows(seen, told.symbols);
  }
}

void SymbolChecks::Compare() {
  // Machines that don't show all symbols as the server sends them. Symbols join or move there, or coins change before
  // they land.
  constexpr std::string_view kOwnNumbers[] = {"10009", "10010", "10011", "10043", "10068",
                                              "10080", "10035", "10045", "10053", "10055"};
  // Machines whose wilds aren't checked, because the player sees them in other cells than the reply names.
  constexpr std::string_view kOwnPlaces[] = {"10004", "10013", "10028"};
  See();  // looks once more, because the last symbols may have appeared since the last look
  for (Told& told : told_) {
    const bool isOwn =
        told.isWild ? std::ranges::count(kOwnPlaces, machine_) > 0 : std::ranges::count(kOwnNumbers, machine_) > 0;
    if (std::exchange(told.isSeen, true) || isOwn) continue;
    std::string symbols;
    for (const std::vector<int>& reel : told.symbols) symbols += " " + testing::PrintToString(reel);
    ADD_FAILURE() << "the player didn't see " << told.name << symbols;
  }
  // Forgets this turn's wilds. Otherwise, a wild in the same cell would count as seen in the next turn.
  std::erase_if(told_, [](const Told& told) { return told.isWild; });
}
