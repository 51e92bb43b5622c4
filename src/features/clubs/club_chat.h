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
  void Ask(int oper, std::int64_t entry);        // ClubChatOperType: helps, or collects what others gave
  void ShowLeft();                               // shows what was collected so far, when the page closes
  bool IsAsking() const { return bool(asks_); }  // true until the reply; the entries' buttons are off

 private:
  void OnListenButton() override;
  void OnListenEvent() override;

  // --- Showing the chat ---
  void Choose(EnumClubChatSort sort);
  void ToggleSorts();
  void Add(const PlatEvent::Rsp_SyncClubChat& change);
  void ShowHelpButtons();
  void ShowLimits();

  // --- Collecting what others gave, one after the other ---
  void CollectAll();
  void CollectNext();
  void Took(const PlatEvent::Rsp_OperClubChat& answer);
  void ShowGathered();
  void GoOn(const msg::Sub<PlatEvent::RewardInfo>& stamps);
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
  bool collectsAll_ = false;
  std::vector<msg::Sub<PlatEvent::RewardInfo>> gathered_;
  msg::Sub<PlatEvent::RewardInfo> lastStamps_;  // until it is checked whether they have completed a book
  ButtonRequest asks_{*this, PlatEvent::OPER_CLUB_CHAT, {&BtnCollect}};
};
