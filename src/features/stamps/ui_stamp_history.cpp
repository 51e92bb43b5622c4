// Two pages: a list of the stamps that the player got, and the albums of past seasons.

#include "api/downloads.h"
#include "features/stamps/messages.h"
#include "features/stamps/stamp_events.h"
#include "features/stamps/stamp_item.h"
#include "features/stamps/stamp_parts.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"
#include "ui/panels/page_request.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/scroll_v_comp.h"

using namespace PlatEvent;

class UIStampHistory : public SystemView {
  Element<Button> CloseBtn{*this, "CloseBtn"};
  Element<ScrollVComp> AlbumPrize{*this, "AlbumPrize"};
  Element<Node> Empty{*this, "Empty"};
  std::vector<msg::Sub<HistoryStamp>> list_;  // the stamps that the player got, the newest first

  void OnInit() override {
    list_ = StampModel::Instance().HistoryStamps;
    std::ranges::reverse(list_);
    Empty->SetActive(list_.empty());
    AlbumPrize->pbCell = LoadSync<Template>("HistoryAItem");
    AlbumPrize->Init([this](Node& row, int index) { ShowRow(row, *list_[std::size_t(index)]); }, int(list_.size()));
  }
  void ShowRow(Node& row, const HistoryStamp& entry) {
    constexpr const char* kSources[] = {
        "", "FROM SPIN", "FROM MISSION PASS", "FROM MISSION WEEKLY", "FROM SHINY SPIN", "FROM STAR HOUSE"};
    Node* const place = row.Find("nStamp");
    if (place->ChildCount() == 0) mResLoader->Instantiate("StampItem", place);
    auto* const item = place->Child(0)->GetOrAdd<StampItem>();
    item->SetData(entry.stampInfo, false, true);
    item->ShowMore(entry.stampInfo->num - 1);
    const int source = entry.source;
    row.Find("Source")->Get<Text>()->SetText(source > 0 && source < std::ssize(kSources) ? kSources[source] : "A GIFT");
    row.Find("Time")->Get<Text>()->SetText(DateOf(entry.getTime) + " " + TimeOfDay(entry.getTime));
  }
  void OnListenButton() override {
    CloseBtn->Click([this] { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIStampHistory>();

// The past seasons. A press on a cover shows the season's album on the main page (UIStamp).
class UIStampCollection : public SystemView {
  Element<Button> BtnClose{*this, "BtnClose"};
  Element<Node> Seasons{*this, "Seasons"}, Empty{*this, "Empty"};
  Prototype<Node> pbItem{*this, "pbItem"};
  PageRequest seasons_{*this, Seasons, ReqGetSectHistory};
  ButtonRequest album_{*this, GET_CUR_YEAR_STAMP_INFO};

 public:
  UIStampCollection() { BNeedShowSound = true; }

 private:
  void OnInit() override {
    pbItem.Original()->SetActive(false);
    Empty->SetActive(false);
    seasons_.Ask();
  }
  void OnListenButton() override {
    BtnClose->Click([this] { CloseSelf(); });
    album_.lost = [this] { MayChoose(true); };
  }
  // When this list closes, the album's page (UIStamp) shows the current season again.
  void OnClose() override { GetArchitecture().SendEvent(CheckHistoryStampEvent{.bResume = true}); }
  void OnListenEvent() override {
    Listen<Rsp_GetSectHistoryEvent>([this](const Rsp_GetSectHistoryEvent& event) {
      std::vector<int> seasons;
      if (event.msg->sectHistory)
        seasons.assign(event.msg->sectHistory->season.rbegin(), event.msg->sectHistory->season.rend());
      ShowSeasons(seasons);
    });
    Listen<Rsp_GetUserHisSeasonStampEvent>([this](const Rsp_GetUserHisSeasonStampEvent& event) {
      album_.End();
      MayChoose(true);
      if (!event.msg->seasonInfo || Leaving()) return;
      node->GetOrAdd<CanvasGroup>()->Set(false);
      GetArchitecture().SendEvent(
          CheckHistoryStampEvent{.seasonInfo = event.msg->seasonInfo, .callback = [self = Ref(this)] {
                                   if (self) self->node->GetOrAdd<CanvasGroup>()->Set(true);
                                 }});
    });
  }
  void ShowSeasons(const std::vector<int>& seasons) {
    seasons_.Came();
    while (Seasons->ChildCount() > 0) Seasons->Child(0)->Destroy();
    Empty->SetActive(seasons.empty());
    for (const int season : seasons) {
      Node* const cover = pbItem.Make(Seasons.Get());
      cover->name = "Season" + std::to_string(season);
      cover->FindDeep("lName")->Get<Text>()->SetText(StampSystem::GetSeasonName(season) + " ALBUM");
      cover->FindDeep("spState")->SetActive(StampSystem::Instance().CheckXZSeason(season));
      cover->Get<Button>()->Click([this, season, cover = Ref(cover)] { Enter(season, cover); });
    }
  }
  void MayChoose(bool may) { Seasons->GetOrAdd<CanvasGroup>()->interactable = may; }
  // Opens the album of a past season. If the season's pictures are missing, downloads them first.
  void Enter(int season, const Ref<Node>& cover) {
    if (!StampSystem::Instance().CheckXZSeason(season)) {
      if (!album_.Begin()) return;
      MayChoose(false);
      return ReqGetUserHisSeasonStamp(season);
    }
    if (!cover) return;
    cover->FindDeep("spState")->SetActive(false);
    const UILobbyXZThemeData place{.sprite = cover->Get<Image>()->sprite, .parent = cover};
    GetSystem<IXZSystem>()->StartXZModule(
        std::to_string(StampSystem::Instance().GetSeasonXZType(season)), place,
        [self = Ref(this), season, cover](bool success, bool last) {
          if (!self || !cover) return;
          cover->FindDeep("spState")->SetActive(StampSystem::Instance().CheckXZSeason(season));
          if (success && last) self->Enter(season, cover);
        });
  }
};
template const PanelClass& PanelOf<UIStampCollection>();
