#include "slot/machine/symbol_looks.h"

#include <ranges>

#include "engine/resources.h"
#include "engine/skeleton.h"
#include "engine/templates.h"
#include "looks/look.h"
#include "slot/board/slot_game.h"
#include "slot/machine/large_anim.h"

namespace {

template <class Picture>
Picture* AddPicture(Node& on, const SymbolLook& look, const std::string& sprite) {
  on.SetSize({look.size, look.size});
  auto* const picture = on.GetOrAdd<Picture>();
  picture->sprite = Resources::Load<Sprite>(sprite);
  picture->rayTarget = false;
  if (*look.caption) AddSymbolText(on, "Caption", -40, 32)->SetText(look.caption);
  return picture;
}

Node& MakePath(Node& root, std::string_view path) {
  Node* last = &root;
  for (const auto part : std::views::split(path, '/')) {
    last = Node::Create(std::string(part.begin(), part.end()), last);
    last->SetSize(root.Size());
  }
  return *last;
}

class PlainSymbol : public AbstractSlotSymbol {
  void OnShow(int value, SymbolType) override { SymbolId = value; }
};

class BlinkingSymbol : public AbstractSlotSymbolAnim {
 public:
  Blink how{};

 private:
  void OnShowWin() override {
    how == Blink::Fade ? CustomShowWinFade(*skeleton) : CustomShowWinFadeNew(*skeleton->node);
  }
  void OnHideWin() override {
    how == Blink::Fade ? CustomHideWinFade(*skeleton) : CustomHideWinFadeNew(*skeleton->node);
  }
  void OnClear() override {
    OnHideWin();
    AbstractSlotSymbolAnim::OnClear();
  }
};

// The frame around a winning symbol.
class SymbolFrame : public AbstractSlotSymbolAnim {
 public:
  Vec2 size;

 private:
  void OnShowKuang() override {
    constexpr Vec2 kBeyond{6, 10};
    const auto* const larger = Slot->LineAnim()->Larger({x, y});
    node->SetSize(larger ? larger->node->Size() + kBeyond : size);
    node->SetActive(true);
  }
};

}  // namespace

void BlinkOnWin(std::vector<SymbolLook>& looks, int first, int last, Blink how) {
  for (SymbolLook& look : looks) {
    if (look.symbol < first || look.symbol > last) continue;
    look.moving = [how](Node& root) { root.GetOrAdd<BlinkingSymbol>()->how = how; };
    if (how == Blink::Vanish) look.picture = "Picture";  // the board needs the symbol's root to stay active
  }
}

void AddSymbols(const std::string& machine, std::vector<SymbolLook> looks, Vec2 frame) {
  for (SymbolLook& look : looks) {
    if (!look.standing) look.standing = [](Node& root) { root.GetOrAdd<PlainSymbol>(); };
    if (!look.moving) look.moving = [](Node& root) { root.GetOrAdd<AbstractSlotSymbolAnim>(); };
    AddSymbolLook(machine, look);
  }
  AddSymbolFrame(machine, frame);
}

void AddMergedLook(const std::string& machine, int symbol, Cell cells, float cell) {
  constexpr float kMargin = 8;
  const Vec2 size{cell * float(cells.x) - kMargin, cell * float(cells.y) - kMargin};
  const auto build = [=](Node& root) {
    root.SetSize(size);
    Image* const plate = root.GetOrAdd<Image>();
    plate->sprite = Resources::Load<Sprite>("meter_gold");
    plate->rayTarget = false;
    Node* const picture = Node::Create("Picture", &root);
    Image* const glow = AddImage(&root, "Glow", size * 0.98F, Resources::Load<Sprite>("glow"));
    glow->keepAspect = glow->rayTarget = false;
    picture->SetAsLastSibling();
    picture->SetSize(size * 0.97F);
    auto* const figure = picture->Add<Skeleton>();
    // Pictures of tall symbols fill their area. Others keep their shape.
    figure->keepAspect = size.y < size.x * 1.5F;
    figure->sprite = Resources::Load<Sprite>("theme" + machine + "/symbol_" + std::to_string(symbol));
    figure->rayTarget = false;
  };
  const std::string name = std::to_string(MergedSymbol(symbol, cells)) + '_' + machine;
  Templates::Add("Symbol_" + name, [=](Node& root) { build(root), root.GetOrAdd<PlainSymbol>(); });
  Templates::Add("SymbolAnim_" + name, [=](Node& root) { build(root), root.GetOrAdd<LargeAnim>(); });
}

void AddSymbolLook(const std::string& machine, const SymbolLook& look) {
  const std::string number = std::to_string(look.symbol), name = number + '_' + machine;
  const std::string sprite = *look.sprite ? look.sprite : "theme" + machine + "/symbol_" + number;
  Templates::Add("Symbol_" + name, [look, sprite](Node& root) {
    AddPicture<Image>(root, look, sprite);
    look.standing(root);
  });
  Templates::Add("SymbolAnim_" + name, [look, sprite](Node& root) {
    root.SetSize({look.size, look.size});
    AddPicture<Skeleton>(*look.picture ? MakePath(root, look.picture) : root, look, sprite)->clips = look.clips;
    look.moving(root);
  });
}

Text* AddSymbolText(Node& on, std::string name, float y, int fontSize) {
  Text* const text = AddText(&on, std::move(name), {130, 44}, {}, fontSize);
  text->node->anchoredPosition = {0, y};
  text->style.bold = true;
  text->color = {1, 0.89F, 0.48F, 1};
  text->outline = {0.14F, 0.06F, 0.29F, 1};
  text->outlineWidth = 4;
  text->rayTarget = false;
  return text;
}

Text* AddSymbolAmount(Node& on, const std::string& machine, int symbol, std::string name) {
  constexpr float kHeightPart = 0.32F, kMinHeight = 22;
  const MachineLook* const look = LookOf(std::stoi(machine));
  const bool isCoin = look && look->Symbol(symbol).starts_with("coin");
  const float size = on.Size().y, high = std::max(kMinHeight, size * kHeightPart);
  Text* const text = AddSymbolText(on, std::move(name), isCoin ? 0 : (high - size) / 2 + size * 0.03F, int(high));
  text->node->SetSize({size * 1.08F, high * 1.3F});
  text->bestFit = true, text->minSize = int(kMinHeight * 0.7F), text->maxSize = int(high);
  return text;
}

void AddSymbolFrame(const std::string& machine, Vec2 size) {
  Templates::Add("SymbolKuang_" + machine, [size](Node& root) {
    root.SetSize(size);
    auto* const frame = root.GetOrAdd<Image>();
    frame->sprite = Resources::Load<Sprite>("winframe");
    frame->keepAspect = frame->rayTarget = false;
    root.GetOrAdd<SymbolFrame>()->size = size;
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
