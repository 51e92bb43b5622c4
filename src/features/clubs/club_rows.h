#pragma once
// Rows for the lists of clubs, members and chat messages.

#include "api/base_classes.h"
#include "api/util.h"
#include "engine/element.h"
#include "protocol/Club.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"

// A recommended club, with a button to join it.
class UIClubItemRecommend : public AbstractMonoController {
 public:
  void Refresh(const PlatEvent::ClubInfo& club);

 private:
  void OnListenButton() override;
  Element<Button> joinButton{*this, "joinButton"};
  Element<Text> clubName{*this, "clubName"}, peopleNum{*this, "peopleNum"}, levelNum{*this, "levelNum"};
  Element<Image> clubIcon{*this, "clubIcon"}, clubImage{*this, "clubImage"};
  ButtonRequest join_{*this, PlatEvent::OPER_CLUB_INFO, {&joinButton}};
  std::int64_t clubID_ = 0;
};

class UIClubItemInvation : public AbstractMonoController {
 public:
  void Refresh(const PlatEvent::ClubInvitedInfo& invitation);

 private:
  void OnListenButton() override;
  Element<Button> agreeButton{*this, "agreeButton"}, disAgreeButton{*this, "disAgreeButton"};
  Element<Text> joinText{*this, "joinText"}, clubName{*this, "clubName"}, peopleNum{*this, "peopleNum"},
      levelNum{*this, "levelNum"}, clubSign{*this, "clubSign"};
  Element<Image> clubIcon{*this, "clubIcon"}, clubImage{*this, "clubImage"};
  ButtonRequest answer_{*this, PlatEvent::OPER_CLUB_INVITE, {&agreeButton, &disAgreeButton}};
  std::int64_t clubID_ = 0;
};

class UIClubItemMember : public AbstractMonoController {
 public:
  void Refresh(const msg::Sub<PlatEvent::ClubMemberInfo>& member, std::int64_t highestPoints);

 private:
  void OnListenButton() override;
  void onClickMember();
  Element<Node> BgOwn{*this, "BgOwn"}, nUserHead{*this, "nUserHead"};
  Elements<Node> roles_{*this, "Role{}", 3};  // badges: leader, admin, best member
  Element<Text> lLevel{*this, "lLevel"}, lName{*this, "lName"}, lState1{*this, "lState1"}, lState2{*this, "lState2"},
      lPointNum{*this, "lPointNum"}, lHelpNum{*this, "lHelpNum"};
  Element<Button> BtnDetails{*this, "BtnDetails"};
  msg::Sub<PlatEvent::ClubMemberInfo> data_;
  IUserHead* head_ = nullptr;
};

// A message in the chat. Its content is shown by an IClubChatCell, which depends on the kind of message.
class UIClubChatItem : public AbstractMonoController {
 public:
  void Refresh(const msg::Sub<PlatEvent::ChatInfo>& chat);

 private:
  Element<Node> nUserHead{*this, "nUserHead"}, nCell{*this, "nCell"};
  Element<Text> lName{*this, "lName"};
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
  Ref<Node> cell_;
  int kind_ = -1;
  IUserHead* head_ = nullptr;
};

// Shows the content of a chat message. The player's own messages are on the right.
struct IClubChatCell {
  virtual void Refresh(const msg::Sub<PlatEvent::ChatInfo>& chat, bool isOwn) = 0;

 protected:
  ~IClubChatCell() = default;
};
void AddClubChatCells();
