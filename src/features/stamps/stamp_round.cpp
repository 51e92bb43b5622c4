#include "features/stamps/stamp_round.h"

#include "api/goods.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "features/stamps/messages.h"
#include "features/stamps/panel_ids.h"
#include "features/stamps/stamp_events.h"
#include "features/stamps/stamp_parts.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/time_left_update.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

void UIStampRound::OnListenButton() {
  nShowRound->SetActive(false);
  nHideRound->SetActive(true);
  BtnShowRound->Click([this] { OnMenuShowRound(true); });
  BtnHideRound->Click([this] { OnMenuShowRound(false); });
  BtnNextRound->Click([] { LayerManager::OpenPanel(LayerID::UIStampRoundFull); });
}

void UIStampRound::OnMenuShowRound(bool isOpen) {
  constexpr float kFoldTime = 0.3F;
  if (folding_) folding_->Kill();
  nHideRound->SetActive(!isOpen);
  nShowRound->SetActive(true);
  nShowRound->scale = {1, isOpen ? 0.F : 1.F, 1};
  folding_ = ScaleTo(*nShowRound, {1, isOpen ? 1.F : 0.F, 1}, kFoldTime)->OnComplete([this, isOpen] {
    nShowRound->SetActive(isOpen);
  });
}

void UIStampRound::UpdateShowRound() {
  const UserStampInfo& info = StampModel::Instance().UserStampInfo();
  const auto cfg = StampSystem::Instance().GetStampSeasonCfg(info.section, info.season);
  const bool hasRounds = cfg && cfg->roundSt == 1 && cfg->roundAwardCoin.size() >= kRows;
  node->SetActive(hasRounds);
  if (!hasRounds) return;
  lRound->SetText("ROUND " + std::to_string(*info.seasonRound));
  for (int row = 0; row < kRows; ++row) ShowRow(row, info.seasonRound, *cfg);
  const std::int64_t end = info.seasonReTime;
  nNextRound->SetActive(end > 0);
  nGuide->SetActive(false);
  auto* const clock = lNextTime->node->GetOrAdd<TimeLeftUpdate>();
  if (end < 1) return clock->Cancel();
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  constexpr auto kHint = Define::S_UIThemeUser::StampRoundGuide;
  nGuide->SetActive(storage->GetDataByIdOr<std::int64_t>(kHint) == 0);
  storage->SetDataById(kHint, end);
  clock->InitData((end + 1) / 1000,
                  [this](const std::string& text, std::chrono::seconds) { lNextTime->SetText("Starts in " + text); },
                  [] { StampSystem::Instance().AskForNextRound(); });
}

// The list has three rows. The last one, "ROUND 3+", also stands for all later rounds.
void UIStampRound::ShowRow(int row, int round, const StampSeasonCfg& cfg) {
  constexpr float kPastAlpha = 0.5F;
  constexpr int kMaxDigits = 13;
  const int its = row + 1;
  const bool isLast = its == kRows, isNow = its == round || (isLast && round > its);
  Node& shown = *rows_[row];
  shown.Find("Info/lRound")->Get<Text>()->SetText("ROUND " + std::to_string(its) + (isLast ? "+" : ""));
  shown.Find("Info/AwardTxt")
      ->Get<Text>()
      ->SetText(Coins::GetNumberIndent(cfg.roundAwardCoin[std::size_t(row)],
                                       Coins::GetIndent(cfg.roundAwardCoin.back(), kMaxDigits)));
  shown.Find("Info")->GetOrAdd<CanvasGroup>()->alpha = its < round && !isNow ? kPastAlpha : 1;
  shown.Find("Gou")->SetActive(its < round && !isNow);
  shown.Find("Suo")->SetActive(its > round);
  shown.Find("nEffect")->SetActive(isNow);
}

// Starts the next round of a full album: its stamps are removed, and duplicates become coins.
class UIStampRoundFull : public SystemView {
  Element<Button> BtnClose{*this, "BtnClose"}, BtnCollect{*this, "BtnCollect"};
  Element<Text> ContentValue{*this, "ContentValue"};
  ButtonRequest reset_{*this, PlatEvent::RESET_CUR_SEASON_STAMP, {&BtnCollect}};

  void OnInit() override {
    ContentValue->SetText("...");
    ReqGetStampReCoin();
  }
  void OnListenButton() override {
    BtnClose->Click([this] { CloseSelf(); });
    BtnCollect->Click([this] {
      if (reset_.Begin()) ReqResetCurSeasonStamp(1);
    });
    // If the reply is lost, closes the panel. The album behind shows whether the round has started.
    reset_.lost = [this] { CloseSelf(); };
  }
  void OnListenEvent() override {
    Listen<Rsp_GetStampReCoinEvent>([this](const Rsp_GetStampReCoinEvent& event) {
      ContentValue->SetText(Coins::TransSymbolValue(event.msg->stampReCoin, 3));
    });
    Listen<Rsp_ResetCurSeasonStampEvent>([this](const Rsp_ResetCurSeasonStampEvent&) { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIStampRoundFull>();
