#pragma once
// Eight layers above a board, in which symbols move while their cells on the reels are hidden. Each layer has at most
// one object for each cell.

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
  int localY = 0;  // the cell in the reel's ring
  ::SymbolType SymbolType{};
  Vec3 SymbolPos;
};

struct UIOneLineAnim {
  UILineAnimType type{};
  Ref<Node> parent;
  AssetRef<Template> prefab;  // in place of the symbols' own
  std::map<Cell, Ref<Node>> allSymbol;
  bool isKept = false;           // spins and their wins leave it alone; what stands in a winning cell plays there
  bool isAside = false;          // that leaves room for the cell's symbol, and this is what plays
  std::map<Cell, Cell> covered;  // cells of pictures that are larger than one, and where each of those begins

  Cell BeginOf(Cell at) const {  // of the picture that covers it
    const auto larger = covered.find(at);
    return larger == covered.end() ? at : larger->second;
  }
};

class UILineAnim : public Component {
 public:
  void Init(SlotGame& board);
  UIOneLineAnim& Layer(UILineAnimType type) { return layers_[std::size_t(type)]; }

  void ClearAll();  // but for what is kept
  void ClearType(UILineAnimType type, bool isShowSymbol);
  void Clear();  // the winning symbols and their frames
  virtual void Spin() { Clear(); }
  void HideType(UILineAnimType type) { Layer(type).parent->SetActive(false); }
  void ShowType(UILineAnimType type) { Layer(type).parent->SetActive(true); }

  // None for a symbol without such a template.
  Node* CreateAnim(UILineAnimType type, const ResultSymbol& item, bool isHideSymbol, bool beShowWin = true);
  virtual void ShowSymbolAnim(int x, int y, Vec3 position, int value);
  virtual void HideSymbolAnim(int x, int y);
  void ShowKuangAnim(int x, int y, Vec3 position, int value);
  void HideKuangAnim(int x, int y);
  void ShowFirstStop(int x, int y, Vec3 position, int value, std::function<void()> startCallBack,
                     std::function<void()> completeCallBack);

  Node* Seen(Cell at) const;                      // the uppermost symbol there, also one that is larger than the cell
  AbstractSlotSymbolAnim* Larger(Cell at) const;  // a kept one of several cells, this among them
  void Drop(Cell at);                             // what moves there, but for what is kept
  void Drop(Cell at, UILineAnimType type);
  Node* GetAnim(int x, int y, UILineAnimType type) const;
  Node* GetSymbolAnim(int x, int y) const { return GetAnim(x, y, UILineAnimType::Symbol); }
  AbstractSlotSymbolAnim* GetAnimComp(UILineAnimType type, int x, int y) const;
  Node* TakeAnim(int x, int y, UILineAnimType type);  // out of the layer's hands
  void MoveAnim(int x, int y, UILineAnimType oldType, UILineAnimType newType);
  void ChangeAnimParent(UILineAnimType type, const std::map<Cell, Ref<Node>>& allSymbol);  // takes them into a layer
  void IterAnimSymbol(UILineAnimType type, const std::function<void(Node&)>& callback);
  Task<> IterAnimSymbol(UILineAnimType type, std::function<Task<>(Node&)> callback);
  void SortAnim(UILineAnimType type);

 private:
  Node* CreateSymbol(UILineAnimType type, int x, int y, Vec3 position, int value);
  AbstractSlotSymbolAnim* Kept(int x, int y) const;
  void RestKept();

  Ref<SlotGame> game_;
  std::array<UIOneLineAnim, std::size_t(UILineAnimType::Max)> layers_;
  std::map<Cell, Ref<AbstractSlotSymbolAnim>> playing_;  // of the kept ones
};
