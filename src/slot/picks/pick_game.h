#pragma once
// Base class of panels in which the player opens items one after the other. The server decides what each pick wins.

#include "slot/picks/jackpot_choose.h"
#include "slot/picks/put_game.h"
#include "ui/panels/abstract_view.h"
#include "ui/widgets/runtime_checker.h"

class PickGame : public AbstractView {
 public:
  enum class PickType { INIT, WAIT_CLICK, CLICK_END, PICK_END };
  static constexpr int PICK_TYPE_START = 0, PICK_TYPE_END = 10;

  Ref<PutGame> putGame;  // grid with the items to pick; if null, the first PutGame below this node is used
  // Template of a closed item, for each place of `putGame`. If none, the layout already has the closed items.
  AssetRef<Template> beforeClick;
  std::vector<AssetRef<Template>> afterClick;

  PickType State() const { return pickType_; }
  void SetPickType(PickType type);
  virtual void StartPickGame();
  // the pick counts as running for at least `time` seconds, even if the player is done earlier
  void SetRunningTime(float time);
  bool CanRun() const { return canRun_; }

  void OnEnable() override { InitPickGame(); }
  void OnDisable() override;
  void OnFrame() override;

 protected:
  // for each place: its position, the closed item, and the open item
  std::vector<Ref<Node>> symbolPos, beforeClickSymbol, afterClickSymbol;
  std::vector<Ref<Button>> symbolClick;
  Ref<Node> beforeClickTransform, afterClickTransform;

  virtual void InitPickGame();
  virtual void InitSymbolPos();
  virtual void InitSymbolParent(Node* afterParent, Node* beforeParent);
  virtual void InitBeforeClickSymbol();
  virtual void InitSymbolClick();
  virtual void ReSetPickGame();
  virtual void ClickButton(int posIndex);
  virtual void SaveData(int pos, int type, int index);
  virtual void ChangeClickSymbol(int clickPos, int templateIndex, int clickIndex, int clickType);
  virtual void ChangeNextClick(std::function<void()> closeBack);

 private:
  PickType pickType_ = PickType::INIT;
  bool canRun_ = false;
  Ref<RuntimeChecker> runtimeChecker_;
  std::vector<Ref<Node>> made_;
};
