// What happens between two spins of the genies' bonus.

#include "base/numbers.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "engine/templates.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/board/object_pool.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/character.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turn_total.h"
#include "slot/machine/turning_tips.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10068/bonus.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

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
  CycleTips(*bonusTips);
  people->Show(false);
  scatter3Button->Show(false);
  scatter3Button->Click([] { SkipStep(); });
}

void PlayOneOf(const std::vector<int>& voices) {
  Play(std::to_string(voices[std::size_t(Random::Int(0, int(voices.size())))]));
}

std::vector<Cell> GenieBonus::Find(const std::function<bool(int symbol)>& test) const {
  std::vector<Cell> found;
  for (int x = 0; x < Genies::kReels; ++x)
    for (int y = 0; y < Genies::kRows; ++y)
      if (OnBoard({x, y}).y >= 0 && test(held_[std::size_t(x)][std::size_t(y)])) found.push_back({x, y});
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

// A landed symbol flies to the lamp of its genie.
Task<> GenieBonus::SendToLamp(Cell at, int genie) {
  constexpr float kPause = 0.5F, kFlightTime = 0.6F;
  co_await WaitTimeAsync(kPause);
  Play("fly");
  if (Node* const call = Cells().Held().At(at))
    FlyCopy(*call, call->Position(), GuestOf(genie), [] { Play("collect"); }, kFlightTime);
  Cells().Release(at);
}

Task<> GenieBonus::WakeGenies(const Genies::Step& step) {
  constexpr float kBreakTime = 0.967F, kShowTime = 1.1F, kPause = 1, kOpenTime = 4;
  bool hasJoined = false;
  for (const Genies::Genie genie : {Genies::Left, Genies::Right, Genies::Middle}) {
    if (Genies::TakesPart(step.type, genie) || !Genies::TakesPart(step.next, genie)) continue;
    Node& guest = GuestOf(genie);
    ShakePosition(guest, kBreakTime, {12, 12, 0});
    co_await WaitTimeAsync(kBreakTime - kBurstTime);
    Play("broken");
    co_await WaitTimeAsync(kBurstTime);
    guest.Find("Lamp")->SetActive(false);
    guest.Find("Genie")->SetActive(true);
    PunchScale(guest, {0.4F, 0.4F, 0}, 0.6F, 1);
    hasJoined = true;
  }
  if (!hasJoined) co_return;
  constexpr int kAllGenies = 7;
  PlayMusic(step.next);
  if (step.next == kAllGenies) Play("21");
  co_await WaitTimeAsync(kShowTime);
  if (Genies::TakesPart(step.type, Genies::Middle) || !Genies::TakesPart(step.next, Genies::Middle)) co_return;
  co_await WaitTimeAsync(kPause);
  MakeRoomForTracks(true);
  co_await WaitTimeAsync(kPause);
  ShowBoardFor(step.next);
  ShowTracks();
  ShowSpins(Genies::kSpins);
  Play("card");
  RaiseLid();
  co_await WaitTimeAsync(kOpenTime);
}

// Lifts the lid that covers the board's additional rows.
void GenieBonus::RaiseLid() {
  constexpr float kRiseTime = 0.7F;
  lid->anchoredPosition = {};
  ShowSoftly(*lid, true);
  AnchorMoveTo(*lid, {0, lid->Size().y}, kRiseTime)->SetEase(Ease::InOutCubic)->OnComplete([this] {
    lid->SetActive(false);
  });
}

// --- Who acts ---

// The genie appears in one of three ways, chosen at random.
Task<> GenieBonus::Appear(Genies::Genie genie) {
  static const std::vector<int> kVoices[Genies::kGenies] = {
      {1, 17, 18, 2, 3, 4, 5}, {1, 17, 18, 9, 10, 11}, {1, 17, 18, 6, 7, 8}};
  constexpr struct {
    float exitDelay, duration;
    const char* gesture;
    float gestureDelay = 0;
  } kAppearances[] = {{1.3F, 2, "snap", 1.25F}, {2.26F, 2.767F, ""}, {1.3F, 1.8F, "clap", 1.15F}};
  const auto& way = kAppearances[Random::Int(0, int(std::size(kAppearances)))];
  Play("human_appear");
  PlayOneOf(kVoices[genie]);
  people->SetSprite(GuestOf(genie).Find("Genie")->Get<Image>()->sprite);
  ShowPerson();
  if (*way.gesture) ::After(*this, way.gestureDelay, [way] { Play(way.gesture); });
  ::After(*this, way.exitDelay, [this] {
    Play("human_disappear");
    HidePerson();
  });
  co_await WaitTimeAsync(way.duration);
}

void GenieBonus::ShowPerson() {
  constexpr float kFadeTime = 0.3F, kSmallScale = 0.65F, kHighY = 180, kLowY = -40;
  people->node->scale = isHigh_ ? Vec3{kSmallScale, kSmallScale, 1} : Vec3{1, 1, 1};
  people->node->anchoredPosition.y = isHigh_ ? kHighY : kLowY;  // on the high board, only the upper rows are covered
  FadeIn(*people->node, kFadeTime);
  Character(people.Get()).Play("play");
}
void GenieBonus::HidePerson() {
  constexpr float kFadeTime = 0.4F;
  FadeOut(*people->node, kFadeTime);
}

// While a genie acts, the background has the genie's colour.
void GenieBonus::ColourPlace(Genies::Genie genie, bool acts) {
  constexpr const char* kColours[Genies::kGenies] = {"blue", "purple", "green"};
  constexpr float kFadeTime = 0.4F;
  Node& place = *View().node->FindDeep(isHigh_ ? "Scene2" : "Scene1")->FindDeep("Place");
  const std::string colour = kColours[genie];
  Node* const before = place.Find(colour);
  Image* const light = before ? before->Get<Image>() : AddImage(&place, colour, place.Size());
  light->sprite = Resources::Load<Sprite>("theme10068/stage_" + colour + (isHigh_ ? "_5x6" : "_5x3"));
  light->keepAspect = light->rayTarget = false;
  if (acts) light->color.a = 0;
  FadeTo(*light, acts ? 1 : 0, kFadeTime);
}

Task<> GenieBonus::LetAct(Genies::Genie genie, const Genies::Step& step) {
  constexpr float kPause = 1;
  if (!Genies::TakesPart(step.type, genie)) co_return;
  const std::vector<Cell> calls = Find([genie](int symbol) { return Genies::CallOf(symbol) == genie; });
  if (calls.empty()) co_return;
  ColourPlace(genie, true);
  co_await Appear(genie);
  co_await (genie == Genies::Left    ? SetOnFire(step, calls)
            : genie == Genies::Right ? Double(step, calls)
                                     : BringJackpots(step, calls));
  ColourPlace(genie, false);
  co_await WaitTimeAsync(kPause);
}

Task<> GenieBonus::ThrowOnto(const AssetRef<Template>& what, Cell from, Node& to, float seconds) {
  return Fly({Cells().PlaceOf(OnBoard(from))},
             {.what = what, .layer = flights.Get(), .to = &to, .rest = 0, .flightTime = seconds, .small = 1});
}

// --- The left one: fire ---

static void CountUp(Text& amount, std::int64_t from, std::int64_t to) {
  constexpr int kDigits = 3;
  constexpr float kCountTime = 0.8F;
  const auto write = [&amount, from, to](double part) {
    amount.SetText(Coins::TransSymbolValue(RollingAmount(from, to, part), kDigits));
  };
  write(0);
  TweenTo([] { return 0.0; }, write, 1, kCountTime)->SetEase(Ease::Linear)->SetTarget(amount);
}

// Updates the values of the coins on fire, which grow with each spin.
void GenieBonus::GrowBurningCoins(const Grid& landing) {
  bool grows = false;
  for (const Cell at : lit_) {
    const int before = SymbolAt(at), after = landing[std::size_t(at.x)][std::size_t(at.y)];
    if (after <= before || !Genies::IsCoin(before)) continue;
    if (!std::exchange(grows, true)) Play("fly3_rise");
    ReplaceSymbol(at, after);
    Node* const coin = HeldAt(at);
    if (!coin) continue;
    PunchScale(*coin, {0.2F, 0.2F, 0}, 0.5F, 1);
    CountUp(*coin->FindDeep("Amount")->Get<Text>(), Genies::Worth(before, StateBet()),
            Genies::Worth(after, StateBet()));
  }
  ShowFires();
}

// Each symbol of the left genie sets a coin on fire, which then gains value with every spin.
Task<> GenieBonus::SetOnFire(Genies::Step step, std::vector<Cell> calls) {
  constexpr float kInterval = 1.5F;
  auto target = step.lit.begin();
  for (const Cell call : calls) {
    StartRoutine(SendFire(call, target == step.lit.end() ? std::nullopt : std::optional(*target++)));
    co_await WaitTimeAsync(kInterval);
  }
}
Task<> GenieBonus::SendFire(Cell call, std::optional<Cell> to) {
  constexpr float kBurnTime = 1, kFlightTime = 0.7F;
  if (Node* const burning = HeldAt(call)) PunchScale(*burning, {0.1F, 0.1F, 0}, kBurnTime, 1);
  co_await WaitTimeAsync(kBurnTime);
  if (Node* const coin = to ? HeldAt(*to) : nullptr) {
    Play("fly3");
    co_await ThrowOnto(fire_, call, *coin, kFlightTime);
    lit_.push_back(*to);
    ShowFires();
    PunchScale(*coin, {0.2F, 0.2F, 0}, 0.4F, 1);
  }
  ReplaceSymbol(call, 0);
}

// --- The right one: doubles ---

// The right genie doubles coins, some of them several times.
Task<> GenieBonus::Double(Genies::Step step, std::vector<Cell> calls) {
  constexpr float kStartDelay = 0.5F, kFlightTime = 0.8F, kPause = 0.4F, kEndTime = 1;
  ResetSkip();
  scatter3Button->Show(true);
  co_await SkippableWait(kStartDelay);
  Play("change");
  int most = 0, flight = 0;
  for (const Genies::Doubling& doubling : step.doublings) most = std::max(most, doubling.times);
  for (int round = 0; round < most; ++round)
    for (const Genies::Doubling& doubling : step.doublings) {
      if (doubling.times <= round || !Genies::IsCoin(SymbolAt(doubling.at))) continue;
      Node* const coin = HeldAt(doubling.at);
      flight = std::min(flight + 1, 3);
      if (!IsStepSkipped() && coin) {
        Play("fly_double" + std::to_string(flight));
        co_await ThrowOnto(twice_, calls.front(), *coin, kFlightTime);
        Play("win_double" + std::to_string(flight));
      }
      ReplaceSymbol(doubling.at, Genies::Doubled(SymbolAt(doubling.at), 1));
      ShowFires();
      if (Node* const doubled = HeldAt(doubling.at)) PunchScale(*doubled, {0.3F, 0.3F, 0}, 0.4F, 1);
      co_await SkippableWait(kPause);
    }
  co_await WaitTimeAsync(kEndTime);
  scatter3Button->Show(false);
  for (const Cell call : calls) ReplaceSymbol(call, 0);
}
void GenieBonus::OnStopPressed() {
  if (scatter3Button->node->Active()) SkipStep();
}

// --- The middle one: jackpots ---

// Moves the jackpots' names up to make room for the tracks, which are rows of lights.
void GenieBonus::MakeRoomForTracks(bool isShown) {
  constexpr float kNameY = 11;
  tracks->SetActive(isShown);
  for (int i = 0; i < tiers.Count(); ++i) tiers[i]->anchoredPosition.y = isShown ? kNameY : 0;
}

void GenieBonus::ShowTracks() {
  MakeRoomForTracks(isHigh_);
  for (int i = 0; i < lights.Count(); ++i)
    lights[i]->SetActive(i % Genies::Tracks::kNeeded < Lit(i / Genies::Tracks::kNeeded));
  for (int jackpot = 0; jackpot < Genies::kJackpots; ++jackpot) {
    // The last light pulses when all others of its jackpot are lit.
    Node& last = *lights[(jackpot + 1) * Genies::Tracks::kNeeded - 1]->Parent();
    Tweens::Kill(&last);
    last.scale = {1, 1, 1};
    if (Lit(jackpot) == Genies::Tracks::kNeeded - 1)
      ScaleTo(last, 1.25F, 0.4F)->SetEase(Ease::InOutQuad)->SetLoops(-1, Loop::Yoyo);
  }
}

Task<> GenieBonus::PayJackpot(int jackpot) {
  const msg::Sub<Slot2::TJpWin> win = wins_.Next(jackpot);
  if (!win) co_return;
  co_await ShowJackpot(win, {.autoCloseDelay = kAutoCloseDelay});
  TurnTotal::AddPart(win->jpWin);
  isGrandPaid_ |= jackpot == Genies::kGrand;
}

// The middle genie's symbols turn into jackpot symbols, which fly to the lights of their jackpots.
Task<> GenieBonus::BringJackpots(Genies::Step step, std::vector<Cell> calls) {
  constexpr float kInterval = 0.8F, kWinTime = 1.5F, kEndTime = 0.5F;
  Genies::Tracks counted = jackpots_;
  for (const Cell at : calls) {
    const int symbol = step.board[std::size_t(at.x)][std::size_t(at.y)], jackpot = Genies::JackpotOf(symbol);
    if (jackpot < 0) {
      ReplaceSymbol(at, 0);
      continue;
    }
    const int light = std::min(counted.Lit(jackpot), Genies::Tracks::kNeeded - 1);
    const bool hasWon = counted.Add(jackpot);
    StartRoutine(BringJackpot(at, symbol, light));
    co_await WaitTimeAsync(kInterval);
    if (!hasWon) continue;
    co_await WaitTimeAsync(kWinTime);
    co_await PayJackpot(jackpot);
    counted.Paid(jackpot);
    jackpots_.Paid(jackpot);
    ShowTracks();
  }
  co_await WaitTimeAsync(kEndTime);
}
Task<> GenieBonus::BringJackpot(Cell at, int symbol, int light) {
  constexpr float kStartDelay = 0.8F, kShowTime = 0.9F, kFlightTime = 0.8F;
  const int jackpot = Genies::JackpotOf(symbol);
  co_await WaitTimeAsync(kStartDelay);
  Play("jp_feedback");
  ReplaceSymbol(at, symbol);
  if (Node* const sign = HeldAt(at)) PunchScale(*sign, {0.4F, 0.4F, 0}, kShowTime, 2);
  co_await WaitTimeAsync(kShowTime);
  if (Node* const sign = HeldAt(at))
    FlyCopy(*sign, sign->Position(), *lights[jackpot * Genies::Tracks::kNeeded + light]->Parent(), {}, kFlightTime);
  ReplaceSymbol(at, 0);
  co_await WaitTimeAsync(kFlightTime);
  jackpots_.Add(jackpot);
  ShowTracks();
  Play("jp_collect");
}

}  // namespace Theme10068
