#include "slot/machine/pots_view.h"
#include "ui/panels/panel_transitions.h"

#include "engine/ui.h"
#include "slot/machine/character.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/turning_tips.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"

PotsView::PotsView(std::string number) : number_(std::move(number)) {}
PotsView::~PotsView() = default;

void PotsView::PutPots(std::set<int> fixedJackpots) {
  jackpots_ = jpNode->Add<JackpotBar>();
  jackpots_->FillFromLayout(std::move(fixedJackpots));
  jackpots_->freezes = JackpotBar::WithBoard;
  pots_ = mResLoader->Instantiate<FeaturePots>("UICollect_" + number_, collectNode.Get());
  pots_->potOf = [this](int symbol) { return PotOf(symbol); };
  pots_->sounds = "th" + number_ + "_";
  pots_->Show({});
}

void PotsView::LetThemAct(std::vector<std::string> sounds, std::function<void(const std::string&)> heard) {
  constexpr float kInterval = 8;
  CycleTips(*node->FindDeep("Tips"));
  for (const Element<Skeleton>& host : hosts) characters_.emplace_back(host.Get());
  Every(kInterval, [this, sounds = std::move(sounds), heard, dances = false, next = std::size_t(0)]() mutable {
    if (IsBonusBoard(Shown())) return;
    dances = !dances;
    if (!sounds.empty()) {
      const std::string& sound = sounds[next++ % sounds.size()];
      SlotSound::Instance().PlaySound("th" + number_ + "_" + sound);
      if (heard) heard(sound);
    }
    for (Character& character : characters_) character.Play(dances ? "play2" : "play");
  });
}

void PotsView::OnBoardShown(int board) {
  if (!pots_) return;
  collectNode->SetActive(HasPots(board));
  pots_->Show(Levels());
}

void PotsView::Wake(SlotGame& board, int symbol, int reel, const std::string& then) {
  bool isThere = false;
  for (int row = 0; row < board.RowCount; ++row) {
    if (board.gameResult.GetSymbolValue(reel, row) != symbol) continue;
    board.LineAnim()->CreateAnim(UILineAnimType::SymbolAfter1, board.GetResultSymbol(reel, row), true, false);
    isThere = true;
  }
  if (isThere) Move(symbol, "start", then);
}

void PotsView::Move(int symbol, const std::string& motion, const std::string& then) {
  Board().LineAnim()->IterAnimSymbol(UILineAnimType::SymbolAfter1, [&](Node& living) {
    auto* const moving = living.Get<AbstractSlotSymbolAnim>();
    if (!moving || moving->symbolID != symbol) return;
    moving->PlayAnimation(0, motion, false);
    moving->AddAnimation(0, then, true);
  });
}

void PotsView::Begin(const Fanfare& fanfare) const {
  SlotSound::Instance().DealMusic_MuteLoopMusic();
  for (const std::string& sound : fanfare.sounds) SlotSound::Instance().PlaySound("th" + number_ + "_" + sound);
}
void PotsView::End(const Fanfare& fanfare) const {
  SlotSound::Instance().StopSound("th" + number_ + "_" + fanfare.sounds.back());
  SlotSound::Instance().DealMusic_OutMuteLoopMusic();
}

Task<> PotsView::BigWinEffect() {
  const Fanfare fanfare = BigWin();
  Begin(fanfare);
  ShakePosition(*node, fanfare.seconds, {10, 10, 0});
  co_await ShowEffectFor(*bigPrize, fanfare.seconds);
  End(fanfare);
}

void PotsView::PreviewEffect() {
  const Fanfare fanfare = Preview();
  Begin(fanfare);
  FadeIn(*preview);
  After(fanfare.seconds, [this, fanfare] {
    FadeOut(*preview);
    End(fanfare);
  });
}
