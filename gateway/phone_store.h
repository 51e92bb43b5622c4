#pragma once
// The phone's own store, in front of the gateway inside: it takes the money, has the gateway hand over the goods, and
// tells the game. How the next purchases end can be written into a file, a line for each:
//
//   cancelled     # the player thinks better of it
//   nothing       # the phone never answers
//   paid 20       # after so many seconds

#include "engine/object.h"
#include "gateway/play/wishes.h"
#include "gateway/store.h"

struct NativeCall;

class PhoneStore {
 public:
  PhoneStore(Store& store, const std::string& wishes);
  ~PhoneStore();

 private:
  void Take(const NativeCall& order);

  Store& store_;
  Wishes wishes_;
  Object time_;
  bool isPaying_ = false;  // its dialog lies over the game: there is no second one
};
