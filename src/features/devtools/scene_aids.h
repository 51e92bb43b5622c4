#pragma once
// Components that developers put into a scene.

#include "engine/element.h"

// Logs the number of objects at intervals.
class SceneNodeCounter : public Component {
 public:
  float intervalSeconds = 5;

  void OnStart() override { StartRoutine(Count(intervalSeconds)); }

 private:
  static Task<> Count(float delay);
};

namespace Devtools {

// Tests the guide mask: each of four buttons moves the mask's hole to the next button.
class Test : public Component {
  Element<Button> button1{*this, "button1"}, button2{*this, "button2"}, button3{*this, "button3"},
      button4{*this, "button4"};

 public:
  void OnStart() override;
};

}  // namespace Devtools
