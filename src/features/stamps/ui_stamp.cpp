#include "api/client_state.h"
#include "api/connection.h"
#include "api/notify.h"
#include "api/plat_system.h"
#include "api/player_flags.h"
#include "api/sound.h"
#include "features/stamps/panel_ids.h"
#include "features/stamps/stamp_events.h"
#include "features/stamps/stamp_panels.h"
#include "features/stamps/stamp_parts.h"
#include "features/stamps/stamp_round.h"
#include "player/red_point/red_point_tips.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/panels/system_view.h"

using namespace PlatEvent;
using Define::C_Common::PropId;
namespace LayerID = Define::C_Layer::LayerID;

// The main page of the stamps, with the progress of the season's album.
class UIStamp : public SystemView {
  Element<Button> BtnClose{*this, "BtnClose"}, BtnAlbum{*this, "BtnAlbum"}, BtnStarHouse{*this, "BtnStarHouse"},
      BtnShiny{*this, "BtnShiny"}, BtnChallenge{*this, "BtnChallenge"};
  Element<Image> Bg{*this, "Bg"};
  Element<Text> lTime{*this, "lTime"};
  Element<Node> nEffect{*this, "nEffect"}, nRound{*this, "nRound"}, nDown{*this, "nDown"};
  Element<StampMenu> Menu{*this, "Menu"};
  Element<MagicButton> Mystic{*this, "Mystic"}, Magic{*this, "Magic"};

  Ref<UIEffectBook> book_;  // null until the season's art has been downloaded
  Ref<UIStampRound> round_;
  int curSeasonChoose = -1, curSection = -1;
  msg::Sub<StampSeasonHistory> _history;  // the past season that the page shows; null: the current season
  std::function<void()> _historyBack;
  RoutineId asking_{};

 public:
  UIStamp() { needShowBgm = true; }

 private:
  static StampModel& Stamps() { return StampModel::Instance(); }

  void OnInit() override {
    if (const Ref<Node> made = mResLoader->Instantiate("UIStampRound", nRound.Get()))
      round_ = made->GetOrAdd<UIStampRound>();
    AddRedPoint(*BtnStarHouse->node, [] { return int(StampSystem::Instance().HasFreePack()); }, {60, 60});
    AddRedPoint(*BtnShiny->node, [] { return int(Stamps().UserStampInfo().shinyCollect); }, {60, 60});
    ShowCurrentSeason();
  }
  void ShowCurrentSeason() { UpdateSeason(Stamps().UserStampInfo().section, Stamps().CurSeason()); }
  void UpdateSeason(int section, int season) {
    curSeasonChoose = season, curSection = section;
    BGMSound = "stamp_bgm_" + std::to_string(season);
    Menu->season = season;
    while (nEffect->ChildCount() > 0) nEffect->Child(0)->Destroy();
    const StampSystem& stamps = StampSystem::Instance();
    if (const Ref<Node> made = stamps.GetSeasonEffectObject(season, "UIEffectBook", *nEffect))
      book_ = made->GetOrAdd<UIEffectBook>();
    stamps.ChangeSeasonSprite(season, *Bg, EnumSeasonSpriteType::BG);
    ShowBook();
  }
  void ShowBook() {
    if (!book_) return;
    if (_history)
      book_->UpdateUI(*_history);
    else if (const auto cfg = StampSystem::Instance().GetStampSeasonCfg(curSection, curSeasonChoose))
      book_->UpdateUI(curSeasonChoose, *cfg);
  }

  void OnOpen() override {
    UpdateUI();
    // A guide explains the new album to players who know the last season's album.
    if (StampSystem::Instance().CheckIsNewStamp() &&
        !GetModel<IClientState>()->GetClientStatus(Define::C_Common::ClientStatusType::UIStampGuide))
      After(0, [] { LayerManager::OpenPanel(LayerID::UIStampGuide1); });
  }
  // Updates the page. If the player has a magic stamp, then opens the panel for it.
  void UpdateUI() {
    if (_history) return;
    ShowBook();
    if (const auto cfg = StampSystem::Instance().GetStampSeasonCfg(curSection, curSeasonChoose)) {
      const Ref<IPlatSystem> plat = GetSystem<IPlatSystem>();
      lTime->SetText(plat->TransDateTime(cfg->startStr, "yyyy/MM/dd") + " - " +
                     plat->TransDateTime(cfg->endStr, "yyyy/MM/dd"));
    }
    if (round_) round_->UpdateShowRound();
    ShowMagic();
    StopRoutine(asking_);
    asking_ = StartRoutine(AskForMagic());
  }
  // Opens the panel for magic stamps if the player has one. Waits until all guides and panels with new stamps are
  // closed.
  Task<> AskForMagic() {
    for (int frame = 0; frame < 2; ++frame) co_await NextFrame();
    co_await Until([this] { return !QueuedPopUp::IsOn(PopUpPriority::Stamps) && !IsCovered(node); });
    for (const PropId prop : {PropId::MYSTIC_STAMPS, PropId::VERSATILE_STAMPS})
      if (StampSystem::Instance().MagicCount(prop) > 0) co_return StampSystem::Instance().SelectMagicStamp(prop);
  }
  void ShowMagic() {
    Mystic->Show(PropId::MYSTIC_STAMPS, !_history);
    Magic->Show(PropId::VERSATILE_STAMPS, !_history);
  }

  void OnListenButton() override {
    BtnClose->Click([this] { Leave(); });
    BtnAlbum->Click([this] {
      Menu->Open(false);
      UIStampAlbumData album{.section = curSection, .curSeasonChoose = curSeasonChoose};
      album.history = _history;
      LayerManager::OpenPanel(LayerID::UIStampAlbum, std::move(album));
    });
    BtnStarHouse->Click([] { LayerManager::OpenPanel(LayerID::UIStampShop); });
    BtnShiny->Click([] { LayerManager::OpenPanel(LayerID::UIStampSlots); });
    BtnChallenge->Click([this] {
      LayerManager::OpenPanel(LayerID::UIStampChallenge, UIStampChallengeData{.season = curSeasonChoose});
    });
    Mystic->button->Click([] { StampSystem::Instance().SelectMagicStamp(PropId::MYSTIC_STAMPS); });
    Magic->button->Click([] { StampSystem::Instance().SelectMagicStamp(PropId::VERSATILE_STAMPS); });
  }
  // Closes the page. If it shows a past season, goes back to the list of seasons instead.
  void Leave() {
    if (const auto back = _historyBack) return back();
    const auto closed = Data<UIStampData>()->callback;
    CloseSelf();
    if (closed) closed();
  }
  // While this page shows a past season, the list of seasons (UIStampCollection) is hidden, but still open. Closes it
  // together with this page.
  void OnClose() override { UIKit::ClosePanel("UIStampCollection"); }

  void OnListenEvent() override {
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) {
      if (_history || curSeasonChoose == Stamps().CurSeason()) return UpdateUI();
      ShowCurrentSeason();  // the season has changed while the page was open
      GetSystem<ISoundSystem>()->PlayMusicView(BGMSound);
      OnOpen();
    });
    Listen<UpdateStampEvent>([this](const UpdateStampEvent&) { UpdateUI(); });
    Listen<RspStampAlbumCollectEvent>([this](const RspStampAlbumCollectEvent&) { UpdateUI(); });
    Listen<Rsp_ResetCurSeasonStampEvent>([this](const Rsp_ResetCurSeasonStampEvent& event) {
      if (event.msg->clickType == 0 || event.msg->changeCoin < 1) return UpdateUI();
      GetSystem<INotifySystem>()->GetAwardByReward(RewardInfo{.coin = *event.msg->changeCoin}, [self = Ref(this)] {
        if (self) self->UpdateUI();
      });
    });
    Listen<CheckHistoryStampEvent>([this](const CheckHistoryStampEvent& event) {
      if (Leaving()) return;
      _historyBack = event.callback;
      ShowOldSeason(event.seasonInfo, event.bResume);
    });
  }
  void ShowOldSeason(const msg::Sub<StampSeasonHistory>& history, bool bResume) {
    for (const Element<Node>* const part : {&nRound, &nDown}) (*part)->SetActive(bResume);
    lTime->Show(bResume);
    Menu->Show(bResume);
    Menu->Open(false);
    _history = bResume ? nullptr : history;
    const std::string played = BGMSound;
    ShowMagic();
    if (bResume)
      ShowCurrentSeason();
    else if (history)
      UpdateSeason(history->section, history->season);
    if (BGMSound != played) GetSystem<ISoundSystem>()->PlayMusicView(BGMSound);
  }
};
template const PanelClass& PanelOf<UIStamp>();
