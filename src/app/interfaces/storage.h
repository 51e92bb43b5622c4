#pragma once
// Values kept between starts, and JSON.

struct IStorageSystem {
 protected:
  ~IStorageSystem() = default;
};

struct IJson {
 protected:
  ~IJson() = default;
};

struct IStorage {
 protected:
  ~IStorage() = default;
};
