#include "base/util.h"

#include <ctime>

#include "base/debuger.h"
#include "base/hashes.h"
#include "base/numbers.h"
#include "base/thread_pool.h"
#include "engine/time.h"

namespace SDK {
namespace {

template <class T>
T ReadInteger(std::string_view text, const char* operation) {
  if (text.empty()) return 0;
  if (const auto value = ParseNumber<T>(text)) return *value;
  Debuger::LogError(std::string("[SDK]:[Util] -> ") + operation + " error str = " + std::string(text));
  return 0;
}

template <class T>
T ReadDecimal(std::string_view text) {
  if (text.empty()) return 0;
  if (const auto value = ParseNumber<T>(text)) return *value;
  throw std::invalid_argument("Not a number: " + std::string(text));
}

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

std::int64_t ThreadNanoseconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return std::int64_t(time.tv_sec) * 1'000'000'000 + time.tv_nsec;
}

}  // namespace

int Util::GID() {
  static int _id = 1;
  return _id++;
}

std::int32_t Util::string2int(std::string_view str) { return ReadInteger<std::int32_t>(str, "string2int"); }
std::int64_t Util::string2long(std::string_view str) { return ReadInteger<std::int64_t>(str, "string2long"); }
float Util::string2float(std::string_view str) { return ReadDecimal<float>(str); }
double Util::string2double(std::string_view str) { return ReadDecimal<double>(str); }
bool Util::string2bool(std::string_view str) { return string2int(str) > 0; }

std::int32_t Util::StringToInt(std::string_view str) {
  std::string digits;
  std::ranges::copy_if(str, std::back_inserter(digits), IsDigit);
  return string2int(digits);
}

std::string Util::IntToBytes(std::int32_t value) {
  std::string bytes;
  for (int i = 0; i < 4; ++i) bytes += char(std::uint32_t(value) >> 8 * i);
  return bytes;
}

std::int32_t Util::BytesToInt(std::string_view src, std::size_t offset) {
  if (src.size() < 4 || offset > src.size() - 4) throw std::out_of_range("offset");
  std::uint32_t value = 0;
  for (int i = 3; i >= 0; --i) value = value << 8 | std::uint8_t(src[offset + i]);
  return std::int32_t(value);
}

std::string Util::ByteArrToByte(const ByteTable& b, int nNum1, int nNum2) {
  std::string bytes;
  for (int i = 0; i < nNum1; ++i)
    for (int j = 0; j < nNum2; ++j) bytes += b.at(i).at(j);
  return bytes;
}

Util::ByteTable Util::ByteToByteArr(std::string_view b, int nNum1, int nNum2) {
  ByteTable rows(nNum1, std::string(nNum2, '\0'));
  for (int i = 0; i < nNum1; ++i)
    for (int j = 0; j < nNum2; ++j) rows[i][j] = b.at(std::size_t(i) * nNum2 + j);
  return rows;
}

bool Util::IsNumeric(std::string_view str) { return !str.empty() && std::ranges::all_of(str, IsDigit); }

std::string Util::RemoveWhitespace(std::string_view str) {
  std::string rest;
  for (char c : str)
    if (!TrimBlanks({&c, 1}).empty()) rest += c;
  return rest;
}

std::string Util::md5(std::string_view source) { return MD5::GetMD5(source); }

std::string Util::md5file(const std::string& file) {
  try {
    DigestStream digest;
    digest.AddFile(file);
    return HexText(digest.Finish());
  } catch (const std::exception& failure) {
    throw std::runtime_error(std::string("md5file() fail, error:") + failure.what());
  }
}

std::int64_t Timer::GetTimeStamp(bool isMS) {
  const std::int64_t millis = Time::WallMillis();
  return isMS ? millis : std::int64_t(RoundEven(double(millis) / 1000));
}

std::shared_ptr<PoolTimer> Timer::SetTimeOut(std::function<void()> cb, int time) {
  return RunOnPoolAfter(std::chrono::milliseconds(time), std::move(cb));
}

void Timer::ClearTimeOut(const std::shared_ptr<PoolTimer>& timer) { Cancel(timer); }

double Timer::SubtractFunc(const std::function<void()>& func) {
  const auto start = std::chrono::steady_clock::now();
  try {
    func();
  } catch (const std::exception& failure) {
    Debuger::LogError(std::string("func is error") + failure.what());
  }
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

void CodeTimer::Time(std::string_view name, int iteration, const std::function<void()>& action) {
  if (name.empty()) return;
  Debuger::Log(name);
  const std::int64_t cycles = ThreadNanoseconds();
  const double millis = Timer::SubtractFunc([&] {
    for (int i = 0; i < iteration; ++i) action();
  });
  Debuger::LogFormat("\tTime Elapsed:\t{0:N0}ms", {millis});
  Debuger::LogFormat("\tCPU Cycles:\t{0:N0}", {ThreadNanoseconds() - cycles});
  Debuger::Log("");
}

}  // namespace SDK
