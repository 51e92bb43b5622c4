#include "slot/machine/symbol_looks.h"

#include "engine/resources.h"
#include "engine/skeleton.h"
#include "engine/templates.h"
#include "engine/ui.h"

namespace {

template <class Picture>
void AddPicture(Node& root, const SymbolLook& look, const std::function<void(Node&)>& finish) {
  root.SetSize({look.size, look.size});
  auto* const picture = root.GetOrAdd<Picture>();
  picture->sprite = Resources::Load<Sprite>(look.sprite);
  picture->rayTarget = false;
  if (*look.caption) {
    Text* const caption = AddText(&root, "Caption", {130, 40}, look.caption, 32);
    caption->node->Place({0, -40}, {130, 44});
    caption->style.bold = true;
    caption->color = {1, 0.89F, 0.48F, 1};
    caption->outline = {0.14F, 0.06F, 0.29F, 1};
    caption->outlineWidth = 4;
    caption->rayTarget = false;
  }
  finish(root);
}

}  // namespace

void AddSymbolLook(const std::string& machine, const SymbolLook& look) {
  const std::string name = std::to_string(look.symbol) + '_' + machine;
  Templates::Add("Symbol_" + name, [look](Node& root) { AddPicture<Image>(root, look, look.standing); });
  Templates::Add("SymbolAnim_" + name, [look](Node& root) { AddPicture<Skeleton>(root, look, look.moving); });
}

void AddSymbolFrame(const std::string& machine, Vec2 size) {
  Templates::Add("SymbolKuang_" + machine, [size](Node& root) {
    root.SetSize(size);
    auto* const frame = root.GetOrAdd<Image>();
    frame->sprite = Resources::Load<Sprite>("winframe");
    frame->rayTarget = false;
  });
}

Symbol SymbolOf(const std::string& machine, int id, SymbolType type, int look) {
  const std::string name = std::to_string(look) + '_' + machine;
  return {.value = id,
          .type = type,
          .mPath = "Symbol_" + name,
          .mPathAnim = "SymbolAnim_" + name,
          .mPathKuang = "SymbolKuang_" + machine};
}
