#include "slot/picks/pick_game.h"

#include "api/table.h"
#include "engine/log.h"
#include "sdk/modules/table_info.h"

std::string Picked::Key() {
  const auto table = GameApp::Interface().GetModel<ITableModel>()->GetTableInfo();
  return "JackpotChooseData_" + std::to_string(table ? table->gameType : 0);
}

void PickGame::SetPickType(PickType type) {
  constexpr const char* kNames[] = {"INIT", "WAIT_CLICK", "CLICK_END", "PICK_END"};
  pickType_ = type;
  LogInfo(std::string("PickType:  ") + kNames[std::size_t(type)]);
}

void PickGame::SetRunningTime(float time) { runtimeChecker_->SetRunningTime(time); }

void PickGame::StartPickGame() {
  canRun_ = true;
  SetPickType(PickType::WAIT_CLICK);
}

void PickGame::OnFrame() {
  if (canRun_ && pickType_ == PickType::PICK_END && !runtimeChecker_->IsRunning()) canRun_ = false;
}

// --- Setting up ---

void PickGame::InitPickGame() {
  runtimeChecker_ = RuntimeChecker::CreateInstance();
  SetPickType(PickType::INIT);
  InitSymbolPos();
  Node* const parent = symbolPos.empty() ? node : symbolPos.front()->Parent();
  InitSymbolParent(parent, parent);
  InitBeforeClickSymbol();
  InitSymbolClick();
  ReSetPickGame();
}

void PickGame::InitSymbolPos() {
  if (!putGame) putGame = node->GetBelow<PutGame>(Inactive::Include);
  symbolPos = putGame ? putGame->Slots() : std::vector<Ref<Node>>();
}

void PickGame::InitSymbolParent(Node* afterParent, Node* beforeParent) {
  afterClickTransform = afterParent;
  beforeClickTransform = beforeParent;
}

void PickGame::InitBeforeClickSymbol() {
  afterClickSymbol.assign(symbolPos.size(), {});
  beforeClickSymbol = symbolPos;
  if (!beforeClick) return;
  for (std::size_t i = 0; i < symbolPos.size(); ++i) {
    Node* const closed = beforeClick->Instantiate(beforeClickTransform.Get());
    closed->anchoredPosition = symbolPos[i]->anchoredPosition;
    symbolPos[i]->SetActive(false);
    beforeClickSymbol[i] = closed;
    made_.push_back(closed);
  }
}

void PickGame::InitSymbolClick() {
  symbolClick.assign(beforeClickSymbol.size(), {});
  for (std::size_t i = 0; i < beforeClickSymbol.size(); ++i) {
    Node* const place = beforeClickSymbol[i]->Find("symbolClick");
    Button* const button = place ? place->Get<Button>() : nullptr;
    if (!button) continue;
    symbolClick[i] = button;
    button->SetInteractable(true);
    button->onClick.Clear();
    button->Click(*this, [this, i] {
      if (pickType_ == PickType::WAIT_CLICK) ClickButton(int(i));
    });
  }
}

void PickGame::ReSetPickGame() {
  const JackpotChooseData picked = Picked::Load();
  for (std::size_t i = 0; i < picked.clickPos.size(); ++i)
    ChangeClickSymbol(picked.clickPos[i], 0, int(i),
                      i < picked.clickType.size() ? picked.clickType[i] : PICK_TYPE_START);
}

void PickGame::OnDisable() {
  if (runtimeChecker_) runtimeChecker_->node->DestroyLater();
  for (const Ref<Node>& item : std::exchange(made_, {}))
    if (item) item->DestroyLater();
  if (!beforeClick)
    for (const Ref<Node>& slot : symbolPos)
      if (slot) slot->SetActive(true);
  beforeClickSymbol.clear();
  afterClickSymbol.clear();
  symbolClick.clear();
}

// --- A tap ---

void PickGame::ClickButton(int posIndex) {
  const int clickIndex = int(Picked::Load().clickPos.size());
  SaveData(posIndex, PICK_TYPE_END, clickIndex);
  SetPickType(PickType::CLICK_END);
  ChangeClickSymbol(posIndex, 0, clickIndex, PICK_TYPE_START);
  ChangeNextClick([this] { SetPickType(PickType::WAIT_CLICK); });
}

void PickGame::SaveData(int pos, int type, int index) {
  Picked::JackpotData<JackpotChooseData>([&](JackpotChooseData& picked) {
    const auto put = [](std::vector<int>& list, std::size_t at, int value) {
      if (at >= list.size()) return list.push_back(value);
      list[at] = value;
    };
    const std::size_t at = std::min(std::size_t(std::max(index, 0)), picked.clickPos.size());
    put(picked.clickPos, at, pos);
    put(picked.clickType, at, type);
  });
}

void PickGame::ChangeClickSymbol(int clickPos, int templateIndex, int, int) {
  const auto at = std::size_t(clickPos);
  if (std::size_t(templateIndex) >= afterClick.size() || at >= symbolPos.size()) return;
  if (symbolClick[at]) symbolClick[at]->SetInteractable(false);
  Node* const open = afterClick[std::size_t(templateIndex)]->Instantiate(afterClickTransform.Get());
  open->anchoredPosition = symbolPos[at]->anchoredPosition;
  afterClickSymbol[at] = open;
  made_.push_back(open);
  beforeClickSymbol[at]->SetActive(false);
}

void PickGame::ChangeNextClick(std::function<void()> closeBack) {
  if (closeBack) closeBack();
}
