#pragma once

#include <string>
#include <typeinfo>

// "SDK.Util" and "Util" for SDK::Util. Plain kinds have fixed names: String, Int32, Int64, Single, Double, Boolean.
std::string FullTypeName(const std::type_info& type);
std::string ShortTypeName(const std::type_info& type);
