#pragma once
// Checks whether a connection still works. If several heartbeats get no reply, closes the connection. Main thread only.

#include "engine/notice.h"

class TCPClient;

class IHeartBeat {
 public:
  virtual ~IHeartBeat() = default;
  virtual void RegistTCP(TCPClient* tcp) = 0;
  virtual void OnRecvAlive() = 0;  // called when messages have arrived
  virtual void SetVisible(bool isAlive) = 0;
  virtual void ReqHeart() = 0;
  virtual void OnNetClose() = 0;
};

class HeartBeat : public IHeartBeat {
 public:
  static constexpr float ALIVE_TIME_SPACE = 5;  // seconds without a message before a heartbeat is sent
  // After this number of heartbeats without a reply, the connection is closed.
  static constexpr int ALIVE_TIME_OUT = 3;

  ~HeartBeat() override;
  void RegistTCP(TCPClient* tcp) override;
  void OnRecvAlive() override { Reset(); }
  void SetVisible(bool isVisible) override;
  void ReqHeart() override;
  void OnNetClose() override;

 private:
  void Reset();
  void OnUpdate(float deltaTime);

  TCPClient* _tcp = nullptr;
  float _timeOutCount = 0;
  int _sendHearBeatCount = 0;
  bool _bIsVisible = false;
  std::int32_t _reqId = 0;
  int onUpdate_ = 0;
};
