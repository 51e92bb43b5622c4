#pragma once
// What the server tells only once, kept until the player has seen it: he may leave before.
//
//   constexpr ToldOnce<PlatEvent::RankMachineEnd> kSeasonEnd{"LeagueEnd"};

#include "api/parts.h"
#include "api/storage.h"
#include "protocol/message.h"

template <class T>
struct ToldOnce {
  std::string_view key;

  void Keep(const T& message) const {
    const std::string bytes = msg::Serialize(message);
    System<IStorageSystem>()->SetDataById(key, std::vector<int>(bytes.begin(), bytes.end()));
  }
  void Seen() const { System<IStorageSystem>()->DeleteDataById(key); }
  msg::Sub<T> Unseen() const {
    const auto bytes = System<IStorageSystem>()->GetDataByIdOr<std::vector<int>>(key);
    return bytes.empty() ? nullptr : msg::Parse<T>(std::string(bytes.begin(), bytes.end()));
  }
};
