#pragma once
// A table's common game, over the whole screen. Its course has come whole from the server, and runs by itself. The
// layout has the part "table_game", and may have "table_faces" with the name "Faces".
//
//   class UISocial_10019 : public TableGamePanel {
//     void Begin() override;  // all that stands there
//     Task<> Run() override;  // until it is over
//   };

#include "protocol/ThemeCommon/table_games.msg.h"
#include "slot/net/slot_game_net.h"
#include "ui/panels/abstract_view.h"

struct TableGameData : UIPanelData {
  msg::Sub<Slot2::TCbResult> result;
  msg::Any play;
  bool isReplay = false;
  std::shared_ptr<Promised<bool>> closed;
};

class TableGamePanel : public AbstractView {
 protected:
  const Slot2::TCbResult& Result() const { return *result_; }
  template <class T>
  msg::Sub<T> Course() const {
    return play_.template as<T>();
  }
  const Slot2::TCbUser& UserAt(int seat) const { return *Result().users.at(std::size_t(seat)); }
  bool IsOwn(const Slot2::TCbUser& user) const;
  void RollOwnWin(std::int64_t to, float seconds = 0.6F);  // what he has won by now
  std::int64_t OwnWin() const { return own_; }
  Task<> ShowBanner(std::string words, float seconds = 2);  // on the layout's "Banner"
  // Beside his head, so many of whatever the layout's caption of the players says; those who aren't seen have none.
  void ShowCount(const Slot2::TCbUser& user, int count);

  // Returns them in the order of their heads: as the server names them, but the player and the first one change places.
  virtual std::vector<msg::Sub<Slot2::TCbUser>> Players() const;
  virtual void Begin() = 0;
  virtual Task<> Run() = 0;

 private:
  Element<Text> textOwnWin{*this, "TextOwnWin"};
  Element<Button> btn_close{*this, "btn_close"};
  Elements<Node> players{*this, "Player{}", 6};
  msg::Sub<Slot2::TCbResult> result_;
  msg::Any play_;
  std::int64_t own_ = 0;
  std::map<std::int64_t, Ref<Node>> heads_;  // of those who are seen

  void OnListenButton() override;
  void OnOpen() override;
  void ShowPlayers();
  Task<> RunToEnd();
  void AskToLeave();
};

// False when he has left it. It stays open until it is closed.
template <class Panel>
Task<bool> ShowTableGame(msg::Sub<Slot2::TCbResult> result, msg::Any play, bool isReplay) {
  TableGameData data;
  data.result = std::move(result), data.play = std::move(play);
  data.isReplay = isReplay;
  data.closed = std::make_shared<Promised<bool>>(*SlotGameNet::Instance);  // nobody waits once the machine is left
  const auto closed = data.closed;
  UIKit::OpenPanel<Panel>(UILevel::SocialUI, std::move(data));
  co_return co_await *closed;
}
