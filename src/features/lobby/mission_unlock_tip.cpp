// The bubble that points at a button in the lobby or beside the reels.

#include "features/lobby/mission_unlock_tip.h"
#include "api/level_model.h"
#include "base/texts.h"
#include "ui/panels/abstract_view.h"
#include "ui/panels/panel_classes.h"

class MissionUnlockTip : public AbstractView {
  Element<Node> root{*this, "root"}, lobby{*this, "lobby"}, game{*this, "game"};
  Element<Node> lobbyl{*this, "lobbyl"}, lobbyr{*this, "lobbyr"}, lobbyb{*this, "lobbyb"};
  Element<Text> lobbyTl{*this, "lobbyTl"}, lobbyTr{*this, "lobbyTr"}, lobbyTb{*this, "lobbyTb"}, gameT{*this, "gameT"};
  Element<Button> mask{*this, "mask"};

  void OnListenButton() override {
    mask->Click([this] { CloseSelf(); });
  }

  void OnOpen() override {
    constexpr float kGrowTime = 0.4F;
    const auto data = Data<MissionUnlockTipData>();
    const bool isInLobby = data->SceneType == MissionUnlockTipData::SceneType::Lobby;
    WriteTexts(*data);
    const Vec2 at = root->Parent()->FromWorld(data->worldPos);
    root->SetLocalPosition(isInLobby ? PlaceBubble(*data, at) : PlaceInMachine(at));
    game->SetActive(!isInLobby);
    lobby->SetActive(isInLobby);
    Node& bubble = isInLobby ? *lobby : *game;
    bubble.scale = {0, 0, 1};
    ScaleTo(bubble, 1, kGrowTime)->SetEase(Ease::OutBack);
    if (data->bAutoClose) After(data->fWatiTime, [this] { CloseSelf(); });
  }

  void WriteTexts(const MissionUnlockTipData& data) {
    const int level = GetModel<ILevelModel>()->GetModuleLimitLv(Define::C_UILobby::LobbyBtnIDEnum(data.LockTipType));
    const bool isLevelMissing = data.tips.empty() && level >= 0;
    const std::string tip = isLevelMissing ? FormatText("REACH LEVEL {0}\nTO UNLOCK", level) : data.tips;
    for (Text* text : {lobbyTl.Get(), lobbyTr.Get(), lobbyTb.Get()}) text->SetText(tip);
    gameT->SetText(isLevelMissing ? FormatText("REACH LEVEL {0} TO UNLOCK", level) : data.tips);
  }

  // Shows the bubble that fits the button's side of the screen. Returns the bubble's position.
  Vec2 PlaceBubble(const MissionUnlockTipData& data, Vec2 at) {
    const bool isRight = at.x > 0;
    lobbyl->SetActive(isRight && !data.bBottom);
    lobbyr->SetActive(!isRight && !data.bBottom);
    lobbyb->SetActive(data.bBottom);
    return at + data.Offset + Vec2{isRight ? 95.F : 88.F, 90};
  }

  // Beside the reels, the bubble opens towards the middle of the screen. Returns its position.
  Vec2 PlaceInMachine(Vec2 at) {
    constexpr float kDistance = 180;
    if (at.x > 0) return {at.x - kDistance, at.y};
    for (Node* const part : game->Children()) part->anchoredPosition.x *= -1;
    return {at.x + kDistance, at.y};
  }
};
template const PanelClass& PanelOf<MissionUnlockTip>();
