#pragma once
// An impatient player, who presses anything that can be pressed, while the connection breaks now and then.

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
  const int loudFrom = EnvNumber("LOUD", INT_MAX);  // the second from which the game's log is printed
  std::mt19937 chance{unsigned(seed)};
  std::shared_ptr<BaseUDSocket> link;
  const std::string folder = Folders::Persistent();
  std::deque<std::string> done;  // the last steps, for failure messages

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
  // Returns all usable controls, each with the node that a press on its middle hits.
  static std::vector<std::pair<Node*, Node*>> Usable();
  static bool IsCovered(const Node& node, const Node* hit) { return !hit || (hit != &node && !hit->IsBelow(&node)); }
  static std::vector<Node*> Offered();
  static std::string Named(const Node& node);
  static std::string PathOf(const Node& node);
  void Press(const Node& node);

  void PressTogether(const Node& one, const Node& other);
  void Hold(const Node& node);

  // Pauses the game, for seconds or days. Phones cut the connection of paused games.
  void PutThePhoneAside();

  void DoAnything();

  // Presses the first visible button of `way`, until `there` returns true. If none is visible, presses any other button
  // now and then. Returns false if `there` isn't true within 3,000 seconds.
  bool GetsTo(const std::function<bool()>& there, const std::vector<std::string_view>& way);
  static constexpr std::string_view kExitButtons[] = {
      "BtnClose", "btn_close", "closeBtn",        "CloseBtn",    "btnSure", "BtnLater", "BtnLogin",
      "Back",     "Exit",      "BtnAutoSpinStop", "ButtonClose", "Close",   "cha",      "BtnMenu"};
  bool InLobby() const;
  bool CanBePressed(std::string_view name) const;
  // Returns to the lobby, and waits there for a moment: some pop-ups lead into a machine.
  bool GetsToTheLobby();
  // True in a machine whose turn is over, so that the next one can begin.
  bool IsIdle() const;
  static std::string AtMachine();
  // Enters a machine, and plays until the next turn can begin. Enters again if a press has led back to the lobby.
  bool IsIdleAt(const std::string& entry);
  bool SpinsOnceAt(const std::string& entry);
  // A feature to be tested. `open` opens it from the lobby, which is ready when `lobby` is visible.
  struct Feature {
    std::string events;
    std::string_view lobby;
    std::function<void()> open, after = {};  // after each round
    // Refusals that may be reported, because the game tells the player about them.
    std::vector<std::string_view> harmless = {};
  };
  void AlwaysFindsBackFrom(const Feature& feature);
  static std::string CoinsOnScreen(std::int64_t coins);
  std::string Situation() const override { return Told(); }
  std::string Told() const;

 private:
  bool isExplained_ = false;
};
