#pragma once
// Values saved on the device.

#include <string>
#include <string_view>

#include "base/json/json_text.h"

// Saves values in the device's preferences. Values that aren't texts or 32-bit numbers are converted to text first.
struct IStorage {
  template <class T>
  void SaveData(std::string_view key, const T& value) {
    if constexpr (std::is_convertible_v<const T&, std::string_view>)
      SaveText(key, value);
    else if constexpr (std::is_same_v<T, std::int32_t>)
      SaveInt(key, value);
    else if constexpr (std::is_same_v<T, std::int64_t>)
      SaveText(key, std::to_string(value));
    else
      SaveText(key, ToJson(value));
  }
  // Returns `otherwise` if there is no such key. Throws if the saved text isn't a valid T.
  template <class T>
  T LoadData(std::string_view key, T otherwise = {}) {
    if (!HasKey(key)) return otherwise;
    if constexpr (std::is_same_v<T, std::string>)
      return LoadText(key);
    else if constexpr (std::is_same_v<T, std::int32_t>)
      return LoadInt(key);
    else if constexpr (std::is_same_v<T, std::int64_t>)
      return LoadInt64(key);
    else
      return FromJson<T>(LoadText(key));
  }
  bool HasKey(std::string_view key) const;
  void DeleteData(std::string_view key);

 protected:
  ~IStorage() = default;

 private:
  static void SaveText(std::string_view key, std::string_view text);
  static void SaveInt(std::string_view key, std::int32_t number);
  static std::string LoadText(std::string_view key);
  static std::int32_t LoadInt(std::string_view key);
  static std::int64_t LoadInt64(std::string_view key);
};

// Saves values on the device. Functions with "ById" save them for one player, with the player's ID in the key:
// "key_123456".
struct IStorageSystem {
  static constexpr std::int64_t kCurrentUser = -1;

  template <class T>
  void SetData(std::string_view key, const T& value) {
    Store().SaveData(key, value);
  }
  template <class T>
  T GetData(std::string_view key, T otherwise = {}) {
    return Store().LoadData<T>(key, std::move(otherwise));
  }
  void DeleteData(std::string_view key) { Store().DeleteData(key); }
  template <class T>
  void SetDataById(std::string_view key, const T& value, std::int64_t userID = kCurrentUser) {
    Store().SaveData(KeyOf(key, userID), value);
  }
  template <class T>
  T GetDataById(std::string_view key, T otherwise = {}, std::int64_t userID = kCurrentUser) {
    return Store().LoadData<T>(KeyOf(key, userID), std::move(otherwise));
  }
  void DeleteDataById(std::string_view key, std::int64_t userID = kCurrentUser) {
    Store().DeleteData(KeyOf(key, userID));
  }
  bool HasData(std::string_view key) { return Store().HasKey(key); }

  // Like GetData, but a damaged value counts as missing, and is logged.
  template <class T>
  T GetDataOr(std::string_view key, T otherwise = {}) {
    try {
      return GetData<T>(key, otherwise);
    } catch (const std::exception& error) {
      ReportDamaged(key, error);
      return otherwise;
    }
  }
  template <class T>
  T GetDataByIdOr(std::string_view key, T otherwise = {}, std::int64_t userID = kCurrentUser) {
    return GetDataOr<T>(KeyOf(key, userID), std::move(otherwise));
  }

 protected:
  ~IStorageSystem() = default;
  virtual IStorage& Store() = 0;
  virtual std::string KeyOf(std::string_view key, std::int64_t userID) = 0;

 private:
  static void ReportDamaged(std::string_view key, const std::exception& error);
};
