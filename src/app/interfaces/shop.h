#pragma once
// Shop, gifts, the piggy bank and paid promotions.

struct IShopSystem {
 protected:
  ~IShopSystem() = default;
};

struct ICLevelSystem {
 protected:
  ~ICLevelSystem() = default;
};

struct IGiftSystem {
 protected:
  ~IGiftSystem() = default;
};

struct ISpeedGiftSystem {
 protected:
  ~ISpeedGiftSystem() = default;
};

struct IFirstPayGiftSystem {
 protected:
  ~IFirstPayGiftSystem() = default;
};

struct IPiggyBankModel {
 protected:
  ~IPiggyBankModel() = default;
};

struct IShopModel {
 protected:
  ~IShopModel() = default;
};

struct ICLevelModel {
 protected:
  ~ICLevelModel() = default;
};

struct IGiftModel {
 protected:
  ~IGiftModel() = default;
};
