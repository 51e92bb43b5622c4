#pragma once
// The addresses of the gateways. Each time the game connects, it uses the next one.

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/object.h"

struct ServerShard {
  std::string serverip;  // the gateway's address; empty: none is known
  std::int32_t serverport = 0;
};

class IConnServer {
 public:
  using Action = std::function<void(const ServerShard& server)>;
  virtual ~IConnServer() = default;
  virtual void GetIP(Action cb) = 0;  // calls `cb` with the next address, at once or when the list arrives
};

class ConnServer : public IConnServer, public Object {
 public:
  void GetIP(Action cb) override;

 private:
  void ReqConnList(Action cb);
  void ReadList(const std::string& answer);
  void UseDefaultList();
  void SetDefaultIPList();
  void Shuffle();
  void SetIP(const Action& cb);

  std::vector<ServerShard> serverList, defaultSeverList;
  std::size_t _currIndex = 0;
};
