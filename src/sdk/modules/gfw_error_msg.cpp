#include "sdk/modules/gfw_error_msg.h"

#include "base/util.h"
#include "protocol/SDK_Normal.msg.h"
#include "protocol/command_ids.h"
#include "sdk/modules/gfw_normal_msg.h"

void GFW_ErrorMsg::AddListenerErrorMsg(std::int32_t cmdId, ErrorListener action) {
  DataModel().cahceListener[cmdId] = std::move(action);
}

void GFW_ErrorMsg::RegisterNetProcess() {
  SystemDicProcess = {{vexosdk::CMD_ID_ERROR_MSG, Handler(&GFW_ErrorMsg::OnError)}};
}

// `bytes` begin with the number of the refused command. The error message follows.
void GFW_ErrorMsg::OnError(std::string_view bytes) {
  const std::int32_t cmdId = SDK::Util::BytesToInt(bytes, 0);
  const auto error = NetMsgDeserialize<vexosdk::ErrorMes>(bytes.substr(sizeof cmdId));
  const auto& listeners = DataModel().cahceListener;
  const auto listener = listeners.find(cmdId);
  if (!error || listener == listeners.end()) return;
  const ErrorListener call = listener->second;  // a copy, because the listener may replace itself while it runs
  if (call) call(error->errorCode, error->errorMsg);
}

msg::Sub<vexosdk::Ans_NormalReturn> GFW_NormalMsg::Decode(std::string_view bytes) const {
  return NetMsgDeserialize<vexosdk::Ans_NormalReturn>(bytes);
}
