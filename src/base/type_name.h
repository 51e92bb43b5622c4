#pragma once

#include <string>
#include <typeinfo>

// The names of a C++ type: for SDK::Util, FullTypeName returns "SDK.Util" and ShortTypeName "Util". Some types have
// fixed names: String, Int32, Int64, Single, Double, Boolean.
std::string FullTypeName(const std::type_info& type);
std::string ShortTypeName(const std::type_info& type);
