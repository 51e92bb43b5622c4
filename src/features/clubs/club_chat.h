#pragma once

#include "api/base_classes.h"
#include "engine/element.h"
#include "features/clubs/club_model.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"

namespace PlatEvent {
struct RewardInfo;
}

// The chat on the club's page, with the members' requests for help.
class ClubChat : public AbstractMonoController {
 public:
  void Build();
  void SendOper(int oper, std::int64_t msgID);  // `oper`: a ClubChatOperType
  void ShowRemaining();                         // called when the page closes: shows the rewards collected so far
  bool IsRequesting() const { return bool(request_); }  // true until the server's reply; the messages' buttons are off

 private:
  void OnListenButton() override;
  void OnListenEvent() override;

  // --- Showing the chat ---
  void Choose(EnumClubChatSort sort);
  void ToggleSorts();
  void Add(const PlatEvent::Rsp_SyncClubChat& change);
  void ShowHelpButtons();
  void ShowLimits();

  // --- Collecting the members' gifts, one request after the other ---
  void CollectAll();
  void CollectNext();
  void OnReply(const PlatEvent::Rsp_OperClubChat& answer);
  static void KeepUnseen(const std::vector<msg::Sub<PlatEvent::RewardInfo>>& gifts);
  void ShowCollected();
  void ContinueAfterPanel(const msg::Sub<PlatEvent::RewardInfo>& stamps);
  void ShowBook(const std::function<void()>& next);
  void ShowHelped(int addHelp);

  Element<Node> ScrollChat{*this, "ScrollChat"}, nNothing{*this, "nNothing"}, nOtherSort{*this, "nOtherSort"},
      nOtherRequest{*this, "nOtherRequest"}, nSortUpArrow{*this, "nSortUpArrow"},
      nSortDownArrow{*this, "nSortDownArrow"}, pbHelpTip{*this, "pbHelpTip"};
  Element<InputField> InputChatMsg{*this, "InputChatMsg"};
  Element<Text> lSortSelect{*this, "lSortSelect"}, lSortTip{*this, "lSortTip"};
  Element<Button> BtnSend{*this, "BtnSend"}, BtnEmoji{*this, "BtnEmoji"}, BtnSort{*this, "BtnSort"},
      BtnSortAll{*this, "BtnSortAll"}, BtnSortChat{*this, "BtnSortChat"}, BtnSortRequest{*this, "BtnSortRequest"},
      BtnRequest{*this, "BtnRequest"}, BtnCollect{*this, "BtnCollect"}, BtnCoin{*this, "BtnCoin"},
      BtnStamp{*this, "BtnStamp"};

  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
  EnumClubChatSort sort_ = EnumClubChatSort::All;
  bool isCollectingAll_ = false;
  std::vector<msg::Sub<PlatEvent::RewardInfo>> collected_;
  // The stamps received last. ShowBook checks whether they have completed a book of the album.
  msg::Sub<PlatEvent::RewardInfo> lastStamps_;
  ButtonRequest request_{*this, PlatEvent::OPER_CLUB_CHAT, {&BtnCollect}};
};
