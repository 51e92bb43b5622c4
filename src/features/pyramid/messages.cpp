#include "features/pyramid/messages.h"

#include "api/activities.h"
#include "api/service_locator.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace PlatMessages;

namespace {

constexpr PlatHandler kAnswers[] = {
    {PYRAMID_ADD_POINT,
     Relay<&RspPyramidAddPointEvent::msg,
           [](const auto& msg) { System<ICLevelSystem>()->SetCLevelInfo(CLevel::Pyramid, msg->activeData); }>},
};

}  // namespace

std::span<const PlatHandler> PyramidAnswers() { return kAnswers; }
