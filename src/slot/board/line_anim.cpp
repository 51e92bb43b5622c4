#include "slot/board/line_anim.h"

#include "api/util.h"
#include "slot/board/object_pool.h"
#include "slot/board/slot_game.h"

void UILineAnim::Init(SlotGame& board) {
  constexpr const char* kNames[] = {"SymbolBefore", "Symbol",       "SymbolAfter1", "SymbolAfter2",
                                    "SymbolAfter3", "SymbolAfter4", "Kuang",        "KuangAfter"};
  game_ = &board;
  const std::vector<Node*> old(node->Children().begin(), node->Children().end());
  for (Node* const child : old) child->Destroy();
  for (std::size_t i = 0; i < layers_.size(); ++i) {
    Node* const layer = Node::Create(kNames[i], node);
    layers_[i] = {.type = UILineAnimType(i), .parent = layer};
  }
}

// --- Clearing ---

void UILineAnim::ClearType(UILineAnimType type, bool isShowSymbol) {
  for (const auto& [cell, object] : std::exchange(Layer(type).allSymbol, {})) {
    if (!object) continue;
    if (auto* const moving = object->Get<AbstractSlotSymbolAnim>()) {
      if (isShowSymbol) game_->ContorlStaticSymbolDisplay(moving->x, moving->y, true);
      moving->OnClear();
    }
    BEObjectPool::Unspawn(object.Get());
  }
}
void UILineAnim::ClearAll() {
  RestKept();
  for (const UIOneLineAnim& layer : layers_)
    if (!layer.isKept) ClearType(layer.type, false);
}
void UILineAnim::Clear() {
  RestKept();
  ClearType(UILineAnimType::Symbol, false);
  ClearType(UILineAnimType::Kuang, false);
}

AbstractSlotSymbolAnim* UILineAnim::Kept(int x, int y) const {
  for (const UIOneLineAnim& layer : layers_) {
    if (!layer.isKept || layer.isAside) continue;
    const Cell at = layer.BeginOf({x, y});
    if (AbstractSlotSymbolAnim* const found = GetAnimComp(layer.type, at.x, at.y)) return found;
  }
  return nullptr;
}
void UILineAnim::RestKept() {
  for (const auto& [cell, kept] : std::exchange(playing_, {}))
    if (kept) kept->OnHideWin();
}

// --- Showing ---

Node* UILineAnim::CreateSymbol(UILineAnimType type, int x, int y, Vec3 position, int value) {
  UIOneLineAnim& layer = Layer(type);
  Ref<Node>& place = layer.allSymbol[{x, y}];
  if (place) return place.Get();
  Symbol* const symbol = game_->GetSymbol(value);
  AssetRef<Template> prefab = layer.prefab;
  if (!prefab && symbol) prefab = type == UILineAnimType::Kuang ? symbol->prfabKuang() : symbol->prfabAnim();
  Node* const made = BEObjectPool::Spawn(prefab, layer.parent.Get());
  if (!made) {
    layer.allSymbol.erase({x, y});
    return nullptr;
  }
  place = made;
  made->scale = game_->SymbolScale;
  // the symbol comes from a pool, and may have been faded out before
  if (auto* const group = made->Get<CanvasGroup>()) group->alpha = 1;
  made->SetPosition(position);
  made->SetRealTime(game_->unscaledTime);
  if (auto* const moving = made->Get<AbstractSlotSymbolAnim>()) {
    moving->Slot = game_;
    moving->OnInit(x, y, value, symbol ? symbol->type : SymbolType::Normal);
  }
  return made;
}

Node* UILineAnim::CreateAnim(UILineAnimType type, const ResultSymbol& item, bool isHideSymbol, bool beShowWin) {
  Node* const made = CreateSymbol(type, item.x, item.y, item.SymbolPos, item.SymbolId);
  if (!made) return nullptr;
  if (isHideSymbol) {
    game_->ContorlStaticSymbolDisplay(item.x, item.y, false);
    Node* const landed = type == UILineAnimType::Symbol ? nullptr : GetSymbolAnim(item.x, item.y);
    if (landed) landed->SetActive(false);  // hides the landed symbol, which would be seen behind the new one
  }
  if (beShowWin) {
    made->SetActive(true);
    if (auto* const moving = made->Get<AbstractSlotSymbolAnim>()) moving->OnShowWin();
  }
  return made;
}

void UILineAnim::ShowSymbolAnim(int x, int y, Vec3 position, int value) {
  if (AbstractSlotSymbolAnim* const kept = Kept(x, y)) {
    playing_[{x, y}] = kept;
    return kept->OnShowWin();
  }
  Node* const made = CreateSymbol(UILineAnimType::Symbol, x, y, position, value);
  if (!made) return;
  made->SetActive(true);
  if (auto* const moving = made->Get<AbstractSlotSymbolAnim>()) moving->OnShowWin();
}
void UILineAnim::HideSymbolAnim(int x, int y) {
  if (const auto kept = playing_.extract(Cell{x, y}); kept && kept.mapped()) kept.mapped()->OnHideWin();
  if (auto* const moving = GetAnimComp(UILineAnimType::Symbol, x, y)) moving->OnHideWin();
}

// Frames a winning cell. A symbol that covers several cells has a single frame.
void UILineAnim::ShowKuangAnim(int x, int y, Vec3 position, int value) {
  if (const auto* const larger = Larger({x, y})) x = larger->x, y = larger->y, position = larger->node->Position();
  Node* const made = CreateSymbol(UILineAnimType::Kuang, x, y, position, value);
  if (!made) return;
  if (auto* const moving = made->Get<AbstractSlotSymbolAnim>())
    moving->OnShowKuang();
  else
    made->SetActive(true);
}
void UILineAnim::HideKuangAnim(int x, int y) {
  if (const auto* const larger = Larger({x, y})) x = larger->x, y = larger->y;
  if (auto* const moving = GetAnimComp(UILineAnimType::Kuang, x, y))
    moving->OnHideKuang();
  else if (Node* const frame = GetAnim(x, y, UILineAnimType::Kuang))
    frame->SetActive(false);
}

void UILineAnim::ShowFirstStop(int x, int y, Vec3 position, int value, std::function<void()> startCallBack,
                               std::function<void()> completeCallBack) {
  const Symbol* const symbol = game_->GetSymbol(value);
  if (!symbol || symbol->type == SymbolType::Normal) return;
  Node* const made = CreateSymbol(UILineAnimType::Symbol, x, y, position, value);
  auto* const moving = made ? made->Get<AbstractSlotSymbolAnim>() : nullptr;
  if (!moving) return;
  moving->StartCallBack = std::move(startCallBack);
  moving->CompleteCallBack = [moving, ended = std::move(completeCallBack)] {
    const auto call = ended;  // a copy, because removing the event may destroy this function
    moving->RemoveAnimationEvent();
    if (call) call();
  };
  moving->AddAnimationEvent();
  moving->OnShowFirstStop();
  // without an animation, the reel's own symbol is shown
  if (moving->CurAniName.empty()) made->SetActive(false);
}

// --- Finding and moving ---

Node* UILineAnim::Seen(Cell at) const {
  for (int type = int(UILineAnimType::SymbolAfter4); type >= 0; --type) {
    const UIOneLineAnim& layer = layers_[std::size_t(type)];
    const Cell begin = layer.BeginOf(at);
    Node* const found = layer.isAside ? nullptr : GetAnim(begin.x, begin.y, layer.type);
    if (found && found->ActiveSelf()) return found;
  }
  return nullptr;
}
AbstractSlotSymbolAnim* UILineAnim::Larger(Cell at) const {
  for (const UIOneLineAnim& layer : layers_)
    if (const auto found = layer.covered.find(at); found != layer.covered.end() && !layer.isAside)
      return GetAnimComp(layer.type, found->second.x, found->second.y);
  return nullptr;
}

void UILineAnim::Drop(Cell at, UILineAnimType type) {
  Node* const dropped = TakeAnim(at.x, at.y, type);
  if (auto* const moving = dropped ? dropped->Get<AbstractSlotSymbolAnim>() : nullptr) moving->OnClear();
  BEObjectPool::Unspawn(dropped);
}
void UILineAnim::Drop(Cell at) {
  for (const UIOneLineAnim& layer : layers_)
    if (!layer.isKept && layer.type < UILineAnimType::Kuang) Drop(at, layer.type);
}

Node* UILineAnim::GetAnim(int x, int y, UILineAnimType type) const {
  const auto& all = layers_[std::size_t(type)].allSymbol;
  const auto found = all.find({x, y});
  return found == all.end() ? nullptr : found->second.Get();
}
AbstractSlotSymbolAnim* UILineAnim::GetAnimComp(UILineAnimType type, int x, int y) const {
  Node* const found = GetAnim(x, y, type);
  return found ? found->Get<AbstractSlotSymbolAnim>() : nullptr;
}
Node* UILineAnim::TakeAnim(int x, int y, UILineAnimType type) {
  Node* const found = GetAnim(x, y, type);
  Layer(type).allSymbol.erase({x, y});
  return found;
}
void UILineAnim::MoveAnim(int x, int y, UILineAnimType oldType, UILineAnimType newType) {
  Node* const moved = TakeAnim(x, y, oldType);
  if (!moved) return;
  Drop({x, y}, newType);  // removes the symbol that the new layer has in this cell
  Layer(newType).allSymbol.emplace(Cell{x, y}, moved);
  moved->SetParent(Layer(newType).parent.Get());
}

void UILineAnim::ChangeAnimParent(UILineAnimType type, const std::map<Cell, Ref<Node>>& allSymbol) {
  for (const auto& [cell, object] : allSymbol) {
    if (!object || !object->Get<AbstractSlotSymbolAnim>()) continue;
    object->SetParent(Layer(type).parent.Get());
    Layer(type).allSymbol.emplace(cell, object);
  }
}

void UILineAnim::IterAnimSymbol(UILineAnimType type, const std::function<void(Node&)>& callback) {
  for (const auto& [cell, object] : std::map(Layer(type).allSymbol))
    if (object) callback(*object);
}
Task<> UILineAnim::IterAnimSymbol(UILineAnimType type, std::function<Task<>(Node&)> callback) {
  const std::map all = Layer(type).allSymbol;
  for (const auto& [cell, object] : all)
    if (object) co_await callback(*object);
}

// Draws symbols in later columns and lower rows in front of the others.
void UILineAnim::SortAnim(UILineAnimType type) {
  for (const auto& [cell, object] : Layer(type).allSymbol)
    if (object) object->SetAsLastSibling();
}
