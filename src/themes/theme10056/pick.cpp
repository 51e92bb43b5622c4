// The bonus: the player opens coins, and three equal ones win their jackpot. In the super bonus, all jackpots are
// higher.

#include "api/jackpots.h"
#include "engine/effects.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "protocol/Theme1056.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/config/config_rows.h"
#include "slot/events/bars.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/picks/match_three.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10056/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10056 {

namespace {

// The reels shrink to make room for the coins. kTurnTime: seconds that this takes. kSmallScale: the reels' final scale.
constexpr float kTurnTime = 1.5F, kSmallScale = 0.4F;
constexpr int kTiers = 4, kMajor = 2, kGrand = 3, kSuper = 4, kJackpots = 5;

class JackpotPick : public MachineState {
  Element<Node> board{*this, "PickGame"}, tiles{*this, "Tiles"}, raised{*this, "SuperRise"}, rain{*this, "PickRain"},
      drum{*this, "PickDrum"};
  Elements<Node> rows{*this, "JpNode/Row{}", kJackpots};
  Elements<Text> amounts{*this, "JpNode/textJp{}", kJackpots}, names{*this, "JpNode/Tier{}", kJackpots};
  Element<Text> title{*this, "PickTitle"}, told{*this, "PickTold"};
  SavedProgress<std::vector<int>> taps{"Picks"};
  std::vector<Vec2> homes_;  // final places of the coins

  UITheme_10056& Theme() const { return static_cast<UITheme_10056&>(View()); }

  void OnInit() override {
    MachineState::OnInit();
    auto* const drums = rain->Add<ParticleSystem>();
    drums->rains = true;
    drums->sprite = Resources::Load<Sprite>("theme10056/flies");
    drums->color = {};
    drums->perSecond = 5, drums->size = 54, drums->lifetime = 4;
  }
  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override {
    const auto game = SlotModel().BonusGame;
    const auto own = OwnMessage<Slot2::TVeraderOvuzuBonusGame>(game);
    const bool isSuper = own->type != 0;
    SlotSound::Instance().DealMusic_EnterBonusGame("th10056_pickgame_bgm");
    View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
    // Free games hide the other players: shows them again.
    SendCommand<UserActiveCommand>(UserActiveEvent{.IsActive = true});
    Theme().jackpots->Freeze(game->bet, game->jpShow);
    title->SetText("PICK THE COINS!");
    told->SetText(isSuper ? "ALL JACKPOTS ARE RAISED!" : "THREE ALIKE WIN THEIR JACKPOT");
    const Ref<Node> reels = View().Board().node;
    const Vec3 size = reels->scale;
    if (now.isReEnter) {
      board->SetActive(true);
    } else {
      FadeIn(*board, kTurnTime);
      const auto isCovered = [reels, size] { reels->scale = size; };
      ScaleTo(*reels, size * kSmallScale, kTurnTime)->OnComplete(isCovered);
    }
    ShowTiers(isSuper && now.isReEnter ? kTiers : 0);
    auto* const coins = tiles->GetOrAdd<MatchThree>();
    coins->Close();  // the coins may still be open from the previous pick
    if (!now.isReEnter) co_await SpreadCoins();
    if (isSuper && !now.isReEnter) co_await RaiseTiers();

    coins->tapSound = "th10056_coin_select";
    coins->glows = 1.167F, coins->shines = 1.5F, coins->ends = 2;
    coins->face = [isSuper](int kind) { return isSuper && kind == kGrand ? kSuper : kind; };
    coins->onOver = [this, won = coins->face(own->pickList.back())] {
      title->SetText(names[won]->GetText() + " JACKPOT!");
      SlotSound::Instance().StopAllLoopMusic();
      Play("jackpot_light");
    };
    co_await coins->Play(own->pickList, taps);
    constexpr const char* kDialogs[kJackpots] = {"MINI", "MINOR", "MAJOR", "GRAND", "GRAND"};
    for (const auto& jackpot : NotCollected(game->jpWin)) {
      Theme().jackpots->HighlightJackpot(jackpot->jpId).Detach();
      const std::string tier = kDialogs[std::clamp(*jackpot->jpId, 0, kSuper)];
      co_await ShowJackpot(jackpot, {.panel = "Effect_Theme10056_Dialog_JP_" + tier + (isSuper ? "_SUPER" : "")});
    }
    TurnTotal::AddRemaining();
    co_await Collected(FeatureBonusGame);
    Theme().drum->ShowAtOnce();
    SendCommand<UserActiveCommand>(UserActiveEvent{.IsActive = View().Shown() == BaseBoard});
    SlotSound::Instance().StopAllLoopMusic();
    Play("pickgame_end");
    FadeOut(*board, kTurnTime);
    reels->scale = size * kSmallScale;
    ScaleTo(*reels, size, kTurnTime);
    co_await WaitTimeAsync(kTurnTime);
    for (const int tier : {kGrand, kSuper}) Dim(tier, false);
    View().ContinueTurn(now.isReEnter);
  }

  // The coins burst out of the drum, and fly to their places.
  Task<> SpreadCoins() {
    constexpr float kBurstTime = 0.45F, kFlightTime = 1, kInterval = 0.1F;
    constexpr int kMaxAside = 200, kMaxAbove = 120;
    const std::vector<Node*> coins(tiles->Children().begin(), tiles->Children().end());
    if (homes_.empty())
      for (const Node* const coin : coins) homes_.push_back(coin->anchoredPosition);
    ShowDrum(true);
    PunchScale(*drum, {0.25F, 0.25F, 0}, kBurstTime, 2);
    for (std::size_t i = 0; i < coins.size(); ++i) {
      Node& coin = *coins[i];
      coin.SetPosition(drum->Position());
      coin.scale = {0, 0, 1};
      auto* const group = coin.GetOrAdd<CanvasGroup>();
      group->listens = false;
      const Vec2 out =
          coin.anchoredPosition + Vec2{float(Random::Int(-kMaxAside, kMaxAside)), float(Random::Int(0, kMaxAbove))};
      ScaleTo(coin, 1, kBurstTime)->SetEase(Ease::OutQuint);
      Sequence(coin)
          ->Append(AnchorMoveTo(coin, out, kBurstTime)->SetEase(Ease::OutQuint))
          ->Append(AnchorMoveTo(coin, homes_[i], kFlightTime + kInterval * float(i))->SetEase(Ease::InQuad))
          ->AppendCallback([group] { group->listens = true; });
    }
    co_await WaitTimeAsync(kTurnTime);
    ShowDrum(false);
  }
  // Shows either the drum or the texts.
  void ShowDrum(bool isThere) {
    drum->SetActive(isThere);
    for (Node* const text : {title->node, told->node}) text->SetActive(!isThere);
  }

  // --- The super pick ---

  Task<> RaiseTiers() {
    constexpr float kStartDelay = 1.5F, kEntryTime = 0.2F, kHalfTime = 0.5F;
    co_await WaitTimeAsync(kStartDelay);
    FadeIn(*raised, kEntryTime);
    co_await WaitTimeAsync(kEntryTime);
    for (int tier = 0; tier < kTiers; ++tier) {
      PunchScale(*rows[tier == kGrand ? kSuper : tier], {0.25F, 0.25F, 0}, 2 * kHalfTime, 3);
      co_await WaitTimeAsync(kHalfTime);
      Play("jp_light");
      ShowTiers(tier + 1);
      co_await WaitTimeAsync(kHalfTime);
    }
    FadeOut(*raised, kEntryTime);
    co_await WaitTimeAsync(kEntryTime);
  }

  // `raisedTiers`: number of jackpots that are raised already. Once kGrand is raised, the jackpot kSuper replaces
  // kGrand.
  void ShowTiers(int raisedTiers) {
    const auto game = SlotModel().BonusGame;
    Dim(kGrand, raisedTiers > kGrand);
    Dim(kSuper, raisedTiers <= kGrand);
    const bool isSuper = OwnMessage<Slot2::TVeraderOvuzuBonusGame>(game)->type != 0;
    if (!isSuper) return;
    const int unit = GetSystem<IJackPotSystem>()->Indent();
    for (int tier = 0; tier <= kMajor; ++tier) {
      const bool isRaised = tier < raisedTiers;
      const std::int64_t first = game->bet * SlotModel().ServeIdToJpMul(tier);
      std::int64_t amount = isRaised ? 2 * first : first;
      // If the player wins MAJOR, the server's `jpWin` is already raised by `first`.
      if (tier == kMajor && game->jpShow.size() > kMajor)
        amount = game->jpShow[kMajor]->jpWin + (isRaised - IsWon(kMajor)) * first;
      amounts[tier]->SetText(Coins::GetNumberIndent(amount, unit));
    }
  }
  bool IsWon(int jackpot) const {
    const auto& won = SlotModel().BonusGame->jpWin;
    return !won.empty() && won.front()->jpId == jackpot;
  }
  void Dim(int jackpot, bool isDim) { rows[jackpot]->GetOrAdd<CanvasGroup>()->alpha = isDim ? 0.35F : 1; }
};

}  // namespace

MachineState* AddPick(Node& on) { return on.Add<JackpotPick>(); }

}  // namespace Theme10056
