#pragma once
// A simulated player who presses anything that can be pressed. Meanwhile, the connection breaks from time to time.

#include <climits>
#include <deque>
#include <random>

#include "engine/folders.h"
#include "engine/node.h"
#include "game_fixture.h"

class BaseUDSocket;

struct MonkeyPlayer : GameFixture {
  const int seed = EnvNumber("SEED", 1);
  const bool isTalkative = EnvNumber("TALK", 0) != 0;
  const int loudFrom = EnvNumber("LOUD", INT_MAX);  // second of the test from which on the game's log is printed
  std::mt19937 chance{unsigned(seed)};
  std::shared_ptr<BaseUDSocket> link;
  const std::string folder = Folders::Persistent();
  std::deque<std::string> done;  // the player's last actions, for failure messages

  MonkeyPlayer();
  int Any(int below) { return int(chance() % unsigned(below)); }
  template <class T>
  T Any(const std::vector<T>& of) {
    return of[std::size_t(Any(int(of.size())))];
  }
  void Note(const std::string& what);
  std::string Story() const;

  static Vec2 Middle(const Node& node);
  static bool IsOnScreen(Vec2 at);
  // Returns all usable controls, each with the node that a press on the control's middle reaches. This is another node
  // if the control is covered.
  static std::vector<std::pair<Node*, Node*>> Usable();
  static bool IsCovered(const Node& node, const Node* hit) { return !hit || (hit != &node && !hit->IsBelow(&node)); }
  static std::vector<Node*> Offered();
  static std::string Named(const Node& node);
  static std::string PathOf(const Node& node);
  void Press(const Node& node);

  void PressTogether(const Node& one, const Node& other);
  void Hold(const Node& node);

  // Pauses the game for a random time, from seconds to days. Phones close the connection of a paused game.
  void PutThePhoneAside();

  void DoAnything();

  // Presses buttons until `there` returns true. `way`: names of the buttons that lead there. Returns false after 3,000
  // seconds.
  bool GetsTo(const std::function<bool()>& there, const std::vector<std::string_view>& way);
  static constexpr std::string_view kExitButtons[] = {
      "BtnClose", "btn_close", "closeBtn",        "CloseBtn",    "btnSure", "BtnLater", "BtnLogin",
      "Back",     "Exit",      "BtnAutoSpinStop", "ButtonClose", "Close",   "cha",      "BtnMenu"};
  bool InLobby() const;
  bool CanBePressed(std::string_view name) const;
  // Returns to the lobby and stays there for a moment, because some pop-ups lead from the lobby into a machine.
  bool GetsToTheLobby();
  // Returns true if the player is in a machine whose turn is over, so that the next one can begin.
  bool IsIdle() const;
  static std::string AtMachine();
  // Enters the machine, if necessary. Returns true once the player can spin.
  bool IsIdleAt(const std::string& entry);
  // `presses`: how often SPIN is pressed if nothing happens.
  bool SpinsOnceAt(const std::string& entry, int presses = 2);
  // A feature to be tested. `lobby` is the name of an element that is visible once the lobby is ready.
  struct Feature {
    std::string events;
    std::string_view lobby;
    std::function<void()> open, after = {};  // `after` is called after each minute of random presses
    // Texts of errors that are expected: the gateway refuses a request, and the game tells the player so.
    std::vector<std::string_view> harmless = {};
  };
  void AlwaysFindsBackFrom(const Feature& feature);
  static std::string CoinsOnScreen(std::int64_t coins);
  std::string Situation() const override { return Told(); }
  std::string Told() const;

 private:
  bool isExplained_ = false;
};
