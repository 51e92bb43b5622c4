#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/social.h"
#include "framework/architecture.h"

class NullChatSystem : public AbstractSystem, public IChatSystem {
  void OnInit() override {}
};

class NullSocialSystem : public AbstractSystem, public ISocialSystem {
  void OnInit() override {}
  void ExitSocial() override {}
};

class NullPlayerModel : public AbstractModel, public IPlayerModel {
  void OnInit() override {}
};

class NullChatModel : public AbstractModel, public IChatModel {
  void OnInit() override {}
};

class NullSocialModel : public AbstractModel, public ISocialModel {
  void OnInit() override {}
  void Reset() override {}
};

class NullSocialNet : public AbstractNetEx, public ISocialNet {
  void OnInit() override {}
};
