#pragma once
// Shows a short message in a box, which disappears by itself. Older boxes move up to make room.
//
//   AlertBoxMini::Show("Copied");

#include <string_view>

#include "engine/ui.h"

class AlertBoxMini : public Component {
 public:
  static void Show(std::string_view message);

  void OnWake() override;
  void OnDisable() override;

 private:
  static AlertBoxMini& GetInstanceInactive();
  static void MoveOldBoxs(const AlertBoxMini& except);
  void Show_(std::string_view message);
  Task<> StartAnimShow();

  Ref<Node> Content;
  Ref<Image> bg;
  Ref<Text> labelText;
};
