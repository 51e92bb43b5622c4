#pragma once

#include <string>
#include <typeinfo>

// Return the name of a C++ type. For SDK::Util, the full name is "SDK.Util" and the short name is "Util". Some types
// have other names: String, Int32, Int64, Single, Double, Boolean.
std::string FullTypeName(const std::type_info& type);
std::string ShortTypeName(const std::type_info& type);
