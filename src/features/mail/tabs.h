#pragma once
// The inbox's tabs for wins of table-wide games and for community pages. Each class manages its own part of the page.

#include "api/base_classes.h"
#include "engine/element.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"

namespace PlatEvent {
struct Rsp_CollectSocialWin;
struct TriggerWin;
}  // namespace PlatEvent

// Wins of games that all players of a machine play together. A win can be collected when its game is over.
class SocialWins : public AbstractMonoController {
 public:
  void Build();
  void ShowTip(bool finished, const msg::Sub<PlatEvent::TriggerWin>& win, const Node& row);
  void HideTips();
  std::function<void()> closeInbox;

 private:
  void OnListenButton() override;
  void OnListenEvent() override;
  void ShowCollectAll();
  void Collected(const PlatEvent::Rsp_CollectSocialWin& answer);

  Element<Node> ContentSocial{*this, "ContentSocial"}, tipSocialProgress{*this, "tipSocialProgress"},
      tipSocialFinish{*this, "tipSocialFinish"}, tipSocialDialog{*this, "tipSocialDialog"};
  Element<Button> collectAllSocial{*this, "collectAllSocial"}, tipSociallBtn{*this, "tipSociallBtn"},
      BtnView{*this, "tipSocialFinish/BtnView"}, BtnCollect{*this, "tipSocialFinish/BtnCollect"};
  Element<Node> collectAllSocialGrey{*this, "collectAllSocialGrey"}, Empty{*this, "nSocialDown/Empty"};
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
  msg::Sub<PlatEvent::TriggerWin> chosen_;
  ButtonRequest collecting_{*this, PlatEvent::COLLECT_SOCIAL_WIN, {&collectAllSocial, &BtnCollect}};
};

// The game's pages in social networks. The first visit to each brings a reward.
class CommunityPages : public AbstractMonoController {
 public:
  void Build();

 private:
  void OnListenEvent() override;
  void Visit(int type);

  Element<Node> ContentCommunity{*this, "ContentCommunity"};
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
  std::map<int, Ref<Node>> marks_;  // marks of pages with an unclaimed reward, by type
  int visited_ = 0;                 // type of the page that the player is visiting; 0: none
};
