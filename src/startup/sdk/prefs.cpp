#include "startup/sdk/prefs.h"

#include "engine/preferences.h"
#include "startup/sdk/domain_manager.h"

namespace Prefs {

std::string ConvertKey(std::string_view key) { return DomainManager::Instance().Domain() + "-" + std::string(key); }

void SetItem(std::string_view key, std::string_view value) {
  Preferences::SetText(ConvertKey(key), value);
  Preferences::Save();
}

std::string GetItem(std::string_view key, std::string_view value) {
  return Preferences::GetText(ConvertKey(key), value);
}

void RemoveItem(std::string_view key) { Preferences::Delete(ConvertKey(key)); }
bool HasItem(std::string_view key) { return Preferences::Has(ConvertKey(key)); }
void Clear() { Preferences::Clear(); }

}  // namespace Prefs
