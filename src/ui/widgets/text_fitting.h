#pragma once
// Labels that get smaller when their text gets longer. They react to each change of the text.

#include "engine/notice.h"
#include "engine/ui.h"

class TextChangeListener : public Component {
 public:
  Notice<const std::string&> onTextChanged;  // called when the text has changed

  void OnWake() override;
  void OnFrame() override;
  virtual void Poll(float deltaTime);

 private:
  std::string previousText;
  float totalTime = 0;
  bool unscaledTime = false;
};

// Makes a label smaller if it has more than `maxLen` characters.
class FNTAutoScale : public Component {
 public:
  enum class Align { Left = -1, Center, Right };
  Ref<Text> fntText;  // if null, the label on this node is used
  int maxLen = 10;    // up to this number of characters, the label has its full size
  float initialFontScale = 1;
  bool OpenRelative = false;  // true: the label is placed again beside `relativeTrans` when its size has changed
  Ref<Node> relativeTrans;
  Vec2 len;  // the label's distance from `relativeTrans`
  Align align = Align::Left;

  virtual void OnValueChanged(const std::string& text);
  // Adapts the label's size to its number of characters. Call it after setting a text.
  void Check();
  void SetSpacingRelativePositionX(const Node& left, Node& right, float x, float y);

  void OnWake() override;
  void OnEnable() override;
  void CopyFrom(const Component& other) override;

 protected:
  void FitLength(const std::string& text, float longScale);
  void SetScale(float scale);
};

// Does the same as FNTAutoScale, but long texts are larger by the factor `amplifyScale`.
class FNTAutoAmplifyScale : public FNTAutoScale {
 public:
  float amplifyScale = 1;
  void OnValueChanged(const std::string& text) override { FitLength(text, amplifyScale); }
  void CopyFrom(const Component& other) override;
};

// Makes a label as wide as `autoSize`: long texts get smaller, and short ones larger.
class FNTAutoSizeScale : public FNTAutoScale {
 public:
  float autoSize = 1;  // width that the label should have, in its own units
  void OnValueChanged(const std::string& text) override;
  void CopyFrom(const Component& other) override;
};
