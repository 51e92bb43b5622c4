#pragma once
// Animations for large wins in the 3D extra bet, a feature with a small slot.

#include <functional>
#include <string>

class Node;

enum class EnumEffect3DType { JuBaoPeng = 1, JinChan, JinLong };  // treasure bowl, golden toad, golden dragon

// One step of an animation.
struct Effect3DData {
  std::string name;  // name of the step's template; "UIThreeScoreMove" counts up the win
  // duration in seconds; 0: shown until another call closes it
  float autoCloseTime = 0;
  float coinStartTime = 0;  // seconds from the beginning of this step until the win is counted up
  std::string bundleName;
};

// The display that counts up a win, while parts of the amount float upwards.
struct IThreeScoreMove {
  virtual void AddScore(std::int64_t scoreToAdd, int nParts, int mRange, float totalDuration) = 0;
  virtual void ControlFlyArea(bool bShow) = 0;
  virtual void ControlDi(bool bShow) = 0;  // shows or hides the plate under the score
  // shows or hides a badge with the multiplier `times`, such as "x2"
  virtual void ControlTimes(bool bShow, int times) = 0;

 protected:
  ~IThreeScoreMove() = default;
};

struct IEffect3DSystem {
  virtual void PreloadEffect(EnumEffect3DType type) = 0;  // loads an animation in the background
  virtual void UnLoadEffect() = 0;
  virtual void SetVisible(bool visible) = 0;  // switches the cameras of the animation on or off
  virtual void Play3DEffect(const Effect3DData& data, Node* parent = nullptr,
                            std::function<void()> errCallback = {}) = 0;
  // Plays all steps of an animation; Play3DEffect plays only one. `bet`: how large the bet is, from 0 to 3.
  virtual void Play3DEffectByType(EnumEffect3DType type, int bet, std::int64_t totalScore,
                                  std::function<void()> callBack = {}) = 0;
  virtual void Print() const = 0;  // logs what is loaded

 protected:
  ~IEffect3DSystem() = default;
};
