#pragma once
// A player without patience, who presses whatever can be pressed, wherever he is, while the connection fails him.

#include <climits>
#include <deque>
#include <random>

#include "engine/folders.h"
#include "engine/node.h"
#include "game_fixture.h"

class BaseUDSocket;

struct RestlessPlayer : WholeGame {
  const int seed = Wanted("SEED", 1);
  const bool isTalkative = Wanted("TALK", 0) != 0;
  const int loudFrom = Wanted("LOUD", INT_MAX);  // the second from which the game's log is printed
  std::mt19937 chance{unsigned(seed)};
  std::shared_ptr<BaseUDSocket> link;
  const std::string folder = Folders::Persistent();
  std::deque<std::string> done;  // of late

  RestlessPlayer();
  int Any(int below) { return int(chance() % unsigned(below)); }
  template <class T>
  T Any(const std::vector<T>& of) {
    return of[std::size_t(Any(int(of.size())))];
  }
  void Note(const std::string& what);
  std::string Story() const;

  static Vec2 Middle(const Node& node);
  static bool IsOnScreen(Vec2 at);
  // What can be used, each with what a press in its middle meets.
  static std::vector<std::pair<Node*, Node*>> Usable();
  static bool IsCovered(const Node& node, const Node* hit) { return !hit || (hit != &node && !hit->IsBelow(&node)); }
  static std::vector<Node*> Offered();
  static std::string Named(const Node& node);
  static std::string PathOf(const Node& node);
  void Press(const Node& node);

  void PressTogether(const Node& one, const Node& other);
  void Hold(const Node& node);

  // For a moment or for days. Phones cut the connection of what they put aside.
  void PutThePhoneAside();

  void DoAnything();

  // Presses what leads on, rather than anything; so does a player who wants to get somewhere.
  bool GetsTo(const std::function<bool()>& there, const std::vector<std::string_view>& way);
  static constexpr std::string_view kOut[] = {"BtnClose",    "btn_close", "closeBtn", "CloseBtn", "btnSure",
                                              "BtnLater",    "BtnLogin",  "Back",     "Exit",     "BtnAutoSpinStop",
                                              "ButtonClose", "Close",     "cha",      "BtnMenu"};
  bool InLobby() const;
  bool CanBePressed(std::string_view name) const;
  // For more than a moment: some pop-ups there lead into a machine.
  bool GetsToTheLobby();
  // Where a turn is over and the next one can begin.
  bool IsIdle() const;
  static std::string AtMachine();
  // He may press his way out again before the turn is over, and then goes in once more.
  bool IsIdleAt(const std::string& entry);
  bool SpinsOnceAt(const std::string& entry);
  // Rounds in one feature, which `open` opens whenever he is in the lobby. That is there once `lobby` is seen.
  struct Feature {
    std::string events;
    std::string_view lobby;
    std::function<void()> open, after = {};       // after each round
    std::vector<std::string_view> harmless = {};  // refusals that he may provoke, and is told of
  };
  void AlwaysFindsBackFrom(const Feature& feature);
  static std::string Written(std::int64_t coins);
  std::string Situation() const override { return Told(); }
  std::string Told() const;

 private:
  bool isExplained_ = false;
};
