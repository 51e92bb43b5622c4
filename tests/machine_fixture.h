#pragma once

#include <random>

#include "api/game_app.h"
#include "engine/folders.h"
#include "game_fixture.h"

class BaseUDSocket;

// Returns the number in the machine's folder name: "10099" for "1099". Tests have it in their names, so that ./check -R
// 10099 finds them.
inline std::string FolderNumber(const std::string& machine) { return std::to_string(std::stoi(machine) + 9000); }

// The whole game with a player in a machine, where the gateway gives the results that a test wishes for.
struct MachineFixture : GameFixture {
  std::string machine;  // the machine's number at the server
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

  // True when nothing of the last turn is left, and the next one can begin.
  bool IsIdle() const;
  virtual void Watch() {}                     // called in each frame of a turn
  void PressOn();                             // presses what the machine waits for, after a random delay
  void PressThere(const char* button);        // presses the button each third of a second while it is visible
  void FinishTurn(bool isRestless = false);   // `isRestless`: also taps somewhere else now and then
  void PlayTurn(const std::string& results);  // plays a spin with these results, and all that follows
  // Presses on until a part of this name is visible, or until `holds`. Fails `seconds` after the last server reply.
  void AdvanceUntil(std::string_view name, double seconds = 300);
  void AdvanceUntil(const std::function<bool()>& holds, double seconds = 300);

  static std::string CoinsOnScreen(std::int64_t coins);

  // Describes what covers the place that should be pressed.
  std::string Covering() const;

  // Plays turns with any of these results, and taps somewhere else now and then. Checks the balance on the screen after
  // each.
  void Play(int spins, const std::vector<std::string>& results);

 private:
  void UntilSinceAnswer(const std::function<bool()>& holds, double seconds);
};
