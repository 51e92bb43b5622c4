// At the end of the free games, the player opens all bags, page by page.

#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "slot/events/turn.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/picks/pick_tiles.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10010/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;
using namespace Buckets;
using DelayManager::WaitTimeAsync;

namespace Theme10010 {

namespace {

// The bags' prizes, in the order in which bags are opened. A jackpot comes after the last amount.
struct Prizes {
  std::vector<std::int64_t> coins;
  msg::Sub<Slot2::TJpWin> jackpot;

  explicit Prizes(const ISlotGameModel& slot) {
    const auto own = OwnMessage<Slot2::TBuffaloFreeGame>(slot.FreeGame);
    for (const int times : own->buskResult) coins.push_back(slot.SpinResult->betCoin * times);
    if (slot.BonusGame && !slot.BonusGame->jpWin.empty()) jackpot = slot.BonusGame->jpWin.front();
  }
  bool IsJackpot(int prize) const { return std::size_t(prize) >= coins.size(); }
  std::int64_t Of(int prize) const {
    if (!IsJackpot(prize)) return coins[std::size_t(prize)];
    return jackpot ? *jackpot->jpWin : 0;
  }
  std::int64_t All() const {
    return std::accumulate(coins.begin(), coins.end(), jackpot ? std::int64_t(*jackpot->jpWin) : 0);
  }
};

class BagPage : public PickTiles {
 public:
  BagPage() {
    tapSound = "th10010_coin_click";
    meanwhile = Meanwhile::Next;
  }
  Bags all;
  int shown = 0;  // number of bags that earlier pages have shown
  std::optional<Prizes> prizes;

  // Lays out the bags of the current page in one or two rows.
  void Lay() {
    constexpr int kMaxTiles = 8, kTilesPerRow = 4;
    constexpr float kStep = 152, kRowHeight = 88;
    Close();  // the tiles of the last page are still open
    const Bags page = PageOf(all, shown);
    const int count = page.Count(), above = count > kTilesPerRow ? count / 2 : 0;
    for (int i = 0; i < kMaxTiles; ++i) {
      Node& tile = *node->FindDeep("Tile" + std::to_string(i));
      tile.SetActive(i < count);
      tile.Get<Button>()->SetEnabled(true);
      const int row = i < above ? above : count - above, place = i < above ? i : i - above;
      tile.anchoredPosition = {(float(place) - float(row - 1) / 2) * kStep, above == 0  ? 0
                                                                            : i < above ? kRowHeight
                                                                                        : -kRowHeight};
      for (const char* part : {"Green", "OpenGreen"}) tile.FindDeep(part)->SetActive(i < page.green);
      for (const char* part : {"Gold", "OpenGold"}) tile.FindDeep(part)->SetActive(i >= page.green);
    }
  }

  // Returns how many green and gold bags are left after the first `laid` bags. Green bags come first.
  Bags LeftAfter(int laid) const {
    return {all.green - std::min(laid, all.green), all.gold - std::max(laid - all.green, 0)};
  }

  // Hides the bags of the current page, before Appear shows them one by one.
  void Hide() const {
    for (int i = 0, count = PageOf(all, shown).Count(); i < count; ++i)
      node->FindDeep("Tile" + std::to_string(i))->SetActive(false);
  }
  Task<> Appear(FreeMeters& meters) {
    constexpr float kInterval = 0.4F, kPopTime = 0.2F, kSmallScale = 0.3F;
    const Bags page = PageOf(all, shown);
    Bags left = LeftAfter(shown);
    for (int i = 0; i < page.Count(); ++i) {
      Node& tile = *node->FindDeep("Tile" + std::to_string(i));
      tile.scale = {kSmallScale, kSmallScale, 1};
      tile.SetActive(true);
      ScaleTo(tile, 1, kPopTime)->SetEase(Ease::OutBack);
      SlotSound::Instance().PlaySoundWithInterval("th10010_coin_appear", 0.1F);
      --(i < page.green ? left.green : left.gold);
      meters.ShowBags(left, true);
      co_await WaitTimeAsync(kInterval);
    }
  }

 private:
  int PrizeAt(int which) const { return PrizeOf(all, shown, std::span(taps).first(std::size_t(which) + 1)); }

  void Draw(Node& open, int which) override {
    constexpr int kDigits = 3;
    constexpr const char* kNames[] = {"MINOR", "MAJOR", "GRAND"};
    // disables the button without making its tile pale, so that the prize stays readable
    open.Parent()->Get<Button>()->SetEnabled(false);
    const int prize = PrizeAt(which);
    const bool isJackpot = prizes->IsJackpot(prize) && prizes->jackpot;
    const int jackpot = isJackpot ? std::clamp(int(*prizes->jackpot->jpId), 0, int(std::size(kNames)) - 1) : 0;
    open.FindDeep("reward")->Get<Text>()->SetText(isJackpot ? kNames[jackpot]
                                                            : Coins::TransSymbolValue(prizes->Of(prize), kDigits));
  }
  Task<> Opened(Node& tile, int which) override {
    constexpr float kShowTime = 0.5F;
    const int prize = PrizeAt(which);
    if (prizes->IsJackpot(prize) && prizes->jackpot) {
      Node& name = *tile.FindDeep("reward");
      name.SetActive(false);  // the jackpot's name appears together with its dialog
      co_await WaitTimeAsync(kShowTime);
      name.SetActive(true);
      co_await ShowJackpot(prizes->jackpot);
    }
    TurnTotal::AddPart(prizes->Of(prize), true, 0);
  }
};

class BagGame : public MachineState {
 public:
  Task<> OpenAll();

 private:
  Element<Node> game{*this, "BagGame"}, root{*this, "BagGame/root"};
  Task<> ComeUp();

  static SavedProgress<std::vector<int>> TapsBehind(int shown) {
    return SavedProgress<std::vector<int>>("ChooseBag" + std::to_string(shown));
  }

  // After re-entry, the total includes only those bags that are open already.
  void OnListenEvent() override {
    Listen<RspNotifyEnterGameEvent>([this](const RspNotifyEnterGameEvent&) {
      if (!SlotModel().HasFreeGame) return;
      const auto own = static_cast<UITheme_10010&>(View()).Free();
      const Prizes prizes(SlotModel());
      TurnTotal::Withhold(prizes.All() - Opened({own->buskCount, own->goldBuskCount}, prizes));
    });
  }
  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override {
    if (now.isReEnter) SlotSound::Instance().DealMusic_PlayFreeSpinLoopMusic("th10010_free_bgm");
    co_await OpenAll();
    co_await Collected(FeatureBonusGame);
    View().ContinueTurn(now.isReEnter);
  }

  // Returns the worth of the bags that were opened before re-entry.
  static std::int64_t Opened(Bags all, const Prizes& prizes) {
    std::int64_t won = 0;
    for (int shown = 0, count = PageOf(all, 0).Count(); count > 0; count = PageOf(all, shown).Count()) {
      const std::vector<int> taps = TapsBehind(shown).Get();
      if (taps.empty()) break;  // the player opens the pages in order
      for (std::size_t i = 1; i <= taps.size(); ++i) won += prizes.Of(PrizeOf(all, shown, std::span(taps).first(i)));
      shown += count;
    }
    return won;
  }
};

// Opens the window for the bags, which appear in it later.
Task<> BagGame::ComeUp() {
  constexpr float kGrowTime = 0.5F, kPause = 0.3F, kSmallScale = 0.3F;
  Play("coin_result");
  FadeIn(*game);
  root->scale = {kSmallScale, kSmallScale, 1};
  ScaleTo(*root, 1, kGrowTime)->SetEase(Ease::OutBack);
  co_await WaitTimeAsync(kGrowTime + kPause);
}

Task<> BagGame::OpenAll() {
  constexpr float kNextDelay = 1, kExitTime = 0.5F;
  const auto own = static_cast<UITheme_10010&>(View()).Free();
  const Bags all{own->buskCount, own->goldBuskCount};
  auto* const page = game->GetOrAdd<BagPage>();
  page->all = all;
  page->prizes = Prizes(SlotModel());
  for (int shown = 0, count = PageOf(all, 0).Count(); count > 0; count = PageOf(all, shown).Count()) {
    SavedProgress<std::vector<int>> taps = TapsBehind(shown);
    if (int(taps.Get().size()) < count) {
      page->shown = shown;
      page->Lay();
      const bool isNew = taps.Get().empty();
      if (isNew) page->Hide();
      if (!game->ActiveSelf() && isNew) co_await ComeUp();
      game->SetActive(true);
      FreeMeters& meters = *static_cast<UITheme_10010&>(View()).meters;
      if (isNew)
        co_await page->Appear(meters);
      else
        meters.ShowBags(page->LeftAfter(shown + count), true);
      co_await page->Pick(count, taps);
      co_await WaitTimeAsync(kNextDelay);
    }
    shown += count;
  }
  TurnTotal::AddRemaining();
  if (!game->ActiveSelf()) co_return;
  ScaleTo(*root, 0, kExitTime)->SetEase(Ease::InBack);
  co_await WaitTimeAsync(kExitTime);
  FadeOut(*game);
}

}  // namespace

std::int64_t BagsWin(const ISlotGameModel& slot) {
  const bool isLast = slot.FreeGame && slot.FreeGame->freeSpins < 1;
  return isLast ? Prizes(slot).All() : 0;
}

Task<> OpenBags(UITheme_10010& theme) { return theme.node->Get<BagGame>()->OpenAll(); }

MachineState* AddBags(Node& on) { return on.Add<BagGame>(); }

}  // namespace Theme10010
