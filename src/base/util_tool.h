#pragma once
// Helpers for callbacks, digests, paths, nodes and colours.

#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/math.h"
#include "engine/node.h"

struct Color32 {
  std::uint8_t r = 0, g = 0, b = 0, a = 0;
};
struct IPEndPoint {
  std::string address;
  int port = 0;
};

namespace UtilTool {

// Calls `call` and returns its result. If `call` is empty, returns a default value.
template <class R, class... Args>
R SafeExecute(const std::function<R(Args...)>& call, std::type_identity_t<Args>... args) {
  if (!call) return R();
  return call(std::forward<Args>(args)...);
}
float WrapAngle(float degrees);  // returns the same angle as a number from -180 to 180
void ExitApplication();

// --- Digests. GetMD5 returns bytes, and the other functions return upper-case hexadecimal text. ---
std::string GetMD5(const std::string& file);
std::string GetMD5(std::vector<std::string>& files);  // returns one digest for all files together; also sorts `files`
std::string ToHEXString(std::string_view bytes);
std::string HashAlgorithmByString(std::string_view text, const std::string& algorithm);
std::string GetMD5String(std::string_view text);

// --- Paths and files ---
std::string PathCombine(std::initializer_list<std::string_view> parts);  // joins the parts with "/"
std::string PathCombine(char separator, std::initializer_list<std::string_view> parts);
std::string GetParentPath(std::string_view path);
bool PathIsSame(const std::string& a, const std::string& b);
void WriteAllText(const std::string& path, std::string_view text);  // also makes the folder; throws IoError
void WriteAllBytes(const std::string& path, std::string_view bytes);

// --- Nodes. A new node has its parent's position, no rotation, and scale 1. ---
Node* CreateGameObject(const std::string& name, Node* parent = nullptr);
template <class... Components>
requires(sizeof...(Components) > 0) Node* CreateGameObject(const std::string& name, Node* parent = nullptr) {
  Node* made = CreateGameObject(name, parent);
  (made->Add<Components>(), ...);
  return made;
}
Node* CreateGameObject(const Node& original, Node* parent = nullptr);  // returns a copy with the original's name
template <class T>
void SafeDestroy(const Ref<T>& object) {
  if (object) object->Destroy();
}
enum class Children { Leave, Include };
void SetLayer(Node& node, const std::string& layer, Children children);  // throws if there is no such layer
void SetLayer(Node& node, int layer, Children children);
Vec3 TransformPoint2World(const Node& node, Vec3 point);
Vec3 TransformWorld2Point(const Node& node, Vec3 point);
// Returns the node's path, such as "A/B/C", without the topmost node's name.
std::string GetTransformPath(const Node& node, std::string below = {});

// Returns all components T on the origin's node and below. Skips nodes with an Origin of their own, and everything
// below them.
template <class T, class Origin>
std::vector<T*> GetComponentsInChildrenUtilOrigin(Origin& origin) {
  std::vector<T*> found;
  const std::function<void(Node&)> collect = [&](Node& node) {
    for (Component* component : node.Components())
      if (T* fits = dynamic_cast<T*>(component)) found.push_back(fits);
    for (Node* child : node.Children())
      if (!child->template Get<Origin>()) collect(*child);
  };
  collect(*origin.node);
  return found;
}

// --- Colours and network ---
Color ToColor(int red, int green, int blue, int alpha);  // all values are from 0 to 255
Color ToColor(Color32 color);
// Reads "#RRGGBBAA" in upper case; logs an error and returns white for other texts.
Color ToColor(std::string_view text);
int Get0XValue(char digit);
// Throws std::invalid_argument if the address is invalid.
IPEndPoint ToIPEndPoint(const std::string& address, int port);
IPEndPoint ToIPEndPoint(std::string_view hostAndPort);

}  // namespace UtilTool

namespace ObjectExpand {

template <class T>
T* SafeGetComponent(const Ref<Node>& node) {
  return node ? node->Get<T>() : nullptr;
}
template <class T>
T* ReceiveComponent(const Ref<Node>& node) {
  return node ? node->GetOrAdd<T>() : nullptr;
}

}  // namespace ObjectExpand

namespace TransformExtension {

void DestroyChildren(Node& node);  // the children are destroyed at the end of the frame
Node* AddChildFromPrefab(Node& parent, const Node& original, const std::string& name = {});

}  // namespace TransformExtension
