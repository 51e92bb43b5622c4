// The player opens tiles to win a jackpot. Three UP signs raise all jackpots.

#include "engine/resources.h"
#include "protocol/Theme1059.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/events/wins.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/picks/match_three.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/jackpot_score.h"
#include "themes/theme10059/ui_theme.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/widgets/anim_api.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10059 {

namespace {

constexpr int kUpSign = 4, kUpsNeeded = 3, kRaisableRows = 4, kTiers = 5;

class JackpotPick : public MachineState {
  Element<Node> board{*this, "PickGame"}, upEffect{*this, "PickJpUpEffect"}, flights{*this, "BonusFlights"};
  Elements<Node> rows{*this, "JpNode/Row{}", kTiers};
  Element<Text> title{*this, "PickGame/Three"};
  SavedProgress<std::vector<int>> taps{"Picks"};
  int ups_ = 0;
  struct Tier {
    std::string name;
    AssetRef<Sprite> plate, coin;
  };
  std::vector<Tier> tiers_;  // original name and pictures of each jackpot's row on the screen

  JackpotBar& Jackpots() const { return static_cast<UITheme_10059&>(View()).Jackpots(); }

  // The jackpot bar resets its amounts when a jackpot is won. Shows the raised amounts again.
  void OnListenEvent() override {
    AbstractMonoController::OnListenEvent();
    Listen<ReSetJpEvent>([this](const ReSetJpEvent&) {
      if (board->Active() && ups_ >= kUpsNeeded)
        // delayed: the jackpot bar has to handle this event first
        ::After(*this, 0, [this] { ShowJackpots(kRaisableRows); });
    });
  }
  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override {
    const auto game = SlotModel().BonusGame;
    const std::vector<int> kinds = OwnMessage<Slot2::TVuduvidAzuduBonusGame>(game)->pickList;
    co_await static_cast<UITheme_10059&>(View()).KeepBaseMusic(now.from);
    if (!now.isReEnter)
      co_await Cover(
          {.effect = "EffectZC_Red_10059", .sound = "th10059_transition", .coverTime = 0.93F, .exitTime = 0.9F});
    View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
    title->SetText("FIND THREE ALIKE");
    board->SetActive(true);
    ups_ = int(std::ranges::count(kinds | std::views::take(taps.Get().size()), kUpSign));
    ShowJackpots(ups_ >= kUpsNeeded ? kRaisableRows : 0);
    auto* const tiles = board->GetOrAdd<MatchThree>();
    tiles->tapSound = "th10059_pick";
    tiles->inputDelay = 2;
    tiles->onOpened = [this](int kind) { return Opened(kind); };
    co_await tiles->Play(kinds, taps);
    if (!game->jpWin.empty())
      if (const auto won = PaidJackpot(game->jpWin.front()); !IsCollected(won->jpId)) {
        // The won jackpot's row on the screen.
        const int row = game->jpWin.front()->jpId;
        title->SetText(rows[row]->FindDeep("Tier" + std::to_string(row))->Get<Text>()->GetText() + " JACKPOT!");
        Jackpots().HighlightJackpot(row).Detach();
        constexpr const char* kDialogs[] = {"MINI", "MINOR", "MAJOR", "GRAND"};
        // The art for a raised jackpot is in the dialog that is named after the next lower one.
        const int art = row - (ups_ >= kUpsNeeded && row < 3);
        co_await ShowJackpot(won,
                             {.panel = std::string("Effect_Theme10059_Dialog_JP_") + kDialogs[std::clamp(art, 0, 3)]});
      }
    TurnTotal::AddRemaining();
    co_await Collected(FeatureBonusGame);
    co_await Cover({.effect = "EffectZC_10059", .sound = "th10059_transition", .coverTime = 1, .exitTime = 1.37F});
    board->SetActive(false);
    static_cast<UITheme_10059&>(View()).TheDrums().Rest();
    ShowRowLooks(0);
    View().ContinueTurn(now.isReEnter);
  }

  // Called for each tile that the player opens. The third UP sign raises all jackpots.
  Task<> Opened(int kind) {
    constexpr float kInterval = 0.5F, kFlightTime = 1.5F;
    if (kind != kUpSign || ++ups_ != kUpsNeeded) co_return;
    SlotSound::Instance().PlaySound("th10059_up");
    FadeIn(*upEffect);
    for (int row = 0; row < kRaisableRows; ++row) {
      co_await WaitTimeAsync(kInterval);
      for (Node* const sign : OpenSigns()) FlyTo(row, *sign, kFlightTime);
    }
    // Not awaited, so that the player can already open the next tile.
    DelayManager::WaitTime(kFlightTime, [effect = Ref(upEffect.Get())] {
      if (effect) FadeOut(*effect);
    });
  }
  std::vector<Node*> OpenSigns() const {
    std::vector<Node*> signs;
    for (Node* const tile : board->FindDeep("Tiles")->Children()) {
      Node* const sign = tile->FindDeep("Face" + std::to_string(kUpSign));
      // the sign itself has no size, so this uses its tile
      if (sign->Active()) signs.push_back(sign->Parent());
    }
    return signs;
  }
  void FlyTo(int row, Node& sign, float seconds) {
    Node* const flying = sign.Copy(flights.Get());
    flying->SetPosition(sign.Position());
    AnimAPI::FlyAnimArcSS(*flying, {.start = sign.Position(), .end = rows[row]->Position(), .time = seconds},
                          {.end = {1, 1, 1}, .time = seconds}, [this, row, flying = Ref(flying)] {
                            if (!flying || !flying->Active()) return;  // the player has left
                            flying->DestroyLater();
                            ShowJackpots(row + 1);
                            Burst(row);
                          });
  }

  void Burst(int row) {
    constexpr float kShowTime = 0.6F, kSize = 190, kEndScale = 1.6F;
    Image* const burst = AddImage(flights.Get(), "Burst", {kSize, kSize}, Resources::Load<Sprite>("rays_gold"));
    burst->rayTarget = false;
    burst->node->SetPosition(rows[row]->Position());
    ScaleTo(*burst->node, kEndScale, kShowTime);
    FadeTo(*burst, 0, kShowTime)->OnComplete([burst = Ref(burst->node)] {
      if (burst) burst->DestroyLater();
    });
    PunchScale(*rows[row], {0.2F, 0.2F, 0}, kShowTime, 2);
  }

  // Shows the names and pictures of the jackpots. The first `lifted` rows look like the next higher jackpot.
  void ShowRowLooks(int lifted) {
    const auto part = [this](const char* name, int row) { return rows[row]->FindDeep(name + std::to_string(row)); };
    for (int row = int(tiers_.size()); row < kTiers; ++row)
      tiers_.push_back({part("Tier", row)->Get<Text>()->GetText(), part("Plate", row)->Get<Image>()->sprite,
                        part("Coin", row)->Get<Image>()->sprite});
    for (int row = 0; row < kRaisableRows; ++row) {
      const Tier& tier = tiers_[std::size_t(row + (row < lifted))];
      part("Tier", row)->Get<Text>()->SetText(tier.name);
      part("Plate", row)->Get<Image>()->SetSprite(tier.plate);
      part("Coin", row)->Get<Image>()->SetSprite(tier.coin);
    }
  }

  // Returns the jackpot that the player gets. Three UP signs replace the won jackpot by the next higher one.
  msg::Sub<Slot2::TJpWin> PaidJackpot(const msg::Sub<Slot2::TJpWin>& found) const {
    auto paid = msg::Clone(*found);
    if (ups_ >= kUpsNeeded) paid->jpId = paid->jpId + 1;
    return paid;
  }
  void ShowJackpots(int lifted) {
    const auto game = SlotModel().BonusGame;
    auto shown = game->jpShow;
    for (std::size_t i = 0; i < std::size_t(lifted) && i + 1 < shown.size(); ++i) {
      const auto& next = game->jpShow[i + 1];
      auto lifted = msg::Clone(*shown[i]);
      lifted->jpWin = next->jpMulti == 2 ? next->jpWin / 2 : *next->jpWin;
      shown[i] = lifted;
    }
    Jackpots().Freeze(game->bet, shown);
    // also shows locked jackpots, which `Freeze` leaves out
    for (int row = 0; row < lifted && std::size_t(row) < shown.size(); ++row)
      rows[row]->GetBelow<SlotJPScoreChange>()->Hold(shown[std::size_t(row)]->jpWin);
    ShowRowLooks(lifted);
  }
};

}  // namespace

MachineState* AddPick(Node& on) { return on.Add<JackpotPick>(); }

}  // namespace Theme10059
