#pragma once
// What a machine's symbols look like: standing on a reel, and moving above it.

#include <functional>
#include <string>
#include <vector>

#include "api/bases.h"
#include "engine/skeleton.h"
#include "engine/tween.h"
#include "slot/board/spin_result.h"

class SlotGame;

enum class SymbolType { Normal, Wild, Wild2X, Wild3X, Scatter, Bonus, WildFC, JPPot, BGScatter };

struct Symbol {
  int value = 0;  // as the server names it
  SymbolType type = SymbolType::Normal;
  std::string mPath, mPathAnim, mPathKuang;  // templates: standing, moving, and the frame around it
  Ref<ResLoader> resLoader;                  // the board's own when none is given

  bool IsWild() const { return type == SymbolType::Wild || type == SymbolType::Wild2X || type == SymbolType::Wild3X; }
  bool IsScatter() const { return type == SymbolType::Scatter; }
  // Loaded when first asked for; none without a path.
  const AssetRef<Template>& prfab() { return Loaded(mPrefab, mPath, 10); }
  const AssetRef<Template>& prfabAnim() { return Loaded(mPrefabAnim, mPathAnim, 6); }
  const AssetRef<Template>& prfabKuang() { return Loaded(mPrefabKuang, mPathKuang, 6); }

  const AssetRef<Template>& Loaded(AssetRef<Template>& prefab, const std::string& path, int poolSize);
  AssetRef<Template> mPrefab, mPrefabAnim, mPrefabKuang;
};

// The number of the picture that stands for so many cells of a symbol, among the board's `Merged`.
constexpr int MergedSymbol(int symbol, Cell size) {
  return size == Cell{1, 1} ? symbol : symbol * 100 + size.x * 10 + size.y;
}
constexpr bool IsMerged(int symbol) { return symbol >= 10000; }  // the server's own numbers have four digits

// On the template of a symbol that stands on a reel.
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

// On the template of a symbol that moves, or of a frame.
class AbstractSlotSymbolAnim : public AbstractMonoController {
 public:
  int x = 0, y = 0, symbolID = 0;
  SymbolType symbolType{};
  Ref<SlotGame> Slot;
  Ref<Skeleton> skeleton;  // its own, or the first below
  std::function<void()> StartCallBack, CompleteCallBack;
  std::string CurAniName;

  void OnWake() override;
  virtual void OnInit(int column, int row, int value, SymbolType type);
  // What brings something jumps when it lands, as long as it may still complete that, and lives until the next spin.
  virtual void OnShowFirstStop();
  void Await(bool isOn);  // one that lives is livelier while the next reel is late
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

  // Endless effects of symbols that have no animation of their own. Hiding puts the picture back.
  void CustomShowWinScale(Node& image, float resting, float enlarged);
  void CustomHideWinScale(Node& image, float resting);
  void CustomShowWinFadeNew(Node& image);
  void CustomHideWinFadeNew(Node& image);
  void CustomShowWinFade(Image& image);
  void CustomHideWinFade(Image& image);

  // Sequences that machines run on it; without an id they are numbered.
  int AddSequence(Tween& sequence, int id = 0);
  void ClearSequence(bool complete);  // all of them
  void ClearSequence(const Tween& sequence, bool complete);
  void ClearSequence(int id, bool complete);  // the first one with that id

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
