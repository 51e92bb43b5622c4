#pragma once
// Screens and their parts as templates. One comes from a layout file, from code, or, where both are missing, from a
// rule that lays out what the view declares.

#include <functional>
#include <string>
#include <string_view>

#include "engine/element.h"

// A layout file: JSON, see content/README.md. None, with a log line, when it is damaged.
AssetRef<Template> ReadTemplate(std::string name, std::string_view json);
// `build` gets the new root, still inactive.
AssetRef<Template> MakeTemplate(std::string name, std::function<void(Node& root)> build);

namespace Templates {

// The component that belongs on the template of this name. Where a layout file exists the component is added to what it
// makes, else the component's declarations are laid out.
void Add(std::string name, std::function<void(Node& root)> addView);
template <class T>
void Add(std::string name) {
  Add(std::move(name), [](Node& root) { root.GetOrAdd<T>(); });
}
bool Known(std::string_view name);
void AddView(Node& root, std::string_view name);  // that component, if there is one

// The template by rule; an unknown name gives a panel with its title only.
AssetRef<Template> StandIn(std::string name);

// Makes the declared elements that the view's screen lacks. Happens by itself at the first use of a missing element,
// and before the first picture.
void Complete(Component& view);
void Watch(Component& view);  // it declares elements
void Unwatch(const Component& view);

// Every screen with its elements and their kinds, one a line, for those who draw the real screens.
std::string Catalogue();

}  // namespace Templates
