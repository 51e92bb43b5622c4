#include "slot/machine/tall_symbols.h"

#include "engine/resources.h"
#include "engine/templates.h"
#include "slot/board/slot_game.h"
#include "slot/machine/large_anim.h"
#include "slot/machine/symbol_looks.h"

namespace {

template <class Call>
void ForEachPart(const TallLook& look, Call call) {
  for (int part = 0; part < look.parts; ++part)
    for (int rows = 2; part + rows <= look.parts; ++rows) call(part, rows, MergedSymbol(look.first + part, {1, rows}));
}

}  // namespace

void AddTallLook(const std::string& machine, const TallLook& look) {
  ForEachPart(look, [&](int part, int rows, int number) {
    const std::string sprite = std::string(look.pictures) + "_" + std::to_string(part + 1) + "_" + std::to_string(rows);
    Templates::Add("SymbolAnim_" + std::to_string(number) + "_" + machine, [=, cell = look.cell](Node& root) {
      root.SetSize({cell, cell * float(rows)});
      AddImage(&root, "Picture", root.Size(), Resources::Load<Sprite>(sprite))->rayTarget = false;
      root.GetOrAdd<LargeAnim>();
    });
  });
}

void AddTallSymbols(SlotGame& board, const std::string& machine, const TallLook& look, SymbolType type) {
  ForEachPart(look, [&](int, int, int number) { board.Merged.push_back(SymbolOf(machine, number, type, number)); });
}
