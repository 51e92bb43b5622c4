#pragma once
// Assets from bundles and from the shipped resources. They are shared, and never change after loading.

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/math.h"

class Node;
struct SpriteArt;  // a sprite's pixels, or the rule that draws them: engine/draw/art.h
struct ClipSound;  // a clip's samples, or the notes that make them: audio.cpp

struct Asset {
  std::string name;
  virtual ~Asset() = default;
};
template <class T>
using AssetRef = std::shared_ptr<const T>;

struct TextAsset : Asset {
  std::string text;  // may also be binary data
};

struct Sprite : Asset {
  Vec2 size;  // width and height at scale 1
  // widths of the borders, which don't grow when the sprite is stretched
  float left = 0, right = 0, top = 0, bottom = 0;
  std::shared_ptr<const SpriteArt> art;
};

struct SpriteAtlas : Asset {
  std::map<std::string, AssetRef<Sprite>, std::less<>> sprites;
};

struct AudioClip : Asset {
  float length = 0;                  // seconds
  std::shared_ptr<ClipSound> sound;  // if null, the clip is silent
};

// A template from which nodes are made: a screen, a dialog, a symbol.
struct Template : Asset {
  virtual Node* Instantiate(Node* parent) const = 0;  // the new node has the template's name
};
