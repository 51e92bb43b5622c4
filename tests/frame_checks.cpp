#include "frame_checks.h"

#include <gtest/gtest.h>

#include "api/free_games.h"
#include "api/game_app.h"
#include "api/pop_scene.h"
#include "api/slot.h"
#include "engine/input.h"
#include "engine/ui.h"
#include "engine/ui/canvas.h"
#include "features/lobby/user_head.h"
#include "slot/board/slot_game.h"
#include "ui/panels/open_panels.h"
#include "ui/popup/pop_back_view.h"

// Returns the page that covers the middle of the reels, or null. Guides aren't returned, because they ask the player to
// spin.
static const UIPanel* Hiding(const SlotGame& board) {
  const Node* node = Input::At(Input::WorldToScreen(board.node->WorldRect().Center()));
  for (; node && !board.node->IsBelow(node); node = node->Parent()) {
    const auto* const panel = node->Get<UIPanel>();
    if (!panel || !panel->Info() || panel->Leaving() || IsPermanentPanel(*panel)) continue;
    const UILevel level = panel->Info()->Level;
    const bool isPage = level >= UILevel::PopUI && level < UILevel::Toast && panel->node->GetBelow<Control>();
    return isPage && node->name.find("Guide") == std::string::npos ? panel : nullptr;
  }
  return nullptr;
}

// Checks that no win and no balance on the screen is below zero, and that no text shows formatting tags such as
// "</color>".
static void WatchTexts() {
  for (const UIPanel* const panel : UIKit::Table())
    for (const Text* const text : panel->node->GetAllBelow<Text>()) {
      const std::string& words = text->GetText();
      if (text->node->name.starts_with("TextTotalWin") && words.starts_with('-'))
        ADD_FAILURE() << panel->node->name << " shows a win of " << words;
      if (text->node->name == "GoldValue" && words.starts_with('-'))
        ADD_FAILURE() << panel->node->name << " shows a balance of " << words;
      if (!text->style.markup && words.find("</color>") != words.npos)
        ADD_FAILURE() << panel->node->name << " shows the tags of " << words;
    }
}

// Checks that no list entry shows the pictures of two players.
static void WatchFaces() {
  for (const UIPanel* const panel : UIKit::Table())
    for (const UserHead* const face : panel->node->GetAllBelow<UserHead>())
      for (const Node* const beside : face->node->Parent()->Children())
        if (beside != face->node && beside->Active() && beside->Get<UserHead>())
          ADD_FAILURE() << panel->node->name << " shows two faces in one place: " << face->node->Parent()->name;
}

// Returns the names of the pop-ups that have opened without a press by the player.
static std::string CameByThemselves() {
  constexpr std::string_view kAlways[] = {"UILvlUp",
                                          "UIPassLevelUp",
                                          "UISprintLevelInit",
                                          "UISprintLevelReward",
                                          "UISprintLevelFinalReward",
                                          "UINewSprintLevelInit",
                                          "UINewSprintLevelReward",
                                          "UINewSprintLevelFinalReward",
                                          "UIQuestBackDialog",
                                          "UISocialTrigger"};
  std::string names;
  for (const UIPanel* const panel : UIKit::Table()) {
    const auto* const popUp = dynamic_cast<const PopBackView*>(panel);
    const bool isByItself = std::ranges::count(kAlways, panel->node->name) > 0 ||
                            (popUp && popUp->popScene != PopScene::None && popUp->popScene != PopScene::ShopPayBack);
    if (isByItself && panel->node->Active() && !panel->Leaving()) names += panel->node->name + " ";
  }
  return names;
}

// Returns the first row of a list that the player can't scroll into view.
static std::string OutOfReach() {
  constexpr float kTolerance = 2;
  for (const UIPanel* const panel : UIKit::Table())
    for (const ScrollView* const list : panel->node->GetAllBelow<ScrollView>()) {
      // Skips lists that can't be scrolled, because they show all their rows.
      if (!list->content || !list->node->Active() || !list->Enabled()) continue;
      const Rect view = (list->viewport ? *list->viewport : *list->node).WorldRect(), all = list->content->WorldRect();
      for (const Node* const row : list->content->Children()) {
        const auto* const element = row->Get<LayoutElement>();
        // Skips decoration, such as a line behind the rows.
        if (!row->Active() || (element && element->ignored)) continue;
        const Rect at = row->WorldRect();
        const bool isBelow = list->vertical && at.Bottom() < std::min(all.Bottom(), view.Bottom()) - kTolerance;
        const bool isBeside = list->horizontal ? at.Right() > std::max(all.Right(), view.Right()) + kTolerance
                                               : at.x < view.x - kTolerance || at.Right() > view.Right() + kTolerance;
        if (isBelow || isBeside) return panel->node->name + "/" + list->node->name + "/" + row->name;
      }
    }
  return {};
}

// Returns true if a picture beside the invisible button shows it in the same place, such as a box that is ready.
static bool HasPictureBeside(const Node& button) {
  return std::ranges::any_of(button.Parent()->Children(), [&button](const Node* beside) {
    return beside != &button && beside->Active() && beside->Get<Image>() && beside->WorldRect() == button.WorldRect();
  });
}

// Returns the first button at a machine that reacts to presses although it is invisible.
static std::string Unseen() {
  constexpr float kMinAlpha = 0.01F;
  for (const UIPanel* const panel : UIKit::Table())
    for (const CanvasGroup* const group : panel->node->GetAllBelow<CanvasGroup>()) {
      if (group->alpha > kMinAlpha || !GroupsOver(*group->node).blocksRays) continue;
      for (const Control* const control : group->node->GetAllBelow<Control>()) {
        const Node* const hit = Input::At(Input::WorldToScreen(control->node->WorldRect().Center()));
        if (control->Usable() && hit && (hit == control->node || hit->IsBelow(control->node)) &&
            !HasPictureBeside(*control->node))
          return panel->node->name + "/" + control->node->name;
      }
    }
  return {};
}

bool FrameChecks::Lasting::Comes(std::string now) {
  constexpr int kCalls = 4;
  looks = now == what ? looks + 1 : 0;
  what = std::move(now);
  return !what.empty() && looks == kCalls;
}

void FrameChecks::WatchStakes(const SlotGame& board) {
  const bool asks = GameApp::Interface().GetModel<ISlotGameModel>()->ReqSpining.Value();
  const Ref<IFreeGameSystem> free = GameApp::Interface().GetSystem<IFreeGameSystem>();
  const bool isPaid = !free->InFreeSpin() && !free->InReSpin() && !free->InRollSpin();
  if (asks && !wasAsking_ && isPaid) {
    const UIPanel* const over = Hiding(board);
    if (over && std::ranges::count(open_, over) > 0) ADD_FAILURE() << "a stake is taken behind " << over->node->name;
  }
  wasAsking_ = asks;
  open_ = UIKit::Table();
}

void FrameChecks::Watch() {
  if (SlotGame::instance) WatchStakes(*SlotGame::instance);
  const std::string together = CameByThemselves();
  if (std::ranges::count(together, ' ') > 1 && together != together_)
    ADD_FAILURE() << "opened by themselves at the same time: " << together;
  if (together.size() > together_.size() && SlotGame::instance && SlotGame::instance->InSpin)
    ADD_FAILURE() << "opened by themselves over turning reels: " << together;
  together_ = together;
  constexpr int kFramesBetweenLooks = 30;
  if (++frames_ % kFramesBetweenLooks != 0) return;
  WatchTexts();
  WatchFaces();
  if (hidden_.Comes(OutOfReach())) ADD_FAILURE() << "can't be scrolled to: " << hidden_.what;
  if (SlotGame::instance && unseen_.Comes(Unseen()))
    ADD_FAILURE() << "can be pressed and not be seen: " << unseen_.what;
}
