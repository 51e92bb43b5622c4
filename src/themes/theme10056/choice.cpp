// The player chooses one of several free games by pressing a card. The last card chooses the games at random.

#include "base/texts.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "protocol/Theme1056.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/events/bars.h"
#include "slot/machine/machine_dialog.h"
#include "slot/machine/spin_steps.h"
#include "slot/picks/taps.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10056/ui_theme.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

namespace Theme10056 {

namespace {

int LevelNow() {
  const auto game = GameApp::Interface().GetModel<ISlotGameModel>()->PickGame;
  return std::clamp<int>(OwnMessage<Slot2::TVeraderOvuzuPickGame>(game)->pickType, 1, kLevels);
}

class UIPickDialog_10056 : public MachineDialog {
  Elements<Button> cards{*this, "Choice{}", kMystery};
  Elements<Node> chosen{*this, "ChooseEffect{}", kMystery}, spinsShade{*this, "SpinsShade{}", kChoices},
      rowsShade{*this, "RowsShade{}", kChoices};
  Elements<Text> spins{*this, "Spins{}", kChoices}, rows{*this, "Rows{}", kChoices}, ways{*this, "Ways{}", kChoices};
  Elements<Image> reels{*this, "Reels{}", kChoices};
  Element<Image> place{*this, "ChoicePlace"};
  Element<Text> news{*this, "ChoiceNews"}, query1{*this, "query1"}, query2{*this, "query2"};
  Element<Node> mysteryShade{*this, "MysteryShade"};
  Element<Button> quickButton{*this, "quickButton"};

  int level_ = 1;

  void OnListenButton() override {
    for (int i = 0; i < kMystery; ++i) cards[i]->Click([this, i] { Choose(i); });
    quickButton->Click([] { MachineState::SkipStep(); });
  }

  void OnOpen() override {
    constexpr float kInputDelay[] = {1.033F, 6.75F, 6.75F, 10.583F};
    constexpr const char* kPlaces[] = {"free", "gold", "green", "super"};
    level_ = LevelNow();
    place->sprite = Resources::Load<Sprite>(std::string("theme10056/stage_") + kPlaces[level_ - 1]);
    for (int i = 0; i < kChoices; ++i) {
      spins[i]->SetText(std::to_string(kSpins[std::size_t(i)]));
      ShowRows(i, RowsOf(1)[std::size_t(i)], false);
    }
    SlotSound::Instance().StopAllLoopMusic();
    SlotSound::Instance().DealMusic_EnterBonusGame("th10056_bonusgame_bgm");
    Play("bonus_select");
    if (level_ > 1) StartRoutine(AnnounceHigherReels());
    SetListening(false);
    Dim(true);
    After(kInputDelay[level_ - 1], [this] {
      SetListening(true);
      Dim(false);
      news->SetText("CHOOSE YOUR FREE GAMES");
    });
  }
  void Dim(bool isDim) {
    constexpr float kDimAlpha = 0.55F, kFadeTime = 0.3F;
    for (Element<Button>& card : cards) FadeTo(*card->node->GetOrAdd<CanvasGroup>(), isDim ? kDimAlpha : 1, kFadeTime);
  }
  // Makes the cards react to taps, or ignore them. Disabled buttons would look dim.
  void SetListening(bool may) {
    for (Element<Button>& card : cards) card->node->GetOrAdd<CanvasGroup>()->listens = may;
  }

  void ShowRows(int card, int count, bool grows) {
    const std::int64_t all = std::llround(std::pow(count, kReels));
    reels[card]->sprite = Resources::Load<Sprite>("theme10056/cells_5x" + std::to_string(count));
    rows[card]->SetText(std::to_string(count) + (grows ? "+ ROWS" : " ROWS"));
    ways[card]->SetText(grows ? "THEY GROW" : GroupedText(all) + " WAYS");
  }

  // Announces that the free games have higher reels, or reels that grow.
  Task<> AnnounceHigherReels() {
    constexpr float kPause = 1, kShowTime = 1, kInterval = 0.8F;
    co_await DelayManager::WaitTimeAsync(kPause);
    Play("feature_upgrand");
    for (const bool higher : {true, false}) {
      if (higher ? !IsHigh(level_) : !Grows(level_)) continue;
      news->SetText(higher ? "MORE ROWS!" : "REELS GROW WITH EACH SPIN!");
      PunchScale(*news->node, {0.2F, 0.2F, 0}, kShowTime, 3);
      co_await DelayManager::WaitTimeAsync(kShowTime);
      for (int i = 0; i < kChoices; ++i) {
        ShowRows(i, RowsOf(IsHigh(level_) ? 2 : 1)[std::size_t(i)], !higher);
        PunchScale(*rows[i]->node, {0.3F, 0.3F, 0}, kInterval, 3);
        co_await DelayManager::WaitTimeAsync(kInterval);
      }
    }
  }

  // --- After the choice ---

  void Choose(int card) {
    SetListening(false);
    for (int i = 0; i < kChoices; ++i)
      if (i != card) FadeIn(*spinsShade[i]), FadeIn(*rowsShade[i]);
    if (card != kChoices) FadeIn(*mysteryShade);
    FadeIn(*chosen[card]);
    news->SetText(card < kChoices ? spins[card]->GetText() + " FREE GAMES!" : "GOOD LUCK!");
    StartRoutine(Reveal(card));
  }

  Task<> Reveal(int card) {
    constexpr float kShowTime = 0.9F, kMysteryShowTime = 0.5F, kFadeTime = 0.917F;
    co_await SendChoice(E_FEATURE_GAME::FeatureFreeGame, card + 1);
    if (card < kChoices) {
      SlotSound::Instance().StopAllLoopMusic();
      Play("bonus_star");
    } else {
      co_await TurnCards();
    }
    co_await DelayManager::WaitTimeAsync(card < kChoices ? kShowTime : kMysteryShowTime);
    GoOn();
    FadeTo(*node, 0, kFadeTime)->OnComplete([this] { CloseSelf(); });
  }

  Task<> TurnCards() {
    constexpr float kShowTime = 1.5F;
    const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
    const int board = OwnMessage<Slot2::TVeraderOvuzuFreeGame>(slot->FreeGame)->reelSize;
    const int won = slot->FreeGame->totalFreeSpins;
    const auto place = std::ranges::find(kSpins, won) - kSpins.begin();
    quickButton->node->SetActive(true);
    co_await Roulette(spinsShade, int(place) % kChoices);
    query1->SetText(std::to_string(won) + " SPINS");
    PunchScale(*query1->node, {0.3F, 0.3F, 0}, 0.5F, 2);
    co_await MachineState::SkippableWait(kShowTime);
    co_await Roulette(rowsShade, ChoiceOf(board));
    query2->SetText(std::to_string(RowsOfBoard(board)) + " ROWS");
    PunchScale(*query2->node, {0.3F, 0.3F, 0}, 0.5F, 2);
    quickButton->node->SetActive(false);
    news->SetText(std::to_string(won) + " FREE GAMES!");
    if (!MachineState::IsStepSkipped()) {
      SlotSound::Instance().StopAllLoopMusic();
      Play("mystery_pick");
    }
    co_await DelayManager::WaitTimeAsync(kShowTime);
  }

  // A light jumps from card to card, and stops on `drawn`.
  Task<> Roulette(Elements<Node>& shades, int drawn) {
    constexpr float kSteps[] = {0.3F, 0.3F, 0.3F, 0.3F, 0.3F, 0.3F, 0.5F, 0.7F, 0.9F};
    int lit = drawn;
    const auto light = [&](int card) {
      for (int i = 0; i < kChoices; ++i) shades[i]->SetActive(i != card);
    };
    for (const float seconds : kSteps) {
      if (MachineState::IsStepSkipped()) break;
      lit = (lit + Random::Int(1, kChoices)) % kChoices;
      light(lit);
      Play("feature_select");
      co_await MachineState::SkippableWait(seconds);
    }
    light(drawn);
  }
};

// The player chooses the free games. A dialog that closes without a choice opens again.
class Choice_10056 : public MachineState {
  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override {
    // After re-entry, waits until the loading screen has closed
    if (now.isReEnter) co_await SlotGame::AfterEntryPopUps();
    SendCommand<TopBottomMoveDisappearCommand>(BothBars(true));
    while (SlotModel().HasPickGame)
      co_await RunDialog<UIPickDialog_10056>({}, "Effect_Theme10056_FG_Dialog_in_" + std::to_string(LevelNow()));
    View().ContinueTurn(false);
  }
};

}  // namespace

MachineState* AddChoice(Node& on) { return on.Add<Choice_10056>(); }

}  // namespace Theme10056
