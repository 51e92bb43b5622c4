#include "api/account.h"
#include "api/plat_system.h"
#include "base/texts.h"
#include "engine/templates.h"
#include "features/clubs/club_chat.h"
#include "features/clubs/club_panels.h"
#include "features/clubs/club_rows.h"
#include "features/clubs/clubs.h"
#include "features/clubs/panel_ids.h"
#include "features/clubs/stamp_tile.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "ui/panels/layer_manager.h"

using PlatEvent::ChatInfo;

namespace {

constexpr int kUnknown = -1;
// The kind of message: 0 text, 1 emoji, 2 a request for coins, 3 a request for a stamp.
int KindOf(const ChatInfo& chat) {
  if (chat.type != ClubChatType::Request) return chat.type == ClubChatType::Emoji ? 1 : 0;
  if (!chat.itemHelp) return kUnknown;
  return chat.itemHelp->itemType == ClubChatItemHelpType::Coin    ? 2
         : chat.itemHelp->itemType == ClubChatItemHelpType::Stamp ? 3
                                                                  : kUnknown;
}

}  // namespace

void UIClubChatItem::Refresh(const msg::Sub<ChatInfo>& chat) {
  constexpr float kHeadX = 285;
  const bool isOwn = chat->sendUserID == GetModel<IAccountModel>()->UserID();
  for (Node* const part : {nUserHead.Get(), lName->node}) part->anchoredPosition.x = isOwn ? kHeadX : -kHeadX;
  if (!head_)
    head_ = GetSystem<IUtilSystem>()->CreateUserHead(*nUserHead, chat->picUrl, chat->picUrl2, chat->frame, isOwn);
  else
    head_->ChangeUserHead(chat->picUrl, chat->picUrl2, chat->frame, isOwn);
  lName->SetText(*chat->nickName);
  const int kind = KindOf(*chat);
  if (kind == kUnknown) return;
  if (std::exchange(kind_, kind) != kind || !cell_) {
    if (cell_) cell_->Destroy();
    cell_ = mResLoader->Instantiate("UIClubChatItemType" + std::to_string(kind), nCell.Get());
  }
  if (auto* const cell = cell_ ? cell_->Get<IClubChatCell>() : nullptr) cell->Refresh(chat, isOwn);
}

namespace {

// Base class of all cells: a bubble beside the writer's picture. The player's own messages have another colour.
class ChatCell : public AbstractMonoController, public IClubChatCell {
 public:
  void Refresh(const msg::Sub<ChatInfo>& chat, bool isOwn) final {
    constexpr float kOffset = 50;
    chat_ = chat;
    Root->anchoredPosition.x = isOwn ? -kOffset : kOffset;
    BgOwn->SetActive(isOwn);
    Show(*chat, isOwn);
  }

 protected:
  virtual void Show(const ChatInfo& chat, bool isOwn) = 0;
  std::int64_t OwnID() const { return GetModel<IAccountModel>()->UserID(); }
  bool CanHelp(const ChatInfo& chat) const {
    return chat.status == ClubHelpStatus::Open && std::ranges::count(chat.process, OwnID()) == 0 &&
           Clubs::Model().CheckIsInClub(chat.sendUserID);
  }
  // Shows COLLECT on the player's own requests. It is grey until the request is fulfilled.
  void ShowCollect(Button& button, const ChatInfo& chat, bool isOwn) const {
    button.Show(isOwn && chat.status != ClubHelpStatus::Collected);
    button.SetInteractable(chat.status == ClubHelpStatus::Filled && !Chat().IsRequesting());
  }
  ClubChat& Chat() const { return *node->GetAbove<ClubChat>(); }
  void Oper(int oper) { Chat().SendOper(oper, chat_->msgID); }

  Element<Node> Root{*this, "Root"}, BgOwn{*this, "BgOwn"};
  msg::Sub<ChatInfo> chat_;
};

std::string TimeText(const std::tm& time) {
  char text[32];
  std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &time);
  return text;
}

// A message with text.
class UIClubChatItemType0 : public ChatCell {
  Element<Text> lText{*this, "lText"}, lTime{*this, "lTime"};
  void Show(const ChatInfo& chat, bool isOwn) override {
    lText->SetText(*chat.chat);
    lTime->SetText(TimeText(GetSystem<IPlatSystem>()->TranLocalTime(chat.sendTime)));
    lTime->SetAnchor(isOwn ? TextAnchor::MiddleRight : TextAnchor::MiddleLeft);
  }
};

// A message with an emoji.
class UIClubChatItemType1 : public ChatCell {
  Element<Image> spEmoji{*this, "spEmoji"};
  void Show(const ChatInfo& chat, bool isOwn) override {
    constexpr float kEmojiOffset = 190;
    Root->anchoredPosition.x = isOwn ? kEmojiOffset - 50 : 50 - kEmojiOffset;
    spEmoji->SetSprite(mResLoader->LoadSync<Sprite>("biaoqing_icon_" + *chat.chat));
  }
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};

// A member's request for coins. Other members can each give some, which costs them nothing.
class UIClubChatItemType2 : public ChatCell {
  Element<Image> spPro{*this, "spPro"};
  Element<Text> lProgress{*this, "lProgress"};
  Element<Node> spFinish{*this, "spFinish"};
  Element<Button> BtnCollect{*this, "BtnCollect"}, BtnHelp{*this, "BtnHelp"};

  void OnListenButton() override {
    BtnHelp->Click([this] { Oper(ClubChatOperType::Help); });
    BtnCollect->Click([this] { Oper(ClubChatOperType::Award); });
  }
  void Show(const ChatInfo& chat, bool isOwn) override {
    const auto cfg = Clubs::System().GetServerHelpCfg(ClubChatItemHelpType::Coin);
    const int needs = cfg ? std::max(1, *cfg->needs) : 1, given = int(chat.process.size());
    lProgress->SetText(FormatText("{0}/{1}", given, needs));
    spPro->SetFill(std::min(1.F, float(given) / float(needs)));
    const bool canHelp = !isOwn && CanHelp(chat);
    BtnHelp->Show(canHelp);
    BtnHelp->SetInteractable(!Chat().IsRequesting());
    ShowCollect(*BtnCollect, chat, isOwn);
    spFinish->SetActive(isOwn ? chat.status == ClubHelpStatus::Collected : !canHelp);
  }
};

// A request for a stamp. A member who has duplicates can give one.
class UIClubChatItemType3 : public ChatCell {
  Element<Text> lStampName{*this, "lStampName"}, lName{*this, "lName"};
  Element<Node> nIcon{*this, "nIcon"}, nFinish{*this, "nFinish"}, nUserHead{*this, "nUserHead"};
  Element<Button> BtnCollect{*this, "BtnCollect"}, BtnHelp{*this, "BtnHelp"};
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);

  void OnListenButton() override {
    BtnCollect->Click([this] { Oper(ClubChatOperType::Award); });
    BtnHelp->Click([this] {
      LayerManager::OpenPanel(Define::C_Layer::LayerID::UIClubStampTip,
                              UIClubStampTipData{.data = chat_, .sureBack = [chat = Ref(&Chat()), id = *chat_->msgID] {
                                                   if (chat) chat->SendOper(ClubChatOperType::Help, id);
                                                 }});
    });
  }
  void Show(const ChatInfo& chat, bool isOwn) override {
    const auto& stamp = chat.itemHelp->stamp;
    if (!stamp) return;
    while (nIcon->ChildCount() > 0) nIcon->Child(0)->Destroy();
    ShowStamp(*nIcon, stamp, *mResLoader);
    lStampName->SetText(StampName(*stamp));
    const bool isFinished = isOwn ? chat.status == ClubHelpStatus::Collected : chat.status != ClubHelpStatus::Open;
    nFinish->SetActive(isFinished);
    BtnHelp->Show(!isOwn && !isFinished);
    BtnHelp->SetInteractable(CanHelp(chat) && CopiesOf(*stamp) >= 2 && !Chat().IsRequesting());
    ShowCollect(*BtnCollect, chat, isOwn);
    const auto& giver = chat.giver;
    nUserHead->SetActive(giver.has());
    lName->SetText(giver ? *giver->nickName : "");
    if (isFinished && giver)
      GetSystem<IUtilSystem>()->CreateUserHead(*nUserHead, giver->picUrl, giver->picUrl2, giver->frame,
                                               giver->userID == OwnID());
  }
};

}  // namespace

void AddClubChatCells() {
  Templates::Add<UIClubChatItemType0>("UIClubChatItemType0");
  Templates::Add<UIClubChatItemType1>("UIClubChatItemType1");
  Templates::Add<UIClubChatItemType2>("UIClubChatItemType2");
  Templates::Add<UIClubChatItemType3>("UIClubChatItemType3");
}
