#pragma once

#include "api/bases.h"
#include "engine/element.h"
#include "engine/frame.h"
#include "features/tablemates/chat_system.h"
#include "features/tablemates/player_model.h"

// Somebody at the table has said or won something, or got a like: what his seat shows for a while.
struct SeatNewsEvent {
  int viewSeatID = 0;
  std::string picture, text;
  std::string line;    // the same for who sees no seats: with the names
  bool isTop = false;  // the greatest of wins: the others' heads pale as long as it is shown

  static constexpr double kStays = 4;  // seconds that it is seen
  static void Pale(Node& head, bool isPale) { head.GetOrAdd<CanvasGroup>()->alpha = isPale ? 0.4F : 1; }
};

// The others at the table, as small as they fit above a machine's buttons. A press shows them larger.
class UIThemeUser : public AbstractMonoController {
  void OnInit() override;
  void OnListenEvent() override;
  void OnFrame() override;
  void ShowAll();
  Task<> ShowWin(std::int64_t userID, int view);
  void Say(const ChatMsgData& line);
  void ShowNews(const SeatNewsEvent& news);

  static constexpr int kOthers = 4;
  // By their places on the screen.
  Elements<Node> free_{*this, "Seat{}/Free", kOthers, 1}, heads_{*this, "Seat{}/Head", kOthers, 1};
  Elements<Image> marks_{*this, "Seat{}/Mark", kOthers, 1};
  Element<Button> BtnTable{*this, "BtnTable"}, BtnChat{*this, "BtnChat"};
  Element<Node> News{*this, "News"};
  std::array<std::pair<std::int64_t, int>, kOthers> shown_{};  // who is seen there, and in which frame
  std::array<TimerId, kOthers> clearing_;
  TimerId clearingLine_, clearingTop_;
  enum class Shows { Nothing, Win, TopWin };
  std::array<Shows, kOthers + 1> shows_{};  // each seat, the player's own first
};
