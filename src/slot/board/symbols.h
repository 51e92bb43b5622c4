#pragma once
// A machine's symbols: static on a reel, and animated in front of it.

#include <functional>
#include <string>
#include <vector>

#include "api/base_classes.h"
#include "engine/skeleton.h"
#include "engine/tween.h"
#include "slot/board/spin_result.h"

class SlotGame;

enum class SymbolType { Normal, Wild, Wild2X, Wild3X, Scatter, Bonus, WildFC, JPPot, BGScatter };

struct Symbol {
  int value = 0;  // the symbol's number in the server's messages
  SymbolType type = SymbolType::Normal;
  std::string mPath, mPathAnim, mPathKuang;  // templates: static symbol, animated symbol, and frame of a win
  Ref<ResLoader> resLoader;                  // loads the templates; none: the board's own loader

  bool IsWild() const { return type == SymbolType::Wild || type == SymbolType::Wild2X || type == SymbolType::Wild3X; }
  bool IsScatter() const { return type == SymbolType::Scatter; }
  // Each function loads its template at the first call. Returns none if the symbol has no path for it.
  const AssetRef<Template>& prfab() { return Loaded(mPrefab, mPath, 10); }
  const AssetRef<Template>& prfabAnim() { return Loaded(mPrefabAnim, mPathAnim, 6); }
  const AssetRef<Template>& prfabKuang() { return Loaded(mPrefabKuang, mPathKuang, 6); }

  const AssetRef<Template>& Loaded(AssetRef<Template>& prefab, const std::string& path, int poolSize);
  AssetRef<Template> mPrefab, mPrefabAnim, mPrefabKuang;
};

// Returns the number of a symbol's larger picture: 100132 is symbol 1001 on 3 x 2 cells.
constexpr int MergedSymbol(int symbol, Cell size) {
  return size == Cell{1, 1} ? symbol : symbol * 100 + size.x * 10 + size.y;
}
constexpr bool IsMerged(int symbol) { return symbol >= 10000; }  // the server's own numbers have at most four digits

// Base class of components that show a symbol on a turning reel, for example with its worth.
class AbstractSlotSymbol : public AbstractMonoController {
 public:
  int SymbolId = 0;
  Ref<SlotGame> slotGame;
  Ref<Node> symbolMask;
  int maskID = -1;

  virtual void OnShow(int value, SymbolType type) = 0;
  virtual void OnClear(int /*newValue*/) {}
  virtual void InitMask() { symbolMask = nullptr; }
  virtual void TagMask(int mask);
};

// Base class of components that animate a symbol in front of the reels, or the frame around a winning one.
class AbstractSlotSymbolAnim : public AbstractMonoController {
 public:
  int x = 0, y = 0, symbolID = 0;
  SymbolType symbolType{};
  Ref<SlotGame> Slot;
  Ref<Skeleton> skeleton;  // the animated picture
  std::function<void()> StartCallBack, CompleteCallBack;
  std::string CurAniName;

  void OnWake() override;
  virtual void OnInit(int column, int row, int value, SymbolType type);
  // Animates a symbol that has just landed, until the next spin.
  virtual void OnShowFirstStop();
  void Await(bool isOn);  // true: plays a livelier animation while other reels still turn
  virtual void ShowScatterFreeAnim() {}
  virtual void ShowScatterAnim(const std::string& /*name*/, int /*type*/) {}
  virtual void HideWildFreeAnim() {}
  virtual void OnShowWin();
  virtual void OnHideWin();
  virtual void OnShowKuang();
  virtual void OnHideKuang();
  virtual void OnClear();
  virtual void PlayAnimation(int track, const std::string& name, bool loop);
  virtual void StopAnimation();
  virtual void AddAnimation(int track, const std::string& name, bool loop);
  virtual void AddAnimationEvent();
  virtual void RemoveAnimationEvent();
  bool CheckISNull() const { return !skeleton; }

  void ShowSymbolAnim(const std::string& name, bool loop);
  int localY() const;
  void MoveScreenOut() { node->SetLocalPosition({0, 10000, 0}); }

  // Effects for symbols without an animation of their own. They run until the Hide function is called.
  void CustomShowWinScale(Node& image, float resting, float enlarged);
  void CustomHideWinScale(Node& image, float resting);
  void CustomShowWinFadeNew(Node& image);
  void CustomHideWinFadeNew(Node& image);
  void CustomShowWinFade(Image& image);
  void CustomHideWinFade(Image& image);

  // Registers an animation of the symbol, and returns the animation's ID. If `id` is 0, chooses a new ID.
  int AddSequence(Tween& sequence, int id = 0);
  void ClearSequence(bool complete);
  void ClearSequence(const Tween& sequence, bool complete);
  void ClearSequence(int id, bool complete);  // clears the first sequence with this ID

 protected:
  using AbstractMonoController::OnInit;

 private:
  void EndEffect();
  bool isAlive_ = false;
  Ref<Tween> effect_;
  struct Registered {
    int id;
    Ref<Tween> tween;
  };
  void End(std::vector<Registered>::iterator sequence, bool complete);
  std::vector<Registered> sequences_;
};
