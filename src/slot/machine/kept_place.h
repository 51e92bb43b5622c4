#pragma once
// How far he has come in what one answer brought. The device keeps it; for another answer it begins anew.

#include "base/reflection/members.h"
#include "slot/config/kept_data.h"

std::int64_t LastAnswer();  // its time at the server; 0: none

template <class T = int>
class KeptPlace {
 public:
  explicit KeptPlace(std::string key) : key_(std::move(key)) {}
  T Get() const {
    Record kept = AbstractSlotLocalCfg::instance->GetDataById<Record>(key_);
    return kept.answer == LastAnswer() ? std::move(kept.place) : T{};
  }
  void Set(T place) { AbstractSlotLocalCfg::instance->SetDataById(key_, Record{LastAnswer(), std::move(place)}); }

 private:
  struct Record {
    std::int64_t answer = 0;
    T place{};
    template <class R>
    using Members = MemberTable<&R::answer, &R::place>;
  };
  std::string key_;
};
