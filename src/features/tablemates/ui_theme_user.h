#pragma once

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/frame.h"
#include "features/tablemates/chat_system.h"
#include "features/tablemates/table_seat.h"

// The row of seats at the table. Each seat shows for some seconds what its player says or wins.
class UIThemeUser : public AbstractMonoController {
  static constexpr int kMaxSeats = 6;
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void FitSeats();
  void ShowAll();
  void Press(int view);
  void ShowChat(const ChatMsgData& line);
  Task<> ShowWin(std::int64_t userID, int view);
  void FadeOthers(int view, bool isFaded);
  void FlyHeart(int from, int to);

  // The seats, in the order of the row. The first one is that of this device's player.
  Elements<TableSeat> seats_{*this, "Seat{}", kMaxSeats};
  int seatCount_ = 0;  // seats at this table
  Element<Node> Rows{*this, "Rows"}, nUserDetail{*this, "nUserDetail"};
  Element<Button> BtnChat{*this, "BtnChat"};
  Prototype<Node> pbHeart{*this, "pbHeart"};
  using Looks = std::tuple<std::int64_t, int, std::string>;  // a player's ID, frame and country
  std::array<Looks, kMaxSeats> shown_;
  enum class Shows { Nothing, Win, TopWin };
  std::array<Shows, kMaxSeats> showing_{};
};
