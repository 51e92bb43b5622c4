#include "slot/views/ui_jp_dialog_template.h"

#include "api/machine.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/bars/button_auto_click.h"
#include "slot/commands.h"
#include "slot/views/slot_collect_score.h"

// The machine's picture of a won jackpot, with the amount and a button to collect it.
class JackpotEffect : public AbstractMonoController {
 public:
  Element<Animator> root{*this};
  Element<Text> reward{*this, "root/Pic/HengTiao/Reward"};
  Element<Button> collect{*this, "Collect"};
};

int UIJPDialog_Template1::GetJPType() {
  const auto data = Data<UIJPDialog_Template1Data>();
  return data->extraMsg ? int(*data->extraMsg->jpId) : 0;
}

void UIJPDialog_Template1::OnInit() {
  LoadUI();
  if (effect_) effect_->collect->Click([this] { OnClickCollect(); });
}

void UIJPDialog_Template1::LoadUI() {
  const int theme = GetSystem<IMachineSystem>()->GetCurLocalThemeId();
  const std::string bundle = theme < 0 ? "" : "theme" + std::to_string(theme) + "_template_jp_res";
  effect_ = mResLoader->Instantiate<JackpotEffect>("Effect_Common_JP_" + std::to_string(GetJPType()), node, bundle);
  if (effect_) effect_->collect->node->GetOrAdd<ButtonAutoClick>();
}

void UIJPDialog_Template1::OpenUI() {
  const auto data = Data<UIJPDialog_Template1Data>();
  if (!effect_ || data->type != UIJPDialogType::COLLECT) return;
  effect_->root->SetInteger("IntState", 1);
  score_ = node->GetOrAdd<SlotCollectScore>();
  score_->ShowCoinCollect(
      {.parent = node, .textTotalWin = effect_->reward, .totalWin = data->extraMsg ? *data->extraMsg->jpWin : 0});
}

void UIJPDialog_Template1::OnClickCollect() {
  if (BClosing) return;
  if (!score_) return Leave();
  SendCommand<ReSetJpCommand>(GetJPType());
  score_->QuickStop([this] { Leave(); });
}

void UIJPDialog_Template1::Leave() {
  constexpr int kClosing = 21;
  CloseUI(effect_->root, kClosing, [this] {
    if (const auto call = std::exchange(Data<UIJPDialog_Template1Data>()->closeBack, nullptr)) call();
    SendCommand<ReSetJpCommand>(GetJPType());
    CloseSelf();
  });
}
