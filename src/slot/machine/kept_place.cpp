#include "slot/machine/kept_place.h"

#include "api/slot.h"
#include "protocol/ThemeCommon/spins.msg.h"

std::int64_t LastAnswer() {
  const auto& spin = GameApp::Interface().GetModel<ISlotGameModel>()->SpinResult;
  return spin ? *spin->curMill : 0;
}
