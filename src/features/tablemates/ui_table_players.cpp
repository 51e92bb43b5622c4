#include "features/tablemates/ui_table_players.h"

#include "api/account.h"
#include "api/answers.h"
#include "api/connection.h"
#include "api/level.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/panels/game.h"
#include "api/plat_net.h"
#include "api/profile.h"
#include "api/profile_model.h"
#include "api/util.h"
#include "base/numbers.h"
#include "engine/draw/art.h"
#include "engine/templates.h"
#include "features/tablemates/ui_theme_user.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "slot/events/table.h"
#include "ui/coins/coins.h"
#include "ui/panels/awaited.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/fit_picture.h"
#include "ui/words.h"

// Who sits at the table. One of them can be looked at, and liked.
class UITablePlayers : public SystemView {
  static constexpr int kSeats = 5;
  Elements<Node> seats_{*this, "Seat{}", kSeats};
  Element<Button> BtnClose{*this, "BtnClose"}, BtnChat{*this, "BtnChat"}, BtnZan{*this, "BtnZan"},
      BtnView{*this, "BtnView"}, BtnMaskDetail{*this, "BtnMaskDetail"};
  Element<Node> nUserDetail{*this, "nUserDetail"}, nUserHead{*this, "nUserHead"}, nRank{*this, "nRank"};
  Element<Image> spCountry{*this, "spCountry"}, spVip{*this, "spVip"};
  Element<Text> lName{*this, "lName"}, lCountry{*this, "lCountry"}, lLevel{*this, "lLevel"}, lCoin{*this, "lCoin"},
      lZan{*this, "lZan"};
  std::array<TimerId, kSeats> clearing_;
  TimerId clearingTop_;
  Element<Node> nWaits{*this, "nWaits"};
  Awaited details_{*this, nWaits, [this] { GetNet<IPlatNet>()->RsqGetUserStatsInfo(asked_); }};
  TimerId unanswered_;
  std::int64_t asked_ = 0;                        // whose details are wanted
  msg::Sub<PlatEvent::UserStatsInfo> statsInfo_;  // and have come

  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    BtnChat->Click([] { ChatSystem::Instance().OpenUIChat(); });
    BtnMaskDetail->Click([this] { HideHeadDetail(); });
    for (int i = 0; i < kSeats; ++i) seats_[i]->Find("BtnHead")->Get<Button>()->Click([this, i] { ShowHeadDetail(i); });
    BtnZan->Click([this] {
      if (!statsInfo_ || !ChatSystem::Instance().SendLike(asked_)) return;
      lZan->SetText(std::to_string(++statsInfo_->userBaseInfo->likeCount.value));
    });
    BtnView->Click([this] {
      if (!statsInfo_) return;
      const auto shown = statsInfo_;
      HideHeadDetail();
      LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyUserInfo,
                              UILobbyUserInfoData{.type = UILobbyUserInfoType::Other, .extraMsg = shown});
    });
  }
  void CloseButton() override { CloseSelf(); }

  void OnListenEvent() override {
    Listen<OnPlayerEnterEvent>([this](const OnPlayerEnterEvent&) { ShowAll(); });
    Listen<OnPlayerLeaveEvent>([this](const OnPlayerLeaveEvent& event) {
      if (event.nUserID == asked_) HideHeadDetail();
      After(0, [this] { ShowAll(); });
    });
    Listen<SeatNewsEvent>([this](const SeatNewsEvent& event) { ShowNews(event); });
    Listen<RspRspExceptionEvent>([this](const RspRspExceptionEvent& event) {
      if (event.Msg->cmd == PlatEvent::GET_USER_STATS_INFO) HideHeadDetail();
    });
    Listen<RspGetUserStatsInfoEvent>([this](const RspGetUserStatsInfoEvent& event) {
      const auto& stats = event.UserStatsInfo;
      if (asked_ != 0 && stats && stats->userBaseInfo && stats->userBaseInfo->userID == asked_) UpdateUserDetail(stats);
    });
  }

  void OnInit() override {
    HideHeadDetail();
    for (auto& seat : seats_) seat->Find("News")->SetActive(false);
    ShowAll();
  }

  void ShowAll() {
    constexpr int kLongest = 15;
    for (int i = 0; i < kSeats; ++i) {
      const PlayerDataRef player = PlayerModel::Instance().GetPlayerInfoByViewID(i);
      const Node& seat = *seats_[i];
      seat.Find("nInvite")->SetActive(!player);
      seat.Find("nNormal")->SetActive(player != nullptr);
      if (!player) continue;
      const bool isSelf = player->userID == GetModel<IAccountModel>()->UserID();
      const Ref<IUtilSystem> util = GetSystem<IUtilSystem>();
      util->CreateUserHead(*seat.FindDeep("Head"), player->headUrl, player->picUrl, player->Frame(), isSelf);
      seat.FindDeep("Name")->Get<Text>()->SetText(IUtil::GetFitSubStringByLen(player->nickName, kLongest));
      auto& flag = *seat.FindDeep("Flag")->Get<Image>();
      const std::string country = isSelf ? GetModel<IProfileModel>()->Country() : player->ipLocation;
      flag.Show(!country.empty());
      util->ShowUserCountryImg(country, &flag, KeepSize(flag));
    }
  }

  void ShowNews(const SeatNewsEvent& news) {
    if (news.viewSeatID < 0 || news.viewSeatID >= kSeats) return;
    const Ref<Node> bubble = seats_[news.viewSeatID]->Find("News");
    bubble->SetActive(true);
    bubble->FindDeep("Picture")->Get<Image>()->SetSprite(StandInSprite(news.picture));
    bubble->FindDeep("Words")->Get<Text>()->SetText(news.text);
    TimerId& clearing = clearing_[std::size_t(news.viewSeatID)];
    Cancel(clearing);
    clearing = After(SeatNewsEvent::kStays, [bubble] { bubble->SetActive(false); });
    if (!news.isTop) return;
    PaleOthers(news.viewSeatID);
    Cancel(clearingTop_);
    clearingTop_ = After(SeatNewsEvent::kStays, [this] { PaleOthers(kNobody); });
  }
  // The player himself never does.
  static constexpr int kNobody = -1;
  void PaleOthers(int winner) {
    for (int i = 1; i < kSeats; ++i)
      SeatNewsEvent::Pale(*seats_[i]->FindDeep("Head"), winner != kNobody && i != winner);
  }

  // --- One of them ---

  void ShowHeadDetail(int view) {
    const PlayerDataRef player = PlayerModel::Instance().GetPlayerInfoByViewID(view);
    if (!player) return;
    if (view == 0) return void(LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyUserInfo));
    asked_ = player->userID;
    nWaits->SetActive(true);
    details_.Ask();
    unanswered_ = After(kLatestAnswer, [this] { HideHeadDetail(); });
  }
  void EndWait() {
    Cancel(unanswered_);
    details_.Came();
    nWaits->SetActive(false);
  }
  void HideHeadDetail() {
    EndWait();
    asked_ = 0;
    statsInfo_ = nullptr;
    nUserDetail->SetActive(false);
  }
  void UpdateUserDetail(const msg::Sub<PlatEvent::UserStatsInfo>& stats) {
    constexpr int kLongest = 15, kDigits = 15;
    EndWait();
    statsInfo_ = stats;
    const PlatEvent::UserBaseInfo& base = *stats->userBaseInfo;
    const Ref<IUtilSystem> util = GetSystem<IUtilSystem>();
    util->CreateUserHead(*nUserHead, base.picUrl, base.picUrl2, std::max(0, *base.frame));
    lName->SetText(IUtil::GetFitSubStringByLen(*base.nickName, kLongest));
    lLevel->SetText("LV  " + std::to_string(base.lv));
    lCoin->SetText(Coins::TransGoldValue(stats->biggestWin, kDigits));
    lZan->SetText(std::to_string(base.likeCount));
    util->ShowUserVipImg(base.vipLv, spVip.Get(), 1, KeepSize(*spVip));
    util->ShowUserCountryImg(base.ipInfo, spCountry.Get(), KeepSize(*spCountry));
    util->ShowUserCountryLocation(base.ipInfo, lCountry.Get());
    const bool hasRank =
        Templates::Known("UserRank") && !GetSystem<ILobbySystem>()->GetIsLock(Define::C_UILobby::LobbyBtnIDEnum::Rank);
    nRank->SetActive(hasRank);
    if (hasRank) util->CreateUserRank(*nRank, base.rankDan);
    nUserDetail->SetActive(true);
  }
};

void OpenTablePlayers() { UIKit::OpenPanel<UITablePlayers>(UILevel::PopUI); }
