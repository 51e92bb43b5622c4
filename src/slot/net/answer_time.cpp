#include "slot/net/answer_time.h"

#include "api/server_clock.h"
#include "base/reflection/members.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/config/machine_data.h"
#include "slot/machine/saved_progress.h"

namespace {

struct TimedAnswer {
  std::int64_t time = 0;
  std::vector<int> reels, freeReels;
  template <class R>
  using Members = MemberTable<&R::time, &R::reels, &R::freeReels>;
};

template <class Game>
std::vector<int> SymbolsOf(const msg::Sub<Game>& game) {
  std::vector<int> all;
  if (!game || !game->wheel) return all;
  for (const auto& reel : game->wheel->reels) all.insert(all.end(), reel->symbols.begin(), reel->symbols.end());
  return all;
}

// Compares the symbols of two replies. An empty list equals any other, because the server may leave out symbols.
bool IsAlike(const std::vector<int>& one, const std::vector<int>& other) {
  return one.empty() || other.empty() || one == other;
}

}  // namespace

void GiveTime(Slot2::Rsp_Spin& answer, bool isReEnter) {
  if (answer.curMill != 0) return;
  constexpr const char* kKey = "TimedAnswer";
  const auto last = LoadMachineData<TimedAnswer>(kKey);
  TimedAnswer now{.reels = SymbolsOf(answer.themeInfo), .freeReels = SymbolsOf(answer.freeGame)};
  const bool isSame = isReEnter && IsAlike(now.reels, last.reels) && IsAlike(now.freeReels, last.freeReels);
  now.time = isSame ? last.time  // 0 if this device has saved no reply yet
                    : std::max(GameApp::Interface().GetSystem<IServerClock>()->GetServerMillTime(), last.time + 1);
  answer.curMill = now.time;
  SaveMachineData(kKey, now);
}

static constexpr auto kOpenTurn = "OpenTurn";
void KeepTurnOpen(bool isOpen) { SaveMachineData(kOpenTurn, isOpen ? LastAnswer() : 0); }
bool IsTurnOpen(std::int64_t answer) { return answer != 0 && LoadMachineData<std::int64_t>(kOpenTurn) == answer; }
