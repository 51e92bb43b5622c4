#pragma once
// Templates of screens and their parts. A template comes from a layout file, from code, or, if both are missing, from a
// rule that arranges the elements that the view declares.

#include <functional>
#include <string>
#include <string_view>

#include "engine/element.h"

// Reads a layout file: JSON, see content/README.md. Null, with a line in the log, if it is damaged.
AssetRef<Template> ReadTemplate(std::string name, std::string_view json);
// Makes a template in code. `build` gets the new root node, which is still inactive.
AssetRef<Template> MakeTemplate(std::string name, std::function<void(Node& root)> build);

namespace Templates {

// Sets the component for the template of this name. It is added to the nodes of the layout file; if there is no file,
// the elements that it declares are made by rule.
void Add(std::string name, std::function<void(Node& root)> addView);
template <class T>
void Add(std::string name) {
  Add(std::move(name), [](Node& root) { root.GetOrAdd<T>(); });
}
bool Known(std::string_view name);
void AddView(Node& root, std::string_view name);  // adds that component, if there is one

// The template made by rule. For an unknown name, this is an empty node.
AssetRef<Template> StandIn(std::string name);

// Makes the elements that the view declares, but that its screen lacks. Called automatically at the first use of a
// missing element, and before the view is first drawn.
void Complete(Component& view);
void Watch(Component& view);  // called when it declares elements
void Unwatch(const Component& view);

// All screens with their elements and kinds, one element per line, for the artists who draw the real screens.
std::string Catalogue();

}  // namespace Templates
