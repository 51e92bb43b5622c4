#include "features/gifts/limit_gift_times.h"

#include "api/pop_scene.h"
#include "base/numbers.h"
#include "base/texts.h"

namespace {

// True if the pause after an offer's end is over.
bool IsPauseOver(std::int64_t end, float pause, std::int64_t now) { return float(end) + pause < float(now); }

float PauseOf(PopScene moment, const QHModelData::LimitGiftCfg& pauses) {
  switch (moment) {
    case PopScene::Login:
      return pauses.CDLogin;
    case PopScene::BackToLobby:
      return pauses.CDLobby;
    case PopScene::Bankruptcy:
      return pauses.CDBankrupt;
    default:
      return 0;
  }
}

}  // namespace

LimitGiftTimes::LimitGiftTimes(const Saved& saved) : isBought_(saved.hasZF), last_(saved.lastTime) {
  const auto times = Split(saved.data, ';');
  for (std::size_t i = 0; i < std::min(times.size(), seen_.size()); ++i) seen_[i] = NumberOr<std::int64_t>(times[i]);
}

auto LimitGiftTimes::ToSave(std::int64_t now) const -> Saved {
  Saved saved{.hasZF = isBought_, .time = now, .lastTime = last_};
  for (const std::int64_t time : seen_) saved.data += std::to_string(time) + ";";
  return saved;
}

void LimitGiftTimes::MarkSeen(PopScene moment, std::int64_t began) {
  last_ = seen_.at(std::size_t(moment)) = began;
  isBought_ = false;
}
void LimitGiftTimes::MarkBought(std::int64_t began) {
  seen_.fill(last_ = std::max(last_, began));
  isBought_ = true;
}

bool LimitGiftTimes::MayShow(PopScene moment, const QHModelData::LimitGiftCfg& pauses, std::int64_t length,
                             std::int64_t now, bool isOffered) const {
  const std::int64_t end = last_ + length;
  if (now >= end && float(now) < float(end) + pauses.CDGenInter) return false;
  const std::int64_t seen = seen_.at(std::size_t(moment));
  if (isOffered || seen <= 0) return true;
  const std::int64_t seenUntil = seen + length;
  if (isBought_) return IsPauseOver(seenUntil, pauses.CDZF, now);
  return now <= seenUntil || IsPauseOver(seenUntil, PauseOf(moment, pauses), now);
}
