#include "themes/theme10003/safes.h"

#include "api/jackpots.h"
#include "engine/random.h"
#include "protocol/Theme1003.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/machine_view.h"
#include "slot/picks/pick_tiles.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10003/define.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10003 {

namespace {

SlotSound& Sound() { return SlotSound::Instance(); }
ISlotGameModel& Slot() { return *GameApp::Interface().GetModel<ISlotGameModel>(); }

std::vector<std::int64_t> FindsInSafes() { return OwnMessage<Slot2::THeistBonusGame>(Slot().BonusGame)->pickList; }
bool IsLocked(int jackpot) {
  const auto& opensFrom = Slot().UnLockJPList;
  return std::size_t(jackpot) >= opensFrom.size() || Slot().BonusGame->bet < opensFrom[std::size_t(jackpot)];
}

// --- Four keys, one of them for the jackpot in the safe ---

struct UIPickPageJPDialog_10003Data : UIPanelData {
  int jackpot = 0;
};

class Keys : public PickTiles {
 public:
  int jackpot = 0;

 private:
  // Each key shows a different jackpot. The key that the player has chosen shows the jackpot that was won.
  void Draw(Node& open, int which) override {
    const int chosen = taps.front(), other = which <= chosen ? which - 1 : which;
    const int shown = which == 0 ? jackpot : other == jackpot ? chosen : other;
    for (int i = 0; Node* const face = open.FindDeep("Face" + std::to_string(i)); ++i) face->SetActive(i == shown);
  }
  void Seen() override {
    if (!taps.empty()) Tile(taps.front()).FindDeep("Glow")->SetActive(true);
  }
};

class UIPickPageJPDialog_10003 : public MachineDialog {
  Element<Node> keys{*this, "Keys"}, Effect_box{*this, "Effect_box"};
  Element<Text> Title{*this, "Title"};
  Elements<Text> TextJP{*this, "textJp{}", kJackpots}, Tier{*this, "Tier{}", kJackpots};
  Element<Button> buttonCollect{*this, "ButtonCollect"};
  SavedProgress<std::vector<int>> key{"pickKey"};

  void OnOpen() override {
    Sound().PlaySound("th10003_pick_box");
    Sound().DealMusic_PlayFreeSpinLoopMusic("th10003_pick4_bgm");
    Effect_box->SetActive(false);
    buttonCollect->Show(false);
    const auto game = Slot().BonusGame;
    const int unit = GetSystem<IJackPotSystem>()->Indent();
    for (int i = 0; i < kJackpots; ++i) {
      const bool isFixed = IsLocked(i) || std::size_t(i) >= game->jpShow.size();
      const std::int64_t worth = isFixed ? game->bet * Slot().ServeIdToJpMul(i) : *game->jpShow[std::size_t(i)]->jpWin;
      TextJP[i]->SetText(Coins::GetNumberIndent(worth, unit));
    }
    StartRoutine(Play());
  }
  void OnListenButton() override {
    buttonCollect->Click([this] {
      buttonCollect->Show(false);
      PopOut(0, [this] {
        GoOn();
        CloseSelf();
      });
    });
  }
  Task<> Play() {
    constexpr float kShineTime = 0.3F, kOpenTime = 1, kPause = 1.2F;
    key.Set({});
    auto* const tiles = keys->Add<Keys>();
    tiles->jackpot = Data<UIPickPageJPDialog_10003Data>()->jackpot;
    tiles->tapSound = "th10003_box_click";
    tiles->opens = 0.75F, tiles->seen = 1;
    co_await tiles->Pick(1, key);
    Title->SetText(Tier[tiles->jackpot]->GetText() + " JACKPOT");
    co_await tiles->RevealRemaining(kJackpots - 1);
    Sound().PlaySound("th10003_box_unlock");
    co_await WaitTimeAsync(kShineTime);
    Effect_box->SetActive(true);
    PunchScale(*Effect_box, {0.3F, 0.3F, 0}, kOpenTime, 3);
    co_await WaitTimeAsync(kOpenTime);
    Sound().PlaySound("th10003_reward_box");
    co_await WaitTimeAsync(kPause);
    buttonCollect->Show(true);
  }
};

// --- The safes of a place ---

struct UIPickPageDialog_10003Data : UIPanelData {
  int place = 1;
};

class Safes : public PickTiles {
 public:
  std::vector<std::int64_t> finds;
  std::function<Task<>(Node& open, Find find)> found;
  std::function<void(bool isWaitingForTap)> waits;
  Safes() { fades = 1 / 3.0F; }

  void Shimmer() {
    for (int tile = Random::Int(0, 3); tile < kItems; tile += Random::Int(2, 5))
      if (std::ranges::count(taps, tile) == 0) PunchScale(Tile(tile), {0.08F, 0.08F, 0}, 0.6F, 1);
  }

 private:
  Find At(int which) const { return FindOf(finds[std::size_t(which)]); }
  void Draw(Node& open, int which) override {
    const Find find = At(which);
    open.FindDeep("Coins")->SetActive(find.kind == Find::Coins);
    open.FindDeep("Guard")->SetActive(find.kind == Find::Guard);
    open.FindDeep("Key")->SetActive(find.kind == Find::Jackpot);
    open.FindDeep("Amount")->Get<Text>()->SetText(Coins::TransSymbolValue(find.value, 3));
  }
  Task<> Opened(Node& tile, int which) override {
    const Ref<Node> open = tile.FindDeep("Open");
    co_await found(*open, At(which));
    open->SetActive(false);
  }
  // Nothing is left of safes that were opened before re-entry.
  void Seen() override {
    if (std::exchange(isRestored_, true)) return;
    for (const int tile : taps) Tile(tile).FindDeep("Open")->SetActive(false);
  }
  void Waits(bool isWaitingForTap) override { waits(isWaitingForTap); }

  bool isRestored_ = false;
};

class UIPickPageDialog_10003 : public MachineDialog {
 public:
  UIPickPageDialog_10003() { BShowMask = false; }

 private:
  Elements<Node> pages{*this, "Page{}", kPlaces, 1}, guards{*this, "guard{}", kLives};
  Element<Node> pickItemNode{*this, "pickItemNode"}, flyNode{*this, "flyNode"}, tipNode{*this, "tipNode"};
  Element<Text> TextTotalWin{*this, "TextTotalWin"};
  SavedProgress<std::vector<int>> pickOrder{"pickOrder"};
  Ref<Safes> safes_;
  std::int64_t total_ = 0;
  int shownGuards_ = 0;

  void OnOpen() override {
    node->SetAsFirstSibling();  // behind the transition, which is still on the screen
    const int place = std::clamp(Data<UIPickPageDialog_10003Data>()->place, 1, kPlaces);
    for (int i = 0; i < kPlaces; ++i) pages[i]->SetActive(i + 1 == place);
    PlayMusic();
    tipNode->SetActive(false);
    safes_ = pickItemNode->Add<Safes>();
    safes_->finds = FindsInSafes();
    safes_->tapSound = "th10003_click";
    safes_->inputDelay = safes_->resumeDelay = 1, safes_->opens = 0.2F;
    safes_->meanwhile = PickTiles::Meanwhile::Next;
    safes_->found = [this](Node& open, Find find) { return Found(open, find); };
    safes_->waits = [this](bool isWaitingForTap) { isWaitingForTap ? ShowTip() : HideTip(); };
    ShowFound(pickOrder.Get().size());
    StartRoutine(Play());
  }
  void PlayMusic() {
    Sound().DealMusic_PlayFreeSpinLoopMusic("th10003_pick" + std::to_string(Data<UIPickPageDialog_10003Data>()->place) +
                                            "_bgm");
  }

  // Shows what was found before re-entry.
  void ShowFound(std::size_t opened) {
    const auto finds = std::span(safes_->finds).first(std::min(opened, safes_->finds.size()));
    total_ = CoinsIn(finds);
    shownGuards_ = 0;
    for (const std::int64_t entry : finds) {
      if (FindOf(entry).kind == Find::Guard) ++shownGuards_;
      if (FindOf(entry).kind == Find::Jackpot) total_ += Jackpot();
    }
    TextTotalWin->SetText(total_ > 0 ? Coins::TransGoldValue(total_, 12) : "");
    for (int i = 0; i < kLives; ++i) guards[i]->SetActive(i < shownGuards_);
  }
  static std::int64_t Jackpot() {
    const auto& won = Slot().BonusGame->jpWin;
    return won.empty() ? 0 : *won.back()->jpWin;
  }

  Task<> Play() {
    co_await safes_->Pick(CountOpened(safes_->finds), pickOrder);
    Sound().StopAllLoopMusic();
    for (const char* const name : {"th10003_collect_dia_vo1", "th10003_dialog_collect", "th10003_dialog_pop"})
      Sound().PlaySound(name);
    co_await ShowDialog({.panel = "UIPickDialog_10003",
                         .kind = FeatureDialog::Collect,
                         .win = Slot().BonusGame->bonusWin,
                         .buttonSound = "th10003_click",
                         .boardTransition = Transition{
                             .effect = "Transition_10003", .sound = "th10003_pick_tran_out1", .coverTime = 2.8F}});
    GoOn();
    CloseSelf();
  }

  // --- The content of a safe ---

  Task<> Found(Node& open, Find find) {
    constexpr float kGuardShowTime = 1, kKeyShowTime = 0.83F;
    if (find.kind == Find::Coins) {
      Sound().PlaySound("th10003_pick_mney");
      co_await Fly(open, *TextTotalWin->node, 0.67F, 0.33F);
      Pay(find.value);
    } else if (find.kind == Find::Jackpot) {
      Sound().PlaySound("th10003_pick_safebox");
      co_await WaitTimeAsync(kKeyShowTime);
      const int jackpot = int(find.value);
      co_await RunDialog<UIPickPageJPDialog_10003>(UIPickPageJPDialog_10003Data{.jackpot = jackpot});
      constexpr const char* kTiers[] = {"mini_dia", "minor_dia", "major_dia", "grand_dia"};
      StartRoutine(PlayOn());
      if (!Slot().BonusGame->jpWin.empty())
        co_await ShowJackpot(Slot().BonusGame->jpWin.back(),
                             {.sound = std::string(IsLocked(jackpot) ? "loc_" : "") + kTiers[std::clamp(jackpot, 0, 3)],
                              .buttonSound = "th10003_click"});
      Pay(Jackpot());
    } else {
      Sound().PlaySound("th10003_pick_skull");
      if (shownGuards_ >= kLives) co_return;
      Node& slot = *guards[shownGuards_++];
      co_await Fly(open, slot, 0.5F, 0.5F);
      slot.SetActive(true);
      PunchScale(slot, {0.4F, 0.4F, 0}, 0.5F, 2);
      co_await WaitTimeAsync(kGuardShowTime);
    }
  }
  // Starts the music again shortly after the previous dialog has closed.
  Task<> PlayOn() {
    constexpr float kOpenTime = 0.2F;
    co_await AfterPreviousDialog();
    co_await WaitTimeAsync(kOpenTime);
    PlayMusic();
  }
  Task<> Fly(Node& open, const Node& to, float swellTime, float flightTime) {
    Node* const flying = open.Copy(flyNode.Get());
    const Ref<Node> alive = flying;
    flying->SetPosition(open.Position());
    open.SetActive(false);
    Sequence(*flying)
        ->Append(ScaleTo(*flying, 1.25F, swellTime))
        ->Append(MoveTo(*flying, to.Position(), flightTime)->SetEase(Ease::InQuad))
        ->Join(ScaleTo(*flying, 0.4F, flightTime));
    co_await WaitTimeAsync(swellTime + flightTime);
    if (alive) alive->DestroyLater();
  }
  void Pay(std::int64_t coins) {
    constexpr float kRollTime = 0.3F;
    Coins::ShowCoinAnimation(*TextTotalWin, total_, total_ + coins, {}, EGoldShowType::Default, 12, -1, kRollTime);
    PunchScale(*TextTotalWin->node, {0.2F, 0.2F, 0}, kRollTime, 1);
    total_ += coins;
  }

  // --- A hint for a player who hesitates ---

  void ShowTip() {
    constexpr float kHintDelay = 3, kShimmerTime = 2;
    Sequence(*tipNode)->AppendInterval(kHintDelay)->AppendCallback([this] {
      Sound().PlaySound("th10003_pick_vo");
      tipNode->SetActive(true);
      tipNode->scale = {0, 0, 1};
      ScaleTo(*tipNode, 1, 0.3F)->OnComplete([] { Sound().PlaySound("th10003_pick_text_popout"); });
      Sequence(*tipNode)->AppendCallback([this] { safes_->Shimmer(); })->AppendInterval(kShimmerTime)->SetLoops(-1);
    });
  }
  void HideTip() {
    Tweens::Kill(tipNode.Get());
    if (tipNode->ActiveSelf()) Sound().PlaySound("th10003_pick_text_close");
    tipNode->SetActive(false);
  }
};

}  // namespace

Task<> OpenSafes(int place) { return RunDialog<UIPickPageDialog_10003>(UIPickPageDialog_10003Data{.place = place}); }

}  // namespace Theme10003
