#include "ui/popup/offers.h"

#include "api/game_app.h"
#include "api/pop_scene.h"
#include "api/server_clock.h"
#include "api/storage.h"

namespace {

constexpr std::int64_t kHour = 3'600, kDay = 24 * kHour;  // seconds
constexpr std::int64_t kApart = 3 * kHour, kSeasonApart = 3 * kDay, kKindApart = 14 * kDay;

// When the last one came. News of seasons count for themselves.
std::string_view LastOf(const Offer& offer) { return offer.isSeason ? "SeasonNewsLast" : "OfferLast"; }

bool areHeldBack = true, hasPlayed = false;

// Kept for each player.
struct Seen {
  std::int64_t time = 0, event = 0;
  template <class T>
  using Members = MemberTable<&T::time, &T::event>;
};

std::string KeyOf(const Offer& offer) { return "Offer_" + std::string(offer.what); }
std::optional<Seen> SeenOf(const Offer& offer) {
  return GameApp::Interface().GetSystem<IStorageSystem>()->GetDataByIdOr<std::optional<Seen>>(KeyOf(offer));
}
std::int64_t EventOf(const Offer& offer) { return offer.event ? offer.event() : 0; }
std::int64_t Now() { return GameApp::Interface().GetSystem<IServerClock>()->GetServerTime(); }

// A clock that was set back must not keep them away for years.
bool IsWithin(std::int64_t pause, std::int64_t last) { return last <= Now() && Now() < last + pause; }

// Who has run out of coins looks for them, and who has just bought something for what it brings.
bool IsAskedFor(PopScene at) { return at == PopScene::Bankruptcy || at == PopScene::ShopPayBack; }

// On his way to a machine.
bool IsInHisWay(PopScene at) {
  return at == PopScene::Login || at == PopScene::BackToLobby || at == PopScene::InLobbyBack ||
         at == PopScene::EnterTheme;
}

}  // namespace

void Offers::HoldBack() { areHeldBack = true, hasPlayed = false; }
void Offers::HePlays() { hasPlayed = true; }
bool Offers::HasPlayed() { return hasPlayed; }
bool Offers::AreHeldBack() { return areHeldBack; }
void Offers::LetCome() { areHeldBack = false; }

bool Offers::MayCome(const Offer& offer, PopScene at) {
  if (!offer.IsOne() || IsAskedFor(at)) return true;
  if (areHeldBack && IsInHisWay(at)) return false;
  const Ref<IStorageSystem> storage = GameApp::Interface().GetSystem<IStorageSystem>();
  return !IsWithin(kApart, storage->GetDataByIdOr<std::int64_t>(LastOf(offer))) && !WasSeen(offer);
}

std::int64_t Offers::LastTime(const Offer& offer) {
  const auto seen = SeenOf(offer);
  return seen ? seen->time : 0;
}

bool Offers::WasSeen(const Offer& offer) {
  const auto seen = SeenOf(offer);
  return seen && (seen->event == EventOf(offer) || IsWithin(offer.isSeason ? kSeasonApart : kKindApart, seen->time));
}

void Offers::Came(const Offer& offer, PopScene at) {
  if (offer.what.empty() || IsAskedFor(at)) return;
  HoldBack();
  const Ref<IStorageSystem> storage = GameApp::Interface().GetSystem<IStorageSystem>();
  storage->SetDataById(LastOf(offer), Now());
  storage->SetDataById(KeyOf(offer), Seen{.time = Now(), .event = EventOf(offer)});
}
