#pragma once
// The dialogs around the features. The machine goes on when `closeBack` is called, once for each.

#include "framework/ui_kit.h"
#include "themes/theme10001/define.h"

namespace Theme10001 {

enum class DialogType { NONE, START, MORE, COLLECT };

struct UIFreeDialog_10001Data : UIPanelData {
  DialogType type = DialogType::START;
  msg::Sub<Slot2::TFreeGame> extraMsg;
  std::function<void()> closeBack;
};
void OpenFreeDialog(UIFreeDialog_10001Data data);

struct UISuperFreeDialog_10001Data : UIPanelData {
  DialogType type = DialogType::START;
  msg::Sub<Slot2::TFreeGame> extraMsg;
  std::function<void()> closeBack;
};
void OpenSuperFreeDialog(UISuperFreeDialog_10001Data data);

struct UIJPDialog_10001Data : UIPanelData {
  msg::Sub<Slot2::TJpWin> extraMsg;
  std::function<void()> closeBack;
  bool IsFree = false;  // won in a free game
};
void OpenJpDialog(UIJPDialog_10001Data data);

struct UIWheelDialog_10001Data : UIPanelData {
  DialogType type = DialogType::START;  // the wheel follows it; or COLLECT
  msg::Sub<Slot2::TPiggyBonusGame> extraMsg;
  std::function<void()> closeBack;
  std::function<void()> WheelCloseBack;  // the wheel has gone
};
void OpenWheelDialog(UIWheelDialog_10001Data data);

// Opens one of them, and ends when that lets the machine go on.
template <class Data>
Task<> Shown(Object& view, void (*open)(Data), Data data, std::function<void()> Data::* goOn = &Data::closeBack) {
  const auto over = std::make_shared<Promised<bool>>(view);
  data.*goOn = [over] { over->Set(true); };
  open(std::move(data));
  co_await *over;
}

void OpenJackpotBar();

}  // namespace Theme10001
