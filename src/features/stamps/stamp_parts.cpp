#include "features/stamps/stamp_parts.h"

#include <ctime>

#include "api/goods.h"
#include "api/plat_config.h"
#include "api/sign_in.h"
#include "base/texts.h"
#include "features/stamps/panel_ids.h"
#include "features/stamps/stamp_events.h"
#include "features/stamps/stamp_panels.h"
#include "protocol/PlatData/stamps.msg.h"
#include "rules/stamps.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/time_left_update.h"
#include "ui/words.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

std::string StampCoins(std::int64_t coins) {
  constexpr int kDigits = 14;
  return Coins::TransGoldValue(coins, kDigits);
}

std::string DateOf(std::int64_t seconds) {
  const std::time_t time = ISignedSystem::GetUnixDateTimeSeconds10(seconds).time_since_epoch().count();
  std::tm date;
  char text[16];
  std::strftime(text, sizeof text, "%b %d %Y", gmtime_r(&time, &date));
  return text;
}
std::string TimeOfDay(std::int64_t seconds) {
  const auto time = ISignedSystem::GetUnixDateTimeSeconds10(seconds);
  return Words::RemainingTime(time - std::chrono::floor<std::chrono::days>(time));
}

void StampCover::Show(const StampCapsuleItem& book) {
  if (const auto picture = StampSystem::Instance().GetStampEntry(book.season, book.label)) Bg->SetSprite(picture);
  Num->SetText(FormatText("{0}/{1}", book.hasNum, StampRules::kInBook));
  Finish->SetActive(book.hasNum >= StampRules::kInBook);
}

// --- The album's progress ---

void UIEffectBook::UpdateUI(int season, const StampSeasonCfg& cfg) {
  const Ref<IGoodsModel> goods = GameApp::Interface().GetModel<IGoodsModel>();
  Show(goods->GetUserStampCount(season), goods->GetSeasonStampCount(season), StampSystem::Instance().AlbumCoins(cfg),
       cfg.seasonShow);
}
void UIEffectBook::UpdateUI(const StampSeasonHistory& history) {
  const auto owned = std::ranges::count_if(history.stampProp, [&history](const auto& stamp) {
    return stamp->stampSeason == history.season && stamp->totalNum > 0;
  });
  Show(int(owned), StampRules::kAlbum, history.setRewardCoin, history.seasonShow);
}
void UIEffectBook::Show(int owned, int all, std::int64_t coins, int season) {
  ProgressText->SetText(FormatText("{0}/{1}", owned, all));
  Progress->SetFill(all > 0 ? float(owned) / float(all) : 0);
  AwardTxt->SetText(StampCoins(coins));
  Des->SetText("COMPLETE THE " + StampSystem::GetSeasonName(season) + " ALBUM TO WIN");
  const bool isFull = all > 0 && owned == all;
  nFinish->SetActive(isFull);
  nUnFinish->SetActive(!isFull);
  Des->Show(!isFull);
}

// --- Seasons ---

void UIStampLabel::CreateUI(std::function<void(int season)> callback) {
  callback_ = std::move(callback);
  pbItem.Original()->SetActive(false);
  const int now = StampModel::Instance().CurSeason();
  const int year = StampModel::Instance().UserStampInfo().seasonYear;
  const auto albums = GameApp::Interface().GetModel<IPlatConfig>()->Section<PlatEvent::StampSystemCfg>();
  if (!albums) return;
  for (const auto& album : albums->stampSeasonCfg) {
    const int season = album->season;
    if (album->seasonYear != year || season > now) continue;
    Node* const label = pbItem.Make(node);
    label->name = "Season" + std::to_string(season);
    const int number = int(itemSeasonList.size()) + 1;
    label->Find("Txt")->Get<Text>()->SetText(std::to_string(year) + "\n" + StampSystem::GetSeasonName(number));
    label->Get<Button>()->Click([this, season] { OnSelectSeason(season); });
    itemSeasonList[season] = label;
  }
  OnSelectSeason(now);
}
void UIStampLabel::OnSelectSeason(int season) {
  if (std::exchange(curSeasonChoose, season) == season) return;
  for (const auto& [each, label] : itemSeasonList) label->Find("Light")->SetActive(each == season);
  StampSystem::Instance().CheckXZSeasonInBack(season);
  callback_(season);
}

// --- Magic stamps ---

void MagicButton::Show(StampSystem::PropId prop, bool isWanted) {
  const StampSystem& stamps = StampSystem::Instance();
  const int count = isWanted ? stamps.MagicCount(prop) : 0;
  node->SetActive(count > 0);
  if (count < 1) return;
  Count->SetText("x" + std::to_string(count));
  Time->node->GetOrAdd<TimeLeftUpdate>()->InitData(
      stamps.MagicEnd(prop), [this](const std::string& text, std::chrono::seconds) { Time->SetText(text); },
      [] { GameApp::Interface().SendEvent(UpdateStampEvent{}); });
}

// --- The menu ---

void StampMenu::Open(bool isOpen) {
  isOpen_ = isOpen;
  MenuOn->SetActive(isOpen);
  MenuOff->Show(!isOpen);
}
void StampMenu::OnListenButton() {
  Open(isOpen_);
  MenuOff->Click([this] { Open(true); });
  Back->Click([this] { Open(false); });
  History->Click([this] {
    if (history_.Begin()) StampSystem::Instance().OpenHistoryPanel();
  });
  Prizes->Click([this] { LayerManager::OpenPanel(LayerID::UIStampPrizes, UIStampPrizesData{.curSeason = season}); });
  Collection->Click([] { LayerManager::OpenPanel(LayerID::UIStampCollection); });
  Rules->Click([] { LayerManager::OpenPanel(LayerID::UIStampRules); });
}
void StampMenu::OnListenEvent() {
  Listen<RspStampHistoryEvent>([this](const RspStampHistoryEvent&) { history_.End(); });
}
