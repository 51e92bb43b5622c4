#include "slot/machine/sticky_wilds.h"

#include "engine/resources.h"
#include "slot/machine/symbol_looks.h"

namespace {

constexpr const char* kPlate = "Plate";
constexpr const char* kTimes = "Times";

}  // namespace

// Hides the parts that only a sticky wild has, because the node will be reused for another symbol.
void StickyWildAnim::OnClear() {
  AbstractSlotSymbolAnim::OnClear();
  node->Find(kPlate)->SetActive(false);
  node->Find(kTimes)->SetActive(false);
}

SymbolLook StickyWildLook(SymbolLook look) {
  look.picture = "Figure";
  look.moving = [own = look.moving](Node& root) {
    constexpr Vec2 kCell{134, 134};
    constexpr float kNumber = 46;
    Image* const plate = AddImage(&root, kPlate, kCell, Resources::Load<Sprite>("meter_gold"));
    plate->keepAspect = plate->rayTarget = false;
    plate->node->SetAsFirstSibling();
    plate->node->SetActive(false);
    Text* const times = AddSymbolText(root, kTimes, 0, int(kNumber));
    times->node->SetSize({90, kNumber * 1.3F});
    times->node->anchoredPosition = {28, 40};
    times->node->SetActive(false);
    if (own) own(root);
    root.GetOrAdd<StickyWildAnim>();
  };
  return look;
}

// --- The held wilds ---

void StickyWilds::Show(Cell at) {
  const StickyWild& wild = all_.at(at);
  Node* const held = cells_.Put(at, wild.symbol);
  if (!held) return;
  held->SetActive(true);
  Node* const times = held->Find(kTimes);
  times->SetActive(wild.times > 1);
  times->Get<Text>()->SetText(countsDown ? std::to_string(wild.times - 1) : "x" + std::to_string(wild.times));
}

void StickyWilds::Raise(Cell at, int symbol) {
  const auto [wild, isNew] = all_.try_emplace(at, StickyWild{.symbol = symbol, .times = 0});
  wild->second.times += each;
  Show(at);
  if (Node* const held = At(at)) PunchScale(*held, {0.25F, 0.25F, 0}, 0.4F, 1);
}

int StickyWilds::Land(int reel) {
  int landed = 0;
  const std::vector<int> symbols = board_->gameResult.FinalValues.at(std::size_t(reel));
  for (int row = 0; row < int(symbols.size()); ++row) {
    const Symbol* const symbol = board_->GetSymbol(symbols[std::size_t(row)]);
    if (!symbol || !symbol->IsWild()) continue;
    Raise({reel, row}, symbol->value);
    ++landed;
  }
  return landed;
}

void StickyWilds::Set(const std::map<Cell, StickyWild>& all) {
  std::map<Cell, int> symbols;
  for (const auto& [at, wild] : all) symbols[at] = wild.symbol;
  cells_.Set(symbols);
  all_ = all;
  for (const auto& [at, wild] : all_) Show(at);
}

void StickyWilds::Replay(const std::string& motion) {
  for (const auto& [at, wild] : all_)
    if (Node* const held = At(at)) held->Get<AbstractSlotSymbolAnim>()->ShowSymbolAnim(motion, false);
}

// --- Free games ---

Task<> StickyWildSpins::Enter(StepContext now) {
  if (now.from != E_FEATURE_GAME::FeatureBonusGame) wilds_->Clear();
  co_await FreeSpins::Enter(now);
  if (now.from != E_FEATURE_GAME::FeatureBonusGame) wilds_->Set(Kept());
}

void StickyWildSpins::SpinStart() {
  FreeSpins::SpinStart();
  hasReply_ = false;
  wilds_->Replay("start");
}

void StickyWildSpins::LandAll(StepContext now) {
  hasReply_ = true;
  FreeSpins::LandAll(now);
}

void StickyWildSpins::ReelLands(int reel, bool isQuickStop) {
  FreeSpins::ReelLands(reel, isQuickStop);
  if (hasReply_ && wilds_->Land(reel) > 0) Stayed(reel);
}

Task<> StickyWildSpins::BeforeWin(StepContext now) {
  if (now.isReEnter) wilds_->Set(Kept());
  co_return;
}

Task<> StickyWildSpins::Close(StepContext now) {
  co_await FreeSpins::Close(now);
  wilds_->Clear();
}
