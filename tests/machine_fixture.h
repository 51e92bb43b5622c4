#pragma once

#include <random>

#include "api/game_app.h"
#include "engine/folders.h"
#include "game_fixture.h"

class BaseUDSocket;

// Returns the number in the name of the machine's folder: "10099" for machine "1099". Names of tests have this number.
inline std::string FolderNumber(const std::string& machine) { return std::to_string(std::stoi(machine) + 9000); }

// Starts the whole game, with the player in a machine. The test decides the results of the spins.
struct MachineFixture : GameFixture {
  std::string machine;  // number of the machine on the server, such as "1000"
  std::mt19937 chance{unsigned(EnvNumber("SEED", 7))};
  std::shared_ptr<BaseUDSocket> link;  // the connection to the gateway; tests close it to simulate a disconnect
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
  // Leaves the machine without pressing a button, and waits until the lobby is open.
  void Leave(TestLine line = TestLine::current());
  void Wish(const std::string& results) { ASSERT_TRUE(ReplaceFile(folder + "/next_spins.txt", results)); }

  // Returns true if the last turn is completely over, and the next one can begin.
  bool IsIdle() const;
  virtual void Watch() {}               // called in each frame of a turn; tests override it to add checks
  void PressOn();                       // presses the button for which the machine waits, after a random delay
  void PressThere(const char* button);  // presses this button while it is visible, three times a second
  // Plays the turn to its end; `isRestless` true: sometimes also taps elsewhere.
  void FinishTurn(bool isRestless = false, TestLine line = TestLine::current());
  // Plays a spin with these results, and everything that they bring.
  void PlayTurn(const std::string& results, TestLine line = TestLine::current());
  // Continues to play until this element is visible, or until `holds` returns true. Fails after `seconds` without a new
  // server reply.
  void AdvanceUntil(std::string_view name, double seconds = 300, TestLine line = TestLine::current());
  void AdvanceUntil(const std::function<bool()>& holds, double seconds = 300, TestLine line = TestLine::current());

  static std::string CoinsOnScreen(std::int64_t coins);

  // Describes which element covers the button to be pressed, for failure messages.
  std::string Covering() const;

  // Plays `spins` turns. Each has a random result from `results`. Sometimes also taps elsewhere. After each turn,
  // checks the balance on the screen.
  void Play(int spins, const std::vector<std::string>& results, TestLine line = TestLine::current());

 private:
  void UntilSinceAnswer(const std::function<bool()>& holds, double seconds, const TestLine& line);
};
