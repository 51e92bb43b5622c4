#pragma once
// Machines whose symbols fly into three pots. Now and then a pot opens and begins its feature.

#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"

enum Pot { Left, Middle, Right };
using OpenPots = std::array<bool, 3>;

// If a pot opens, other pots may open, too: each landed symbol opens its pot with a chance of one in `oneIn`.
inline void Join(OpenPots& open, std::array<int, 3> landed, std::uint64_t oneIn, Rng& rng) {
  if (open == OpenPots{}) return;
  for (const Pot pot : {Left, Middle, Right})
    for (int i = 0; i < landed[pot]; ++i) open[pot] = open[pot] || rng() % oneIn == 0;
}

template <class Info>
class ThreePots : public SlotMachine {
 public:
  void Begin(Slot2::Rsp_Spin& first) const override {
    first.themeInfo->msgBytes = msg::Serialize(Info{.leftLv = 0, .midLv = 0, .rightLv = 0});
    first.bonusGame.ensure();
  }
  void Complete(Slot2::Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override {
    FillPots(answer, plan, result, rng);
    answer.freeGame.ensure(), answer.bonusGame.ensure();
  }

 protected:
  virtual int PotOf(std::int32_t symbol) const = 0;  // returns the pot for a symbol, or -1 if it has none
  // Decides which pots open, unless a result was wished for.
  virtual OpenPots Open(const Result& result, std::array<int, 3> landed, std::array<int, 3> levels, Rng& rng) const = 0;
  virtual OpenPots Wished(const Result& result, const Plan& plan) const = 0;

  // Returns how many symbols it takes on average to open a pot with this level. `whenEmpty`: the number for an empty
  // pot.
  static std::uint64_t OneIn(std::uint64_t whenEmpty, int level) {
    return level == kFull ? 2 : whenEmpty * 2 / std::uint64_t(2 + level);
  }

  static OpenPots OpenedBy(const Result& result) { return std::any_cast<OpenPots>(result.own); }
  static int Count(const Slot2::TWheelInfo& wheel, const auto& test) {
    std::ptrdiff_t count = 0;
    for (const auto& reel : wheel.reels) count += std::ranges::count_if(reel->symbols, test);
    return int(count);
  }
  std::array<int, 3> Landed(const Result& result) const {
    std::array<int, 3> landed{};
    for (const Pot pot : {Left, Middle, Right})
      landed[pot] = Count(*result.window, [&](std::int32_t symbol) { return PotOf(symbol) == pot; });
    return landed;
  }
  static Info InfoOf(const Plan& plan) { return plan.last ? OwnMessage<Info>(plan.last->themeInfo) : Info{}; }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override {
    const Info info = InfoOf(plan);
    result.own =
        plan.wish ? Wished(result, plan) : Open(result, Landed(result), {info.leftLv, info.midLv, info.rightLv}, rng);
  }

 private:
  static constexpr int kFull = 2;

  // Raises the levels of pots for which symbols have landed, and empties pots that have opened.
  void FillPots(Slot2::Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
    // one in 20 symbols raises an empty pot, and one in 80 a half-full one
    constexpr std::uint64_t kFills[kFull] = {20, 80};
    Info info = InfoOf(plan);
    const std::array<int, 3> landed = Landed(result);
    const auto fill = [&](auto& level, Pot pot) {
      for (int i = 0; i < landed[pot]; ++i)
        if (level < kFull && rng() % kFills[level] == 0) level = level + 1;
      if (OpenedBy(result)[pot]) level = 0;
      if (plan.Wishes("pots")) level = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(pot), 0, kFull));
    };
    fill(info.leftLv, Left), fill(info.midLv, Middle), fill(info.rightLv, Right);
    answer.themeInfo->msgBytes = msg::Serialize(info);
  }
};
