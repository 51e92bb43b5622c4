#include "themes/theme10019/houses.h"

#include "engine/resources.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/machine/machine_view.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "ui/coins/coins.h"
#include "ui/panels/panel_transitions.h"

namespace {

// Sounds, by the level of the frame or house.
constexpr const char* kFrameSounds[] = {"", "scatter_ordinary", "scatter_high", "scatter_best"};
constexpr const char* kBuildSounds[] = {"", "build_ordinary", "build_high", "build_best"};
constexpr const char* kBreakSounds[] = {"", "house_grass", "house_wood", "house_stone"};

}  // namespace

std::vector<House> HousesOf(const Grid& levels, const Grid& codes, HousePrize (*prizeOf)(int code), std::int64_t bet,
                            const std::function<msg::Sub<Slot2::TJpWin>(int jackpot)>& next) {
  std::vector<House> houses;
  for (int x = 0; x < int(std::min(levels.size(), codes.size())); ++x)
    for (int y = 0; y < int(std::min(levels[std::size_t(x)].size(), codes[std::size_t(x)].size())); ++y) {
      const int level = levels[std::size_t(x)][std::size_t(y)];
      if (level < kStraw || level > kBricks) continue;
      const HousePrize prize = prizeOf(codes[std::size_t(x)][std::size_t(y)]);
      House house{.at = {x, y}, .level = level, .coins = bet * prize.tenths / 10, .isSymbol = prize == HousePrize{}};
      if (const auto won = prize.jackpot < 0 ? msg::Sub<Slot2::TJpWin>() : next(prize.jackpot)) {
        house.jackpot = msg::Clone(*won);
        house.jackpot->jpWin = house.jackpot->jpWin * prize.times;
        house.jackpot->jpMulti = prize.times;
      }
      houses.push_back(std::move(house));
    }
  return houses;
}

std::int64_t SumOf(const std::vector<House>& houses) {
  std::int64_t coins = 0;
  for (const House& house : houses) coins += house.jackpot ? *house.jackpot->jpWin : house.coins;
  return coins;
}

std::vector<House> JackpotsLeft(std::vector<House> houses) {
  SeenJackpots told;
  std::erase_if(houses, [&](const House& house) { return !house.jackpot || told.Next(house.jackpot->jpId); });
  return houses;
}

void HouseBoard::Init(SlotGame& board, Look look) {
  board_ = &board;
  look_ = std::move(look);
}

void HouseBoard::Play(const std::string& sound) const {
  constexpr float kMinInterval = 0.1F;
  SlotSound::Instance().PlaySoundWithInterval("th" + look_.machine + "_" + sound, kMinInterval);
}

Node* HouseBoard::Layer() const { return board_->LineAnim()->Layer(UILineAnimType::SymbolAfter4).parent.Get(); }

Vec3 HouseBoard::PlaceOf(Cell at) const {
  const Cell on = board_->OnReel(at);
  return board_->Reels.at(std::size_t(on.x))->GetCellPos(on.y);
}

Node* HouseBoard::Put(const std::string& sprite, Cell at, float part) {
  const float size = CellSize() * part;
  Image* const made = AddImage(Layer(), "Thing", {size, size}, Resources::Load<Sprite>(sprite));
  made->rayTarget = false;
  made->keepAspect = true;
  made->node->SetPosition(PlaceOf(at));
  return made->node;
}

Task<> HouseBoard::Fly(const std::string& sprite, Cell from, Cell to, float seconds) {
  const Ref<Node> flying = Put(sprite, from);
  MoveTo(*flying, PlaceOf(to), seconds);
  co_await MachineState::SkippableWait(seconds);
  if (flying) flying->DestroyLater();
}

Node* HouseBoard::ShowAmount(Cell at, std::int64_t coins) {
  Text* const text = AddSymbolText(*Layer(), "Amount", 0, 34);
  text->SetText(Coins::TransSymbolValue(coins, 3));
  text->node->SetPosition(PlaceOf(at));
  PunchScale(*text->node, {0.5F, 0.5F, 0}, 0.5F, 3);
  return text->node;
}

// --- Frames ---

int HouseBoard::LevelAt(Cell at) const {
  const auto frame = frames_.find(at);
  return frame == frames_.end() ? int(kNoFrame) : frame->second.first;
}

void HouseBoard::Frame(Cell at, int level, bool isAnimated) {
  const std::string kinds[] = {"", look_.first, "wood", "bricks"};
  auto& [now, body] = frames_[at];
  if (body) body->DestroyLater();
  now = std::clamp(level, int(kNoFrame), int(kBricks));
  body = now == kNoFrame ? nullptr : Put("frame_" + kinds[now], at, 0.99F);
  if (body) body->name = "Frame";
  if (!body || !isAnimated) return;
  body->SetAsFirstSibling();
  PunchScale(*body, {0.25F, 0.25F, 0}, 0.5F, 3);
  Play(kFrameSounds[now]);
}

Task<> HouseBoard::Grow(const Grid& levels, float apart, std::set<Cell> again) {
  const Grid wanted = levels;
  for (int level = kStraw; level <= kBricks; ++level) {
    bool isAny = false;
    for (int x = 0; x < int(wanted.size()); ++x)
      for (int y = 0; y < int(wanted[std::size_t(x)].size()); ++y) {
        if (wanted[std::size_t(x)][std::size_t(y)] != level) continue;
        if (LevelAt({x, y}) == level && !again.contains({x, y})) continue;
        Frame({x, y}, level);
        isAny = true;
      }
    if (isAny) co_await MachineState::SkippableWait(apart);
  }
}

void HouseBoard::Show(const Grid& levels) {
  for (int x = 0; x < int(levels.size()); ++x)
    for (int y = 0; y < int(levels[std::size_t(x)].size()); ++y)
      if (const int level = levels[std::size_t(x)][std::size_t(y)]; level != LevelAt({x, y}))
        Frame({x, y}, level, false);
}

// --- Houses ---

void HouseBoard::Darken(bool isDark) {
  constexpr float kTime = 0.8F, kDarkAlpha = 0.65F;
  if (!isDark) {
    if (const Ref<Node> shade = std::exchange(shade_, nullptr)) FadeOut(*shade), shade->DestroyLater();
    return;
  }
  if (shade_) return;
  shade_ = Node::Create("Shade", Layer());
  shade_->SetAsFirstSibling();
  for (int x = 0; x < int(board_->Reels.size()); ++x)
    for (int y = 0; y < board_->RowCount; ++y) {
      if (LevelAt({x, y}) != kNoFrame) continue;
      Image* const cell = AddImage(shade_.Get(), "Cell", {CellSize(), CellSize()});
      cell->color = {0.05F, 0.02F, 0.12F, kDarkAlpha};
      cell->rayTarget = false;
      cell->node->SetPosition(PlaceOf({x, y}));
    }
  shade_->GetOrAdd<CanvasGroup>()->alpha = 0;
  FadeTo(*shade_, 1, kTime);
}

void HouseBoard::Build(House house) {
  constexpr const char* kNumbers[] = {"", "", "_2", "_3"};
  Frame(house.at, kNoFrame, false);
  const int level = std::clamp(house.level, int(kStraw), int(kBricks));
  Node* const body = Put("theme" + look_.machine + "/houses" + kNumbers[level], house.at, 0.84F);
  PunchScale(*body, {0.4F, 0.4F, 0}, 0.5F, 3);
  Play(kBuildSounds[level]);
  houses_.push_back({.house = std::move(house), .body = body});
}

bool HouseBoard::Has(int level) const {
  return std::ranges::any_of(houses_, [&](const Standing& standing) { return standing.house.level == level; });
}

void HouseBoard::Reveal(Standing& standing, bool isAnimated) {
  const House& house = standing.house;
  if (standing.body) standing.body->DestroyLater();
  std::string sprite = "coin";
  if (house.isSymbol) sprite = "theme" + look_.machine + "/symbol_" + std::to_string(look_.symbol);
  if (house.jackpot) {
    const auto tier = std::size_t(std::clamp<std::int64_t>(house.jackpot->jpId, 0, std::ssize(look_.tiers) - 1));
    sprite = "theme" + look_.machine + "/coin_" + look_.tiers[tier];
  }
  standing.prize = Put(sprite, house.at, 0.88F);
  const int times = house.jackpot ? int(house.jackpot->jpMulti) : 1;
  if (!house.jackpot && !house.isSymbol) {
    Text* const amount = AddSymbolText(*standing.prize, "Amount", 0, 36);
    amount->node->SetSize({CellSize() * 0.94F, 50});
    amount->bestFit = true, amount->minSize = 20, amount->maxSize = 36;
    amount->SetText(Coins::TransSymbolValue(house.coins, 3));
  } else if (times > 1) {
    AddSymbolText(*standing.prize, "Times", CellSize() * 0.34F, 34)->SetText("x" + std::to_string(times));
  }
  if (!isAnimated) return;
  standing.prize->scale = {0.3F, 0.3F, 1};
  ScaleTo(*standing.prize, 1, 0.6F)->SetEase(Ease::OutBack);
}

// Blows one house away, and shows what was in it. Its coins are counted a little later.
Task<> HouseBoard::OpenOne(std::size_t which) {
  constexpr float kShakeTime = 1.8F, kExitTime = 0.6F, kCountTime = 1.2F, kJackpotSoundDelay = 1.43F;
  const Ref<Node> body = houses_[which].body;
  if (!look_.breaksTogether) Play(kBreakSounds[houses_[which].house.level]);
  if (body) ShakePosition(*body, kShakeTime, {7, 3, 0}, 24);
  co_await MachineState::SkippableWait(kShakeTime);
  if (body) {
    LocalMoveBy(*body, {260, 120, 0}, kExitTime);
    RotateTo(*body, {0, 0, -200}, kExitTime);
    ScaleTo(*body, 0.1F, kExitTime);
  }
  co_await MachineState::SkippableWait(kExitTime);
  if (which >= houses_.size()) co_return;  // the player may have left the machine while the house shook
  Reveal(houses_[which], true);
  if (houses_[which].house.isSymbol) co_return Play(look_.symbolLands);
  if (houses_[which].house.jackpot && *look_.jackpotAppears != 0)
    ::After(*this, kJackpotSoundDelay, [this] { Play(look_.jackpotAppears); });
  co_await MachineState::SkippableWait(kCountTime);
  if (which >= houses_.size()) co_return;
  if (!houses_[which].house.jackpot) Play("coin_result");
  TurnTotal::AddPart(houses_[which].house.coins, true, 0.3F);
}

Task<> HouseBoard::Open(int level, float apart) {
  if (look_.breaksTogether && Has(level)) Play(kBreakSounds[level]);
  std::vector<Task<>> opening;
  for (std::size_t i = 0; i < houses_.size(); ++i) {
    if (houses_[i].house.level != level) continue;
    opening.push_back(OpenOne(i));
    co_await MachineState::SkippableWait(apart);
  }
  for (Task<>& one : opening) co_await one;
}

void HouseBoard::OpenAtOnce(int level) {
  for (Standing& standing : houses_)
    if (standing.house.level == level && !standing.prize) Reveal(standing, false);
}

void HouseBoard::Shine(Cell at) {
  for (const Standing& standing : houses_)
    if (standing.house.at == at && standing.prize) PunchScale(*standing.prize, {0.4F, 0.4F, 0}, 0.8F, 4);
}

void HouseBoard::Clear() {
  for (const auto& [at, frame] : frames_)
    if (frame.second) frame.second->DestroyLater();
  for (const Standing& standing : houses_)
    for (const Ref<Node>& part : {standing.body, standing.prize})
      if (part) part->DestroyLater();
  Darken(false);
  frames_.clear(), houses_.clear();
}

// --- The figure that blows ---

void Blower::Come(float foot, float size) {
  constexpr float kDistance = 560, kTime = 0.8F;
  if (!node->ActiveSelf()) restsAt_ = node->anchoredPosition.x;
  node->SetActive(true);
  node->SetSize({size, size});
  node->anchoredPosition = {restsAt_ - kDistance, foot};
  AnchorMoveTo(*node, {restsAt_, foot}, kTime)->SetEase(Ease::OutBack);
}

void Blower::Blow(int breaths, float reaches) {
  constexpr float kBreathTime = 0.4F, kWindDistance = 1100, kCrossTime = 1.6F;
  const float each = std::max(reaches - kBreathTime, 0.3F) / float(std::max(breaths, 1));
  Tween* const blowing = Sequence(*node);
  for (int i = 0; i < breaths; ++i)
    blowing->Append(ScaleTo(*node, Vec3{1.16F, 1.12F, 1}, each * 0.7F))->Append(ScaleTo(*node, 1, each * 0.3F));
  blowing->Append(ScaleTo(*node, Vec3{1.3F, 0.9F, 1}, kBreathTime / 2))->Append(ScaleTo(*node, 1, kBreathTime / 2));
  if (!wind_) return;
  const Ref<Node> wind = wind_;
  Delayed(std::max(reaches - kBreathTime, 0.F), [wind] {
    if (!wind) return;
    wind->SetActive(true);
    wind->anchoredPosition.x = -kWindDistance / 2;
    AnchorMoveTo(*wind, {kWindDistance / 2, wind->anchoredPosition.y}, kCrossTime)
        ->SetEase(Ease::OutSine)
        ->OnComplete([wind] {
          if (wind) wind->SetActive(false);
        });
  })->SetOwner(*node);
}

void Blower::Leave() {
  constexpr float kDistance = 560, kExitTime = 0.6F;
  const Ref<Node> blower = node;
  const Vec2 place{restsAt_, node->anchoredPosition.y};
  AnchorMoveTo(*node, {restsAt_ - kDistance, place.y}, kExitTime)->SetEase(Ease::InQuad)->OnComplete([blower, place] {
    if (!blower) return;
    blower->SetActive(false);
    blower->anchoredPosition = place;
  });
}
