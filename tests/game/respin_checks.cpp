#include "respin_checks.h"

#include <gtest/gtest.h>

#include "api/game_app.h"
#include "api/slot.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/all_schemas.h"
#include "slot/board/cell_board.h"
#include "slot/board/spin_result.h"
#include "slot/board/sticky_cells.h"

static std::set<Cell> Filled(const Grid& board) {
  std::set<Cell> cells;
  for (int x = 0; x < int(board.size()); ++x)
    for (int y = 0; y < int(board[std::size_t(x)].size()); ++y)
      if (board[std::size_t(x)][std::size_t(y)] > 0) cells.insert({x, y});
  return cells;
}

static bool Grows(const std::set<Cell>& board, const std::set<Cell>& next) {
  return std::ranges::includes(next, board);
}

// Reads the boards from the server's reply. Each machine has its own message for them.
void RespinChecks::Read() {
  const auto bonus = GameApp::Interface().GetModel<ISlotGameModel>()->BonusGame;
  told_.clear(), seen_.clear(), left_.reset();
  if (!bonus) return;
  for (const msg::FileType* const file : kAllSchemas) {
    if (file->name.find("Theme1" + machine_.substr(2)) == file->name.npos) continue;
    for (const msg::MessageType* const type : file->messages)
      for (const msg::FieldInfo& field : type->fields) {
        const std::string_view name = field.name;
        if (name != "themeRespin" && name != "themeReSpin") continue;
        const msg::Any own = msg::Parse(*type, *bonus->msgBytes);
        if (!own) continue;
        const char* const at = reinterpret_cast<const char*>(own.get()) + field.offset;
        for (const Grid& board : GridsOf(*reinterpret_cast<const std::vector<msg::Sub<Slot2::TSlotsReelInfo>>*>(at)))
          told_.push_back(Filled(board)), columns_ = board.size(), rows_ = board.empty() ? 0 : board.front().size();
      }
  }
}

// Returns the number of spins left: from "LAST SPIN", "2 SPINS LEFT", or a number alone.
static std::optional<int> SpinsLeft(const Text& text) {
  const std::string& words = text.GetText();
  const std::size_t digit = words.find_first_of("0123456789");
  if (words.find("LAST SPIN") != words.npos) return 0;
  if (digit == words.npos || (text.node->name != "TextRespins" && words.find(" LEFT") == words.npos)) return {};
  return std::atoi(&words[digit]);
}

void RespinChecks::Look() {
  constexpr int kInterval = 6;
  if (++frames_ % kInterval != 0) return;
  auto* const cells = UIKit::Root().node->GetBelow<CellBoard>();
  if (!cells) {
    if (!told_.empty()) Compare();
    told_.clear();
    return;
  }
  for (const Text* const text : UIKit::Root().node->GetAllBelow<Text>())
    if (const auto left = SpinsLeft(*text)) left_ = left;
  size_ = cells->Board().Reels.size();
  if (told_.empty()) Read();
  // number of closed rows, which are above the open ones
  const int closed = columns_ == 0 ? 0 : std::max(0, int(rows_) - int(size_ / columns_));
  std::set<Cell> held;
  for (const auto& [at, symbol] : cells->Held().All()) held.insert({at.x, at.y + closed});
  seen_.insert(std::move(held));
}

// Checks that the player has seen each board that the server has sent.
void RespinChecks::Compare() const {
  // Respins end when no spin is left, or when the board is full. These machines count differently, so they are skipped.
  constexpr std::string_view kCountMore[] = {"10011", "10053"};
  if (std::ranges::count(kCountMore, machine_) == 0 && told_.back().size() < size_)
    EXPECT_EQ(left_.value_or(0), 0) << "spins are left, and the respins are over";
  // The server sends the cells of these machines in another order than the screen shows them.
  constexpr std::string_view kOwnOrder[] = {"10017", "10043", "10053", "10068", "10080"};
  if (std::ranges::count(kOwnOrder, machine_) > 0) return;
  if (std::ranges::adjacent_find(told_, std::not_fn(Grows)) != told_.end()) return;
  const auto grown = [&](const std::set<Cell>& board) {
    std::set<Cell> cells;
    std::ranges::set_difference(board, told_.front(), std::inserter(cells, cells.end()));
    return cells;
  };
  std::set<std::set<Cell>> seen;
  for (const std::set<Cell>& held : seen_) seen.insert(grown(held));
  for (std::size_t i = 0; i < told_.size(); ++i)
    EXPECT_TRUE(seen.contains(grown(told_[i]))) << "the player didn't see board " << i << " of " << told_.size();
}
