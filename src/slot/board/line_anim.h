#pragma once
// Layers of animated symbols in front of the reels. The reel's own symbol is hidden while its animated copy is shown.

#include <array>
#include <map>

#include "engine/node.h"
#include "engine/task.h"
#include "slot/board/symbols.h"

enum class UILineAnimType {
  SymbolBefore,
  Symbol,
  SymbolAfter1,
  SymbolAfter2,
  SymbolAfter3,
  SymbolAfter4,
  Kuang,
  KuangAfter,
  Max
};

struct ResultSymbol {
  int SymbolId = 0, x = 0, y = 0;
  int localY = 0;  // index of the cell on its reel, for UISGReel::CellAt
  ::SymbolType SymbolType{};
  Vec3 SymbolPos;
};

struct UIOneLineAnim {
  UILineAnimType type{};
  Ref<Node> parent;
  AssetRef<Template> prefab;  // template for all symbols of this layer; none: each symbol's own
  std::map<Cell, Ref<Node>> allSymbol;
  // If `isKept` is true, the symbols in this layer stay during new spins.
  bool isKept = false;
  // True if these symbols move aside before wins are shown. Otherwise they would hide the reels' own symbols.
  bool isAside = false;
  std::map<Cell, Cell> covered;  // for each cell that a larger symbol covers: the symbol's first cell

  Cell BeginOf(Cell at) const {  // first cell of the picture that covers `at`
    const auto larger = covered.find(at);
    return larger == covered.end() ? at : larger->second;
  }
};

class UILineAnim : public Component {
 public:
  void Init(SlotGame& board);
  UIOneLineAnim& Layer(UILineAnimType type) { return layers_[std::size_t(type)]; }

  void ClearAll();  // clears all layers except kept ones (isKept)
  void ClearType(UILineAnimType type, bool isShowSymbol);
  void Clear();  // clears winning symbols and their frames
  virtual void Spin() { Clear(); }
  void HideType(UILineAnimType type) { Layer(type).parent->SetActive(false); }
  void ShowType(UILineAnimType type) { Layer(type).parent->SetActive(true); }

  // Creates an animated symbol. Returns none if the symbol has no template for this layer.
  Node* CreateAnim(UILineAnimType type, const ResultSymbol& item, bool isHideSymbol, bool beShowWin = true);
  virtual void ShowSymbolAnim(int x, int y, Vec3 position, int value);
  virtual void HideSymbolAnim(int x, int y);
  void ShowKuangAnim(int x, int y, Vec3 position, int value);
  void HideKuangAnim(int x, int y);
  void ShowFirstStop(int x, int y, Vec3 position, int value, std::function<void()> startCallBack,
                     std::function<void()> completeCallBack);

  Node* Seen(Cell at) const;                      // the animated symbol that is seen in this cell; may be none
  AbstractSlotSymbolAnim* Larger(Cell at) const;  // the symbol that covers this cell and others; may be none
  void Drop(Cell at);  // removes animated symbols from the cell, except in layers that are kept (isKept)
  void Drop(Cell at, UILineAnimType type);
  Node* GetAnim(int x, int y, UILineAnimType type) const;
  Node* GetSymbolAnim(int x, int y) const { return GetAnim(x, y, UILineAnimType::Symbol); }
  AbstractSlotSymbolAnim* GetAnimComp(UILineAnimType type, int x, int y) const;
  Node* TakeAnim(int x, int y, UILineAnimType type);  // removes the symbol from the layer, but doesn't destroy it
  void MoveAnim(int x, int y, UILineAnimType oldType, UILineAnimType newType);
  // moves these symbols into the layer `type`
  void ChangeAnimParent(UILineAnimType type, const std::map<Cell, Ref<Node>>& allSymbol);
  void IterAnimSymbol(UILineAnimType type, const std::function<void(Node&)>& callback);
  Task<> IterAnimSymbol(UILineAnimType type, std::function<Task<>(Node&)> callback);
  void SortAnim(UILineAnimType type);

 private:
  Node* CreateSymbol(UILineAnimType type, int x, int y, Vec3 position, int value);
  AbstractSlotSymbolAnim* Kept(int x, int y) const;
  void RestKept();

  Ref<SlotGame> game_;
  std::array<UIOneLineAnim, std::size_t(UILineAnimType::Max)> layers_;
  // kept symbols (isKept) that are being animated for a win
  std::map<Cell, Ref<AbstractSlotSymbolAnim>> playing_;
};
