#pragma once
// What a penguin adds to the reels before they stop: multiplying wilds, whole wild reels, or one large symbol.

#include "protocol/Theme1013.msg.h"
#include "slot/board/slot_fall_game.h"
#include "slot/board/sticky_cells.h"
#include "themes/theme10013/define.h"

namespace Theme10013 {

class Magic : public AbstractMonoController {
 public:
  using FreeGame = msg::Sub<Slot2::TZidUvaFreeGame>;
  void Begin(SlotGame& board);

  // seconds for which the reels wait while symbols are added; 0: none are added
  static float Duration(const FreeGame& game);
  static SlotFallGame::LayerArea LargeIn(const FreeGame& game);
  Task<> Conjure(FreeGame game, Vec3 from);
  void Clear();  // removes all added symbols, before the next spin
  // Removes the pictures in front of the reels, once the reels themselves show the added symbols.
  void Rest();
  void HideFrames();  // removes the frames of reels that turn wild
  void ShowLarge(const FreeGame& game, int symbol);
  void ReplaceLarge(const FreeGame& game, int symbol);  // slides the old symbol out, and a new one in from above

 private:
  Elements<Node> colCreateArea{*this, "colCreateArea{}", 5};
  Element<Node> mask{*this, "Mask"}, flights{*this, "Flights"};
  Ref<SlotGame> board_;
  std::optional<StickyCells> held_;
  AssetRef<Template> trail_;
  TimerId seen_;

  void OnInit() override;
  Task<> LayWild(Cell at, int symbol, Vec3 from, bool isFirst);
  Task<> TurnWild(int reel, Vec3 from);
  Task<> LayLarge(FreeGame game, Vec3 from);
  Task<> FlyTo(Node& spot, Vec3 from);
  Node& SpotAt(Vec3 middle, Vec2 size);
};

}  // namespace Theme10013
