#pragma once

#include <string>
#include <typeinfo>

// Return the name of a C++ type. For SDK::Util, the full name is "SDK.Util" and the short name is "Util". Basic types
// are named String, Int32, Int64, Single, Double and Boolean.
std::string FullTypeName(const std::type_info& type);
std::string ShortTypeName(const std::type_info& type);
