#pragma once
// The great win shows of machines with an extra bet.

#include <functional>
#include <string>

class Node;

enum class EnumEffect3DType { JuBaoPeng = 1, JinChan, JinLong };  // treasure bowl, golden toad, golden dragon

// One entry of a show.
struct Effect3DData {
  std::string name;         // of its template; that of the score display stands for a count
  float autoCloseTime = 0;  // how long it stays, or counts; 0: until somebody ends it
  float coinStartTime = 0;  // after which the count that follows begins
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
  virtual void PreloadEffect(EnumEffect3DType type) = 0;  // in the background
  virtual void UnLoadEffect() = 0;
  virtual void SetVisible(bool visible) = 0;  // the cameras of the scene
  virtual void Play3DEffect(const Effect3DData& data, Node* parent = nullptr,
                            std::function<void()> errCallback = {}) = 0;
  // A whole show, at a bet level from 0 to 3. The callback goes on with the game.
  virtual void Play3DEffectByType(EnumEffect3DType type, int bet, std::int64_t totalScore,
                                  std::function<void()> callBack = {}) = 0;
  virtual void Print() const = 0;  // what is loaded, to the log

 protected:
  ~IEffect3DSystem() = default;
};
