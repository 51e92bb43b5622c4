#include "themes/theme10021/tunnels_view.h"

#include "engine/resources.h"
#include "engine/tween.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10021/tunnels.h"
#include "slot/board/object_pool.h"
#include "slot/machine/machine_view.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10021 {

namespace {

Ref<Node> AddTo(SlotGame& board, const char* layer, Cell at, const char* sprite, float size) {
  Node* parent = board.node->Find(layer);
  if (!parent) {
    parent = Node::Create(layer, board.node);
    if (layer == std::string_view("Holes"))
      parent->SetAsFirstSibling();  // behind the symbols
    else
      board.LineAnim()->node->SetAsLastSibling();
  }
  const float side = float(board.SymbolSize) * size;
  Image* const picture = AddImage(parent, "Tunnel", {side, side}, Resources::Load<Sprite>(sprite));
  picture->rayTarget = false;
  picture->node->SetPosition(board.Reels[std::size_t(at.x)]->GetCellPos(at.y));
  return picture->node;
}

std::vector<int> AboveOf(const msg::Sub<Slot2::TWheelInfo>& wheel, int reel) {
  if (!wheel || std::size_t(reel) >= wheel->reels.size()) return {};
  return wheel->reels[std::size_t(reel)]->symbols;
}

// The symbols of a reel that move down after a coin below them was removed.
class Strip {
 public:
  Strip(SlotGame& board, Cell lowest, const std::vector<int>& column, const std::vector<int>& above, int following)
      : cell_(float(board.SymbolSize)) {
    const UISGReel& reel = *board.Reels[std::size_t(lowest.x)];
    window_ = Node::Create("Strip", board.node);
    window_->Add<RectMask>();
    window_->SetSize({cell_, cell_ * float(lowest.y + 1)});
    window_->SetPosition((reel.GetCellPos(0) + reel.GetCellPos(lowest.y)) * 0.5F);
    for (Node* const above : {board.node->Find("Rings"), board.LineAnim()->node}) above->SetAsLastSibling();
    moving_ = Node::Create("Moving", window_.Get());
    for (int row = -following; row <= lowest.y; ++row) {
      const int value = row < 0 ? above[above.size() - std::size_t(-row)] : column[std::size_t(row)];
      Symbol* const symbol = board.GetSymbol(value);
      Node* const made = BEObjectPool::Spawn(symbol->prfab(), moving_.Get(), {0, (lowest.y / 2.F - row) * cell_, 0});
      made->SetActive(true);
      made->scale = board.SymbolScale;
      if (auto* const shown = made->Get<AbstractSlotSymbol>()) {
        shown->slotGame = &board;
        shown->OnShow(value, symbol->type);
      }
      symbols_.push_back(made);
    }
  }
  void Remove() {
    for (const Ref<Node>& symbol : symbols_) symbol->SetActive(true), BEObjectPool::Unspawn(symbol.Get());
    window_->DestroyLater();
  }

  Ref<Node> Lowest() const { return symbols_[symbols_.size() - 1 - std::size_t(moved_)]; }
  Task<> ComeDown(float seconds) {
    Lowest()->SetActive(false);
    ++moved_;
    LocalMoveBy(*moving_, {0, -cell_, 0}, seconds)->SetEase(Ease::InQuad);
    co_await WaitTimeAsync(seconds);
  }

 private:
  int moved_ = 0;  // number of cells by which the symbols have moved down
  float cell_;
  Ref<Node> window_, moving_;
  std::vector<Ref<Node>> symbols_;  // the strip's symbols, from the top
};

}  // namespace

void TunnelsView::Show(SlotGame& board, const std::vector<Cell>& cells) {
  Mine& mine = mines_[&board];
  for (auto* const all : {&mine.rings, &mine.holes})
    std::erase_if(*all, [&](const auto& tunnel) {
      const bool isGone = std::ranges::count(cells, tunnel.first) == 0;
      if (isGone && tunnel.second) tunnel.second->DestroyLater();
      return isGone;
    });
  for (const Cell at : cells) Open(board, at);
}

void TunnelsView::Open(SlotGame& board, Cell at) {
  constexpr float kRingSize = 1.02F, kHoleSize = 1.05F;  // sizes in relation to a cell
  constexpr float kOpenTime = 0.4F;
  Mine& mine = mines_[&board];
  const bool isInside = at.x >= 0 && std::size_t(at.x) < board.Reels.size() && at.y >= 0 && at.y < board.RowCount;
  if (!isInside || mine.rings.contains(at)) return;
  mine.holes[at] = AddTo(board, "Holes", at, "theme10021/symbol_2011", kHoleSize);
  const Ref<Node> ring = mine.rings[at] = AddTo(board, "Rings", at, "winframe", kRingSize);
  ring->Get<Image>()->color = {0.4F, 0.95F, 1, 1};
  PunchScale(*ring, {0.3F, 0.3F, 0}, kOpenTime, 2);
}

bool TunnelsView::Catches(SlotGame& board, int reel) {
  constexpr float kCatchTime = 0.5F;
  bool isAny = false;
  for (const auto& [at, ring] : mines_[&board].rings) {
    if (at.x != reel || !MineCoinOf(board.gameResult.GetSymbolValue(at.x, at.y)).IsCoin()) continue;
    if (ring) PunchScale(*ring, {0.25F, 0.25F, 0}, kCatchTime, 3);
    isAny = true;
  }
  return isAny;
}

Task<> TunnelsView::SwallowCoins(SlotGame& board, msg::Sub<Slot2::TWheelInfo> above, Taken taken) {
  const std::map<Cell, Ref<Node>> tunnels = mines_[&board].rings;
  for (const auto& [at, ring] : tunnels) co_await Empty(board, at, AboveOf(above, at.x), taken);
}

Task<> TunnelsView::Empty(SlotGame& board, Cell tunnel, std::vector<int> above, const Taken& taken) {
  constexpr float kStartDelay = 1, kFallTime = 0.5F;
  std::vector<int> column = board.gameResult.FinalValues.at(std::size_t(tunnel.x));
  const std::vector<int> columnBefore = column, aboveBefore = above;
  const std::vector<int> coins = Swallow(above, column, tunnel.y);
  if (coins.empty()) co_return;
  const Ref<Node> ring = mines_[&board].rings[tunnel];
  if (ring) PunchScale(*ring, {0.25F, 0.25F, 0}, kStartDelay, 3);
  co_await WaitTimeAsync(kStartDelay);
  Strip strip(board, tunnel, columnBefore, aboveBefore, int(coins.size()));
  for (int row = 0; row <= tunnel.y; ++row) board.GetCell(tunnel.x, row)->SetActive(false);
  for (const int coin : coins) {
    co_await taken(strip.Lowest(), coin);
    co_await strip.ComeDown(kFallTime);
  }
  for (int row = 0; row <= tunnel.y; ++row) board.ReplaceSymbol(tunnel.x, row, column[std::size_t(row)]);
  strip.Remove();
  board.gameResult.FinalValues[std::size_t(tunnel.x)] = column;
}

void TunnelsView::Settle(SlotGame& board, const msg::Sub<Slot2::TWheelInfo>& above) {
  for (const auto& [at, ring] : mines_[&board].rings) {
    std::vector<int>& column = board.gameResult.FinalValues.at(std::size_t(at.x));
    std::vector<int> coming = AboveOf(above, at.x);
    if (Swallow(coming, column, at.y).empty()) continue;
    for (int row = 0; row <= at.y; ++row) board.ReplaceSymbol(at.x, row, column[std::size_t(row)]);
  }
}

}  // namespace Theme10021
