#include "engine/device.h"

#include <unistd.h>

#include <fstream>
#include <thread>

namespace {

DeviceFacts Read() {
  DeviceFacts facts{.operatingSystem = "Android OS 13", .model = "Stand-in phone", .processor = "unknown"};
  facts.processorCores = int(std::thread::hardware_concurrency());
  facts.memoryMegabytes = int(std::int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) >> 20);
  facts.graphics = "software renderer";
  std::ifstream processors("/proc/cpuinfo");
  for (std::string line; std::getline(processors, line) && !line.empty();) {
    auto colon = line.find(": ");
    if (colon == std::string::npos) continue;
    if (line.starts_with("model name")) facts.processor = line.substr(colon + 2);
    if (line.starts_with("cpu MHz")) facts.processorMegahertz = std::atoi(line.c_str() + colon + 2);
  }
  return facts;
}

}  // namespace

DeviceFacts& Device() {
  static DeviceFacts facts = Read();
  return facts;
}

ScreenWishes& ScreenSettings() {
  static ScreenWishes wishes;
  return wishes;
}

std::int64_t AllocatedBytes() {
  std::int64_t whole = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> whole >> resident;
  return resident * sysconf(_SC_PAGESIZE);
}
