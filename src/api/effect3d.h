#pragma once
// Large win animations of machines with an extra bet.

#include <functional>
#include <string>

class Node;

enum class EnumEffect3DType { JuBaoPeng = 1, JinChan, JinLong };  // treasure bowl, golden toad, golden dragon

// One step of an animation.
struct Effect3DData {
  std::string name;         // name of its template; that of the score display counts up the win
  float autoCloseTime = 0;  // seconds that it stays or counts; 0: until a call ends it
  float coinStartTime = 0;  // seconds until the next count starts
  std::string bundleName;
};

// On the template "UIThreeScoreMove": counts the win up while amounts float away.
struct IThreeScoreMove {
  virtual void AddScore(std::int64_t scoreToAdd, int nParts, int mRange, float totalDuration) = 0;
  virtual void ControlFlyArea(bool bShow) = 0;
  virtual void ControlDi(bool bShow) = 0;                // its base plate
  virtual void ControlTimes(bool bShow, int times) = 0;  // its badge

 protected:
  ~IThreeScoreMove() = default;
};

struct IEffect3DSystem {
  virtual void PreloadEffect(EnumEffect3DType type) = 0;  // loads it in the background
  virtual void UnLoadEffect() = 0;
  virtual void SetVisible(bool visible) = 0;  // switches the scene's cameras
  virtual void Play3DEffect(const Effect3DData& data, Node* parent = nullptr,
                            std::function<void()> errCallback = {}) = 0;
  // Plays a whole animation. `bet`: level 0 to 3. The callback continues the game.
  virtual void Play3DEffectByType(EnumEffect3DType type, int bet, std::int64_t totalScore,
                                  std::function<void()> callBack = {}) = 0;
  virtual void Print() const = 0;  // logs what is loaded

 protected:
  ~IEffect3DSystem() = default;
};
