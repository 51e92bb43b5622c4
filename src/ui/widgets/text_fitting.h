#pragma once
// Labels that shrink when their text grows long. They follow each change of the text on their own node.

#include "engine/notice.h"
#include "engine/ui.h"

class TextChangeListener : public Component {
 public:
  Notice<const std::string&> onTextChanged;  // looked for every 0.03 seconds

  void OnWake() override;
  void OnFrame() override;
  virtual void Poll(float deltaTime);

 private:
  std::string previousText;
  float totalTime = 0;
  bool unscaledTime = false;
};

// By the number of characters.
class FNTAutoScale : public Component {
 public:
  enum class Align { Left = -1, Center, Right };
  Ref<Text> fntText;  // none: the one on its own node
  int maxLen = 10;    // characters that are shown at full size
  float initialFontScale = 1;
  bool OpenRelative = false;  // it also keeps its place beside `relativeTrans`
  Ref<Node> relativeTrans;
  Vec2 len;  // from there
  Align align = Align::Left;

  virtual void OnValueChanged(const std::string& text);
  void Check();  // by the number of characters, whatever the variant; for who has just set a text
  void SetSpacingRelativePositionX(const Node& left, Node& right, float x, float y);

  void OnWake() override;
  void OnEnable() override;
  void CopyFrom(const Component& other) override;

 protected:
  void FitLength(const std::string& text, float longScale);
  void SetScale(float scale);
};

// The same, but long texts are a little larger.
class FNTAutoAmplifyScale : public FNTAutoScale {
 public:
  float amplifyScale = 1;
  void OnValueChanged(const std::string& text) override { FitLength(text, amplifyScale); }
  void CopyFrom(const Component& other) override;
};

// To a width, also by growing.
class FNTAutoSizeScale : public FNTAutoScale {
 public:
  float autoSize = 1;  // in units of the label
  void OnValueChanged(const std::string& text) override;
  void CopyFrom(const Component& other) override;
};
