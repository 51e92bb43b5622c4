#pragma once
// Base class for the panel of a table-wide game. The game runs by itself, as the server has decided.
//
//   class UISocial_10019 : public TableGamePanel {
//     void Begin() override;  // shows the start
//     Task<> Run() override;  // plays the game to its end
//   };
//
// The layout needs the part "table_game".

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
  void RollOwnWin(std::int64_t to, float seconds = 0.6F);  // updates the win that this player has so far
  std::int64_t OwnWin() const { return own_; }
  Task<> ShowBanner(std::string words, float seconds = 2);  // shows a text on the layout's "Banner"
  // Shows a number beside a player's picture.
  void ShowCount(const Slot2::TCbUser& user, int count);

  // Returns the players in the order of their pictures. This player is always the first.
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
  std::map<std::int64_t, Ref<Node>> heads_;  // pictures of the visible players, by user ID

  void OnListenButton() override;
  void OnOpen() override;
  void ShowPlayers();
  Task<> RunToEnd();
  void AskToLeave();
};

// Shows the game until its end, and returns false if the player has left early. The caller closes the panel.
template <class Panel>
Task<bool> ShowTableGame(msg::Sub<Slot2::TCbResult> result, msg::Any play, bool isReplay) {
  TableGameData data;
  data.result = std::move(result), data.play = std::move(play);
  data.isReplay = isReplay;
  // The wait also ends when the player leaves the machine.
  data.closed = std::make_shared<Promised<bool>>(*SlotGameNet::Instance);
  const auto closed = data.closed;
  UIKit::OpenPanel<Panel>(UILevel::SocialUI, std::move(data));
  co_return co_await *closed;
}
