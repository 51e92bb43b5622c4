// What happens between two spins of the genies' bonus.

#include "engine/random.h"
#include "engine/resources.h"
#include "engine/templates.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/board/object_pool.h"
#include "slot/machine/character.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turn_total.h"
#include "slot/machine/turning_tips.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10068/bonus.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10068 {

void GenieBonus::OnInit() {
  MachineState::OnInit();
  const auto make = [](const char* name, const char* sprite, const char* words) {
    const AssetRef<Template> made = MakeTemplate(name, [=](Node& root) {
      constexpr int kFont = 54;
      root.SetSize({110, 110});
      root.Add<Image>()->sprite = Resources::Load<Sprite>(sprite);
      if (*words) AddSymbolText(root, "Words", 0, kFont)->SetText(words);
    });
    BEObjectPool::CreatePool(made, 2);
    return made;
  };
  fire_ = make("Fire_10068", "🔥", "");
  twice_ = make("Twice_10068", "dial_green", "x2");
  TakeTurns(*bonusTips);
  people->Show(false);
  scatter3Button->Show(false);
  scatter3Button->Click([] { Hurry(); });
}

void PlayOneOf(const std::vector<int>& voices) {
  Play(std::to_string(voices[std::size_t(Random::Int(0, int(voices.size())))]));
}

std::vector<Cell> GenieBonus::Find(const std::function<bool(int symbol)>& test) const {
  std::vector<Cell> found;
  for (int x = 0; x < Genies::kReels; ++x)
    for (int y = 0; y < Genies::kRows; ++y)
      if (test(now_[std::size_t(x)][std::size_t(y)])) found.push_back({x, y});
  return found;
}

// --- Who takes part ---

void GenieBonus::ShowGuests(int type) {
  for (const Genies::Genie genie : {Genies::Left, Genies::Middle, Genies::Right}) {
    const bool isHere = Genies::TakesPart(type, genie);
    GuestOf(genie).Find("Lamp")->SetActive(!isHere);
    GuestOf(genie).Find("Genie")->SetActive(isHere);
  }
}

// Calls for genies who are still in their lamps fly there.
Task<> GenieBonus::SendAway(int type) {
  const auto isAway = [type](int symbol) {
    const int call = Genies::CallOf(symbol);
    return call >= 0 && !Genies::TakesPart(type, Genies::Genie(call));
  };
  const std::vector<Cell> away = Find(isAway);
  for (const Cell at : away) {
    Play("fly");
    if (Node* const call = HeldAt(at)) FlyCopy(*call, call->Position(), GuestOf(Genies::CallOf(NowAt(at))));
    Change(at, 0);
  }
  if (away.empty()) co_return;
  co_await WaitTimeAsync(kCopyFlies);
  Play("collect");
}

Task<> GenieBonus::Wake(const Genies::Step& step) {
  constexpr float kBreaks = 1.2F, kSeen = 0.6F, kOpens = 0.7F;
  bool hasJoined = false, opens = false;
  for (const Genies::Genie genie : {Genies::Left, Genies::Right, Genies::Middle}) {
    if (Genies::TakesPart(step.type, genie) || !Genies::TakesPart(step.next, genie)) continue;
    Node& guest = GuestOf(genie);
    Play("shake");
    ShakePosition(guest, kBreaks, {12, 12, 0});
    co_await Pass(kBreaks);
    Play("broken");
    guest.Find("Lamp")->SetActive(false);
    guest.Find("Genie")->SetActive(true);
    PunchScale(guest, {0.4F, 0.4F, 0}, kSeen, 1);
    co_await Pass(kSeen);
    hasJoined = true;
    opens |= genie == Genies::Middle;
  }
  if (!hasJoined) co_return;
  constexpr int kAll = 7;
  if (step.next == kAll) Play("21");
  ShowBoardFor(step.next);
  ShowSpins(Genies::kSpins);
  if (!opens) co_return;
  Play("card");
  lid->anchoredPosition = {};
  lid->SetActive(true);
  co_await Pass(kSeen);
  AnchorMoveTo(*lid, {0, lid->Size().y}, kOpens)->SetEase(Ease::InOutCubic);
  co_await Pass(kOpens);
  Tweens::Kill(lid.Get());
  lid->SetActive(false);
}

Task<> GenieBonus::Appear(Genies::Genie genie) {
  constexpr float kSeen = 1.4F, kSteps = 0.3F, kActs = 1.2F;
  static const std::vector<int> kVoices[Genies::kGenies] = {
      {1, 17, 18, 2, 3, 4, 5}, {1, 17, 18, 9, 10, 11}, {1, 17, 18, 6, 7, 8}};
  TakeTime();
  Play("human_appear");
  PlayOneOf(kVoices[genie]);
  people->SetSprite(GuestOf(genie).Find("Genie")->Get<Image>()->sprite);
  people->Show(true);
  people->node->scale = {0.2F, 0.2F, 1};
  ScaleTo(*people->node, 1, kSteps)->SetEase(Ease::OutBack);
  Character(people.Get()).Play("play");
  co_await Pass(kActs);
  if (genie != Genies::Middle) Play(genie == Genies::Left ? "snap" : "clap");
  co_await Pass(kSeen - kActs);
  Play("human_disappear");
  ScaleTo(*people->node, 0.1F, kSteps);
  co_await WaitTimeAsync(kSteps);
  people->Show(false);
}

Task<> GenieBonus::Throw(const AssetRef<Template>& what, Cell from, Node& to) {
  return Fly({Cells().PlaceOf(OnBoard(from))},
             {.what = what, .layer = flights.Get(), .to = &to, .rest = 0.1F, .way = 0.6F, .small = 1});
}

// --- The left one: fire ---

// Coins on fire are worth more with each spin.
Task<> GenieBonus::Grow(const Grid& landing) {
  constexpr float kSeen = 0.8F;
  bool grows = false;
  for (const Cell at : lit_) {
    const int before = NowAt(at), after = landing[std::size_t(at.x)][std::size_t(at.y)];
    if (after <= before || !Genies::IsCoin(before)) continue;
    if (!std::exchange(grows, true)) Play("fly3_rise");
    Change(at, after);
    Node* const coin = HeldAt(at);
    if (!coin) continue;
    PunchScale(*coin, {0.2F, 0.2F, 0}, 0.5F, 1);
    ShowRaise(*coin, *flights, Genies::Worth(after, StateBet()) - Genies::Worth(before, StateBet()));
  }
  ShowFires();
  if (grows) co_await Pass(kSeen);
}

Task<> GenieBonus::SetOnFire(const Genies::Step& step) {
  if (!Genies::TakesPart(step.type, Genies::Left)) co_return;
  const std::vector<Cell> calls = Find([](int symbol) { return Genies::CallOf(symbol) == Genies::Left; });
  if (calls.empty()) co_return;
  co_await Appear(Genies::Left);
  auto target = step.lit.begin();
  for (const Cell call : calls) {
    if (target != step.lit.end()) {
      const Cell at = *target++;
      if (Node* const coin = HeldAt(at)) {
        if (!IsHurried()) Play("fly3"), co_await Throw(fire_, call, *coin);
        PunchScale(*coin, {0.2F, 0.2F, 0}, 0.4F, 1);
      }
      lit_.push_back(at);
      ShowFires();
    }
    Change(call, 0);
  }
}

// --- The right one: doubles ---

// Once for each time, round by round. Who is in a hurry sees what they come to.
Task<> GenieBonus::Double(const Genies::Step& step) {
  constexpr float kRests = 0.4F;
  if (!Genies::TakesPart(step.type, Genies::Right)) co_return;
  const std::vector<Cell> calls = Find([](int symbol) { return Genies::CallOf(symbol) == Genies::Right; });
  if (calls.empty()) co_return;
  co_await Appear(Genies::Right);
  TakeTime();
  Play("change");
  scatter3Button->Show(true);
  int most = 0, flight = 0;
  for (const Genies::Doubling& doubling : step.doublings) most = std::max(most, doubling.times);
  for (int round = 0; round < most; ++round)
    for (const Genies::Doubling& doubling : step.doublings) {
      if (doubling.times <= round || !Genies::IsCoin(NowAt(doubling.at))) continue;
      Node* const coin = HeldAt(doubling.at);
      flight = std::min(flight + 1, 3);
      if (!IsHurried() && coin) {
        Play("fly_double" + std::to_string(flight));
        co_await Throw(twice_, calls.front(), *coin);
        Play("win_double" + std::to_string(flight));
      }
      Change(doubling.at, Genies::Doubled(NowAt(doubling.at), 1));
      ShowFires();
      if (Node* const doubled = HeldAt(doubling.at)) PunchScale(*doubled, {0.3F, 0.3F, 0}, 0.4F, 1);
      co_await Pass(kRests);
    }
  scatter3Button->Show(false);
  for (const Cell call : calls) Change(call, 0);
}

// --- The middle one: jackpots ---

// The names step up, and the tracks stand below them.
void GenieBonus::MakeRoomForTracks(bool isShown) {
  constexpr float kHigher = 11;
  tracks->SetActive(isShown);
  for (int i = 0; i < tiers.Count(); ++i) tiers[i]->anchoredPosition.y = isShown ? kHigher : 0;
}

void GenieBonus::ShowTracks() {
  MakeRoomForTracks(isHigh_);
  for (int i = 0; i < lights.Count(); ++i)
    lights[i]->SetActive(i % Genies::Tracks::kNeeded < jackpots_.Lit(i / Genies::Tracks::kNeeded));
  for (int jackpot = 0; jackpot < Genies::kJackpots; ++jackpot) {
    Node& last = *lights[(jackpot + 1) * Genies::Tracks::kNeeded - 1]->Parent();  // it beats when it is the next one
    Tweens::Kill(&last);
    last.scale = {1, 1, 1};
    if (jackpots_.Lit(jackpot) == Genies::Tracks::kNeeded - 1)
      ScaleTo(last, 1.25F, 0.4F)->SetEase(Ease::InOutQuad)->SetLoops(-1, Loop::Yoyo);
  }
}

Task<> GenieBonus::PayJackpot(int jackpot) {
  const msg::Sub<Slot2::TJpWin> win = wins_.Next(jackpot);
  if (!win) co_return;
  RingForJackpot();
  co_await static_cast<UITheme_10068&>(View()).Jackpots().Announce(win->jpId);
  co_await ShowJackpot(win);
  TurnTotal::Join(win->jpWin);
}

// They have landed as his calls, and show now which ones they are.
Task<> GenieBonus::BringJackpots(const Genies::Step& step) {
  constexpr float kShows = 0.8F, kSeen = 1;
  if (!Genies::TakesPart(step.type, Genies::Middle)) co_return;
  const std::vector<Cell> calls = Find([](int symbol) { return Genies::CallOf(symbol) == Genies::Middle; });
  if (calls.empty()) co_return;
  co_await Appear(Genies::Middle);
  for (const Cell at : calls) {
    const int symbol = step.board[std::size_t(at.x)][std::size_t(at.y)], jackpot = Genies::JackpotOf(symbol);
    if (jackpot >= 0) {
      Change(at, symbol);
      Play("jp_feedback");
      Node* const coin = HeldAt(at);
      if (coin) PunchScale(*coin, {0.4F, 0.4F, 0}, kShows, 2);
      co_await Pass(kShows);
      const int light = std::min(jackpots_.Lit(jackpot), Genies::Tracks::kNeeded - 1);
      if (coin) FlyCopy(*coin, coin->Position(), *lights[jackpot * Genies::Tracks::kNeeded + light]->Parent());
      Change(at, 0);
      co_await WaitTimeAsync(kCopyFlies);
      const bool hasWon = jackpots_.Add(jackpot);
      ShowTracks();
      Play("jp_collect");
      co_await Pass(kSeen);
      if (hasWon) co_await PayJackpot(jackpot);
      if (hasWon) jackpots_.Paid(jackpot);
      ShowTracks();
    } else {
      Change(at, 0);
    }
  }
}

}  // namespace Theme10068
