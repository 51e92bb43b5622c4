#pragma once

#include "api/bases.h"
#include "engine/element.h"
#include "engine/frame.h"
#include "features/tablemates/chat_system.h"
#include "features/tablemates/player_model.h"

// Who sits at the table: a row of seats, the player's own first. Each shows for a while what is said or won there.
class UIThemeUser : public AbstractMonoController {
  static constexpr int kSeats = 5;
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void ShowAll();
  void ShowSeat(int view);
  void Press(int view);
  void Say(const ChatMsgData& line);
  Task<> ShowWin(std::int64_t userID, int view);
  void Tell(int view, const std::string& picture, const std::string& words = {});
  void PaleOthers(int view, bool isPale);
  void FlyHeart(int from, int to);

  // By their places on the screen.
  Elements<Node> seats_{*this, "Seat{}", kSeats};
  Element<Node> Rows{*this, "Rows"}, nUserDetail{*this, "nUserDetail"};
  Element<Button> BtnChat{*this, "BtnChat"};
  Prototype<Node> pbHeart{*this, "pbHeart"};
  std::array<std::pair<std::int64_t, int>, kSeats> shown_{};  // who is seen there, and in which frame
  std::array<TimerId, kSeats> clearing_;
  enum class Shows { Nothing, Win, TopWin };
  std::array<Shows, kSeats> shows_{};
};
