#pragma once
// Input from mouse, touch, keyboard and drive commands. Positions are in pixels, from the screen's lower left corner.

#include <span>
#include <string>
#include <vector>

#include "engine/node.h"
#include "engine/notice.h"

class Graphic;

enum class Key { Escape, Enter, Backspace, Delete, Tab, Space, Left, Right, Up, Down, Home, End, G, M, T, Other };

// What elements are told about a press, a movement or the mouse wheel.
struct PointerEvent {
  int pointer = 0;  // 0: the mouse or the first finger
  Vec2 position, pressPosition;
  Vec2 delta;         // movement since the last event of this pointer
  Vec2 scroll;        // movement of the mouse wheel
  Ref<Node> over;     // the uppermost element that is under the pointer now
  Ref<Node> pressed;  // the element that took the press
  bool dragging = false;
  int clicks = 0;  // 2: a double click

  Vec2 World() const;               // the pointer's position in world coordinates
  Vec2 In(const Node& node) const;  // position in the node's own coordinates
};

// Components implement these classes to receive events, such as a press on their node.
struct PointerDownHandler {
  virtual void OnPointerDown(const PointerEvent&) = 0;
};
struct PointerUpHandler {  // for the element that was pressed, even if the finger is lifted somewhere else
  virtual void OnPointerUp(const PointerEvent&) = 0;
};
struct PointerClickHandler {  // for an element that was pressed and released, without a drag in between
  virtual void OnPointerClick(const PointerEvent&) = 0;
};
struct DragHandler {
  virtual void OnPressForDrag(const PointerEvent&) {}  // called when the finger is pressed, even if no drag follows
  virtual void OnBeginDrag(const PointerEvent&) {}
  virtual void OnDrag(const PointerEvent&) {}
  virtual void OnEndDrag(const PointerEvent&) {}
};
struct RayFilter {  // decides whether presses reach the element on its node, or pass through
  virtual bool Takes(Vec2 screen) const = 0;
};
struct WheelHandler {
  virtual void OnWheel(const PointerEvent&) = 0;
};
struct KeyHandler {  // for the element that has the keyboard's focus
  virtual void OnKey(Key key) = 0;
  virtual void OnTyped(const std::string& text) = 0;
  virtual void OnFocus(bool focused) = 0;
};

// Lets other code listen to the pointer's events on its node.
class PointerArea : public Component,
                    public PointerDownHandler,
                    public PointerUpHandler,
                    public PointerClickHandler,
                    public DragHandler {
 public:
  Notice<const PointerEvent&> onDown, onUp, onClick, onBeginDrag, onDrag, onEndDrag;

  void OnPointerDown(const PointerEvent& e) override { onDown(e); }
  void OnPointerUp(const PointerEvent& e) override { onUp(e); }
  void OnPointerClick(const PointerEvent& e) override { onClick(e); }
  void OnBeginDrag(const PointerEvent& e) override { onBeginDrag(e); }
  void OnDrag(const PointerEvent& e) override { onDrag(e); }
  void OnEndDrag(const PointerEvent& e) override { onEndDrag(e); }
};

enum class TouchPhase { Began, Moved, Resting, Ended };
struct Touch {
  int finger = 0;
  Vec2 position;
  TouchPhase phase = TouchPhase::Began;
};

namespace Input {

// --- Current state. A press that starts and ends within one frame still counts for one frame. ---
std::span<const Touch> Touches();  // the mouse counts as a finger while its button is down
Vec2 PointerPosition();            // position of the mouse or of the first finger
bool PointerHeld();
bool PointerPressed();  // true if the press began in this frame
bool PointerReleased();
bool KeyPressed(Key key);

// --- Screen and world ---
Vec2 ScreenToWorld(Vec2 screen);
Vec2 WorldToScreen(Vec2 world);
Vec2 ScreenToLocal(const Node& node, Vec2 screen);

Node* At(Vec2 screen);                                // the uppermost element that would get a press at this position
std::vector<Node*> At(std::span<const Vec2> places);  // the uppermost element at each of these positions; null: none
std::vector<Node*> AllAt(Vec2 screen);  // all elements at this position that can take presses, the uppermost first
bool OverInterface();                   // true: the pointer is over an element that takes presses

Component* Focused();  // the component that receives the keyboard's events
void Focus(Component* component);

void SetEnabled(bool enabled);  // false: no events are delivered, and held pointers are released
bool Enabled();

// --- Called by the window, the drive commands and tests ---
void FeedDown(Vec2 screen, int finger = 0);
void FeedMove(Vec2 screen, int finger = 0);
void FeedUp(Vec2 screen, int finger = 0);
void FeedWheel(Vec2 screen, Vec2 by);
void FeedKey(Key key);
void FeedText(const std::string& text);

}  // namespace Input
