#pragma once
// Labels that shrink when their text gets long. They follow each change of the text.

#include "engine/notice.h"
#include "engine/ui.h"

class TextChangeListener : public Component {
 public:
  Notice<const std::string&> onTextChanged;  // the text is checked every 0.03 seconds

  void OnWake() override;
  void OnFrame() override;
  virtual void Poll(float deltaTime);

 private:
  std::string previousText;
  float totalTime = 0;
  bool unscaledTime = false;
};

// Shrinks a label if it has many characters.
class FNTAutoScale : public Component {
 public:
  enum class Align { Left = -1, Center, Right };
  Ref<Text> fntText;  // null: the one on this node
  int maxLen = 10;    // characters that are shown at full size
  float initialFontScale = 1;
  bool OpenRelative = false;  // true: the label also keeps its place beside `relativeTrans`
  Ref<Node> relativeTrans;
  Vec2 len;  // distance from `relativeTrans`
  Align align = Align::Left;

  virtual void OnValueChanged(const std::string& text);
  void Check();  // fits the label by its number of characters, even in derived classes; call it after setting a text
  void SetSpacingRelativePositionX(const Node& left, Node& right, float x, float y);

  void OnWake() override;
  void OnEnable() override;
  void CopyFrom(const Component& other) override;

 protected:
  void FitLength(const std::string& text, float longScale);
  void SetScale(float scale);
};

// Does the same, but enlarges long texts by the factor `amplifyScale`.
class FNTAutoAmplifyScale : public FNTAutoScale {
 public:
  float amplifyScale = 1;
  void OnValueChanged(const std::string& text) override { FitLength(text, amplifyScale); }
  void CopyFrom(const Component& other) override;
};

// Fits a label to a width. Short texts are enlarged.
class FNTAutoSizeScale : public FNTAutoScale {
 public:
  float autoSize = 1;  // the width, in the label's units
  void OnValueChanged(const std::string& text) override;
  void CopyFrom(const Component& other) override;
};
