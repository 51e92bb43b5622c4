// Runs the stand-in server as a program of its own.

#include <CLI/CLI.hpp>
#include <csignal>
#include <iostream>
#include <random>

#include "engine/log.h"
#include "gateway/conversation.h"
#include "gateway/server.h"
#include "gateway/stand_in.h"

int main(int count, char** words) {
  int tcp = -1, webSocket = -1, secure = -1;
  NetListener::Certificate certificate;
  std::string players;
  std::vector<std::string> files;
  CLI::App app("The stand-in gateway: plays conversations to games that connect. Port 0 takes any free one.");
  app.add_option("--tcp", tcp, "port for TCP");
  app.add_option("--ws", webSocket, "port for websockets");
  auto* wss = app.add_option("--wss", secure, "port for secure websockets");
  wss->needs(app.add_option("--certificate", certificate.chainFile, "certificate chain (PEM)"));
  wss->needs(app.add_option("--key", certificate.keyFile, "its private key (PEM)"));
  app.add_option("--players", players,
                 "also does all that the gateway inside the game does; keeps its players in this file");
  app.add_option("conversations", files, "what it says; the last file is asked first")->check(CLI::ExistingFile);
  CLI11_PARSE(app, count, words);

  // Blocks these signals. Threads that start later inherit the block, so only sigwait below receives the signals.
  sigset_t ends;
  sigemptyset(&ends);
  sigaddset(&ends, SIGINT);
  sigaddset(&ends, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);

  SetLogLevel(LogLevel::Info);
  try {
    GatewayServer server;
    server.Do([&](Gateway& gateway) {
      if (!players.empty()) AddStandIn(gateway, players, std::random_device()());
      for (const std::string& file : files) gateway.Add<Conversation>(gateway, file);
    });
    if (tcp < 0 && webSocket < 0 && secure < 0) tcp = 0;
    if (tcp >= 0) std::cout << "127.0.0.1:" << server.Listen(Wire::Tcp, tcp) << std::endl;
    if (webSocket >= 0) std::cout << "ws://127.0.0.1:" << server.Listen(Wire::WebSocket, webSocket) << std::endl;
    if (secure >= 0)
      std::cout << "wss://localhost:" << server.Listen(Wire::SecureWebSocket, secure, certificate) << std::endl;
    int signal = 0;
    sigwait(&ends, &signal);
  } catch (const std::exception& error) {
    std::cerr << error.what() << std::endl;
    return 1;
  }
}
