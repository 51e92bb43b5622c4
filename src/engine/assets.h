#pragma once
// What comes out of bundles and the shipped resources. Assets are shared and never change once they are loaded.

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/math.h"

class Node;
struct SpriteArt;  // its pixels, or the rule that draws them; known to the window only
struct ClipSound;  // its samples, or the notes that make them; known to audio.cpp only

struct Asset {
  std::string name;
  virtual ~Asset() = default;
};
template <class T>
using AssetRef = std::shared_ptr<const T>;

struct TextAsset : Asset {
  std::string text;  // or bytes
};

struct Sprite : Asset {
  Vec2 size;                                       // as drawn at scale 1
  float left = 0, right = 0, top = 0, bottom = 0;  // borders that keep their size when it is stretched
  std::shared_ptr<const SpriteArt> art;
};

struct SpriteAtlas : Asset {
  std::map<std::string, AssetRef<Sprite>, std::less<>> sprites;
};

struct AudioClip : Asset {
  float length = 0;                  // seconds
  std::shared_ptr<ClipSound> sound;  // none: silence
};

// A screen, a dialog, a symbol: something of which nodes are made.
struct Template : Asset {
  virtual Node* Instantiate(Node* parent) const = 0;  // named after the template, without a suffix
};
