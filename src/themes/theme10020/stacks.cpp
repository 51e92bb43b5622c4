#include "themes/theme10020/stacks.h"

#include "engine/resources.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10020/candies.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"
#include "ui/widgets/anim_api.h"

namespace Theme10020 {

static std::string PictureOf(int symbol) {
  return symbol == Candies::kStack ? kWeb : "theme10020/symbol_" + std::to_string(symbol);
}

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10020_" + sound); }

template <class Game>
msg::Sub<Game> Covered(const msg::Sub<Game>& game, const Places& stacks) {
  if (!game || !game->wheel || stacks.empty()) return game;
  const msg::Sub<Game> covered = msg::Clone(*game);
  for (const auto& at : stacks)
    covered->wheel->reels.at(std::size_t(*at->x))->symbols.at(std::size_t(*at->y)) = Candies::kStack;
  return covered;
}
template msg::Sub<Slot2::TThemeInfo> Covered(const msg::Sub<Slot2::TThemeInfo>&, const Places&);
template msg::Sub<Slot2::TFreeGame> Covered(const msg::Sub<Slot2::TFreeGame>&, const Places&);

Task<std::vector<Special>> OpenStacks(SlotGame& board, Node& above, msg::Sub<Slot2::TWheelInfo> below, Places stacks,
                                      Specials specials, Reveal how) {
  constexpr float kShakeTime = 0.36F;
  std::vector<Special> found;
  if (stacks.empty()) co_return found;
  const Ref<SlotGame> reels = &board;
  const Ref<Node> layer = &above;
  const Vec2 size{float(board.SymbolSize), float(board.SymbolSize)};
  const auto put = [&](const Slot2::TPosition& at, int symbol, float part) {
    Image* const picture = AddImage(layer.Get(), "Special", size * part, Resources::Load<Sprite>(PictureOf(symbol)));
    picture->rayTarget = false;
    picture->node->SetPosition(reels->Reels.at(std::size_t(*at.x))->GetCellPos(at.y));
    return Ref<Image>(picture);
  };
  std::vector<Ref<Image>> covers;
  for (const auto& at : stacks) {
    covers.push_back(put(*at, Candies::kStack, 0.96F));
    ShakePosition(*covers.back()->node, kShakeTime, {5, 5, 0}, 30);
  }
  Play("axle_open");
  co_await DelayManager::WaitTimeAsync(kShakeTime);
  for (const auto& at : stacks)
    reels->ReplaceSymbol(at->x, at->y, below->reels.at(std::size_t(*at->x))->symbols.at(std::size_t(*at->y)));
  for (const auto& one : specials) {
    if (!one->pos) continue;
    found.push_back({.symbol = one->value, .picture = put(*one->pos, one->value, 0.9F)->node});
    PunchScale(*found.back().picture, {0.35F, 0.35F, 0}, how.bursts, 2);
  }
  if (!found.empty()) DelayManager::WaitTime(how.heard, [sound = how.sound] { Play(sound); });
  for (const Ref<Image>& cover : covers) {
    cover->node->SetAsLastSibling();
    ScaleTo(*cover->node, 1.4F, how.bursts);
    FadeTo(*cover, 0, how.bursts);
  }
  co_await DelayManager::WaitTimeAsync(how.bursts);
  for (const Ref<Image>& cover : covers)
    if (cover) cover->node->DestroyLater();
  co_return found;
}

void FlyTo(const Special& special, Vec3 end, float seconds, std::function<void()> arrived) {
  constexpr float kPause = 0.2F;
  if (!special.picture) return;
  const Vec3 start = special.picture->Position(), bend{(start.x + end.x) / 2, start.y};
  ScaleTo(*special.picture, 0.6F, seconds);
  AnimAPI::FlyAnimShapeArc(*special.picture, bend, bend, {.start = start, .end = end, .time = seconds},
                           [picture = special.picture, arrived = std::move(arrived)] {
                             if (arrived) arrived();
                             if (picture)
                               Delayed(kPause, [picture] {
                                 if (picture) picture->DestroyLater();
                               });
                           });
}

}  // namespace Theme10020
