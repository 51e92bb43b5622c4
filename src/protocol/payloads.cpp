#include "protocol/payloads.h"

#include <algorithm>

#include "protocol/PlatData/lounge.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/Social1.msg.h"
#include "protocol/Social2.msg.h"
#include "protocol/Social3.msg.h"
#include "protocol/Social4.msg.h"

msg::Any ReadProp(const PlatEvent::PropInfo& entry) {
  switch (static_cast<ServerPropType>(*entry.propType)) {
    case ServerPropType::Stamp:
      return msg::Parse<PlatEvent::StampProp>(*entry.data);
    case ServerPropType::Normal:
      return msg::Parse<PlatEvent::NormalProp>(*entry.data);
    case ServerPropType::Expire:
      return msg::Parse<PlatEvent::ExpireProp>(*entry.data);
    case ServerPropType::IsLandStamp:
      return msg::Parse<PlatEvent::IslandStampProp>(*entry.data);
  }
  return {};
}

const msg::MessageType* FindPlay(std::string_view className) {
  static constexpr std::pair<std::string_view, const msg::MessageType*> kPlays[] = {
      {"slot2.TPlaySocial1", &Slot2::TPlaySocial1::kType},
      {"slot2.TPlaySocial2", &Slot2::TPlaySocial2::kType},
      {"slot2.TPlaySocial3", &Slot2::TPlaySocial3::kType},
      {"slot2.TPlaySocial4", &Slot2::TPlaySocial4::kType},
  };
  const auto play = std::ranges::find(kPlays, className, [](const auto& row) { return row.first; });
  return play == std::end(kPlays) ? nullptr : play->second;
}
