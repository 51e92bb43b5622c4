#include "themes/theme10013/magic.h"

#include "engine/resources.h"
#include "engine/templates.h"
#include "engine/tween.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/board/object_pool.h"
#include "slot/machine/flights.h"
#include "themes/theme10013/ui_theme.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

namespace Theme10013 {

namespace {

constexpr float kConjureTime = 1.4F, kFlightTime = 0.6F, kFormTime = 0.5F, kShowTime = 1;

bool HasMagic(const Magic::FreeGame& game) {
  switch (game->fgType) {
    case TimesWilds:
      return !game->multiFgWildInfo.empty();
    case WildReels:
      return !game->wRFgReelPos.empty();
    case LargeSymbol:
      return bool(game->megaFgInitPos);
    default:
      return false;
  }
}

}  // namespace

float Magic::Duration(const FreeGame& game) {
  if (!HasMagic(game)) return 0;
  return game->fgType == WildReels ? 1.7F : 2.5F;
}

SlotFallGame::LayerArea Magic::LargeIn(const FreeGame& game) {
  if (!game->megaFgInitPos) return {};
  constexpr int kReels = 5, kRows = 3;
  const SlotFallGame::LayerArea area{game->megaFgInitPos->x, game->megaFgInitPos->y, game->megaSymbolWidth,
                                     game->megaSymbolHeight};
  const bool isOnBoard = area.x >= 0 && area.y >= 0 && area.width <= kReels - area.x && area.height <= kRows - area.y;
  return isOnBoard ? area : SlotFallGame::LayerArea{};
}

void Magic::OnInit() {
  AbstractMonoController::OnInit();
  trail_ = MakeTemplate("Effect_Theme10013_Trail", [](Node& root) {
    root.SetSize({110, 110});
    AddImage(&root, "Glow", {170, 170}, Resources::Load<Sprite>("glow"))->rayTarget = false;
    AddImage(&root, "Flake", {100, 100}, Resources::Load<Sprite>("❄️"))->rayTarget = false;
  });
  BEObjectPool::CreatePool(trail_, 3);
}

void Magic::Begin(SlotGame& board) {
  held_.emplace(board, UILineAnimType::SymbolAfter1);
  board_ = &board;
  // The mask darkens the reels behind the added symbols.
  mask->SetParent(board.node);
  mask->SetSiblingIndex(board.Reels.front()->node->Parent()->SiblingIndex() + 1);
}

void Magic::Clear() {
  Cancel(seen_);
  held_->FadeAll();
  mask->SetActive(false);
  HideFrames();
}

void Magic::HideFrames() {
  for (const Element<Node>& area : colCreateArea) area->SetActive(false);
}

void Magic::Rest() {
  for (const auto& [at, symbol] : std::map(held_->All()))
    if (symbol > kWild) held_->Take(at);
  mask->SetActive(false);
}

Task<> Magic::Conjure(FreeGame game, Vec3 from) {
  if (!HasMagic(game)) co_return;
  mask->SetActive(game->fgType != WildReels);
  Play("ice_magical");
  co_await DelayManager::WaitTimeAsync(kConjureTime);
  Play("magical_fly");
  bool isFirst = true;
  std::vector<Task<>> laid;
  if (game->fgType == LargeSymbol) laid.push_back(LayLarge(game, from));
  for (const auto& wild : game->multiFgWildInfo)
    laid.push_back(
        LayWild({wild->pos->x, wild->pos->y}, kWildTimes + wild->value, from, std::exchange(isFirst, false)));
  for (const int reel : game->wRFgReelPos) laid.push_back(TurnWild(reel - 1, from));
  for (Task<>& one : laid) co_await one;
  seen_ = After(*mask, kShowTime, [this] { mask->SetActive(false); });
}

// --- Each kind ---

Node& Magic::SpotAt(Vec3 middle, Vec2 size) {
  Node* const spot = AddImage(flights.Get(), "UIFgCreateArea", size, Resources::Load<Sprite>("glow"))->node;
  spot->SetPosition(middle);
  spot->SetActive(false);
  return *spot;
}
Task<> Magic::FlyTo(Node& spot, Vec3 from) {
  return Fly({from}, {.what = trail_,
                      .layer = flights.Get(),
                      .to = &spot,
                      .rest = 0.1F,
                      .flightTime = kFlightTime - 0.1F,
                      .small = 1});
}

Task<> Magic::LayWild(Cell at, int symbol, Vec3 from, bool isFirst) {
  const Ref<Node> spot = &SpotAt(held_->PlaceOf(at), {220, 220});
  co_await FlyTo(*spot, from);
  spot->SetActive(true);
  if (isFirst) Play("ice_wild");
  co_await DelayManager::WaitTimeAsync(kFormTime);
  spot->DestroyLater();
  if (Node* const wild = held_->Put(at, symbol)) PunchScale(*wild, {0.3F, 0.3F, 0}, 0.5F, 2);
}

Task<> Magic::TurnWild(int reel, Vec3 from) {
  if (reel < 0 || reel >= colCreateArea.Count()) co_return;
  const Ref<Node> area = colCreateArea[reel].Get();
  co_await FlyTo(*area, from);
  Play("magical_speed");
  area->SetActive(true);
  area->scale = {1, 0, 1};
  ScaleTo(*area, 1, kFormTime)->SetEase(Ease::OutBack);
}

Task<> Magic::LayLarge(FreeGame game, Vec3 from) {
  const SlotFallGame::LayerArea area = LargeIn(game);
  const Vec3 middle =
      (held_->PlaceOf({area.x, area.y}) + held_->PlaceOf({area.x + area.width - 1, area.y + area.height - 1})) * 0.5F;
  const auto side = float(board_->SymbolSize);
  const Ref<Node> spot = &SpotAt(middle, {side * float(area.width + 1), side * float(area.height + 1)});
  co_await FlyTo(*spot, from);
  spot->SetActive(true);
  co_await DelayManager::WaitTimeAsync(kFormTime);
  FadeOut(*spot);
  spot->DestroyLater();
  Play("ice_huge");
  ShowLarge(game, board_->gameResult.GetSymbolValue(area.x, area.y));
  if (Node* const large = held_->At({area.x, area.y})) FadeIn(*large);
}

// --- The large symbol ---

void Magic::ShowLarge(const FreeGame& game, int symbol) {
  const SlotFallGame::LayerArea area = LargeIn(game);
  if (area.width > 0) held_->Put({area.x, area.y}, symbol, {area.width, area.height});
}

void Magic::ReplaceLarge(const FreeGame& game, int symbol) {
  constexpr float kSlideTime = 0.2F;
  const SlotFallGame::LayerArea area = LargeIn(game);
  const Cell at{area.x, area.y};
  Node* const old = board_->LineAnim()->TakeAnim(at.x, at.y, UILineAnimType::SymbolAfter1);
  ShowLarge(game, symbol);
  Node* const next = held_->At(at);
  if (!old || !next || old == next) return;
  // Hides the parts of the sliding symbols that are outside the large symbol's area.
  Node* const layer = next->Parent();
  const Ref<Node> window = Node::Create("UIFgMask", layer);
  window->Add<RectMask>();
  const auto side = float(board_->SymbolSize);
  const float height = side * float(area.height);
  window->SetSize({side * float(area.width), height});
  window->SetPosition(next->Position());
  for (Node* const moving : {old, next}) moving->SetParent(window.Get());
  next->SetLocalPosition({0, height, 0});
  LocalMoveTo(*old, {0, -height, 0}, kSlideTime)->SetEase(Ease::Linear);
  LocalMoveTo(*next, {}, kSlideTime)->SetEase(Ease::Linear)->OnComplete([=, old = Ref(old), next = Ref(next)] {
    if (next) next->SetParent(layer);
    if (old) BEObjectPool::Unspawn(old.Get());
    if (window) window->DestroyLater();
  });
}

}  // namespace Theme10013
