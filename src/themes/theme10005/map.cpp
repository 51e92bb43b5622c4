#include "themes/theme10005/map.h"

#include "engine/random.h"
#include "engine/resources.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/machine_dialog.h"
#include "slot/machine/machine_view.h"
#include "slot/machine/spin_steps.h"
#include "slot/picks/taps.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10005/cfg.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10005 {

namespace {

void PlaySound(const char* name) { SlotSound::Instance().PlaySound(name); }

}  // namespace

msg::Sub<Slot2::TWitchMapInfo> Map() {
  return OwnMessage<Slot2::TWitchMapInfo>(GameApp::Interface().GetModel<ISlotGameModel>()->MapInfo);
}
// True if the bonus was won by a step on the map, not by symbols on the reels.
bool IsStepWon() {
  const Ref<ISlotGameModel> slot = GameApp::Interface().GetModel<ISlotGameModel>();
  if (!slot->HasBonusGame) return false;
  const auto& free = slot->FreeGame;
  const bool isFree = slot->HasFreeGame && free && free->freeSpins != *free->totalFreeSpins;
  const Ref<ISlotGameSystem> system = GameApp::Interface().GetSystem<ISlotGameSystem>();
  int orbs = 0, scatters = 0;
  for (const auto& reel : system->HandleCommonSpinResultMsg(isFree ? free->wheel : slot->MainGame->wheel, 0, 0)) {
    orbs += OrbsIn(reel);
    scatters += int(std::ranges::count(reel, kScatter));
  }
  return orbs < kSymbolsForFeature && scatters < kSymbolsForFeature;
}

std::int64_t GoldOf(int orb, std::int64_t bet) {
  if (!IsOrb(orb)) return 0;
  const bool isPlayed =
      GameApp::Interface().GetSystem<ISlotGameSystem>()->LocalCurStatus() == E_FEATURE_GAME::FeatureBonusGame;
  const std::int64_t times = isPlayed && IsStepWon() ? std::max<std::int64_t>(Map()->respinMulti, 1) : 1;
  return bet / 10 * kTenths[std::size_t(orb - kFirstOrb)] * times;
}

// --- The meter ---

float WitchMeter::Progress() const { return Filled(*Map()); }

Task<> WitchMeter::Collect() {
  constexpr float kPauseWhenFull = 0.8F;
  const bool isCastle = NextPicture() == 1;
  co_await MapMeter::Collect();
  if (!HasStep()) co_return;
  if (!isCastle) co_return co_await WaitTimeAsync(kPauseWhenFull);
  SlotSound::Instance().StopAllLoopMusic();
  co_await Cover(
      {.effect = "Transition_10005", .sound = "th10005_bonusgame_transition", .coverTime = 3, .exitTime = 0.4F});
}

// --- The map ---

class UIMap_10005 : public StageMap {
 public:
  UIMap_10005() : StageMap(kSteps, {.machine = "th10005_", .moves = "pick_jump"}) {
    pace.slides = 0.4F, pace.pauseTime = 1.3F;
  }
  // Scrolls to the next castle, and shows its new multiplier, which the player's card has just raised.
  Task<> RaiseCastle() {
    constexpr float kScrollTime = 2, kShowTime = 0.8F;
    const int castle = CastleAfter(Next());
    co_await ScrollTo(castle, kScrollTime);
    Data<StageMapData>()->advances = false;
    StageMap::PlaySound("map_light");
    Node& step = *mapItems[castle - 1];
    ShowStep(step, castle, Next());
    if (Node* const sign = step.FindDeep("Sign")) PunchScale(*sign, {0.3F, 0.3F, 0}, kShowTime, 2);
    co_await WaitTimeAsync(kShowTime);
  }

 private:
  Element<Text> Value{*this, "Value"};
  Element<Node> betPlate{*this, "BetPlate"};

  static int CastleAfter(int step) { return *std::ranges::upper_bound(kBuildings, std::clamp(step, 0, kSteps - 1)); }
  int Reached() override { return Map()->stage; }
  int Next() override { return Map()->stage + 1; }

  void OnOpen() override {
    StageMap::OnOpen();
    Value->SetText(Coins::TransSymbolValue(Map()->avgBet, 3));
    betPlate->SetParent(node->FindDeep("ObjectAni"), Keep::Local);  // so the plate slides in and out with the map
    // While the map shows a move, the plate takes the place of the missing BACK button.
    constexpr float kLowerPlace = 60;
    if (Data<StageMapData>()->advances) betPlate->anchoredPosition.y = kLowerPlace;
  }

  // Returns the next bonus's multiplier as the map shows it: without the card that the player still has to pick.
  std::int64_t TimesSeen() {
    const auto game = OwnMessage<Slot2::TWitchBonusGame>(GetModel<ISlotGameModel>()->BonusGame);
    const std::vector<Card> cards = Cfg_10005::StepAt(Map()->stage + 1).wheelNodes;
    const auto drawn = std::size_t(std::max<int>(game->wheelRes, 0));
    const bool isHidden = Data<StageMapData>()->advances && drawn < cards.size() && cards[drawn].type == Multiplier;
    return std::max<std::int64_t>(Map()->respinMulti - (isHidden ? cards[drawn].val : 0), 1);
  }
  // Draws a castle's board in small, with the orbs (coin symbols) that are on it when the castle's bonus begins.
  static void ShowOrbs(Node& castle, int number) {
    Node* const board = castle.FindDeep("Begins");
    if (!board || board->FindDeep("Begin")) return;
    const Vec2 cell{board->Size().x / kReels, board->Size().y / kRows};
    for (const Place at : Cfg_10005::StepAt(number).startPosList) {
      Image* const orb = AddImage(board, "Begin", cell * 0.95F, Resources::Load<Sprite>("theme10005/flies"));
      orb->node->anchoredPosition = {cell.x * (float(at.x) - (kReels - 1) / 2.F),
                                     cell.y * ((kRows - 1) / 2.F - float(at.y))};
    }
  }

  // Shows a step of the map. A castle is a step with a bonus, and also shows what each orb (a coin symbol) pays there.
  void ShowStep(Node& step, int number, int reached) override {
    StageMap::ShowStep(step, number, reached);
    Node* const orbs = step.FindDeep("orbs");
    if (!orbs) return;
    ShowOrbs(step, number);
    for (const char* const part : {"Sign", "Orb", "orbs"}) ShowPart(step, part, number > reached);
    const auto map = Map();
    const std::int64_t times = number == CastleAfter(map->stage) ? TimesSeen() : 1;
    orbs->Get<Text>()->SetText("X" + std::to_string(times) + "  " + Coins::TransSymbolValue(map->avgBet * times, 3));
  }
  Task<> OpenStep(Node& step, int number) override {
    StageMap::PlaySound("pick_move");
    return Shine(step, IsBuilding(number) ? 0.9F : 0.5F);
  }
  Vec3 FigureAt(int step) override {
    constexpr float kCastleHeight = 120;
    return StageMap::FigureAt(step) + Vec3(0, IsBuilding(step) ? kCastleHeight : 0);
  }
};

Ref<StageMap> WitchMeter::OpenMap(StageMapData data) {
  if (!data.advances) PlaySound("th10005_map_enter");
  return UIKit::OpenPanel<UIMap_10005>(UILevel::PopUI, std::move(data));
}

// --- Six cards ---

struct UIMapCardChose_10005Data : UIPanelData {
  int drawn = 0;
};

class UIMapCardChose_10005 : public MachineDialog {
  Elements<Button> cards{*this, "card{}", kCards};
  Elements<Node> coins{*this, "coins{}", kCards}, castles{*this, "castle{}", kCards};
  Elements<Text> rates{*this, "rate{}", kCards};
  Element<Text> Win{*this, "Win"};

  void OnOpen() override {
    Win->SetText(Coins::TransGoldValue(Map()->avgBet, 11));
    constexpr float kStartDelay = 0.3F;
    SlotSound::Instance().PlaySound("th10005_PICK ONE CARD");
    After(kStartDelay, [] { PlaySound("th10005_pick_satr"); });
    StartRoutine(Pick());
  }
  void Turn(int card, Card shows) {
    cards[card]->node->Find("Back")->SetActive(false);
    coins[card]->SetActive(shows.type != Multiplier);
    castles[card]->SetActive(shows.type == Multiplier);
    rates[card]->SetText(std::to_string(shows.val) + "X");
    PunchScale(*cards[card]->node, {0.15F, 0.15F, 0}, 0.3F, 1);
  }
  // Any card that the player taps shows the server's result.
  Task<> Pick() {
    constexpr float kTurnTime = 1, kPrizeShowTime = 1.3F, kShowTime = 1.5F, kExitTime = 0.5F;
    std::vector<Ref<Button>> all;
    for (const Element<Button>& card : cards) all.push_back(card.Get());
    const int touched = co_await AwaitTap(std::move(all), "th10005_pick_click");
    std::vector<Card> others = Cfg_10005::StepAt(Map()->stage + 1).wheelNodes;
    others.resize(kCards);
    const auto at = others.begin() + std::clamp(Data<UIMapCardChose_10005Data>()->drawn, 0, kCards - 1);
    const Card drawn = *at;
    others.erase(at);
    co_await WaitTimeAsync(kTurnTime);
    Turn(touched, drawn);
    co_await WaitTimeAsync(kPrizeShowTime);
    for (int card = 0; card < kCards; ++card) {
      if (card == touched) continue;
      const auto next = others.begin() + Random::Int(0, int(others.size()));
      Turn(card, *next);
      cards[card]->node->GetOrAdd<CanvasGroup>()->alpha = 0.5F;
      others.erase(next);
    }
    co_await WaitTimeAsync(kShowTime);
    if (drawn.type != Multiplier) co_await TellWin();
    PopOut(
        0,
        [this] {
          GoOn();
          CloseSelf();
        },
        kExitTime);
  }
  Task<> TellWin() {
    SlotSound::Instance().StopAllLoopMusic();
    PlaySound("th10005_pick_result");
    PlaySound("th10005_Congratulations");
    return ShowDialog({.panel = "UIMapCollect_10005",
                       .kind = FeatureDialog::Collect,
                       .win = GetModel<ISlotGameModel>()->BonusGame->bonusWin,
                       .pays = [] { return Collected(E_FEATURE_GAME::FeatureBonusGame); },
                       .fill =
                           [](const Node& dialog) {
                             dialog.FindDeep("Prize")->Get<Image>()->sprite = Resources::Load<Sprite>("goldbars");
                           }});
  }
};

Task<> WitchMeter::PickCard(int drawn) {
  constexpr float kPause = 0.5F;
  const bool isForCastle = GetModel<ISlotGameModel>()->BonusGame->bonusWin == 0;
  co_await RunDialog<UIMapCardChose_10005>(UIMapCardChose_10005Data{.drawn = drawn});
  if (const Ref<UIMap_10005> map = UIKit::GetPanel<UIMap_10005>(); map && isForCastle) co_await map->RaiseCastle();
  co_await WaitTimeAsync(kPause);
  co_await LeaveMap();
}

}  // namespace Theme10005
