#pragma once
// Templates of screens and of their parts. Without a layout file or code, the elements are arranged automatically.

#include <functional>
#include <string>
#include <string_view>

#include "engine/element.h"

// Reads a layout file. Its format is JSON, described in content/README.md. If the file is damaged, logs this and
// returns null.
AssetRef<Template> ReadTemplate(std::string name, std::string_view json);
// Makes a template in code. `build` fills the new root node, which is inactive until then.
AssetRef<Template> MakeTemplate(std::string name, std::function<void(Node& root)> build);

namespace Templates {

// Sets the component for the template of this name. The component is added to the template's root node.
void Add(std::string name, std::function<void(Node& root)> addView);
template <class T>
void Add(std::string name) {
  Add(std::move(name), [](Node& root) { root.GetOrAdd<T>(); });
}
bool Known(std::string_view name);
void AddView(Node& root, std::string_view name);  // adds the component that was set for this name, if there is one

// Returns a template for a screen that has no layout file. For an unknown name, the template is an empty node.
AssetRef<Template> StandIn(std::string name);

// Adds the elements that the component declares, but that its screen lacks. Called automatically before the screen is
// drawn.
void Complete(Component& view);
// lets Complete be called for this component before its screen is first drawn
void Watch(Component& view);
void Unwatch(const Component& view);

// Lists all screens with their elements, one per line, for the artists who will draw the real screens.
std::string Catalogue();

}  // namespace Templates
