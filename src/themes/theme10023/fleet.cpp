#include "themes/theme10023/fleet.h"

#include "engine/resources.h"
#include "engine/time.h"
#include "slot/machine/reel_dimmer.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/widgets/anim_api.h"

using namespace Saucers;
using DelayManager::WaitTimeAsync;

namespace Theme10023 {

namespace {

// Returns the name of a colour's picture: "flies" for the first colour, "flies_2" for the second one.
std::string PictureOf(const char* name, int colour) {
  return std::string("theme10023/") + name + (colour > 0 ? "_" + std::to_string(colour + 1) : "");
}

}  // namespace

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10023_" + sound); }

// A tap on an idle saucer plays its animation, except during the free games of its colour.
void Fleet::OnInit() {
  for (int i = 0; i < kColours; ++i)
    saucers[i]->GetOrAdd<Button>()->Click(*this, [this, i] {
      const auto now = bodies[i]->Current();
      const bool isIdle = !now || now->motion.Name() == bodies[i]->resting;
      if (!isAway_ && !isAwaiting_ && isIdle && followed_ != i) bodies[i]->Set(0, "play", false);
    });
}

// ---- Counting wilds ----

void Fleet::Write(int colour, int count) {
  int& shown = shown_[std::size_t(colour)];
  if (std::exchange(shown, count) != count) PunchScale(*counts[colour]->node, {0.4F, 0.4F, 0}, 0.4F, 1);
  counts[colour]->SetText(std::to_string(count));
}
void Fleet::Show(const Counts& now) {
  for (int i = 0; i < kColours; ++i) Write(i, now[std::size_t(i)]);
}

Task<> Fleet::Collect(SlotGame& board, Counts after) {
  constexpr float kLiftTime = 0.15F, kGlowTime = 0.35F, kFlightTime = 0.3F, kOverlapTime = 0.05F, kShowTime = 0.15F,
                  kSize = 90;
  std::vector<ResultSymbol> wilds;
  board.IterResultSymbol([&](const ResultSymbol& at, bool) {
    if (Saucers::IsWild(at.SymbolId)) wilds.push_back(at);
  });
  if (wilds.empty()) co_return Show(after);
  for (const ResultSymbol& at : wilds)
    if (Node* const wild = board.LineAnim()->CreateAnim(UILineAnimType::Symbol, at, true))
      PunchScale(*wild, {0.3F, 0.3F, 0}, kLiftTime + kGlowTime, 2);
  co_await WaitTimeAsync(kLiftTime);
  const Ref<ReelDimmer> shade = board.node->GetOrAdd<ReelDimmer>();
  shade->Come(board, Saucers::IsWild);
  Play("wild_collection");
  co_await WaitTimeAsync(kGlowTime);
  for (const ResultSymbol& at : wilds) {
    board.LineAnim()->HideSymbolAnim(at.x, at.y);  // ends the wild's landing animation
    const int colour = ColourOf(at.SymbolId);
    Image* const trail =
        AddImage(trails.Get(), "Trail", {kSize, kSize}, Resources::Load<Sprite>(PictureOf("flies", colour)));
    trail->rayTarget = false;
    trail->node->SetPosition(at.SymbolPos);
    AnimAPI::FlyAnimStraight(*trail->node,
                             {.start = at.SymbolPos, .end = saucers[colour]->Position(), .time = kFlightTime},
                             [self = Ref(this), trail = Ref(trail->node), colour] {
                               if (trail) trail->DestroyLater();
                               if (self) self->bodies[colour]->Set(0, "collect", false);
                             });
  }
  co_await WaitTimeAsync(kFlightTime - kOverlapTime);
  if (shade) shade->Leave();  // hides the shade before the paylines are shown
  co_await WaitTimeAsync(kOverlapTime);
  Show(after);
  co_await WaitTimeAsync(kShowTime);
}

// ---- Anticipation and free games ----

void Fleet::Salute() {
  for (const Element<Skeleton>& body : bodies) body->Set(0, "play", false);
}

Task<> Fleet::Celebrate(Colour colour) {
  glows[colour]->SetActive(true);
  bodies[colour]->Set(0, "play", true);
  PunchScale(*saucers[colour], {0.4F, 0.4F, 0}, kCelebrationTime, 5);
  co_await WaitTimeAsync(kCelebrationTime);
  bodies[colour]->Set(0, "idle", true);
  glows[colour]->SetActive(false);
}

void Fleet::Follow(std::optional<Colour> colour) {
  constexpr float kFaintAlpha = 0.35F;
  followed_ = colour;
  for (int i = 0; i < kColours; ++i) {
    const bool isLit = !colour || *colour == i;
    saucers[i]->GetOrAdd<CanvasGroup>()->SetAlpha(isLit ? 1 : kFaintAlpha);
    glows[i]->SetActive(colour && *colour == i);
  }
}

void Fleet::Await(bool isOn) {
  if (std::exchange(isAwaiting_, isOn) != isOn && isOn) StartRoutine(CycleTips());
}
Task<> Fleet::CycleTips() {
  constexpr float kFirstInterval = 0.5F, kMinInterval = 0.15F, kIntervalFactor = 0.88F;
  float pause = kFirstInterval;
  for (int i = 0; isAwaiting_; ++i, pause = std::max(kMinInterval, pause * kIntervalFactor)) {
    const int colour = Gold - i % Gold;  // in this order: gold, red, purple
    glows[colour]->SetActive(true);
    PunchScale(*saucers[colour], {0.2F, 0.2F, 0}, pause, 1);
    co_await WaitTimeAsync(pause);
    glows[colour]->SetActive(false);
  }
}

// ---- A saucer's flight over the reels ----

// Darkens the reels, but not the wilds that stay.
void Fleet::Shade(SlotGame& board, bool isOn) {
  constexpr float kDarkAlpha = 0.6F, kFadeTime = 0.2F;
  Node* const layer = board.LineAnim()->Layer(UILineAnimType::SymbolAfter3).parent.Get();
  if (isOn && shade->Parent() != layer) {
    shade->SetParent(layer);
    shade->SetPosition(board.node->ToWorld(board.node->LocalRect().Center()));
  }
  shade->SetAsFirstSibling();
  if (!shade->ActiveSelf()) shade->GetOrAdd<CanvasGroup>()->SetAlpha(0);
  shade->SetActive(true);
  FadeTo(*shade, isOn ? kDarkAlpha : 0, kFadeTime);
}

Task<> Fleet::Bring(Colour colour, std::vector<Cell> order, SlotGame& board, std::function<void(Cell)> dropped,
                    std::function<void()> done, std::string voice) {
  constexpr float kPause = 0.5F, kEntryTime = 0.4F, kHoverTime = 0.1F, kTurnTime = 0.5F, kExitTime = 0.7F,
                  kSmallScale = 0.45F;
  constexpr float kDiveTime = 0.4F, kTotalDiveTime = 12;  // seconds: for one dive, and the maximum for all dives
  constexpr float kHeightAboveReels = 60;                 // from the reels' upper edge up to the hovering saucer
  const float dive = std::min(kDiveTime, kTotalDiveTime / float(2 * std::max<std::size_t>(order.size(), 1)));
  const int flight = ++flight_;
  const Ref<SlotGame> reels = &board;
  const auto isOver = [&] { return flight != flight_ || !reels; };
  isAway_ = true;
  leftAt_ = Time::Now();
  co_await WaitTimeAsync(kPause);
  if (isOver()) co_return;
  if (!voice.empty()) Play(voice);
  Play("UFO_fly");
  Shade(board, true);
  saucers[colour]->SetActive(false);
  flyer->Get<Image>()->sprite = Resources::Load<Sprite>(PictureOf("fills", colour));
  flyer->SetActive(true);
  flyer->SetPosition(saucers[colour]->Position());
  flyer->scale = {kSmallScale, kSmallScale, 1};
  const Rect area = board.node->LocalRect();
  const Vec3 above = board.node->ToWorld(Vec2{area.Center().x, area.Top() + kHeightAboveReels});
  MoveTo(*flyer, above, kEntryTime)->SetEase(Ease::OutBack);
  ScaleTo(*flyer, 1, kEntryTime);
  co_await WaitTimeAsync(kEntryTime + kHoverTime);
  for (const Cell at : order) {
    if (isOver()) co_return;
    MoveTo(*flyer, reels->Reels.at(std::size_t(at.x))->GetCellPos(at.y), dive)->SetEase(Ease::InQuad);
    ScaleTo(*flyer, kSmallScale, dive);
    co_await WaitTimeAsync(dive);
    if (isOver()) co_return;
    Play("UFO_hit");
    Write(colour, std::max(shown_[colour] - 1, 0));
    dropped(at);
    MoveTo(*flyer, above, dive)->SetEase(Ease::OutQuad);
    ScaleTo(*flyer, 1, dive);
    co_await WaitTimeAsync(dive);
  }
  if (isOver()) co_return;
  Play("UFO_leave");
  co_await WaitTimeAsync(kTurnTime);
  if (isOver()) co_return;
  MoveTo(*flyer, saucers[colour]->Position(), kExitTime)->SetEase(Ease::InBack);
  ScaleTo(*flyer, kSmallScale, kExitTime);
  co_await WaitTimeAsync(kExitTime);
  if (isOver()) co_return;
  CallBack();
  done();
}

void Fleet::CallBack() {
  ++flight_;
  isAway_ = false;
  Tweens::Kill(flyer.Get());
  flyer->SetActive(false);
  FadeOut(*shade);
  for (Element<Node>& saucer : saucers) saucer->SetActive(true);
}

bool Fleet::MayBeCalled() const {
  constexpr double kShowTime = 1;
  return isAway_ && Time::Now() - leftAt_ >= kShowTime;
}

}  // namespace Theme10023
