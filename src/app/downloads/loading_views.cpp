#include "app/downloads/loading_views.h"

#include "base/numbers.h"
#include "base/texts.h"
#include "engine/log.h"

namespace Tavo::Framework::Loading {

GameLoading::GameLoading() {
  ABFSM::Instance().ABFSM_Action.Add([this](ABFSM::ABUpdateState state, const std::string&, const ABFSM::Values& agrs) {
    ABUpdate_Action(state, agrs);
  });
}

void GameLoading::ABUpdate_Action(ABFSM::ABUpdateState state, const ABFSM::Values& agrs) {
  static constexpr const char* state_tips[] = {
      "游戏初始化阶段，开始检测资源更新...",
      "游戏初始化阶段，开始下载更新的资源[{0}MB/{1}MB]...",
      "游戏初始化阶段，开始下载更新的资源[{0}MB/{1}MB]...",
      "游戏初始化阶段，开始加载资源...",
      "游戏初始化阶段, 资源加载完成...",
      "游戏初始化阶段, 开始解压...",
      "游戏初始化阶段, 解压进度{0}%...",
      "游戏初始化阶段, 解压完成...",
  };
  using enum ABFSM::ABUpdateState;
  if (std::size_t(state) >= std::size(state_tips)) return;
  const auto value = [&](std::size_t i) { return i < agrs.size() ? agrs[i] : ""; };
  std::string text = state_tips[std::size_t(state)];
  if (state == start) text = FormatText(text, std::int32_t(NumberOr<double>(value(0))), value(1));
  if (state == process) {
    SetLoadingProgress(NumberOr<float>(value(2)));
    text = FormatText(text, value(0), value(1));
  }
  if (state == finish) Hide();
  if (state == unzipprocess) text = FormatText(text, value(2));
  LogInfo(text);
  StartLoading(text);
}

void LoadingTipsView::ShowTips(const std::string& content, Call okCb, Call endCb) {
  asked_ = true;
  mOkCb = std::move(okCb);
  mEndCb = std::move(endCb);
  lbl_content->SetText(content);
  node->SetActive(true);
}

void LoadingTipsView::Answer(const Call& call) {
  const Call answer = call;  // a copy, as the callback may ask the next question, which replaces `call`
  node->SetActive(false);
  if (answer) answer();
}

}  // namespace Tavo::Framework::Loading
