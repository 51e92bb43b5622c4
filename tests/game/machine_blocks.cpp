#include "machine_blocks.h"

#include <gtest/gtest.h>

#include "api/game_app.h"
#include "api/machine.h"
#include "api/slot.h"
#include "engine/audio.h"
#include "engine/time.h"
#include "engine/ui.h"
#include "framework/audio_kit.h"
#include "framework/ui_kit.h"
#include "machine_panels.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "shown.h"
#include "slot/machine/bet_lock.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/pots_view.h"

static bool HasJustBegun() {
  constexpr float kStartTime = 0.4F;  // seconds; older sounds may belong to the previous dialog
  const AudioSource* const music = AudioKit::MusicPlayer();
  for (const AudioSource* const source : music->node->Parent()->GetAllBelow<AudioSource>())
    for (const AudioSource::Voice& voice : source->Voices())
      if (source != music && voice.time < kStartTime) return true;
  return false;
}

// Checks that a feature's first dialog shows the number of free games, and that the last dialog doesn't.
static void ReadDialog(const Node& panel) {
  const Node *const awarded = panel.FindDeep("Awarded"), *const collect = panel.FindDeep("Collect");
  if (!awarded || !collect) return;
  EXPECT_NE(awarded->ActiveSelf(), collect->ActiveSelf()) << panel.name;
  const auto slot = GameApp::Interface().GetModel<ISlotGameModel>();
  const std::string games = Shown::Words(panel, "TextFreeTimes");
  if (Shown::Is(panel, "Start") && !games.empty() && slot->HasFreeGame && !slot->HasBonusGame)
    EXPECT_EQ(games, std::to_string(*slot->FreeGame->totalFreeSpins)) << panel.name;
}

// True for panels that open with a sound: dialogs of features and jackpots, and transitions between two boards.
static bool IsHeardAsItComes(const Node& panel) {
  constexpr std::string_view kSilent[] = {"UIReSpinDialog_10043", "UIFreeDialog_10062", "UISuperDialog_10062"};
  constexpr std::string_view kHeardLater[] = {"Effect_Theme10003_CameraShake",
                                              "Effect_Theme10008_jingang_FreeChange",
                                              "UIBonusChange_10011",
                                              "Effect_10053_Ring",
                                              "Effect_10058_Bonus",
                                              "UIJpDialog_10035"};
  if (Shown::Is(panel, "Collect") && std::ranges::count(kSilent, panel.name) > 0) return false;
  if (std::ranges::count(kHeardLater, panel.name) > 0) return false;
  // In machine 10004, lamps are the scatters. They have made a sound before this dialog announces more free games.
  if (Shown::Is(panel, "More") && panel.name == "UIFreeDialog_10004") return false;
  // The player has chosen free games by a card, and the card has already made a sound.
  if (panel.name == "Effect_10056_Curtain") return false;
  // the meter that has won the free games has already made its sound
  if (panel.name == "UIFGTrans_10057") return false;
  if (panel.name == "Transition_10029") return false;  // the snow after free games is silent
  const bool isBonusNext = GameApp::Interface().GetModel<ISlotGameModel>()->HasBonusGame;
  // Before free games, this transition is silent: its sound has begun with the press on the button START.
  if (panel.name == "UIChangeAnim1_10006" && !isBonusNext) return false;
  return panel.FindDeep("Awarded") || panel.FindDeep("ButtonCollect") || panel.Find("Wave") ||
         Shown::IsJackpotDialog(panel);
}

void MachineBlocks::WatchPanels() {
  constexpr int kOpenFrames = 60;  // frames for which a dialog is open before its texts are checked
  constexpr double kFrame = 0.05;
  const bool hasLookedAway = Time::RealNow() > std::exchange(lookedAt_, Time::RealNow()) + kFrame;
  std::map<const Node*, int> now;
  for (const Node* const panel : UIKit::Root().GetTransform(UILevel::PopUI)->Children()) {
    if (!panel->Active() || !IsOfMachine(*panel, ending_)) continue;
    int& frames = now[panel] = panels_[panel];
    if (frames == 0 && !hasLookedAway && IsHeardAsItComes(*panel))
      EXPECT_TRUE(HasJustBegun()) << panel->name << " comes in silence";
    // Counts frames only once the button is visible. Before that, the dialog may still count up its sum.
    if (frames == 0 || Shown::Is(*panel, "ButtonCollect")) ++frames;
    if (frames == kOpenFrames) ReadDialog(*panel);
  }
  panels_ = std::move(now);
}

// A chest adds up the coins of a hold-and-spin (CoinChest). It must not open with the sum of the last hold-and-spin.
void MachineBlocks::WatchChest() {
  const Node* const box = UIKit::Root().node->FindDeep("Box");
  const std::string now = box ? Shown::Words(*box, "TextBox") : "";
  const bool opens = !std::exchange(isChestOpen_, !now.empty()) && !now.empty();
  if (opens && now != "0") EXPECT_NE(now, inLastChest_) << "a chest opens with what was in the last one";
  if (!now.empty()) inLastChest_ = now;
}

void MachineBlocks::Look() {
  constexpr int kInterval = 10;
  WatchPanels();
  if (++frames_ % kInterval == 0) WatchChest();
}

static const Node* PartOf(const Node& of, std::initializer_list<const char*> names, const std::string& number = "") {
  for (const char* const name : names)
    if (const Node* const part = of.FindDeep(name + number)) return part;
  return nullptr;
}
static bool IsUp(const Node* tip) { return tip && tip->Active() && tip->scale.y > 0.9F; }

// Returns the numbers in the names of the jackpots' parts, such as "0" for "textJp0".
static std::vector<std::string> RowsOf(const JackpotBar& bar) {
  int first = 0;
  while (first < 9 && !PartOf(*bar.node, {"textJp", "TextJP"}, std::to_string(first))) ++first;
  std::vector<std::string> rows;
  for (std::size_t i = 0; i < bar.Locked().size(); ++i) rows.push_back(std::to_string(first + int(i)));
  return rows;
}

// Checks that locked jackpots look locked, and that a press on them raises the bet. Returns the first mistake, or "".
static std::string WrongInJackpots() {
  const auto* const bar = UIKit::Root().node->GetBelow<JackpotBar>();
  if (!bar) return "";
  for (std::size_t i = 0; i < bar->Locked().size(); ++i) {
    const std::string row = RowsOf(*bar)[i];
    const Node* const lock = PartOf(*bar->node, {"jpLockMask", "objectMask"}, row);
    const Node* const raises = PartOf(*bar->node, {"buttonUnLock", "ButtonUnLock"}, row);
    if (lock && lock->ActiveSelf() != bar->Locked()[i]) return "whether jackpot " + row + " looks locked";
    if (raises && raises->Get<Button>()->Interactable() != bar->Locked()[i]) return "whether a press opens " + row;
  }
  return "";
}

static std::string WrongInLocks() {
  for (const BetLock* const lock : UIKit::Root().node->GetAllBelow<BetLock>()) {
    const Node* const shown = PartOf(*lock->node, {"ObjectLockTip", "SuperLock", "CollectLock", "BankGrey"});
    const Node* const light = lock->node->FindDeep("colelctLoopAniNode");
    if (!shown) return lock->node->name + " has no lock";
    if (shown->ActiveSelf() != lock->IsLocked()) return "whether " + lock->node->name + " looks locked";
    if (light && light->ActiveSelf() == lock->IsLocked()) return "whether " + lock->node->name + " is lit";
  }
  return "";
}

MachineBlocks::Open::Open() {
  if (const auto* const bar = UIKit::Root().node->GetBelow<JackpotBar>()) jackpots_ = bar->Locked();
  for (const BetLock* const lock : UIKit::Root().node->GetAllBelow<BetLock>()) others_.push_back(lock->IsLocked());
}

// Returns the first wrong tip about jackpots or features that the new bet locks or unlocks, or "".
std::string MachineBlocks::Open::WrongInTips() const {
  const Node& root = *UIKit::Root().node;
  if (const auto* const bar = root.GetBelow<JackpotBar>()) {
    bool opens = false, closes = false, saysOpen = false, saysClosed = false;
    for (std::size_t i = 0; i < jackpots_.size(); ++i) {
      const std::string row = RowsOf(*bar)[i];
      const Node* const tip = bar->node->FindDeep("objectUnlock" + row);
      if (!tip || !PartOf(*bar->node, {"textJp", "TextJP"}, row)->Active()) continue;
      opens = opens || (jackpots_[i] && !bar->Locked()[i]);
      closes = closes || (!jackpots_[i] && bar->Locked()[i]);
      saysOpen = saysOpen || IsUp(tip);
      saysClosed = saysClosed || IsUp(bar->node->FindDeep("objectLock" + row));
    }
    if (opens != saysOpen) return "whether a jackpot says that it has opened";
    if (closes != saysClosed) return "whether a jackpot says that it has closed";
  }
  constexpr int kAsItCloses[] = {10030, 10045, 10055}, kOnPress[] = {10053, 10057, 10068, 10080};
  const int machine = GameApp::Interface().GetSystem<IMachineSystem>()->GetCurLocalThemeId();
  const bool warns = std::ranges::count(kAsItCloses, machine) > 0;
  const bool waits = std::ranges::count(kOnPress, machine) > 0;
  const auto locks = root.GetAllBelow<BetLock>();
  const Node* const tip = PartOf(root, {"collectTipNode", "SuperTip", "CollectTip", "BankTip"});
  for (std::size_t i = 0; i < locks.size() && tip; ++i) {
    const bool isTold = !waits && others_[i] != locks[i]->IsLocked() && locks[i]->IsLocked() == warns;
    if (IsUp(tip) != isTold) return "the tip of " + locks[i]->node->name;
  }
  return "";
}

static std::string WrongInPots() {
  const auto* const view = UIKit::Root().node->GetBelow<PotsView>();
  if (!view) return "";
  const FeaturePots& pots = view->ThreePots();
  const FeaturePots::Levels told = view->Levels();
  for (int i = 0; i < FeaturePots::kPots; ++i) {
    const Node& pot = *pots.node->FindDeep("Pot" + std::to_string(i));
    const int level = told[std::size_t(i)];
    int lit = 0;
    for (int lamp = 0; lamp < pots.full; ++lamp) lit += Shown::Is(pot, "Lamp" + std::to_string(lamp));
    if (lit != level) return pot.name + " has " + std::to_string(lit) + " lamps of " + std::to_string(level);
    if (Shown::Is(pot, "Glow") != (level == pots.full)) return "whether " + pot.name + " glows";
  }
  return "";
}

std::string MachineBlocks::WrongAtRest() {
  for (const auto& wrong : {WrongInJackpots(), WrongInLocks(), WrongInPots()})
    if (!wrong.empty()) return wrong;
  return "";
}
