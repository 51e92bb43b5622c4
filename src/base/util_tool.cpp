#include "base/util_tool.h"

#include <arpa/inet.h>

#include <filesystem>

#include "base/debuger.h"
#include "base/files/file_util.h"
#include "base/hashes.h"
#include "base/numbers.h"
#include "engine/application.h"

namespace UtilTool {
namespace {

constexpr std::string_view kLayers[] = {"Default", "", "", "", "", "UI"};

Node* Place(Node* node) {
  node->SetLocalPosition({});
  node->rotation = {};
  node->scale = {1, 1, 1};
  return node;
}

}  // namespace

float WrapAngle(float degrees) {
  if (!(std::abs(degrees) > 180)) return degrees;
  const float turned = std::remainder(degrees, 360.f);
  return std::abs(turned) == 180 ? std::copysign(turned, degrees) : turned;
}

void ExitApplication() { Application::Quit(); }

std::string GetMD5(const std::string& file) {
  std::vector files{file};
  return GetMD5(files);
}

std::string GetMD5(std::vector<std::string>& files) {
  std::ranges::sort(files);
  DigestStream digest;
  for (const std::string& file : files)
    if (FileUtil::FileIsExit(file)) digest.AddFile(file);
  return digest.Finish();
}

std::string ToHEXString(std::string_view bytes) { return HexText(bytes, HexDigits::Upper); }

std::string HashAlgorithmByString(std::string_view text, const std::string& algorithm) {
  DigestStream digest(algorithm);
  digest.Add(text);
  return ToHEXString(digest.Finish());
}

std::string GetMD5String(std::string_view text) { return HashAlgorithmByString(text, "MD5"); }

std::string PathCombine(std::initializer_list<std::string_view> parts) { return PathCombine('/', parts); }

std::string PathCombine(char separator, std::initializer_list<std::string_view> parts) {
  std::string path;
  for (auto part = parts.begin(); part != parts.end(); ++part) {
    const std::size_t start = path.size();
    if (part != parts.begin() && !part->empty() && part->front() != '/' && part->front() != '\\') path += separator;
    path += *part;
    std::replace(path.begin() + start, path.end(), separator == '\\' ? '/' : '\\', separator);
    if (path.size() > start && path.back() == separator) path.pop_back();
  }
  return path;
}

std::string GetParentPath(std::string_view path) {
  const std::size_t end = path.rfind('/');
  if (end == path.npos) return {};
  return std::string(path.substr(0, std::max<std::size_t>(end, 1)));
}

bool PathIsSame(const std::string& a, const std::string& b) {
  const auto full = [](const std::string& path) { return std::filesystem::absolute(path).lexically_normal().string(); };
  return full(a) == full(b);
}

void WriteAllText(const std::string& path, std::string_view text) { WriteAllBytes(path, text); }

void WriteAllBytes(const std::string& path, std::string_view bytes) {
  Files::MakeFolderOf(path);
  Files::Write(path, bytes);
}

Node* CreateGameObject(const std::string& name, Node* parent) { return Place(Node::Create(name, parent)); }

Node* CreateGameObject(const Node& original, Node* parent) {
  Node* copy = original.Copy(parent);
  if (!parent) copy->SetParent(nullptr, Keep::Local);
  copy->name = original.name;
  return Place(copy);
}

void SetLayer(Node& node, const std::string& layer, Children children) {
  const auto found = std::ranges::find(kLayers, layer);
  if (layer.empty() || found == std::end(kLayers)) throw std::invalid_argument("There is no layer " + layer);
  SetLayer(node, int(found - kLayers), children);
}

void SetLayer(Node& node, int layer, Children children) {
  node.layer = layer;
  if (children == Children::Include)
    for (Node* child : node.Children()) SetLayer(*child, layer, children);
}

Vec3 TransformPoint2World(const Node& node, Vec3 point) {
  return {node.ToWorld(Vec2(point)), node.Position().z + point.z};
}

Vec3 TransformWorld2Point(const Node& node, Vec3 point) { return {node.FromWorld(point), point.z - node.Position().z}; }

std::string GetTransformPath(const Node& node, std::string below) {
  for (const Node* at = &node; at->Parent(); at = at->Parent()) below = at->name + (below.empty() ? "" : "/") + below;
  return below;
}

Color ToColor(int red, int green, int blue, int alpha) {
  return {float(red) / 255, float(green) / 255, float(blue) / 255, float(alpha) / 255};
}

Color ToColor(Color32 color) { return ToColor(color.r, color.g, color.b, color.a); }

Color ToColor(std::string_view text) {
  if (text.size() != 9 || text[0] != '#') {
    Debuger::LogError("颜色格式错误: " + std::string(text));
    return {1, 1, 1, 1};
  }
  const auto pair = [&](std::size_t at) { return Get0XValue(text[at]) * 16 + Get0XValue(text[at + 1]); };
  return ToColor(pair(1), pair(3), pair(5), pair(7));
}

int Get0XValue(char digit) {
  if (digit >= '0' && digit <= '9') return digit - '0';
  return digit >= 'A' && digit <= 'F' ? digit - 'A' + 10 : 0;
}

IPEndPoint ToIPEndPoint(const std::string& address, int port) {
  if (port < 0 || port > 65535) throw std::invalid_argument("Not a port: " + std::to_string(port));
  for (const int family : {AF_INET, AF_INET6}) {
    unsigned char bytes[sizeof(in6_addr)];
    char text[INET6_ADDRSTRLEN];
    if (inet_pton(family, address.c_str(), bytes) == 1 && inet_ntop(family, bytes, text, sizeof text))
      return {text, port};
  }
  throw std::invalid_argument("Not an address: " + address);
}

IPEndPoint ToIPEndPoint(std::string_view hostAndPort) {
  const std::size_t colon = hostAndPort.rfind(':');
  const auto port = colon == hostAndPort.npos ? std::nullopt : ParseNumber<int>(hostAndPort.substr(colon + 1));
  if (!port) throw std::invalid_argument("Not an end point: " + std::string(hostAndPort));
  return ToIPEndPoint(std::string(hostAndPort.substr(0, colon)), *port);
}

}  // namespace UtilTool

namespace TransformExtension {

void DestroyChildren(Node& node) {
  for (Node* child : node.Children()) child->DestroyLater();
}

Node* AddChildFromPrefab(Node& parent, const Node& original, const std::string& name) {
  Node* child = original.Copy(&parent);
  if (!name.empty()) child->name = name;
  return child;
}

}  // namespace TransformExtension
