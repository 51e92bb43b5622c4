#pragma once

#include <random>

#include "api/game_app.h"
#include "engine/folders.h"
#include "game_fixture.h"

class BaseUDSocket;

// Its tests are named after its folder: ./check -R 10099 finds them.
inline std::string FolderNumber(const std::string& machine) { return std::to_string(std::stoi(machine) + 9000); }

// A player who spins and taps wherever he likes, while the gateway brings him every kind of result.
struct Spins : WholeGame {
  std::string machine;  // its number at the server
  std::mt19937 chance{unsigned(Wanted("SEED", 7))};
  std::shared_ptr<BaseUDSocket> link;  // to the gateway; it can be cut
  const std::string folder = Folders::Persistent();

  explicit Spins(std::string number = "1000");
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
  // As when the server ends his visit.
  void Leave();
  void Wish(const std::string& results) { ASSERT_TRUE(ReplaceFile(folder + "/next_spins.txt", results)); }

  // Nothing of the last turn is left, and the next one can begin.
  bool IsIdle() const;
  virtual void Watch() {}                     // a frame of a turn
  void PressOn();                             // presses what the machine waits for, sooner or later
  void PressThere(const char* button);        // each third of a second, while it is to be seen
  void FinishTurn(bool isRestless = false);   // a restless player taps about meanwhile
  void PlayTurn(const std::string& results);  // a spin that brings them, and all that follows
  // Presses on until the named place is to be seen, or until that holds; so many seconds after the last answer at most.
  void PressOnUntil(std::string_view name, double seconds = 300);
  void PressOnUntil(const std::function<bool()>& holds, double seconds = 300);

  static std::string Written(std::int64_t coins);

  // What keeps him from pressing what he sees.
  std::string Covering() const;

  // Spins with any of these results, now and then tapping about. After each, the gateway's balance is shown.
  void Play(int spins, const std::vector<std::string>& results);

 private:
  void UntilSinceAnswer(const std::function<bool()>& holds, double seconds);
};
