#pragma once

#include <random>

#include "api/game_app.h"
#include "engine/folders.h"
#include "game_fixture.h"

class BaseUDSocket;

// Returns the number in the machine's folder name: "10099" for "1099". Tests have this number in their names, so that
// `./check -R 10099` finds them.
inline std::string FolderNumber(const std::string& machine) { return std::to_string(std::stoi(machine) + 9000); }

// The whole game, with the player in a machine. The gateway gives the results that the test wishes for.
struct MachineFixture : GameFixture {
  std::string machine;  // the machine's number at the server, for example "1000"
  std::mt19937 chance{unsigned(EnvNumber("SEED", 7))};
  std::shared_ptr<BaseUDSocket> link;  // the connection to the gateway; Close() cuts it
  const std::string folder = Folders::Persistent();

  explicit MachineFixture(std::string number = "1000");
  template <class T>
  static auto Model() {
    return GameApp::Interface().GetModel<T>();
  }
  template <class T>
  static auto System() {
    return GameApp::Interface().GetSystem<T>();
  }
  int Any(int below) { return int(chance() % unsigned(below)); }

  void Enter();
  void GoIn();
  // Leaves the machine, as when the server ends the visit.
  void Leave();
  void Wish(const std::string& results) { ASSERT_TRUE(ReplaceFile(folder + "/next_spins.txt", results)); }

  // Returns true when the last turn is completely over, so that the next one can begin.
  bool IsIdle() const;
  virtual void Watch() {}                     // called in each frame of a turn
  void PressOn();                             // after a random delay, presses the button for which the machine waits
  void PressThere(const char* button);        // presses this button every third of a second while it is visible
  void FinishTurn(bool isRestless = false);   // `isRestless`: also taps somewhere else now and then
  void PlayTurn(const std::string& results);  // plays a spin with these results, and all that follows
  // Plays on until an element of this name is visible, or until `holds` returns true. Fails if that takes more than
  // `seconds` after the last server reply.
  void AdvanceUntil(std::string_view name, double seconds = 300);
  void AdvanceUntil(const std::function<bool()>& holds, double seconds = 300);

  static std::string CoinsOnScreen(std::int64_t coins);

  // Describes what covers the button that should be pressed.
  std::string Covering() const;

  // Plays turns with results chosen at random from `results`, and taps somewhere else now and then. Checks the balance
  // on the screen after each turn.
  void Play(int spins, const std::vector<std::string>& results);

 private:
  void UntilSinceAnswer(const std::function<bool()>& holds, double seconds);
};
