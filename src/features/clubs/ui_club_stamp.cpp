// Asking the club for a stamp, and giving one.

#include "api/account.h"
#include "api/asset_names.h"
#include "api/goods.h"
#include "api/plat.h"
#include "api/server_clock.h"
#include "api/sound.h"
#include "api/util.h"
#include "api/vip_model.h"
#include "base/texts.h"
#include "features/clubs/club_panels.h"
#include "features/clubs/clubs.h"
#include "features/clubs/stamp_tile.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/time_left_update.h"
#include "ui/words.h"

using namespace PlatEvent;

// Lists the missing stamps of this season by book. Shiny stamps can't be requested.
class UIClubStamp : public SystemView {
  Element<Button> BtnClose{*this, "BtnClose"}, BtnSure{*this, "BtnSure"};
  Element<Node> Rows{*this, "Rows"}, nNothing{*this, "nNothing"};
  enum Kind { kRoyal = 1, kShiny };
  static constexpr int kStampsPerBook = 9;
  Ref<Node> selected_;
  msg::Sub<StampInfo> chosen_;

  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    BtnSure->Click([this] {
      const auto call = Data<UIClubStampData>()->closeBack;
      const auto chosen = chosen_;
      CloseSelf();
      if (call && chosen) call(chosen);
    });
  }
  void CloseButton() override { CloseSelf(); }

  void OnInit() override {
    BtnSure->SetInteractable(false);
    StartRoutine(Build());
  }

  // Builds the first six books at once, and then three at a time.
  Task<> Build() {
    constexpr int kFirstBooks = 6, kBooksAtOnce = 3;
    constexpr double kPause = 0.16;
    const int season = GetModel<IStampModel>()->CurSeason();
    const auto stampInfo = GetModel<IPlatModel>()->Section<UserStampInfo>();
    const int section = stampInfo ? int(*stampInfo->section) : 1;
    const auto cfg = GetSystem<IStampSystem>()->GetStampSeasonCfg(section, season);
    const auto album = GetModel<IGoodsModel>()->GetSeasonStampList(season);
    int shown = 0;
    for (int book = 0; cfg && (book + 1) * kStampsPerBook <= std::min(int(album.size()), int(cfg->stampCfg.size()));
         ++book) {
      std::vector<int> missing;
      for (int place = book * kStampsPerBook; place < (book + 1) * kStampsPerBook; ++place)
        if (album[std::size_t(place)]->totalNum == 0 && cfg->stampCfg[std::size_t(place)]->type != kShiny)
          missing.push_back(place);
      if (missing.empty()) continue;
      if (shown >= kFirstBooks && shown % kBooksAtOnce == 0) co_await Seconds(kPause);
      ++shown;
      ShowBook(*cfg, season, book, missing);
    }
    nNothing->SetActive(shown == 0);
  }

  void ShowBook(const StampSeasonCfg& cfg, int season, int book, const std::vector<int>& missing) {
    const Ref<Node> row = mResLoader->Instantiate("UIClubStampItemTitle", Rows.Get());
    if (!row) return;
    if (const auto picture = GetSystem<IStampSystem>()->GetStampEntry(season, book + 1))
      row->FindDeep("spIcon")->Get<Image>()->SetSprite(picture);
    const std::int64_t coins =
        std::size_t(book) < cfg.albumAward.size() ? cfg.baseCoin * cfg.albumAward[std::size_t(book)] : 0;
    row->FindDeep("lLevel")->Get<Text>()->SetText(
        FormatText("{0}/{1}", kStampsPerBook - std::ssize(missing), kStampsPerBook));
    row->FindDeep("lCoinNum")->Get<Text>()->SetText(Coins::TransGoldValue(coins, 3));
    constexpr int kColumns = 3;
    constexpr float kTitleHeight = 80, kRowHeight = 262;
    Node* const tiles = row->FindDeep("Tiles");
    row->SetHeight(kTitleHeight + kRowHeight * float((std::ssize(missing) + kColumns - 1) / kColumns));
    for (const int place : missing) {
      const Ref<Node> tile = mResLoader->Instantiate("UIClubStampItem", tiles);
      const StampCfg& stamp = *cfg.stampCfg[std::size_t(place)];
      const msg::Sub<StampInfo> info = StampInfo{.season = season, .stampID = *stamp.stampID, .num = 1};
      if (auto* const item = ShowStamp(*tile->Find("nItem"), info, *mResLoader))
        item->AddListener([this, tile, info] { Select(tile, info); });
      if (stamp.type == kRoyal) ShowNeeds(*tile->Find("Needs"));
    }
  }

  void Select(const Ref<Node>& tile, const msg::Sub<StampInfo>& stamp) {
    GetSystem<ISoundSystem>()->PlaySound(Define::C_UIClub::Audio::Club_Stamp_Click);
    if (selected_) selected_->Find("nSelect")->SetActive(false);
    tile->Find("nSelect")->SetActive(true);
    selected_ = tile;
    chosen_ = stamp;
    BtnSure->SetInteractable(true);
  }

  // The player can request royal stamps only from a certain VIP tier on, and not too often. Shows the missing tier, or
  // the time to wait.
  void ShowNeeds(Node& badge) {
    const auto cfg = Clubs::Cfg();
    const auto vip = GetModel<IVipModel>()->VipInfo();
    const int needed = cfg ? int(*cfg->vipUnlock) : 0, own = vip ? int(*vip->vipLv) : 0;
    const std::int64_t until = Clubs::Model().ClubInfo ? *Clubs::Model().ClubInfo->canSendTime : 0;
    auto* const label = badge.GetBelow<Text>(Inactive::Include);
    badge.GetOrAdd<CanvasGroup>()->blocksRays = false;  // presses go through to the stamp
    badge.SetActive(own < needed || until > GetSystem<IServerClock>()->GetServerTime());
    if (own < needed) return void(label->SetText(Words::Vip(needed)));
    if (badge.ActiveSelf())
      badge.GetOrAdd<TimeLeftUpdate>()->InitData(
          until, [label](const std::string& left, std::chrono::seconds) { label->SetText(left); },
          [badge = Ref(&badge)] {
            if (badge) badge->SetActive(false);
          },
          true);
  }
};
template const PanelClass& PanelOf<UIClubStamp>();

class UIClubStampTip : public SystemView {
  Element<Button> BtnCancel{*this, "BtnCancel"}, BtnSure{*this, "BtnSure"};
  Element<Node> nUserHead{*this, "nUserHead"}, nIcon{*this, "nIcon"};
  Element<Text> lName{*this, "lName"};

  void OnListenButton() override {
    BtnCancel->Click([this] { CloseSelf(); });
    BtnSure->Click([this] {
      const auto sure = Data<UIClubStampTipData>()->sureBack;
      CloseSelf();
      if (sure) sure();
    });
  }
  void OnInit() override {
    const ChatInfo& chat = *Data<UIClubStampTipData>()->data;
    if (chat.itemHelp && chat.itemHelp->stamp) ShowStamp(*nIcon, chat.itemHelp->stamp, *mResLoader);
    lName->SetText(*chat.nickName);
    GetSystem<IUtilSystem>()->CreateUserHead(*nUserHead, chat.picUrl, chat.picUrl2, chat.frame,
                                             chat.sendUserID == GetModel<IAccountModel>()->UserID());
  }
};
template const PanelClass& PanelOf<UIClubStampTip>();
