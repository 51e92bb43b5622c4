#include "features/gems/messages.h"

#include "api/gems.h"
#include "api/service_locator.h"
#include "features/gems/gem_events.h"
#include "features/gems/wish_gem_system.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/gems.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace PlatMessages;

// --- Requests ---

void ReqOpenWinBox(std::int64_t createTime, int lv, int type, int diamonds, std::int64_t upTime) {
  WishGemModel::Instance().OpenedLevel = lv;
  Ask(OPEN_WIN_BOX_REWARD,
      Req_OpenWinBox{
          .createTime = createTime, .boxLevel = lv, .openType = type, .diamondNum = diamonds, .upTime = upTime});
}
void ReqAcceptWinBox(std::int64_t createTime, int lv, int type) {
  Ask(ACCEPT_PASS_WIN_BOX, Req_AcceptPassWinBox{.createTime = createTime, .boxLevel = lv, .acceptType = type});
}
void ReqUnlockWinBox(std::int64_t createTime, int lv) {
  Ask(UNLOCK_WIN_PASS, Req_UnlockWinBox{.createTime = createTime, .boxLevel = lv});
}

// --- Replies ---

namespace {

constexpr PlatHandler kAnswers[] = {
    {OPEN_WIN_BOX_REWARD, Relay<&Rsp_OpenWinBoxEvent::msg>},
    {OUT_ONE_WIN_BOX, Relay<&Rsp_OutWinBoxEvent::msg>},
    {UNLOCK_WIN_PASS, Relay<&Rsp_UnlockWinBoxEvent::msg>},
    {ACCEPT_PASS_WIN_BOX, Relay<&RspAcceptPassWinBoxEvent::msg>},
};

}  // namespace

std::span<const PlatHandler> GemsAnswers() { return kAnswers; }
