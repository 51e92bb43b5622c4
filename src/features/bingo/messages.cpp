#include "features/bingo/messages.h"

#include "features/bingo/bingo_events.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace PlatMessages;

// --- Requests ---

void ReqCacheBingoPay(int index) { Ask(CACHE_BINGO_PAY_INDEX, Req_CacheBingoPayIndex{.bingoIndex = index}); }

// --- Replies ---

namespace {

constexpr PlatHandler kAnswers[] = {
    {CACHE_BINGO_PAY_INDEX, Announce<CacheBingoIndexEvent, Rsp_CacheBingoPayIndex>},
};

}  // namespace

std::span<const PlatHandler> BingoAnswers() { return kAnswers; }
